// A shift from its float to the count, by keyboard alone, the internet gone in the middle of it. What the cashier reads, what the printer
// gives and what the cloud has in the end is one sum.

import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { isRecord, recordsOf } from '../../src/rules/values.ts';
import { recordsAt } from '../support/billOnPage.ts';
import { startNetworkPrinter } from '../support/networkPrinter.ts';
import { readPaper } from '../support/printerPaper.ts';
import { askTill, signInAt, tabTo } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer

test('opened, sold, paid out, refunded and closed short, with both slips, and the next shift opens', {
  timeout: 120_000,
}, async () => {
  const till = await openTill();
  const page = till.page();
  const printer = await startNetworkPrinter();
  const type = (text: string) => page.keyboard.type(text);
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  const pressOn = async (name: string) => {
    await tabTo(page, name);
    await press('Enter');
  };
  const sees = (text: string | RegExp) => page.getByText(text).first().waitFor(PATIENCE);
  const goTo = (screen: string) => page.evaluate(`location.hash = '#${screen}'`);
  const expectedCash = async () => {
    await goTo('shift');
    return (await page.locator('.drawer-sum .fig').innerText(PATIENCE)).replace(/\s/g, '');
  };
  const sell = async (name: string) => {
    await press('F2');
    await type(name);
    await page.locator('.product-grid .card:first-child', { hasText: new RegExp(name, 'i') }).waitFor(PATIENCE);
    await press('Tab', 'Tab', 'Enter');
    await page.locator('.cart-item').waitFor(PATIENCE);
    await press('F7');
    await page.waitForURL(/#payment$/, PATIENCE);
    await press('F1');
    await sees('Fully Paid');
    await press('Enter');
    await sees('Payment Successful');
    await press('Enter');
    await sees('Cart is empty');
  };

  await signInAt(page);
  const settings = { mode: 'tcp', host: printer.host, port: printer.port };
  await page.evaluate(`zelmarDesktop.print.action(${JSON.stringify({ action: 'settings:set', settings })})`);
  await pressOn('Open POS Billing');
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).waitFor(PATIENCE);
  await type('500.50\n');
  await page.locator('.product-grid .card').first().waitFor(PATIENCE);
  await sell('curd');
  expect(await expectedCash()).toBe('₹535.50');

  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  await goTo('billing');
  await page.locator('.product-grid .card').first().waitFor(PATIENCE);
  await sell('coconut');
  expect(await expectedCash()).toBe('₹580.50');
  await pressOn('Cash Out');
  await type('40.25\n');
  await sees('Pay Out');
  await pressOn('Print');
  expect(readPaper(await printer.whole(1)).picture).not.toBeNull();
  await pressOn('Cash In');
  await type('100\n');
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

  expect(await expectedCash()).toBe('₹595.25');
  await pressOn('Close Register');
  await sees('Counted Cash in Drawer');
  await type('590\n');
  await sees('Short by');
  expect(await page.locator('.diff').innerText()).toMatch(/SHORT\s+Difference\s+Short by ₹5.25/);
  await press('Enter');
  await page.waitForURL(/#dashboard$/);
  expect(readPaper(await printer.whole(2)).picture?.height).toBeGreaterThan(500);

  await goTo('shift');
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).waitFor(PATIENCE);
  await type('590\n');
  await sees('Shift #2 is active');

  await till.cloud.steer('DELETE', '/faults');
  await page.evaluate('zelmarDesktop.syncNow()');
  await expect.poll(() => page.evaluate('zelmarDesktop.unsentCount()'), PATIENCE).toBe(0);
  const reply = await askTill(page, 'GET', '/v3/Shift/list?allUsers=true');
  const shifts = recordsOf(reply.ok && isRecord(reply.data) ? reply.data.data : null);
  const closed = { cashOnStart: 500.5, totalExpectedCashAmount: 595.25, cashOnEnd: 590, difference: -5.25 };
  expect(shifts).toEqual(expect.arrayContaining([expect.objectContaining(closed)]));
  expect(printer.jobs()).toHaveLength(2);
  await printer.stop();
});

test('a shift from another till whose sales are not known yet says so, shows no sum, and closes all the same', {
  timeout: 120_000,
}, async () => {
  const till = await openTill();
  const page = till.page();
  const missing = page.getByText('are not known here yet');
  await signInAt(page, 'ravi@banyan.example'); // in the middle of his shift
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
  await expect.poll(taken, PATIENCE).not.toBeNull(); // and the till will never hear of it

  await page.evaluate(`location.hash = '#shift'`);
  await missing.waitFor(PATIENCE);
  expect(await page.locator('main').innerText()).not.toMatch(/₹/);
  await tabTo(page, 'Close Register');
  await page.keyboard.press('Enter');
  await page.getByRole('textbox', { name: 'Counted Cash in Drawer' }).waitFor(PATIENCE);
  await page.keyboard.type('1500\n');
  expect(await missing.isVisible()).toBe(true);
  expect(await page.locator('main').innerText()).not.toMatch(/SHORT|OVER|Exact|₹\d/);
  await page.keyboard.press('Enter');
  await page.waitForURL(/#dashboard$/, PATIENCE);
});
