// Waits until the page has time for background work: no key or click for a while, and nothing left to draw.

const QUIET_MS = 1500;
const INPUTS = ['hashchange', 'pointerdown', 'keydown'];

export function createPageIdle(page: Window): () => Promise<void> {
  let lastInput = performance.now();
  for (const input of INPUTS) {
    page.addEventListener(
      input,
      () => {
        lastInput = performance.now();
      },
      { capture: true, passive: true },
    );
  }

  return async () => {
    for (;;) {
      await new Promise((done) => page.requestIdleCallback(done));
      const left = lastInput + QUIET_MS - performance.now();
      if (left <= 0) return;
      await new Promise((done) => page.setTimeout(done, left));
    }
  };
}
