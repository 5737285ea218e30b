// A shift from the opening cash to the count, by keyboard alone, with the internet lost in between. The screen, the printed slips and the
// cloud have the same sums in the end.

import { randomUUID } from 'node:crypto';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { createBillMaker } from '../../sandbox/testTill.ts';
import { isRecord, recordsOf } from '../../src/rules/values.ts';
import { recordsAt } from '../support/billOnPage.ts';
import { startNetworkPrinter } from '../support/networkPrinter.ts';
import { readPaper } from '../support/printerPaper.ts';
import { askTill, fieldHears, hearsKeys, nextCustomer, rest, signInAt, tabTo } from '../support/tillPage.ts';
import { hasShop, openTill } from './till.ts';

const PATIENCE = { timeout: 60_000 }; // for a busy computer

// One bill each of 35, 45, 54 and 78, and one of 135 with 60 paid at once.
const TAKINGS =
  'Total sales Cash ₹140.00 · Online payment ₹54.00 · Card ₹39.00 · UPI ₹39.00 ₹347.00 Given on credit ₹75.00 ' +
  'Due payments received Cash ₹40.00 · UPI ₹15.50 ₹55.50 Collected';

/** Sells with the other payment methods and takes money for a debt, by the requests that their screens send. */
async function restOfTheDay(page: Page): Promise<void> {
  const detail = await askTill(page, 'GET', '/v3/Shift/GetActiveDetail');
  const shift = detail.ok && isRecord(detail.data) && isRecord(detail.data.shift) ? detail.data.shift : {};
  const [customer] = await recordsAt(page, '/v3/Customer/list');
  const billOf = createBillMaker();
  const sale = { shiftUuid: String(shift.uuid), customerUuid: String(customer?.uuid) };
  const bills = [
    billOf([['milk', 2]], { ...sale, paid: [{ paymentTypeId: 3 }] }),
    billOf([['tomato', 2]], { ...sale, paid: [{ paymentTypeId: 4, share: 0.5 }, { paymentTypeId: 5 }] }),
    billOf([['coconut', 3]], { ...sale, paid: [{ paymentTypeId: 2, amount: 60 }, { paymentTypeId: 1 }] }),
  ];
  const save = async (url: string, body: unknown) =>
    expect(await askTill(page, 'POST', url, body)).toMatchObject({ ok: true, data: { code: '0' } });
  for (const bill of bills) await save('/v3/Sales/Order/Create', bill);
  const now = new Date().toISOString().slice(0, 19).replace('T', ' ');
  const due = {
    customerUUId: customer?.uuid,
    type: 1,
    comment: 'Part of the coconuts',
    paymentDate: now.slice(0, 10),
    updatedDate: now,
  };
  await save('/v3/Ledger/Create', { ...due, uuid: randomUUID(), amount: 40, paymentTypeId: 3 });
  await save('/v3/Ledger/Create', { ...due, uuid: randomUUID(), amount: 15.5, paymentTypeId: 4 });
}

test('a shift with sales, refunds and cash movements closes with the right difference, and the next one opens', async () => {
  const till = await openTill();
  const page = till.page();
  const printer = await startNetworkPrinter();
  const type = async (text: string) => {
    await page.keyboard.type(text);
    await rest(page);
  };
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  const pressOn = async (name: string) => {
    await tabTo(page, name);
    await press('Enter');
  };
  const sees = (text: string | RegExp) => page.getByText(text).first().waitFor(PATIENCE);
  const goTo = (screen: string) => page.evaluate(`location.hash = '#${screen}'`);
  const expectCash = async (amount: string) => {
    await goTo('shift');
    await expect.poll(async () => (await page.locator('.drawer-sum .fig').innerText()).replace(/\s/g, ''), PATIENCE).toBe(amount);
  };
  const sell = async (name: string) => {
    await press('F2');
    await type(name);
    await page
      .locator('.product-grid .card')
      .first()
      .filter({ hasText: new RegExp(name, 'i') })
      .waitFor(PATIENCE);
    await press('Tab', 'Tab', 'Enter');
    await page.locator('.cart-item').waitFor(PATIENCE);
    await press('F7');
    await page.waitForURL(/#payment$/, PATIENCE);
    await page.getByRole('button', { name: /^Cash/ }).first().waitFor(PATIENCE);
    await press('F1');
    await sees('Fully Paid');
    await press('Enter');
    await nextCustomer(page);
    await sees('Cart is empty');
  };

  await signInAt(page);
  const settings = { mode: 'tcp', host: printer.host, port: printer.port };
  await page.evaluate(`zelmarDesktop.print.action(${JSON.stringify({ action: 'settings:set', settings })})`);
  const slowly = { kind: 'slow', ms: 2_000, when: 'before' };
  await till.cloud.steer('POST', '/faults', { match: { path: '/v3/Shift/GetActiveDetail' }, do: slowly });
  await goTo('shift');
  await sees('Loading shift data...');
  expect(await page.locator('h1').innerText(), 'nobody knows yet').not.toContain('No active shift');
  await fieldHears(page, 'Opening Cash Balance');
  await goTo('dashboard');
  await pressOn('Open POS Billing');
  await fieldHears(page, 'Opening Cash Balance');
  await type('500.50');
  await press('Enter');
  await page.locator('.product-grid .card').first().waitFor(PATIENCE);
  await sell('curd');
  await expectCash('₹535.50');

  await hasShop(till);
  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  await restOfTheDay(page);
  await goTo('billing');
  await page.locator('.product-grid .card').first().waitFor(PATIENCE);
  await sell('coconut');
  await expectCash('₹680.50'); // with 60 from the third bill and 40 from its customer's debt
  const takings = async () => (await page.locator('.takings').innerText()).replace(/\s+/g, ' ');
  await expect.poll(takings, PATIENCE).toContain(TAKINGS);
  expect(await takings()).toMatch(/₹327.50$/);

  await pressOn('Cash Out');
  await hearsKeys(page);
  await type('40.25');
  await press('Enter');
  await sees('Pay Out');
  await pressOn('Print');
  expect(readPaper(await printer.whole(1)).picture).not.toBeNull();
  await pressOn('Cash In');
  await hearsKeys(page);
  await type('100');
  await press('Enter');
  await sees('Pay In');

  await goTo('orderHistory');
  await pressOn('View');
  await sees('Order Information');
  await pressOn('Process Refund');
  await sees('Select Items to Refund');
  await tabTo(page, 'Tender coconut');
  await press('Space');
  await tabTo(page, 'Refund Reason');
  await type('Dry inside');
  await pressOn('Refund ₹45.00');
  await sees('Refund processed successfully');
  await page.waitForURL(/#orderHistory$/);

  await expectCash('₹695.25');
  await pressOn('Close Register');
  await fieldHears(page, 'Counted Cash in Drawer');
  await type('690');
  await press('Enter');
  await sees('Short by');
  await expect.poll(() => page.locator('.diff').innerText()).toMatch(/SHORT\s+Difference\s+Short by ₹5.25/);
  await press('Enter');
  await page.waitForURL(/#dashboard$/);
  expect(readPaper(await printer.whole(2)).picture?.height).toBeGreaterThan(500);

  await goTo('shift');
  await fieldHears(page, 'Opening Cash Balance');
  await type('690');
  await press('Enter');
  await sees('Shift #2 is active');

  await till.cloud.steer('DELETE', '/faults');
  await page.evaluate('zelmarDesktop.syncNow()');
  await expect.poll(() => page.evaluate('zelmarDesktop.unsentCount()'), PATIENCE).toBe(0);
  const reply = await askTill(page, 'GET', '/v3/Shift/list?allUsers=true');
  const shifts = recordsOf(reply.ok && isRecord(reply.data) ? reply.data.data : null);
  const sold = { totalNetSale: 347, totalRefund: 45, totalCashPayment: 140, totalCashIn: 140, totalCashOut: 40.25 };
  const closed = { ...sold, cashOnStart: 500.5, totalExpectedCashAmount: 695.25, cashOnEnd: 690, difference: -5.25 };
  expect(shifts).toEqual(expect.arrayContaining([expect.objectContaining(closed)]));
  expect(printer.jobs()).toHaveLength(2);
  await printer.stop();
});

test('a shift whose sales are not fully known here shows no sums, but can be closed', async () => {
  const till = await openTill();
  const page = till.page();
  const missing = page.getByText('are not known here yet');
  await signInAt(page, 'ravi@banyan.example'); // his shift is already open
  await till.cloud.steer('POST', '/faults', {
    match: { path: '/v3/Ledger/Create' },
    times: 0,
    do: { kind: 'lostAnswer', how: 'hang' },
  });
  const customers = () => recordsAt(page, '/v3/Customer/list');
  await expect.poll(async () => (await customers()).length, PATIENCE).toBeGreaterThan(0);
  const [customer] = await customers();
  const now = new Date().toISOString().slice(0, 19).replace('T', ' ');
  const payment = { uuid: randomUUID(), customerUUId: customer?.uuid, type: 1, amount: 120, paymentTypeId: 3 };
  const saved = await askTill(page, 'POST', '/v3/Ledger/Create', { ...payment, createdDate: now, updatedDate: now });
  expect(saved).toMatchObject({ ok: true, data: { code: '0' } });
  const taken = () => till.cloud.steer('GET', `/state?kind=ledger&uuid=${payment.uuid}`).catch(() => null);
  await expect.poll(taken, PATIENCE).not.toBeNull(); // the server has the payment, but its answer never reaches the till

  await page.evaluate(`location.hash = '#shift'`);
  await missing.waitFor(PATIENCE);
  expect(await page.locator('main').innerText()).not.toMatch(/₹/);
  await tabTo(page, 'Close Register');
  await page.keyboard.press('Enter');
  await fieldHears(page, 'Counted Cash in Drawer');
  await page.keyboard.type('1500\n');
  await expect.poll(() => missing.isVisible()).toBe(true);
  expect(await page.locator('main').innerText()).not.toMatch(/SHORT|OVER|Exact|₹\d/);
  await page.keyboard.press('Enter');
  await page.waitForURL(/#dashboard$/, PATIENCE);
});
