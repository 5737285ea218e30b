// The program dies, or the cashier leaves the screen, after a bill was sold and before its last stored copy is deleted: the bill is sold
// once, and the next customer's bill stays as it is.

import { expect, test } from 'vitest';
import { isRecord, type JsonRecord, recordsOf } from '../../src/rules/values.ts';
import { goToCounter } from '../support/atCounter.ts';
import { openWithBill, payOnPage, recordsAt } from '../support/billOnPage.ts';
import { askTill, isStored, keep, scanAt, signInAt } from '../support/tillPage.ts';
import { killBrowser } from './deaths.ts';
import { shareTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const COCONUT = 'FV-09'; // 45 each
const CREDIT = 1;
const SLOW_MS = 2_400; // the till still waits this long for the customer's balance
const BILLS = /cartDraft|counterPosBillData/;

const shared = shareTill({ seed: 0 });
const page = () => shared().page();
const press = async (...keys: readonly string[]) => {
  for (const key of keys) await page().keyboard.press(key);
};
const sees = (text: string | RegExp) => page().getByText(text).first().waitFor(PATIENCE);
const goTo = (screen: string) => page().evaluate(`location.hash = '#${screen}'`);
const total = (amount: string) =>
  expect.poll(() => page().locator('.counter .tot').textContent(), PATIENCE).toContain(`₹${amount}`);

const billsOnCloud = async () => {
  const state = await shared().cloud.steer('GET', '/state');
  return isRecord(state) && isRecord(state.counts) ? Number(state.counts.bill) : 0;
};

/** Waits until the cloud has that many bills and nothing is left to upload. */
async function sold(count: number): Promise<void> {
  await expect.poll(billsOnCloud, PATIENCE).toBe(count);
  await page().evaluate('zelmarDesktop.syncNow()');
  await expect.poll(() => page().evaluate('zelmarDesktop.unsentCount()'), PATIENCE).toBe(0);
  expect(await billsOnCloud()).toBe(count);
}

async function waysToPay(): Promise<unknown[]> {
  const bills = recordsOf(await shared().cloud.steer('GET', '/state?kind=bill&businessId=101'));
  const bodies = bills.map(({ fields }) => (isRecord(fields) && isRecord(fields.body) ? fields.body : {}));
  return bodies.map(({ listOrderPayments }) => recordsOf(listOrderPayments).map(({ paymentTypeId }) => paymentTypeId));
}

/** Makes the server slow to tell the customer's balance. */
const slowDown = () =>
  shared().cloud.steer('POST', '/faults', {
    match: { path: '/v3/Customer/Get/*' },
    do: { kind: 'slow', ms: SLOW_MS, when: 'before' },
  });

/** Keys and values of all bills that the page has stored by now. */
const copies = () =>
  page().evaluate<[string, string][]>(`Array.from({ length: localStorage.length }, (_, at) => localStorage.key(at))
    .filter((key) => ${BILLS}.test(key)).map((key) => [key, localStorage.getItem(key)])`);

/** Kills the browser with `stored` in the page's storage, as if the page had not yet stored its last changes. */
async function dieWith(stored: readonly (readonly [key: string, value: string])[]): Promise<void> {
  for (const [key, value] of stored) await keep(page(), key, value);
  await isStored(page());
  await killBrowser(shared());
}

async function debtor(): Promise<JsonRecord> {
  let found: JsonRecord | undefined;
  await expect.poll(async () => (found = (await recordsAt(page(), '/v3/Customer/list')).find(isFarida)), PATIENCE).toBeDefined();
  return found ?? {};
}
const isFarida = ({ displayName }: JsonRecord) => displayName === 'Farida Khan';

test('a bill sold on tiles is saved once when the screen is left or the browser dies', async () => {
  await signInAt(page());
  await goTo('billing');
  await page().getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500', PATIENCE);
  await press('Enter');
  await page().waitForURL(/#billing$/, PATIENCE);
  const customer = await debtor();
  const sellOnCredit = async () => {
    await payOnPage(page(), { prices: [45], customer });
    const credit = page().getByRole('button', { name: /^Credit/ });
    await credit.first().click();
    await slowDown();
    await press('Enter');
  };

  await sellOnCredit();
  await goTo('billing'); // the bill that is being saved still shows there
  await page().locator('.cart-item').waitFor(PATIENCE);
  await scanAt(page(), COCONUT);
  await sees('Not on the bill: Tender coconut');
  await page().waitForURL(/#paymentSuccess$/, PATIENCE);
  await goTo('billing');
  await sees('Cart is empty');
  await sold(1);

  await sellOnCredit();
  const stored = await copies();
  await page().waitForURL(/#paymentSuccess$/, PATIENCE);
  await dieWith(stored);
  await goTo('billing');
  await sees(/^Bill saved successfully — #\d+$/);
  expect(await page().locator('.cart-item').count()).toBe(0);
  await sold(2);
});

test('a bill sold at the counter is saved once when the screen is left or the browser dies', async () => {
  const before = await billsOnCloud();
  const layout = { homeScreenLayoutType: 2, showPaymentSuccess: true };
  expect(await askTill(page(), 'PUT', '/v3/Manage/EditBillingLayoutSetting', layout)).toMatchObject({ ok: true });
  const customer = await debtor();
  const sellOnCredit = async () => {
    await openWithBill(page(), 'billing', { prices: [45], customer });
    await total('45.00');
    await page().getByRole('combobox', { name: 'Payment Method' }).click();
    await page().getByRole('option', { name: 'Credit' }).click();
    await slowDown();
    await press('F7');
  };

  await sellOnCredit();
  const stored = await copies();
  await total('0.00');
  await dieWith(stored);
  await goToCounter(page());
  await sees(/^Bill saved successfully — #\d+$/);
  await total('0.00');
  await sold(before + 1);

  await sellOnCredit();
  await goTo('dashboard');
  await page()
    .locator('main.counter')
    .waitFor({ ...PATIENCE, state: 'detached' });
  await goToCounter(page());
  await press('F7'); // the bill that is being saved still shows there, as if it was to be paid in cash
  await scanAt(page(), COCONUT);
  await scanAt(page(), COCONUT);
  await total('90.00');
  await sold(before + 2);
  expect(await waysToPay()).toEqual(Array(before + 2).fill([CREDIT]));
});
