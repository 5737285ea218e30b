import type { Page } from 'playwright-core';

/** Runs in the page: measures from the next key or click until the rows that it requested are painted. */
const UNTIL_PAINTED = `new Promise((painted) => {
  let began = 0;
  let wasBusy = false;
  const hear = ({ timeStamp }) => { if (!wasBusy) began = timeStamp; };
  for (const name of ['click', 'keydown']) addEventListener(name, hear, { capture: true });
  const watch = new MutationObserver(() => {
    const isBusy = document.querySelector('.sheet-table [aria-busy="true"]') !== null;
    wasBusy ||= isBusy;
    if (!wasBusy || isBusy) return;
    watch.disconnect();
    for (const name of ['click', 'keydown']) removeEventListener(name, hear, { capture: true });
    requestAnimationFrame(() => setTimeout(() => painted(performance.now() - began)));
  });
  watch.observe(document.body, { subtree: true, childList: true, attributes: true });
})`;

/** Milliseconds from the key or click in `act` until the rows that it requested are painted. */
export async function painted(page: Page, act: () => Promise<unknown>): Promise<number> {
  await page.evaluate(`window.timed = ${UNTIL_PAINTED}; 0`);
  await act();
  return page.evaluate('timed');
}
