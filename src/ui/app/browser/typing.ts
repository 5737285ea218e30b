const TEXT = 'input, textarea, [contenteditable]';

/** Notes each key that is pressed in a text; never which. Gives when that was, on the page's own clock, and what ends it. */
export function watchTyping(page: Window): { typedAt(): number; stop(): void } {
  let last = -Infinity;
  const note = ({ target }: Event) => {
    if (target instanceof Element && target.matches(TEXT)) last = performance.now();
  };
  page.addEventListener('keydown', note, true);
  return { typedAt: () => last, stop: () => page.removeEventListener('keydown', note, true) };
}
