// Held bills in the real window: of a table, of a customer who comes back, and of guests who pay separately.

import { randomUUID } from 'node:crypto';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { recordsOf } from '../../src/rules/values.ts';
import { askTill, isStored, keep, kept, signInAt } from '../support/tillPage.ts';
import { hasShop, openTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const GROCERY = 101;
const TABLES = ['Table 1', 'Table 2', 'Patio'].map((name, at) => ({ id: `t${at}`, name }));
const MOST_KEPT = 1024 * 1024; // characters that one stored value may have

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click(PATIENCE);
const card = (page: Page, name: string) => page.getByRole('article', { name, exact: true });
const onBill = (page: Page) =>
  expect.poll(
    async () => (await page.locator('.cart-item .what').allTextContents()).map((line) => line.replace(/^#\d+ /, '')),
    PATIENCE,
  );

/** Presses a shortcut of the till, once no dialog is open any more. */
async function pressKey(page: Page, key: string): Promise<void> {
  await expect.poll(() => page.locator('.layers [role="dialog"]').count(), PATIENCE).toBe(0);
  await page.keyboard.press(key);
}

/** Title, letter and total of each held bill, as stored on this computer. */
const held = (page: Page) =>
  expect.poll(async () => {
    const bills: unknown = JSON.parse((await kept(page, `heldOrders:${GROCERY}`)) ?? '[]');
    return recordsOf(bills).map(({ title, billLetter, total }) => [title, billLetter, total].filter(Boolean).join(' '));
  }, PATIENCE);

async function openRegister(page: Page): Promise<void> {
  const openedDate = new Date().toISOString();
  const shift = { uuid: randomUUID(), cashOnStart: 100, openedDate, updatedDate: openedDate };
  expect(await askTill(page, 'POST', '/v3/Shift/Create', shift)).toMatchObject({ ok: true });
}

const goTo = (page: Page, screen: string) => page.evaluate(`location.hash = '${screen}'`);

async function ring(page: Page, ...products: string[]): Promise<void> {
  const search = page.getByPlaceholder('Search products...');
  for (const product of products) {
    await search.fill(product, PATIENCE);
    await page.getByRole('button', { name: `${product} ₹` }).click(PATIENCE);
  }
  await search.fill('');
}

/** Holds the bill under a typed name or a tapped table; Enter saves both. */
async function holdAs(page: Page, name: string, how: 'tapped' | 'typed' = 'typed'): Promise<void> {
  await pressKey(page, 'F8');
  await page.getByRole('dialog', { name: 'Save Order' }).locator(':focus').waitFor(PATIENCE);
  if (how === 'tapped') await press(page, name);
  else await page.keyboard.type(name);
  await page.keyboard.press('Enter');
}

test('held bills can be renamed, merged, moved and split, and survive every restart', async () => {
  const till = await openTill();
  let page = till.page();
  await signInAt(page);
  await openRegister(page);
  await keep(page, `posTables:${GROCERY}`, JSON.stringify(TABLES));
  await goTo(page, 'billing');

  await ring(page, 'Lemon', 'Paneer 200 g');
  await holdAs(page, 'Table 1', 'tapped');
  await held(page).toEqual(['Table 1 101']);
  await ring(page, 'Iodised salt 1 kg');
  await holdAs(page, 'Mr. Kumar');
  await held(page).toEqual(['Table 1 101', 'Mr. Kumar 24']);

  await pressKey(page, 'F9');
  await card(page, 'Mr. Kumar').getByRole('button', { name: 'Edit' }).click(PATIENCE);
  await card(page, 'Mr. Kumar').locator('input:focus').waitFor(PATIENCE);
  await page.keyboard.type('Table 2');
  await page.keyboard.press('Enter');
  await held(page).toEqual(['Table 1 101', 'Table 2 24']);
  await hasShop(till); // before that, the till doesn't ask the server for the register
  const slowly = { kind: 'slow', ms: 9_000, when: 'before' }; // longer than the till may take below
  await till.cloud.steer('POST', '/faults', { times: 0, do: slowly });
  const since = performance.now();
  await press(page, 'Back to Billing');
  await page.getByText('Cart is empty').waitFor(PATIENCE);
  await pressKey(page, 'F9');
  await card(page, 'Table 1').getByRole('button', { name: 'Merge' }).click(PATIENCE);
  await page.getByRole('dialog', { name: 'Merge bills' }).getByRole('button', { name: 'Table 2' }).click(PATIENCE);
  expect(performance.now() - since).toBeLessThan(4_000);
  await till.cloud.steer('DELETE', '/faults');
  await held(page).toEqual(['Table 1 125']);
  await card(page, 'Table 1').getByRole('button', { name: 'Move table' }).click(PATIENCE);
  await page.getByRole('dialog', { name: 'Move table' }).getByRole('button', { name: 'Patio' }).click(PATIENCE);
  await held(page).toEqual(['Patio 125']);

  for (const how of ['end', 'kill'] as const) {
    await isStored(page);
    page = await till.restart(how);
    await page.getByRole('navigation').first().waitFor(PATIENCE);
    await held(page).toEqual(['Patio 125']);
  }

  await goTo(page, 'heldOrders');
  await card(page, 'Patio').getByRole('button', { name: 'Resume Order' }).click(PATIENCE);
  await onBill(page).toEqual(['Lemon', 'Paneer 200 g', 'Iodised salt 1 kg']);
  await held(page).toEqual([]);
  const discard = page.getByRole('dialog', { name: 'Discard' });
  for (const key of ['F2', 'F3', 'F4']) {
    await pressKey(page, 'F10');
    await discard.getByText('#Patio').waitFor(PATIENCE);
    await page.keyboard.press(key);
    await discard.waitFor({ ...PATIENCE, state: 'detached' });
    await page.keyboard.press('Escape');
  }
  await page.getByRole('button', { name: 'Split bill' }).press('Enter');
  await expect.poll(() => page.evaluate('document.activeElement.textContent'), PATIENCE).toMatch(/^Lemon/);
  await page.keyboard.press('Tab'); // a single lemon has no − and +
  await page.keyboard.press('Enter');
  await press(page, 'Save bills');
  await held(page).toEqual(['Patio B 95']);
  await onBill(page).toEqual(['Lemon', 'Iodised salt 1 kg']);
  await pressKey(page, 'F8');
  await held(page).toEqual(['Patio B 95', 'Patio A 30']);

  await pressKey(page, 'F9');
  await card(page, 'Patio').click(PATIENCE);
  const guests = page.getByRole('dialog', { name: 'Patio · 2 bills' }).getByRole('listitem');
  await guests.filter({ hasText: 'Patio-B' }).getByRole('button', { name: 'Pay' }).click(PATIENCE);
  await press(page, 'Back'); // the payment had opened by itself
  await onBill(page).toEqual(['Paneer 200 g']);
  await pressKey(page, 'F8');
  await held(page).toEqual(['Patio A 30', 'Patio B 95']);

  await ring(page, 'Lemon'); // a second round
  await holdAs(page, 'Patio');
  await pressKey(page, 'F9');
  await page.getByRole('navigation').getByRole('button', { name: 'Patio' }).click(PATIENCE);
  const all = page.getByRole('dialog', { name: 'Patio · 3 bills' }).getByRole('listitem');
  await all.filter({ hasText: 'Patio-A' }).getByRole('button', { name: 'Discard' }).click(PATIENCE);
  await page.getByRole('dialog', { name: 'Discard' }).getByRole('button', { name: 'Discard' }).click(PATIENCE);
  await held(page).toEqual(['Patio B 95', 'Patio 6']);
  await page.keyboard.press('Escape'); // closes the table's list; the next Escape leads back to the bill
  await pressKey(page, 'Escape');

  // The stored list is as long as one value may be: the next bill can't be held, and stays in the cart.
  const note = 'x'.repeat(MOST_KEPT - 2000);
  await keep(page, `heldOrders:${GROCERY}`, JSON.stringify([{ holdId: 1, title: 'Long', orderNote: note, items: [] }]));
  await ring(page, 'Lemon', 'Paneer 200 g', 'Iodised salt 1 kg', 'Sugar 1 kg');
  await holdAs(page, 'Mr. Kumar');
  await page.getByText('Failed to save cart').waitFor(PATIENCE);
  await held(page).toEqual(['Long']);
  await page.keyboard.press('Escape');
  await onBill(page).toEqual(['Lemon', 'Paneer 200 g', 'Iodised salt 1 kg', 'Sugar 1 kg']);

  // Another business of the same owner has its own held bills.
  await press(page, 'Clear');
  await goTo(page, 'dashboard');
  await page.getByRole('button', { name: 'Switch business' }).click(PATIENCE);
  await page.getByRole('menuitemradio', { name: 'Kiosk' }).click(PATIENCE);
  await page.getByRole('button', { name: /Switch business: .*Kiosk/ }).waitFor(PATIENCE);
  await goTo(page, 'heldOrders');
  await page.getByText('Hold a cart to park it here for later.').waitFor(PATIENCE);
}, 240_000); // three starts of the program

test('the next cashier finds the held bills and the cart of a cashier who signed out', async () => {
  const till = await openTill();
  const page = till.page();
  await signInAt(page, 'ravi@banyan.example'); // his shift is already open
  await keep(page, `posTables:${GROCERY}`, JSON.stringify(TABLES));
  await goTo(page, 'billing');
  await ring(page, 'Lemon', 'Paneer 200 g');
  await holdAs(page, 'Table 2', 'tapped');
  await held(page).toEqual(['Table 2 101']);
  await ring(page, 'Iodised salt 1 kg');
  await expect.poll(() => page.evaluate('zelmarDesktop.unsentCount()'), PATIENCE).toBe(0);

  await goTo(page, 'dashboard');
  await press(page, 'Logout');
  const question = page.getByRole('dialog', { name: 'Bills are still open' });
  await question.getByText('You have 2 held bills.').waitFor(PATIENCE);
  await question.getByRole('button', { name: 'Logout' }).click(PATIENCE);
  await signInAt(page, 'meena@banyan.example');
  await openRegister(page);
  await held(page).toEqual(['Table 2 101', expect.stringMatching(/ 24$/)]);
  await goTo(page, 'billing');
  await page.getByText('Cart is empty').waitFor(PATIENCE);
  await pressKey(page, 'F9');
  await card(page, 'Table 2').waitFor(PATIENCE);
});
