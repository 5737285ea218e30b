// What a cashier feels at the counter, in the real program with a shop of 20,000 products: the time from the last key of a scan
// until its line is painted, in a bill of 300 lines and in each sales layout. Times are taken inside the page.

import type { Bench, Round } from '../../scripts/runBenches.ts';
import { COUNTER_TABLE_LAYOUTS } from '../../src/ui/base/settings/displayPreferences.ts';
import { startTill } from '../e2e/till.ts';
import { goToCounter, openCounter } from '../support/atCounter.ts';
import { type Painted, paintedAfter } from '../support/paintedAfter.ts';

const PRODUCTS = 20_000;
const LONG_BILL = 300;
const WITHIN_MS = 50;
const ROUNDS = 60;
const TOTAL = '.side .tot';

/** Barcodes of products that are added to the bill without a question. */
const CODES = `zelmarDesktop.request({ method: 'GET', url: '/v3/Product/list' }).then(({ data }) =>
  data.data
    .filter(({ soldBy, modifiers, stockInHand, barCode }) => !soldBy && !modifiers?.length && stockInHand > 0 && barCode?.length > 5)
    .map(({ barCode }) => barCode))`;

export default async function counter(bench: Bench): Promise<void> {
  const till = await startTill();
  const page = till.page();
  const { keyboard } = page;
  let codes: readonly string[] = [];
  let at = 0;
  const scan = async () => {
    await keyboard.type(codes[at++ % codes.length]!);
    await keyboard.press('Enter');
  };
  const timed =
    (painted: Painted, act: () => Promise<void>): Round =>
    async () => ({ ms: await paintedAfter(page, painted, act) });
  const compareScan = (figure: string) =>
    bench.compare({
      figure,
      run: timed({ key: 'Enter', selector: TOTAL }, scan),
      limit: 'a picture without any change',
      runLimit: timed({ key: 'Shift' }, () => keyboard.press('Shift')),
      rounds: ROUNDS,
      withinMs: WITHIN_MS,
    });

  try {
    await till.cloud.steer('POST', '/fill', { products: PRODUCTS });
    await openCounter(page);
    while (codes.length < PRODUCTS / 4) {
      await page.waitForTimeout(5000); // the products are still being downloaded
      codes = await page.evaluate(CODES);
    }
    await page.getByRole('button', { name: 'Sync Data' }).click();
    await page.getByText('Master data refreshed').waitFor({ timeout: 120_000 });
    await page.getByRole('combobox').first().focus();
    await compareScan('A scan into a new bill, from its last key to the painted line');

    while ((await page.locator('[data-line]').count()) < LONG_BILL) await scan();
    for (const layout of COUNTER_TABLE_LAYOUTS) {
      await page.evaluate(`localStorage.setItem('counterTableLayout', '${layout}'); location.hash = '#dashboard'`);
      await page.locator('main.counter').waitFor({ state: 'detached' });
      await goToCounter(page);
      await compareScan(`A scan into a bill of ${LONG_BILL} lines, laid out as ${layout}`);
    }
  } finally {
    await till.close();
  }
}
