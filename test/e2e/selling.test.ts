// Selling from the product tiles in the real program, offline: by touch, by keyboard alone and by scanner. Afterwards every bill is in the
// cloud once, with the amount that the cashier saw.

import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { withCheckDigit } from '../../sandbox/demo/barcode.ts';
import { isRecord, recordsOf } from '../../src/rules/values.ts';
import { askTill, isStored, nextCustomer, paymentIsOver, rest, scanAt, signInAt } from '../support/tillPage.ts';
import { crashPage } from './deaths.ts';
import { hasShop, openTill, type Till } from './till.ts';

const PATIENCE = { timeout: 60_000 }; // for a busy computer
const codeOf = (number: number) => withCheckDigit(`2${String(number).padStart(11, '0')}`); // the shop's own codes
const [SUGAR, MILK, BUTTER] = [codeOf(6), codeOf(12), codeOf(14)];
const TOMATOES = '12';

async function openShop() {
  const till = await openTill();
  await signInAt(till.page(), 'ravi@banyan.example'); // his shift is already open
  const openBilling = async () => {
    await till.page().evaluate(`location.hash = '#billing'`);
    await till.page().locator('.product-grid .card').first().waitFor(PATIENCE);
  };
  await openBilling();
  await hasShop(till);
  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });

  const press = async (...keys: string[]) => {
    for (const key of keys) await till.page().keyboard.press(key);
  };
  const sees = (text: string | RegExp) => till.page().getByText(text).first().waitFor(PATIENCE);
  return {
    till,
    openBilling,
    press,
    sees,
    async type(text: string) {
      await till.page().keyboard.type(text);
      await rest(till.page());
    },
    /** By touch, which a browser tells from a mouse click. */
    async tap(...texts: (string | RegExp)[]) {
      for (const text of texts) await touch(till, till.page().getByText(text).last());
    },
    tapTwice: (text: string) => touch(till, till.page().getByText(text).last(), 2),
    async tapProduct(...names: string[]) {
      for (const name of names) await touch(till, till.page().locator('.card', { hasText: name }).first());
    },
    /** Types the codes as a scanner does: faster than a person, wherever the focus is. */
    async scan(...codes: string[]) {
      for (const code of codes) await scanAt(till.page(), code);
    },
    bill: async () => (await till.page().locator('.cart-item .l1').allInnerTexts()).map((line) => line.replace(/\s+/g, ' ')),
    total: async () => Number((await till.page().locator('.totals .fig').innerText()).replace(/[^\d.]/g, '')),
  };
}

async function touch(till: Till, target: Locator, times = 1): Promise<void> {
  // The page may replace the element meanwhile; then the new one is looked for.
  const place = async () => {
    await target.waitFor(PATIENCE);
    await target.scrollIntoViewIfNeeded().catch(() => null);
    return target.boundingBox();
  };
  const box = (await place()) ?? (await place());
  if (!box) throw new Error('Nothing there to touch');
  const finger = await till.page().context().newCDPSession(till.page());
  const at = { x: box.x + box.width / 2, y: box.y + box.height / 2 };
  for (let tap = 0; tap < times; tap++) {
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [at] });
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  }
  await finger.detach();
}

/** What the till has sold, the newest first. */
async function soldAt(till: Till) {
  const reply = await askTill(till.page(), 'POST', '/v3/Sales/Order/listPM');
  return recordsOf(reply.ok && isRecord(reply.data) ? reply.data.data : null);
}

const cloudBills = async (till: Till) => Object(await till.cloud.steer('GET', '/state')).counts.bill as number;

test('bills made offline by touch, by keyboard and by scanner reach the cloud once each', async () => {
  const { till, press, type, tap, tapTwice, tapProduct, scan, sees, bill, total } = await openShop();
  const shown: number[] = [];
  const payInCash = async () => {
    await till.page().getByRole('button', { name: /^Cash/ }).first().waitFor(PATIENCE);
    await press('F1');
  };
  const billsOnCloud = await cloudBills(till);

  await tapProduct('Sugar 1 kg', 'Sugar 1 kg', 'Filter coffee');
  await tap('Oat milk', /^Add to Cart/);
  await sees('+ Oat milk');
  await expect.poll(bill, PATIENCE).toEqual(['#1 Sugar 1 kg 92.00', '#2 Filter coffee 68.25']);
  shown.push(await total());
  await tap('Payment', '₹500.00', 'Cash');
  await sees('Change Due');
  await tap('Complete Sale');
  await paymentIsOver(till.page());
  await tapTwice('New Order'); // the second tap must not add the product that is there on the next screen
  await sees('Cart is empty');

  await press('F2');
  await type('milk');
  await press('F2'); // starts a new search
  await type('curd');
  await till.page().locator('.product-grid .card').first().filter({ hasText: 'Curd' }).waitFor(PATIENCE);
  await press('Tab', 'Tab', 'Enter', '+', '+');
  await expect.poll(bill, PATIENCE).toEqual(['#1 Curd 400 g 105.00']);
  shown.push(await total());
  await press('F7', 'F7');
  await payInCash();
  await sees('Fully Paid');
  const { keyboard } = till.page();
  for (const _pressed of ['once', 'held', 'held']) await keyboard.down('Enter');
  await keyboard.up('Enter');
  await nextCustomer(till.page());
  await sees('Cart is empty');

  await scan(MILK, MILK, BUTTER, TOMATOES);
  await sees('₹38.90 per kg');
  await type('1.25');
  await press('Enter');
  const hold = `dispatchEvent(new KeyboardEvent('keydown', { key: 'F8' })), document.activeElement.closest('[role="dialog"]') !== null`;
  expect(await till.page().evaluate(hold)).toBe(true); // so that a name that is typed at once lands in the dialog
  await type('Table 5');
  await press('Enter');
  await sees('Cart is empty');
  await press('F9');
  await tap('Resume Order');
  await tap(/Table butter/);
  await tap('No Discount');
  await sees(/^Regular customer/);
  expect(await till.page().getByText('Monsoon sale').count()).toBe(0); // the owner has ended this discount
  await tap(/^Regular customer/, /^Add to Cart/);
  await tap('+ Discount', '10%');
  await press('Delete', 'F7'); // while the dialog is open, these keys neither remove a line nor open the payment
  await tap('Apply');
  await tap('+ Charges', 'Packing', 'Apply Charges');
  await sees('Charges (1)');
  await expect.poll(bill, PATIENCE).toEqual(['#1 Toned milk 500 ml 54.00', '#2 Table butter 100 g 54.00', '#3 Tomatoes 48.63']);
  shown.push(await total());
  await press('F7');
  await payInCash();
  await sees('Fully Paid');
  await press('Enter');
  await sees('Payment Successful');

  const latest = (await soldAt(till)).slice(0, shown.length); // bills of the same second come in any order
  const sold = shown.flatMap((amount) => latest.filter(({ netPrice }) => netPrice === amount));
  expect(sold.map(({ netPrice }) => netPrice)).toEqual(shown);
  await till.cloud.steer('DELETE', '/faults');
  await till.page().evaluate('zelmarDesktop.syncNow()');
  await expect.poll(() => till.page().evaluate('zelmarDesktop.unsentCount()'), PATIENCE).toBe(0);
  const uploaded = await Promise.all(sold.map(({ uuid }) => till.cloud.steer('GET', `/state?kind=order&uuid=${uuid}`)));
  expect(uploaded).toMatchObject(shown.map((netPrice) => ({ fields: { body: { netPrice } } })));
  expect(await cloudBills(till)).toBe(billsOnCloud + shown.length);
});

test('an unfinished bill survives a crash of the page and of the program', async () => {
  const { till, openBilling, scan, bill } = await openShop();
  await scan(MILK, SUGAR);
  await isStored(till.page());
  await crashPage(till);
  await openBilling();
  await expect.poll(bill, PATIENCE).toEqual(['#1 Toned milk 500 ml 27.00', '#2 Sugar 1 kg 46.00']);
  await scan(MILK);
  await isStored(till.page());
  await till.restart('kill');
  await openBilling();
  await expect.poll(bill, PATIENCE).toEqual(['#1 Toned milk 500 ml 54.00', '#2 Sugar 1 kg 46.00']);
});
