// Drawing the screen again while somebody types delays the letters, so a background answer waits for a short pause in typing.

const INPUT_QUIET_MS = 120; // longer than between two letters of a fast typist or a scanner
const INPUT_QUIET_MAX_MS = 1000;
const INPUTS = ['pointerdown', 'keydown', 'touchstart'];

export function createInputQuiet(page: Window): () => Promise<void> {
  let lastInput = -Infinity;
  const noteInput = () => {
    lastInput = performance.now();
  };
  for (const input of INPUTS) page.addEventListener(input, noteInput, { capture: true, passive: true });
  return async () => {
    const began = performance.now();
    for (;;) {
      const now = performance.now();
      const left = Math.min(lastInput + INPUT_QUIET_MS, began + INPUT_QUIET_MAX_MS) - now;
      if (left <= 0) return;
      await new Promise((done) => setTimeout(done, Math.max(1, left)));
    }
  };
}
