// Items are scanned while a dialog is open, money is counted, a bill is being saved or the till is locked. Each item is then on the right
// bill, once, or the cashier is told that it is on none.

import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { JsonRecord } from '../../src/rules/values.ts';
import { createPinHasher } from '../../src/ui/session/pin/pinHash.ts';
import { openCounter, shelfCode } from '../support/atCounter.ts';
import { recordsAt } from '../support/billOnPage.ts';
import { hearsKeys, isStored, keep, openAnew, paymentIsOver, scanAt, signInAt } from '../support/tillPage.ts';
import { openTill, type Till } from './till.ts';

const PATIENCE = { timeout: 60_000 }; // for a busy computer
const CARROTS = 'FV-04'; // sold by weight
const LEMON = 'FV-10';
const [COCONUT, IN_RUSSIAN] = ['FV-09', 'АМ-09'];
const [UNKNOWN, UNKNOWN_TOO] = ['8901234567895', '4711-X'];
const DEAR = shelfCode(25); // costs more than a customer near his credit limit may owe
const PIN = '2468';

interface Moment {
  readonly at: string;
  readonly open: () => Promise<unknown>;
  /** The item is on the bill at once (`sold`), once the dialog has closed (`waits`) or never (`left`). The last two are announced. */
  readonly fate: 'sold' | 'waits' | 'left';
  /** Back to the bill. */
  readonly close?: () => Promise<unknown>;
}

/** The quantity of each item on the bill, as the screen shows it. */
type Pieces = () => Promise<Readonly<Record<string, number>>>;

interface Thing {
  readonly name: string;
  readonly code: string;
}

/** The products that have a barcode and open no dialog. Of two with the same code only the first, which a scan finds. */
async function goodsOf(page: Page): Promise<Thing[]> {
  let products: readonly JsonRecord[] = [];
  while (products.length < 50) products = await recordsAt(page, '/v3/Product/list'); // they are loaded a little after the sign-in
  const plain = products.filter(({ soldBy, barCode, stockInHand }) => soldBy === 0 && barCode && Number(stockInHand) > 5);
  const single = new Map(plain.toReversed().map(({ barCode, title }) => [String(barCode), String(title)]));
  return [...single].map(([code, name]) => ({ name, code }));
}

function walkAt(till: Till, goods: Thing[], pieces: Pieces) {
  const page = till.page();
  const sees = (text: string | RegExp) => page.getByText(text).first().waitFor(PATIENCE);
  const press = async (...keys: readonly string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  const next = () => goods.shift() ?? expect.fail('There are more moments than goods');
  const scan = async () => {
    const thing = next();
    await scanAt(page, thing.code);
    return thing.name;
  };
  const isOnBill = (name: string, count: number, at: string) =>
    expect.poll(async () => (await pieces())[name] ?? 0, { ...PATIENCE, message: `${name}, scanned at: ${at}` }).toBe(count);
  const asks = async () => {
    await page.getByRole('dialog').first().waitFor(PATIENCE);
    await hearsKeys(page);
  };
  const leaveAll = async () => {
    while ((await page.getByRole('dialog').count()) > 0) {
      await press('Escape');
      await page.evaluate('new Promise((done) => setTimeout(done, 100))');
    }
  };
  return {
    page,
    sees,
    press,
    scan,
    asks,
    isOnBill,
    isLeft: (name: string) => sees(`Not on the bill: ${name}`),
    click: async (name: string | RegExp) => page.getByRole('button', { name }).first().click(PATIENCE),
    async at(moments: readonly Moment[]): Promise<void> {
      const sold: string[] = [];
      for (const { at, open, fate, close = leaveAll } of moments) {
        await open();
        const name = await scan();
        if (fate === 'waits') await sees(`+ ${name}`);
        if (fate === 'left') await sees(`Not on the bill: ${name}`);
        await close();
        await isOnBill(name, fate === 'left' ? 0 : 1, at);
        if (fate !== 'left') sold.push(name);
      }
      await scanAt(page, UNKNOWN);
      await scanAt(page, UNKNOWN_TOO);
      await scanAt(page, COCONUT, 'Enter', IN_RUSSIAN);
      await sees(`Not on the bill: ${UNKNOWN_TOO}, ${UNKNOWN}`);
      await isOnBill('Tender coconut', 1, 'a Russian keyboard');
      const bill = await pieces();
      expect(sold.map((name) => [name, bill[name]])).toEqual(sold.map((name) => [name, 1])); // none was added twice
    },
    /** Loads the page anew, with a bill on it, and scans before the shop's lists are read. */
    async scanEarly(screen: string): Promise<string> {
      await isStored(page);
      const standsStill = page.waitForEvent('console', { ...PATIENCE, predicate: (said) => said.text() === 'stands still' });
      await openAnew(page, 'dashboard');
      await page.evaluate(`new MutationObserver((_, watch) => {
        if (!document.querySelector('${screen}')) return;
        watch.disconnect();
        console.log('stands still'); // as a slow computer does
        for (const since = performance.now(); performance.now() - since < 500; );
      }).observe(document.body, { childList: true, subtree: true });
      location.hash = '#billing'`);
      await standsStill;
      return scan();
    },
    async scanAtLock(user: number): Promise<string> {
      const hash = await createPinHasher(crypto)?.createPinHash(PIN);
      await keep(page, 'pos_pin_lock_v1', JSON.stringify({ pins: { [user]: hash }, idleMinutes: 5 }));
      await isStored(page);
      await page.evaluate('location.reload()');
      await sees('Enter your PIN');
      const name = await scan();
      await sees('Enter a 4-digit PIN');
      await page.evaluate('new Promise((done) => setTimeout(done, 200))'); // without a pause, the PIN would be read as the end of the scan
      await page.keyboard.type(PIN);
      await sees(/^(Welcome|Unlocked)/);
      const early = await scan(); // during the greeting, or after it on a busy computer
      const isLeft = async () => (await page.getByText(`Not on the bill: ${early}`).count()) > 0;
      await expect.poll(async () => (await isLeft()) || (await pieces())[early] === 1, PATIENCE).toBe(true);
      await page.locator('.locked').waitFor({ ...PATIENCE, state: 'detached' });
      return name;
    },
    /** `key` opens the list of customers. */
    async sellTo(name: string, key: string): Promise<void> {
      await press(key);
      await asks();
      await page.keyboard.type(name, { delay: 90 }); // slower than a scanner types
      await sees('1 customer');
      await press('Enter');
      await page.getByRole('dialog').waitFor({ ...PATIENCE, state: 'detached' });
    },
    /** Makes the server slow to tell a customer's balance, for which the next bill on credit waits before it is saved. */
    isSlow: () =>
      till.cloud.steer('POST', '/faults', {
        match: { path: '/v3/Customer/Get/*' },
        do: { kind: 'slow', ms: 6000, when: 'before' },
      }),
  };
}

test('an item that is scanned at any moment of a sale on tiles is on the right bill once, or the cashier is told', {
  timeout: 400_000,
}, async () => {
  const till = await openTill();
  await signInAt(till.page(), 'ravi@banyan.example'); // his shift is already open
  const goods = await goodsOf(till.page());
  await till.cloud.steer('POST', '/faults', {
    match: { path: '/v3/Shift/GetActiveDetail' },
    do: { kind: 'slow', ms: 3000, when: 'before' },
  });
  await till.page().evaluate(`location.hash = '#billing'`);
  await till.page().getByText('Checking register').waitFor(PATIENCE);
  await scanAt(till.page(), LEMON);
  await till.page().locator('.product-grid .card').first().waitFor(PATIENCE);
  const pieces: Pieces = () =>
    till.page().evaluate(`Object.fromEntries([...document.querySelectorAll('.cart-item')].map((line) => {
      const [name, pieces] = [line.querySelector('.what bdi, .what').innerText, /(\\d+) \\S+ x /.exec(line.innerText)];
      return [name.replace(/^#\\d+\\s+/, '').trim(), pieces ? Number(pieces[1]) : 0];
    }))`);
  const walk = walkAt(till, goods, pieces);
  const { page, press, click, asks, scan, sees } = walk;
  const openLine = async () => {
    await page.locator('.cart-item .line').first().click();
    await asks();
  };
  await walk.isOnBill('Lemon', 1, 'the register is being looked for');
  const pay = async () => {
    await press('F7');
    await page.getByRole('button', { name: /^Cash/ }).first().waitFor(PATIENCE);
  };
  const back = () => click('Back');
  const askFor = (name: string | RegExp) => () => click(name).then(asks);
  await walk.at([
    { at: 'the search', open: () => press('F2'), fate: 'sold' },
    { at: 'a product', open: () => page.locator('.product-grid .card').last().focus(), fate: 'sold' },
    { at: 'the menu', open: () => press('F3'), fate: 'sold' },
    { at: 'how it is eaten', open: () => click('Dine in'), fate: 'left' },
    { at: 'a weight', open: () => scanAt(page, CARROTS).then(asks), fate: 'waits' },
    { at: 'extras', open: () => page.locator('.card', { hasText: 'Filter coffee' }).click().then(asks), fate: 'waits' },
    { at: 'a line', open: openLine, fate: 'waits' },
    {
      at: 'its quantity',
      open: () =>
        openLine()
          .then(() => press('Enter'))
          .then(asks),
      fate: 'waits',
    },
    { at: 'its note', open: () => openLine().then(() => page.getByRole('textbox', { name: 'Notes' }).focus()), fate: 'waits' },
    { at: 'the discount', open: askFor('+ Discount'), fate: 'waits' },
    { at: 'charges', open: askFor(/Charges/), fate: 'waits' },
    { at: 'the customer', open: () => press('F4').then(asks), fate: 'waits' },
    { at: 'the list of keys', open: askFor('Help'), fate: 'sold' },
    { at: 'a way out', open: () => press('F3').then(askFor('Dashboard')), fate: 'waits' },
    { at: 'a name for the bill', open: () => press('F8').then(asks), fate: 'left' },
    { at: 'parts of the bill', open: askFor('Split bill'), fate: 'left' },
    { at: 'the payment', open: pay, fate: 'left', close: () => press('Escape') },
    {
      at: 'its note',
      open: () => pay().then(() => page.getByRole('textbox', { name: 'Order note' }).focus()),
      fate: 'left',
      close: async () => {
        expect(await page.getByRole('textbox', { name: 'Order note' }).inputValue()).toBe('');
        await back();
      },
    },
    {
      at: 'its customer',
      open: async () => {
        await pay();
        await askFor('Select Customer')();
        await press('F3'); // takes no payment while the list is open
      },
      fate: 'left',
      close: async () => {
        await press('Escape');
        expect(await page.locator('.plines li').count()).toBe(0);
        await back();
      },
    },
  ]);
  await askFor('+ Discount')();
  const late = await scan();
  await page.evaluate(`location.hash = '#dashboard'`); // as by the mouse's back key
  await walk.isLeft(late);
  await walk.isOnBill(await walk.scanEarly('main.till'), 1, 'the lists are being read');
  await walk.isOnBill(await walk.scanAtLock(2), 0, 'the lock');

  await press('F10');
  await sees('Cart is empty');
  await scanAt(page, LEMON);
  await walk.sellTo('Farida', 'F4');
  await pay();
  await click(/^Credit/);
  await walk.isSlow();
  await click(/^Validate Payment/);
  await walk.isLeft(await scan());
  await paymentIsOver(page);
  const first = await scan();
  await walk.isOnBill(first, 1, 'the end of the payment');
  expect(await pieces()).toEqual({ [first]: 1 });
});

test('an item that is scanned at any moment of a sale at the counter is on the right bill once, or the cashier is told', {
  timeout: 400_000,
}, async () => {
  const till = await openTill();
  await openCounter(till.page());
  const goods = await goodsOf(till.page());
  const pieces: Pieces = () =>
    till.page().evaluate(`Object.fromEntries([...document.querySelectorAll('tr[data-line]')].map((line) =>
      ['.item bdi', '.quantity'].map((cell) => line.querySelector(cell).innerText.trim())
    ).map(([name, quantity]) => [name, parseFloat(quantity)]))`);
  const walk = walkAt(till, goods, pieces);
  const { page, press, click, asks, scan, sees } = walk;
  const onLines = async (key: string) => {
    await page.locator('tr[data-line]').first().click();
    await press(key);
    await asks();
  };
  const askFor = (name: string | RegExp) => () => click(name).then(asks);
  const takeMoney = askFor(/^More/);
  const payOnCredit = async () => {
    await page.getByRole('combobox', { name: 'Payment Method' }).click();
    await page.getByRole('option', { name: 'Credit' }).click();
    await walk.isSlow();
    await press('F7');
  };
  await walk.at([
    { at: 'the search', open: () => press('F1'), fate: 'sold' },
    { at: 'the lines', open: () => press('Escape', 'ArrowUp'), fate: 'sold' },
    { at: 'a quantity in its line', open: () => page.locator('[data-part="quantity"]').last().click(), fate: 'sold' },
    { at: 'the way to pay', open: () => page.getByRole('combobox', { name: 'Payment Method' }).focus(), fate: 'sold' },
    { at: 'the categories', open: () => click('Category'), fate: 'left' },
    { at: 'a quantity', open: () => onLines('q'), fate: 'waits' },
    { at: 'a price', open: () => onLines('p'), fate: 'waits' },
    { at: 'a weight', open: () => scanAt(page, CARROTS).then(asks), fate: 'waits' },
    { at: 'the discount', open: () => press('F2').then(asks), fate: 'waits' },
    { at: 'charges', open: () => press('F3').then(asks), fate: 'waits' },
    { at: 'the customer', open: () => press('F5').then(asks), fate: 'waits' },
    { at: 'the money', open: takeMoney, fate: 'left' },
    {
      at: 'who is to owe it',
      open: () =>
        takeMoney()
          .then(() => click('Credit'))
          .then(askFor('Select Customer')),
      fate: 'left',
    },
  ]);
  await walk.isOnBill(await walk.scanEarly('main.counter'), 1, 'the lists are being read');
  await walk.isOnBill(await walk.scanAtLock(1), 0, 'the lock');

  await press('Control+c');
  await sees('Total Items: 0');
  await scanAt(page, LEMON);
  await walk.sellTo('Farida', 'F5');
  await payOnCredit();
  const [meanwhile, after] = [await scan(), await sees(/^Bill saved successfully/).then(scan)];
  await walk.isOnBill(after, 1, 'the next bill');
  expect(await pieces()).toEqual({ [meanwhile]: 1, [after]: 1 });

  await press('Control+c');
  await scanAt(page, DEAR);
  await walk.sellTo('Farida', 'F5');
  await payOnCredit();
  await scanAt(page, LEMON);
  await sees("This customer's credit limit would be passed");
  await expect.poll(() => page.evaluate('document.activeElement.value'), PATIENCE).toBe(LEMON); // only the cashier knows whose it is
});
