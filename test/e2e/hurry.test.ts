// A cashier who is faster than the till, in the real program: items are scanned while a dialog is open, and shortcuts are pressed while the
// lock or a menu covers the screen. The bill gets what was meant for it, and nothing else.

import { expect, test } from 'vitest';
import { withCheckDigit } from '../../sandbox/demo/barcode.ts';
import { PIN_MAX_ATTEMPTS } from '../../src/rules/session/pin.ts';
import { createPinHasher } from '../../src/ui/session/pin/pinHash.ts';
import { keep, scanAt, signInAt } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const [SUGAR = '', MILK = ''] = [6, 12].map((number) => withCheckDigit(`2${String(number).padStart(11, '0')}`)); // the shop's own codes
const RAVI = 2;
const BILL = ['#1 Sugar 1 kg', '#2 Toned milk 500 ml'];

test('scans answer no dialog, shortcuts don’t reach the bill under the lock, and payment waits for no list', async () => {
  const till = await openTill();
  const page = till.page();
  const { keyboard } = page;
  const scan = (code = MILK, end?: 'Tab') => scanAt(page, code, end);
  const press = async (...keys: string[]) => {
    for (const key of keys) await keyboard.press(key);
  };
  const dialog = page.getByRole('dialog');
  const onBill = async () => (await page.locator('.cart-item .what').allInnerTexts()).map((line) => line.replace(/\s+/g, ' '));
  await signInAt(page, 'ravi@banyan.example'); // his shift is already open
  const standsStill = page.waitForEvent('console', { ...PATIENCE, predicate: (said) => said.text() === 'stands still' });
  await page.evaluate(`new MutationObserver((_, watch) => {
    if (!document.querySelector('main.till')) return;
    watch.disconnect();
    console.log('stands still'); // as a slow computer does, before the products are there
    for (const since = performance.now(); performance.now() - since < 500; );
  }).observe(document.body, { childList: true, subtree: true });
  location.hash = '#billing'`);
  await standsStill;
  await scan(SUGAR);
  await page.locator('.product-grid .card').first().waitFor(PATIENCE);
  for (let piece = 0; piece < 8; piece++) {
    await scan('-9999999999994'); // an unknown code, which must not be read as a quantity; the next scan follows at once
    await scan(MILK, piece % 2 === 0 ? 'Tab' : undefined);
  }
  await expect.poll(() => page.locator('.cart-head').innerText(), PATIENCE).toMatch(/^Cart\s+9/);
  await expect.poll(onBill).toEqual(BILL);

  await press('F8');
  await dialog.locator(':focus').waitFor(PATIENCE);
  await keyboard.type('Kumar');
  await scan();
  await expect.poll(() => dialog.getByRole('textbox').inputValue()).toBe('Kumar');
  await press('Escape');
  await dialog.waitFor({ state: 'detached' });

  await page.getByRole('button', { name: 'Split bill' }).click();
  await dialog.locator(':focus').waitFor(PATIENCE);
  await scan();
  await expect.poll(() => dialog.getByRole('button', { name: 'Save bills' }).isDisabled()).toBe(true); // nothing was moved
  await press('Escape');
  await dialog.waitFor({ state: 'detached' });

  await page.setViewportSize({ width: 600, height: 768 }); // no room for the bill: the button that opens it shows how many items it has
  await expect.poll(() => page.locator('.to-cart b').innerText(), PATIENCE).toBe('9');
  await page.setViewportSize({ width: 1366, height: 768 });

  await press('F3');
  await page.getByRole('button', { name: 'Logout' }).waitFor(PATIENCE);
  await page.evaluate('document.activeElement.blur()'); // as after a tap
  await press('Escape');
  await page.getByRole('button', { name: 'Logout' }).waitFor({ state: 'hidden' });

  await page.evaluate(`document.querySelector('.app').inert = true`); // as in the moment before the lock shows
  await press('F10', 'F8');
  await page.evaluate(`document.querySelector('.app').inert = false`);
  expect([await onBill(), await dialog.count()]).toEqual([BILL, 0]);

  const hash = await createPinHasher(crypto)?.createPinHash('2468');
  await keep(page, 'pos_pin_lock_v1', JSON.stringify({ pins: { [RAVI]: hash }, idleMinutes: 5 }));
  await page.evaluate('location.reload()');
  await page.getByText('Enter your PIN').waitFor(PATIENCE);
  await page
    .locator('.cart-item')
    .first()
    .waitFor({ ...PATIENCE, state: 'attached' });
  await press('F10', 'ArrowDown', 'Delete', 'F8');
  await page.getByRole('button', { name: 'Forgot PIN?' }).focus();
  for (let thing = 0; thing <= PIN_MAX_ATTEMPTS; thing++) {
    await scan(); // neither counts as a wrong PIN nor presses the focused button
    await page.getByText('Enter a 4-digit PIN').waitFor(PATIENCE);
  }
  await page.evaluate('new Promise((done) => setTimeout(done, 200))'); // without a pause, the PIN would be read as the end of the scan
  await keyboard.type('2468');
  await page.locator('.till[inert], [inert] .till').waitFor({ ...PATIENCE, state: 'detached' });
  expect([await onBill(), await dialog.count()]).toEqual([BILL, 0]);

  await page.evaluate(`new Promise((done) => {
    location.hash = '#dashboard';
    setTimeout(() => {
      location.hash = '#billing';
      const look = () => {
        if (!document.querySelector('.cart-item')) return requestAnimationFrame(look);
        dispatchEvent(new KeyboardEvent('keydown', { key: 'F7' }));
        done();
      };
      look();
    }, 500);
  })`);
  await page.waitForURL(/#payment$/, PATIENCE);
  await page.getByRole('button', { name: /^Cash/ }).first().waitFor(PATIENCE);

  await page.evaluate(`location.hash = '#orderHistory'`);
  const entries = page.getByRole('combobox', { name: 'entries' });
  await entries.focus(PATIENCE);
  await scan('5000000000005'); // the field offers 50, which the scanned digits must not choose
  expect(await entries.innerText()).toBe('10');
  await page.getByRole('button', { name: 'Logout' }).focus();
  await scan();
  await page.evaluate('new Promise((done) => setTimeout(done, 150))');
  expect([page.url().split('#')[1], await dialog.count()]).toEqual(['orderHistory', 0]);
});
