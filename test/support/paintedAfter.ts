import type { Page } from 'playwright-core';

export interface Painted {
  /** The key that starts the time. */
  readonly key: string;
  /** Selector of the element whose text must change; without it, the time ends at the next frame. */
  readonly selector?: string;
}

/**
 * Milliseconds from the key press at the end of `act` until its result is painted. They count from the event's own time, even if
 * the page handles it late.
 */
export async function paintedAfter(page: Page, { key, selector }: Painted, act: () => Promise<void>): Promise<number> {
  // Resolves once the page listens: the key press is sent another way and could arrive first.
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
