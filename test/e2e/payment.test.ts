// Payments in the real program, with and without the internet: on credit, in several parts and in loyalty points. However often "Validate
// Payment" is pressed, one bill is saved.

import { expect, test } from 'vitest';
import { isRecord, type JsonRecord, recordsOf } from '../../src/rules/values.ts';
import { payOnPage, recordsAt } from '../support/billOnPage.ts';
import { askTill, hearsKeys, scanAt, signInAt } from '../support/tillPage.ts';
import { killWorker } from './deaths.ts';
import { hasShop, openTill, type Till } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const [CREDIT, CASH, CARD, UPI, POINTS] = [1, 2, 4, 5, 100];
const [NEAR_HIS_LIMIT, HAS_POINTS] = ['Farida Khan', 'Sunita Rao'];

const sees = (till: Till, text: string | RegExp) => till.page().getByText(text).first().waitFor(PATIENCE);
const button = (till: Till, name: string | RegExp) => till.page().getByRole('button', { name }).first();
const goOffline = (till: Till) => till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
const goOnline = (till: Till) => till.cloud.steer('DELETE', '/faults');
const isPaid = (till: Till) => till.page().waitForURL(/#paymentSuccess$/, PATIENCE);

async function openRegister(till: Till): Promise<void> {
  await till.page().setViewportSize({ width: 1366, height: 768 }); // in a lower window the digits are hidden at first
  await signInAt(till.page());
  await till.page().evaluate(`location.hash = '#billing'`); // leads to the form that opens the register
  await till.page().getByRole('textbox', { name: 'Opening Cash Balance' }).fill('2000');
  await till.page().keyboard.press('Enter');
  await till.page().waitForURL(/#billing$/, PATIENCE);
  await hasShop(till);
}

/** Changes the customer while the bill is being paid. */
async function sellTo(till: Till, name: string): Promise<void> {
  await till.page().locator('.guest').click();
  const picker = till.page().getByRole('dialog');
  await hearsKeys(till.page());
  await till.page().keyboard.type(name);
  await picker.getByText(name).first().click(PATIENCE);
  await picker.waitFor({ state: 'detached', ...PATIENCE });
}

const partsOf = (till: Till) => () => till.page().locator('.plines li').allInnerTexts();

const customerNamed = async (till: Till, name: string) => {
  const customers = await recordsAt(till.page(), '/v3/Customer/list');
  return customers.find(({ displayName }) => displayName === name) ?? expect.fail(`Nobody is called ${name}`);
};

const fieldOf = (record: unknown, field: string): JsonRecord => {
  const value = isRecord(record) ? record[field] : null;
  return isRecord(value) ? value : {};
};

const billsOnCloud = async (till: Till): Promise<number> => {
  const state = await till.cloud.steer('GET', '/state');
  return Number(fieldOf(state, 'counts').bill);
};

/** The latest bills, each once: the till has two lists, and a bill that was paid in part is in both. */
async function latestBills(till: Till): Promise<readonly JsonRecord[]> {
  const lists = await Promise.all(['PL', 'PM'].map((kind) => askTill(till.page(), 'POST', `/v3/Sales/Order/list${kind}`, {})));
  const bills = lists.flatMap((reply) => recordsOf(fieldOf(reply, 'data').data));
  const single = new Map(bills.map((bill) => [bill.uuid, bill]));
  return [...single.values()].toSorted((a, b) => String(b.orderedDate).localeCompare(String(a.orderedDate)));
}

/** The payments of the newest bills as stored in the cloud, the newest bill first. */
async function paymentsOnCloud(till: Till, count: number): Promise<unknown[]> {
  const uuids = (await latestBills(till)).slice(0, count).map(({ uuid }) => uuid);
  const stored = await Promise.all(uuids.map((uuid) => till.cloud.steer('GET', `/state?kind=bill&uuid=${uuid}`)));
  return stored.map((record) => {
    const { listOrderPayments } = fieldOf(fieldOf(record, 'fields'), 'body');
    return recordsOf(listOrderPayments).map(({ paymentTypeId, paymentTotal }) => [paymentTypeId, paymentTotal]);
  });
}

test('bills on credit up to the limit, in several parts or after "Back" are stored as they were paid', async () => {
  const till = await openTill();
  const page = till.page();
  await openRegister(till);
  const customer = await customerNamed(till, NEAR_HIS_LIMIT); // may still owe 150
  const before = await billsOnCloud(till);
  await goOffline(till);

  await payOnPage(page, { prices: [151], customer });
  await button(till, /^Credit/).click();
  await page.keyboard.press('Enter');
  await sees(till, "This customer's credit limit would be passed");
  await button(till, 'Remove 1').click();
  await button(till, /^Cash/).click();
  await button(till, /^1$/).click();
  await button(till, /^Credit/).click();
  await sees(till, 'Paid ₹1.00 · ₹150.00 on credit');
  await page.keyboard.press('Enter');
  await isPaid(till);

  await payOnPage(page, { prices: [100] });
  await button(till, /Split equally/).press('Enter');
  await page.getByRole('menuitem', { name: 'Split equally into 3' }).press('Enter');
  await page.getByRole('menu').waitFor({ state: 'detached', ...PATIENCE }); // an open menu takes all keys
  for (const key of ['F1', 'F3']) await page.keyboard.press(key);
  const pressLast = `dispatchEvent(new KeyboardEvent('keydown', { key: 'F4' })), document.activeElement.textContent`;
  expect(await page.evaluate(pressLast)).toContain('Validate Payment'); // already has the focus, so that even the quickest Enter finds it
  await sees(till, 'Fully Paid ₹100.00');
  await scanAt(page, '8901234567890'); // at the wrong moment
  await page.evaluate('new Promise((done) => setTimeout(done, 150))');
  expect(page.url()).toMatch(/#payment$/);
  await page.keyboard.press('Enter');
  await isPaid(till);

  await payOnPage(page, { prices: [430] });
  await page.evaluate(`document.querySelector('.app').inert = true`); // as under the lock
  await page.keyboard.press('F2');
  await page.evaluate(`document.querySelector('.app').inert = false`);
  await page.keyboard.press('Control+F3');
  await page.keyboard.press('F1');
  for (const digit of ['5', '0', '0']) await button(till, new RegExp(`^${digit}$`)).click();
  await sees(till, 'Change Due');
  await expect.poll(() => page.locator('.plines li').count()).toBe(1);
  await page.keyboard.press('Enter');
  await isPaid(till);

  await payOnPage(page, { prices: [95] });
  for (const digit of ['5', '0']) await button(till, new RegExp(`^${digit}$`)).click();
  await button(till, 'Back').click(); // he wants one more thing
  await page.locator('.cart-item').first().waitFor(PATIENCE);
  await scanAt(page, 'FV-09'); // for 45
  await expect.poll(() => page.locator('.cart-item').count(), PATIENCE).toBe(2);
  await page.keyboard.press('F7');
  await button(till, /^Cash/).waitFor(PATIENCE);
  await page.keyboard.press('F3');
  await sees(till, 'Fully Paid ₹140.00');
  await page.keyboard.press('Enter');
  await isPaid(till);

  await payOnPage(page, { prices: [210] });
  const type = (digits: string) => page.keyboard.type(digits, { delay: 90 }); // slower than a scanner types
  await scanAt(page, '8901234567890'); // none of its digits stay in the amount
  await type('5');
  await scanAt(page, 'FV-09');
  await type('07');
  await page.keyboard.press('Backspace');
  await type('0');
  await scanAt(page, '4711');
  await sees(till, '₹290.00');
  await page.keyboard.press('Enter');
  await isPaid(till);

  await payOnPage(page, { prices: [70] });
  await button(till, 'Rest in cash').click(); // this disables the button, so it can't take the Enter
  await page.keyboard.press('Enter');
  await isPaid(till);

  await goOnline(till);
  await expect.poll(() => page.evaluate('zelmarDesktop.syncNow()').then(() => billsOnCloud(till)), PATIENCE).toBe(before + 6);
  const paid = await paymentsOnCloud(till, 6);
  expect(paid).toHaveLength(6);
  const split = [
    [CASH, 33.33],
    [CARD, 33.33],
    [UPI, 33.34],
  ];
  const onCredit = [
    [CASH, 1],
    [CREDIT, 150],
  ];
  const inTwoGoes = [
    [CASH, 50],
    [CARD, 90],
  ];
  expect(paid).toEqual(expect.arrayContaining([[[CASH, 430]], [[CASH, 210]], [[CASH, 70]], split, onCredit, inTwoGoes])); // in any order
});

test('points need the internet, and repeated presses or a dead worker still save one bill', async () => {
  const till = await openTill({ env: { NODE_OPTIONS: '--inspect=127.0.0.1:0' } });
  const page = till.page();
  await openRegister(till);

  await payOnPage(page, { prices: [95], customer: await customerNamed(till, HAS_POINTS) });
  for (const digit of ['5', '0']) await button(till, new RegExp(`^${digit}$`)).click();
  await button(till, /Use loyalty/).click();
  await sees(till, 'Fully Paid ₹95.00');
  await button(till, 'Back').click();
  await page.locator('.cart-item').first().waitFor(PATIENCE);
  await page.keyboard.press('F7');
  await expect.poll(partsOf(till), PATIENCE).toEqual([expect.stringContaining('₹50.00')]); // his cash stays, without the points
  await button(till, /^Cash/).click();
  await page.keyboard.press('Enter');
  await isPaid(till);

  await payOnPage(page, { prices: [3001], customer: await customerNamed(till, HAS_POINTS) });
  await button(till, /Use loyalty/).click();
  await expect.poll(partsOf(till), PATIENCE).toHaveLength(1);
  await sellTo(till, NEAR_HIS_LIMIT);
  await expect.poll(partsOf(till), PATIENCE).toEqual([]); // the points belonged to the other customer
  await sellTo(till, HAS_POINTS);
  await button(till, /Use loyalty/).click();
  await page.keyboard.press('F1');
  await goOffline(till);
  await button(till, /^Validate Payment/).click();
  await sees(till, 'Using loyalty points needs the internet. Take another payment, or connect and try again.');
  await goOnline(till);
  await expect
    .poll(async () => {
      await button(till, /^Validate Payment/)
        .click({ timeout: 1000 })
        .catch(() => {}); // the till takes a moment to notice that it is online
      return page.url();
    }, PATIENCE)
    .toContain('#paymentSuccess');
  const [sold] = await latestBills(till);
  const stored = fieldOf(await askTill(page, 'GET', `/v3/Sales/Order/Get/${sold?.uuid}`), 'data');
  const names = recordsOf(fieldOf(stored, 'salesOrder').listOrderPayments).map(({ name }) => String(name)); // as a reprint shows them
  expect(names).toContain('Loyalty points');
  for (const name of names) await sees(till, name);

  await expect
    .poll(() => paymentsOnCloud(till, 1), PATIENCE)
    .toEqual([
      [
        [POINTS, 450],
        [CASH, 2551],
      ],
    ]);

  const pressWildly = `
    const key = [...document.querySelectorAll('button')].find((one) => one.textContent.startsWith('Validate Payment'));
    for (const name of ['Enter', 'F1', 'F2']) window.dispatchEvent(new KeyboardEvent('keydown', { key: name }));
    for (let press = 0; press < 5; press++) key.click();`;
  await payOnPage(page, { prices: [8001] });
  await page.keyboard.press('F1');
  await sees(till, 'Fully Paid ₹8,001.00');
  await page.evaluate(pressWildly);
  await isPaid(till);

  await payOnPage(page, { prices: [7001] });
  await page.keyboard.press('F1');
  await sees(till, 'Fully Paid ₹7,001.00');
  const death = killWorker(till);
  await page.evaluate(pressWildly);
  await death;
  await isPaid(till);
  const prices = async () => (await latestBills(till)).slice(0, 4).map(({ netPrice }) => netPrice);
  await expect.poll(prices, PATIENCE).toContain(7001); // the new worker may just be starting
  const ours = (await prices()).map(Number).filter((price) => [7001, 8001, 3001].includes(price));
  expect(ours.toSorted((a, b) => a - b)).toEqual([3001, 7001, 8001]); // bills of the same second come in any order
});
