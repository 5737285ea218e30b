// What the next customer at the counter waits for: the time from "Save & Print" until the empty bill is painted, in the real
// program. Times are taken inside the page.

import type { Bench } from '../../scripts/runBenches.ts';
import { startTill } from '../e2e/till.ts';
import { openCounter, shelfCode } from '../support/atCounter.ts';
import { startNetworkPrinter } from '../support/networkPrinter.ts';
import { paintedAfter } from '../support/paintedAfter.ts';

const WITHIN_MS = 100;
const ROUNDS = 40;
const TOTAL = '.side .tot';
const RECEIPT_MS = 1500; // time for the receipt to reach the printer

export default async function counterPay(bench: Bench): Promise<void> {
  const till = await startTill();
  const printer = await startNetworkPrinter();
  const page = till.page();
  const fillBill = async () => {
    await page.waitForTimeout(RECEIPT_MS);
    for (const product of [6, 12]) {
      await page.keyboard.type(shelfCode(product));
      await page.keyboard.press('Enter');
    }
    await page.locator('[data-line]').nth(1).waitFor();
  };

  try {
    await openCounter(page);
    const settings = { mode: 'tcp', host: printer.host, port: printer.port };
    await page.evaluate(`zelmarDesktop.print.action(${JSON.stringify({ action: 'settings:set', settings })})`);
    await bench.compare({
      figure: '"Save & Print", until the next bill can begin',
      run: async () => {
        await fillBill();
        return { ms: await paintedAfter(page, { key: 'F6', selector: TOTAL }, () => page.keyboard.press('F6')) };
      },
      limit: 'a picture without any change',
      runLimit: async () => ({ ms: await paintedAfter(page, { key: 'Shift' }, () => page.keyboard.press('Shift')) }),
      rounds: ROUNDS,
      withinMs: WITHIN_MS,
    });
  } finally {
    await till.close();
    await printer.stop();
  }
}
