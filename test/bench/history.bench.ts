// A customer stands at the counter and wants last month's receipt again, in a shop that has traded for years and has no internet. Agreed are
// 150 ms at the 95th percentile from the press to the painted rows, and for the search from the end of its pause.

import type { Page } from 'playwright-core';
import type { Bench } from '../../scripts/runBenches.ts';
import { Entity } from '../../src/contracts/entities.ts';
import { createRepositories } from '../../src/core/db/repositories.ts';
import { utcText } from '../../src/rules/values.ts';
import { startTill } from '../e2e/till.ts';
import { openAccountOf } from '../support/accountOfTill.ts';
import { sampleBill } from '../support/cart.ts';
import { signInAt } from '../support/tillPage.ts';

const BILLS = 100_000;
const BATCH = 1_000;
const WITHIN_MS = 150;
const ROUNDS = 30;
const GROCERY = 101;
const BILL_EVERY_MS = 120_000;
const FIRST_SERVER_ID = 5_000_000; // clear of the demo shop's
const TYPING_PAUSE_MS = 300;
const STATES = [11, 11, 11, 11, 12, 11, 11, 10] as const;

/** Sales, and now and then a refund, some of them not paid yet; the last was made just now. */
async function fillWithBills(dataDir: string): Promise<void> {
  const driver = await openAccountOf(dataDir);
  const { entities } = createRepositories(driver);
  for (let from = 0; from < BILLS; from += BATCH) {
    driver.transaction(() => {
      for (let number = from; number < from + BATCH; number += 1) {
        const isRefund = number % 20 === 19;
        const json = {
          ...sampleBill(`${isRefund ? 'R-' : ''}H${number}`),
          status: isRefund ? 2 : 1,
          paymentStatus: isRefund ? 11 : STATES[number % STATES.length],
          invoiceNo: `HI-${number}`,
          createdBy: 'Asha',
          createdByUserId: 1,
          orderedDate: utcText(Date.now() - (BILLS - number) * BILL_EVERY_MS),
        };
        const row = { uuid: json.uuid, serverId: FIRST_SERVER_ID + number, businessId: GROCERY, json };
        entities.upsertFromServer(Entity.SalesOrder, row);
      }
    });
  }
  driver.exec('PRAGMA wal_checkpoint(TRUNCATE)');
  driver.close();
}

/** In the page: what `act` does, until the rows that it asked for are painted. */
const UNTIL_PAINTED = `async (act) => {
  const began = performance.now();
  act();
  const frame = () => new Promise((drawn) => requestAnimationFrame(drawn));
  const isBusy = () => document.querySelector('.sheet-table [aria-busy="true"]') || !document.querySelector('.sheet-table');
  while (!isBusy()) await new Promise((done) => setTimeout(done));
  while (isBusy()) await frame();
  await frame();
  return performance.now() - began;
}`;

const painted = (page: Page, act: string) => page.evaluate<number>(`(${UNTIL_PAINTED})(() => { ${act} })`);
const press = (name: string) =>
  `[...document.querySelectorAll('.leaf button')].find((key) => key.textContent.trim().startsWith(${JSON.stringify(name)})).click();`;
const type = (text: string) => `const field = document.querySelector('.filters-open input');
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value').set.call(field, ${JSON.stringify(text)});
  field.dispatchEvent(new Event('input', { bubbles: true }));`;

export default async function history(bench: Bench): Promise<void> {
  const till = await startTill();
  const page = till.page();
  await signInAt(page);
  await page.waitForTimeout(5_000); // the shop's own data comes first
  await fillWithBills(till.dataDir);
  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  await page.evaluate(`location.hash = 'orderHistory'`);
  await page.getByText(/Showing 1 to 10 of/).waitFor();
  await page.getByRole('button', { name: 'Filters' }).click();

  const asked = `zelmarDesktop.request({ method: 'POST', url: '/v3/Sales/Order/listPM', data: { page: 1, pageSize: 10 } })`;
  const measure = (figure: string, act: string, back: string, pause = 0) =>
    bench.compare({
      figure,
      async run() {
        const ms = (await painted(page, act)) - pause;
        await painted(page, back);
        return { ms };
      },
      limit: 'the newest ten, asked for and not drawn',
      runLimit: () =>
        page.evaluate(
          `(async () => { const began = performance.now(); await ${asked}; return { ms: performance.now() - began }; })()`,
        ),
      rounds: ROUNDS,
      withinMs: WITHIN_MS,
    });

  const home = `location.hash = 'dashboard';`;
  void home;
  await measure('The next page', press('Next'), press('Previous'));
  for (const state of ['Sales', 'Refund']) await measure(`Only "${state}"`, press(state), press('All Orders'));
  for (const state of ['Pending', 'Paid', 'Partial', 'Failed'])
    await measure(`Only "${state}"`, press(state), press('All Payments'));
  await measure('The search for a receipt', type('H98765'), press('Clear All'), TYPING_PAUSE_MS);
  await till.close();
}
