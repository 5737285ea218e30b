import type { Page } from 'playwright-core';

export interface Painted {
  /** The key that begins it. */
  readonly key: string;
  /** What has another text then; without it the next picture counts. */
  readonly selector?: string;
}

/** Milliseconds from the press that `act` ends with, also when the page hears it late, until the picture is drawn that shows what it did. */
export async function paintedAfter(page: Page, { key, selector }: Painted, act: () => Promise<void>): Promise<number> {
  // The page listens before the key is pressed: it comes another way, and may be faster.
  await page.evaluate(`void (globalThis.painted = new Promise((done) => {
    const read = () => ${selector ? `document.querySelector('${selector}')?.textContent` : 'performance.now()'};
    const before = read();
    const hear = (event) => {
      if (event.key !== '${key}') return;
      removeEventListener('keydown', hear, true);
      const look = () => {
        if (read() === before) return requestAnimationFrame(look);
        const drawn = new MessageChannel();
        drawn.port1.onmessage = () => done(performance.now() - event.timeStamp);
        drawn.port2.postMessage(null);
      };
      requestAnimationFrame(look);
    };
    addEventListener('keydown', hear, true);
  }))`);
  await act();
  return page.evaluate('globalThis.painted');
}
