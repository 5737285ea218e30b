// A customer at the counter wants last month's receipt again, in a shop with years of sales and no internet. The time from the
// press to the painted rows may be 150 ms at the 95th percentile; for the search it starts when the pause after typing ends.

import type { Bench } from '../../scripts/runBenches.ts';
import { Entity } from '../../src/contracts/entities.ts';
import { createRepositories } from '../../src/core/db/repositories.ts';
import { utcStamp } from '../../src/rules/values.ts';
import { startTill } from '../e2e/till.ts';
import { openAccountOf } from '../support/accountOfTill.ts';
import { sampleBill } from '../support/cart.ts';
import { painted } from '../support/paintedRows.ts';
import { signInAt } from '../support/tillPage.ts';

const BILLS = 100_000;
const BATCH = 1_000;
const WITHIN_MS = 150;
const ROUNDS = 30;
const GROCERY = 101;
const BILL_EVERY_MS = 120_000;
const FIRST_SERVER_ID = 5_000_000; // higher than the ids of the demo shop
const TYPING_PAUSE_MS = 300;
const CUSTOMER = 'Lakshmi Narayan';
const STATES = [11, 11, 11, 11, 12, 11, 11, 10] as const;

/** Stores sales and some refunds, some of them unpaid; the last one is from just now. */
export async function fillWithBills(dataDir: string): Promise<void> {
  const driver = await openAccountOf(dataDir);
  const { entities } = createRepositories(driver);
  const customer = entities.list(Entity.Customer, { businessId: GROCERY }).find(({ json }) => json.includes(CUSTOMER));
  for (let from = 0; from < BILLS; from += BATCH) {
    driver.transaction(() => {
      for (let number = from; number < from + BATCH; number += 1) {
        const isRefund = number % 20 === 19;
        const json = {
          ...sampleBill(`${isRefund ? 'R-' : ''}H${number}`),
          customerUUID: number % 50 === 0 ? customer?.uuid : null,
          status: isRefund ? 2 : 1,
          paymentStatus: isRefund ? 11 : STATES[number % STATES.length],
          invoiceNo: `HI-${number}`,
          createdBy: 'Asha',
          createdByUserId: 1,
          orderedDate: utcStamp(Date.now() - (BILLS - number) * BILL_EVERY_MS),
        };
        const row = { uuid: json.uuid, serverId: FIRST_SERVER_ID + number, businessId: GROCERY, json };
        entities.upsertFromServer(Entity.SalesOrder, row);
      }
    });
  }
  driver.exec('PRAGMA wal_checkpoint(TRUNCATE)');
  driver.close();
}

export default async function history(bench: Bench): Promise<void> {
  const till = await startTill();
  const page = till.page();
  await signInAt(page);
  await page.waitForTimeout(5_000); // the shop's own data is downloaded first
  await fillWithBills(till.dataDir);
  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  const asked = `zelmarDesktop.request({ method: 'POST', url: '/v3/Sales/Order/listPM', data: { page: 1, pageSize: 10 } })`;
  const press = (name: string) => () => page.getByRole('button', { name, exact: true }).first().click();
  const field = (text: string) => page.locator('.filters-open').getByText(text, { exact: true });
  const ofCounter = async () => {
    await field('All').click();
    await page.getByRole('option', { name: 'Counter' }).press('Enter');
  };
  const find = (placeholder: string, name: string) => async () => {
    await field(placeholder).click();
    await page.keyboard.type(name);
    await page.getByRole('option', { name }).waitFor();
    await page.keyboard.press('Enter');
  };
  const pickDay = async () => {
    await field('From date').click();
    await page.keyboard.press('Enter'); // today
  };
  const search = async () => {
    await page.getByRole('textbox', { name: /receipt/ }).fill('H9876');
    await page.keyboard.press('5');
  };
  const showAll = async () => {
    await press('Clear All')();
    await page.locator('[aria-busy="false"] tbody tr').nth(9).waitFor();
  };
  const nothing = async () => undefined;

  const measure = (figure: string, act: () => Promise<unknown>, back: () => Promise<unknown>, pause = 0) =>
    bench.compare({
      figure,
      async run() {
        const ms = (await painted(page, act)) - pause;
        await back();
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

  await measure('The first page, from the menu', press('Order History'), press('Dashboard'));
  await press('Order History')();
  await press('Filters')();
  await measure('The next page', press('Next'), nothing);
  for (const [figure, act] of [
    ['Sales only', press('Sales')],
    ['Refunds only', press('Refund')],
    ['Pending bills only', press('Pending')],
    ['Paid bills only', press('Paid')],
    ['Partly paid bills only', press('Partial')],
    ['Failed bills, of which there are none', press('Failed')],
    ['Bills of the counter only', ofCounter],
    ['Bills of one customer', find('All customers', CUSTOMER)],
    ['Bills of one cashier', find('All users', 'Asha')],
    ['Bills of today', pickDay],
  ] as const) {
    await measure(figure, act, showAll);
  }
  await measure('The search for a receipt, after its pause', search, showAll, TYPING_PAUSE_MS);
  await till.close();
}
