const TEXT = 'input, textarea, [contenteditable]';

/**
 * Remembers when a key was last pressed in a text field, but not which. Returns that time on the page's own clock, and a function that
 * stops watching.
 */
export function watchTyping(page: Window): { typedAt(): number; stop(): void } {
  let last = -Infinity;
  const note = ({ target }: Event) => {
    if (target instanceof Element && target.matches(TEXT)) last = performance.now();
  };
  page.addEventListener('keydown', note, true);
  return { typedAt: () => last, stop: () => page.removeEventListener('keydown', note, true) };
}
