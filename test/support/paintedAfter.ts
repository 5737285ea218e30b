import type { Page } from 'playwright-core';

/**
 * Milliseconds from the next press of `key`, also when the page hears it late, until the picture is drawn in which `selector` has another text;
 * without one the next picture counts.
 */
export const paintedAfter = (page: Page, key: string, selector?: string): Promise<number> =>
  page.evaluate(`new Promise((done) => {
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
  })`);
