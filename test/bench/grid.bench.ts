// What a cashier feels on the billing screen, in the real program with a shop of 20,000 products and 10,000 customers: the time
// from the last key of a scan, or from a tap, until its result is painted. Times are taken inside the page, from the event to the
// drawn frame.

import type { Page } from 'playwright-core';
import type { Bench, Round } from '../../scripts/runBenches.ts';
import { startTill } from '../e2e/till.ts';
import { signInAt } from '../support/tillPage.ts';

const PRODUCTS = 20_000;
const CUSTOMERS = 10_000;
const WITHIN_MS = 50;
const RESULT_MS = 100;
const JERK_MS = 50; // people notice a frame that stays for the time of three
const LONG_BILL = 300;
const ROUNDS = 60;

const CARD = '.product-grid .card';
const FIRST_CARD = `${CARD} .nm`;
const TOTAL = '.totals .tot';
const LETTERS = 'bc'; // for bananas and carrots: each finds another product first

interface Wait {
  /** The key or tap that starts the time. */
  readonly from: string;
  /** Selector of the element whose text must change; without it, the time ends at the next frame. */
  readonly until?: string;
}

/** Measures from the event's own time, even if the page handles it late, until the result is painted. */
const watchFor = ({ from, until }: Wait): string => `
  window.drawnAfter = new Promise((done) => {
    const read = () => ${until ? `document.querySelector('${until}')?.textContent` : 'performance.now()'};
    const before = read();
    const hear = ({ type, key, ctrlKey, timeStamp }) => {
      const heard = type === 'click' ? type : key.length === 1 ? 'letter' : key;
      if (heard !== '${from}' || ctrlKey) return;
      removeEventListener('keydown', hear, true);
      removeEventListener('click', hear, true);
      const look = () => {
        if (read() === before) return requestAnimationFrame(look);
        const drawn = new MessageChannel();
        drawn.port1.onmessage = () => done(performance.now() - timeStamp);
        drawn.port2.postMessage(null);
      };
      requestAnimationFrame(look);
    };
    addEventListener('keydown', hear, true);
    addEventListener('click', hear, true);
  });
  null`;

/** The longest time between two frames while the grid is scrolled for a moment. */
const longestPicture = (page: Page): Promise<number> =>
  page.evaluate(`new Promise((done) => {
    let last = performance.now();
    let longest = 0;
    let left = 30;
    requestAnimationFrame(function drawn(now) {
      longest = Math.max(longest, now - last);
      last = now;
      if (--left > 0) requestAnimationFrame(drawn);
      else done(longest);
    });
  })`);

/**
 * Barcodes of products that are added to the bill without a question. The product list is filtered inside the page, because it is
 * long.
 */
const codesAt = (page: Page): Promise<readonly string[]> =>
  page.evaluate(`zelmarDesktop.request({ method: 'GET', url: '/v3/Product/list' }).then(({ data }) =>
    data.data
      .filter(({ soldBy, modifiers, stockInHand, barCode }) => !soldBy && !modifiers?.length && stockInHand > 0 && barCode?.length > 5)
      .map(({ barCode }) => barCode))`);

export default async function grid(bench: Bench): Promise<void> {
  const till = await startTill();
  const page = till.page();
  const { keyboard, mouse } = page;
  const timing =
    (wait: Wait, act: () => Promise<void>): Round =>
    async () => {
      await page.evaluate(watchFor(wait));
      await act();
      return { ms: await page.evaluate<number>('window.drawnAfter') };
    };
  const compare = (figure: string, run: Round, withinMs: number) =>
    bench.compare({
      figure,
      run,
      limit: 'a picture without any change',
      runLimit: timing({ from: 'Shift' }, () => keyboard.press('Shift')),
      rounds: ROUNDS,
      withinMs,
    });

  try {
    await till.cloud.steer('POST', '/fill', { products: PRODUCTS, customers: CUSTOMERS });
    await signInAt(page, 'ravi@banyan.example');
    let codes = await codesAt(page);
    while (codes.length < PRODUCTS / 4) {
      await page.waitForTimeout(5000); // the products are still being downloaded
      codes = await codesAt(page);
    }
    await page.evaluate(`location.hash = '#billing'`);
    await page.locator(CARD).first().waitFor({ timeout: 120_000 });

    const box = await page.locator(CARD, { hasText: 'Lemon' }).first().boundingBox();
    let at = 0;
    const scan = async () => {
      await keyboard.type(codes[at++]!);
      await keyboard.press('Enter');
    };
    const scanned: Wait = { from: 'Enter', until: TOTAL };
    await compare('A scan, from its last key to the painted line', timing(scanned, scan), WITHIN_MS);

    const tap = () => mouse.click(box!.x + 20, box!.y + 20);
    await compare('A tap on a product', timing({ from: 'click', until: TOTAL }, tap), WITHIN_MS);

    let letter = 0;
    const type = async () => {
      await keyboard.press('F2');
      await keyboard.press('Control+A');
      await keyboard.press(LETTERS[letter++ % LETTERS.length]!);
    };
    for (const [figure, until, withinMs] of [
      ['A letter typed into the search', undefined, WITHIN_MS],
      ['What it finds', FIRST_CARD, RESULT_MS],
    ] as const) {
      await page.waitForTimeout(1000); // the results for the last letter appear a moment after it
      await compare(figure, timing({ from: 'letter', ...(until && { until }) }, type), withinMs);
    }
    await keyboard.press('Control+A');
    await keyboard.press('Delete');

    await mouse.move(400, 400);
    const turn = async () => {
      const longest = longestPicture(page);
      for (let step = 0; step < 5; step++) await mouse.wheel(0, 300);
      return { ms: await longest };
    };
    await bench.compare({
      figure: 'The longest picture while the products are scrolled',
      run: turn,
      limit: 'while nothing moves',
      runLimit: async () => ({ ms: await longestPicture(page) }),
      rounds: ROUNDS,
      withinMs: JERK_MS,
    });

    await page.locator('.product-grid').evaluate((products) => products.scrollTo({ top: 0 }));
    while ((await page.locator('.cart-item').count()) < LONG_BILL) await scan();
    await compare(`A scan into a bill of ${LONG_BILL} lines`, timing(scanned, scan), WITHIN_MS);
    await compare(`A tap with ${LONG_BILL} lines`, timing({ from: 'click', until: TOTAL }, tap), WITHIN_MS);
  } finally {
    await till.close();
  }
}
