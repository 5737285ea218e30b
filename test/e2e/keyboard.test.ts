// A till without a mouse, in the real program: the focus is always visible, also after a lock, and nothing is lost when the sign-in is
// ended in another window or on another device.

import { expect, test } from 'vitest';
import { createBillMaker } from '../../sandbox/testTill.ts';
import { createPinHasher } from '../../src/ui/session/pin/pinHash.ts';
import { askTill, isRead, keep, kept, rest, signInAt } from '../support/tillPage.ts';
import { openTill, type Till } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const SCAN = 'SHELF-123'; // has digits, but too few for a PIN
const bill = createBillMaker();

const button = (till: Till, name: string | RegExp) => till.page().getByRole('button', { name, includeHidden: true }).first();
const sees = (till: Till, text: string | RegExp) => till.page().getByText(text).first().waitFor(PATIENCE);
const unsent = (till: Till) => till.page().evaluate('zelmarDesktop.unsentCount()');
const expectFocus = (till: Till, text: string | RegExp) =>
  expect
    .poll(() => till.page().evaluate<string>('document.activeElement.ariaLabel ?? document.activeElement.textContent'), PATIENCE)
    .toMatch(text);

/** Sells a bill that the cloud is too busy to take. */
async function sellUnsent(till: Till): Promise<void> {
  await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, times: 0, do: { kind: 'code', code: 1013 } });
  expect(await askTill(till.page(), 'POST', '/v3/Sales/Order/Create', bill([['milk', 2]]))).toMatchObject({ ok: true });
  await expect.poll(() => unsent(till), PATIENCE).toBe(1);
}

test('each new page takes the focus, and a menu that was open under the lock gets it back', async () => {
  const till = await openTill();
  const page = till.page();
  await signInAt(page);
  await expectFocus(till, /^Dashboard$/);
  await page.evaluate(`location.hash = 'selection'`);
  await sees(till, 'Select Store');
  for (const key of ['ArrowRight', 'ArrowRight']) await page.keyboard.press(key); // to the next shop and back
  const ring = `getComputedStyle(document.activeElement.closest('label') ?? document.body).outlineStyle`;
  await expect.poll(() => page.evaluate(ring)).toBe('solid');
  await page.keyboard.press('Enter');
  await expectFocus(till, /^Dashboard$/);
  await button(till, 'Settings').press('Enter');
  await expectFocus(till, /^Settings$/);
  await sellUnsent(till);
  const strip = page.getByText('1 bill waiting to upload');
  await expect.poll(async () => (await strip.boundingBox())?.y, PATIENCE).toBeLessThan(56); // in the top bar, beside the heading

  const hash = await createPinHasher(crypto)?.createPinHash('2468');
  await keep(page, 'pos_pin_lock_v1', JSON.stringify({ pins: { 1: hash }, idleMinutes: 5 }));
  await page.evaluate('location.reload()');
  await sees(till, 'Enter your PIN');
  const unlock = async () => {
    await rest(page); // without a pause, the PIN would be read as the end of a scan
    await page.keyboard.type('2468');
    await page.locator('.locked').waitFor({ state: 'detached', ...PATIENCE });
  };
  const lock = async () => {
    await button(till, 'Lock now').dispatchEvent('click'); // as the idle timer does, whatever is open
    await sees(till, 'Enter your PIN');
    return page.screenshot({ animations: 'disabled' });
  };
  await unlock();
  const bare = await lock();
  await unlock();

  await button(till, 'Switch business').press('Enter');
  await expectFocus(till, 'Banyan Corner');
  const other = await page.getByRole('menuitemradio', { name: 'Banyan Kiosk' }).boundingBox();
  expect(bare.equals(await lock())).toBe(true); // the lock hides everything behind it
  await page.mouse.click((other?.x ?? 0) + 9, (other?.y ?? 0) + 9);
  await page.keyboard.type(SCAN);
  await page.keyboard.press('Enter');
  await sees(till, 'Enter a 4-digit PIN');
  await unlock();
  await expectFocus(till, 'Banyan Corner');
  await page.keyboard.press('Escape');
  await expectFocus(till, 'Switch business: Banyan Corner');
});

test('a sign-out in another window or a sign-in elsewhere keeps held bills, tables and unsent items', async () => {
  const till = await openTill();
  const page = till.page();
  await signInAt(page);
  await sellUnsent(till);
  const mine = { 'heldOrders:101': '[{"holdId":1}]', 'posTables:101': '[{"id":1}]' };
  for (const [key, value] of Object.entries(mine)) await keep(page, key, value);
  const expectAllHere = async () => {
    for (const [key, value] of Object.entries(mine)) expect([key, await kept(page, key)]).toEqual([key, value]);
    await expect.poll(() => unsent(till), PATIENCE).toBe(1); // a page that has just loaded gets the count a moment later
  };

  await page.evaluate(`new BroadcastChannel('zelmar-pos-auth').postMessage({ type: 'signout', at: Date.now() })`);
  await page.getByRole('textbox', { name: 'Password' }).waitFor(PATIENCE);
  await expectAllHere();

  await signInAt(page);
  await till.cloud.steer('POST', '/end-session', { userId: 1, how: '1012' });
  await askTill(page, 'GET', '/V1/Role/list');
  await sees(till, 'Your bills stay safe on this computer.');
  await sees(till, 'Sign in again to upload 1 bill. It is safe on this computer.');
  await expectFocus(till, 'Later'); // so that an Enter meant for the screen below doesn't sign out
  await page.keyboard.press('Tab');
  await expectFocus(till, 'Sign in again');
  await isRead(page);
  await page.keyboard.press('Enter');
  await page.getByRole('textbox', { name: 'Password' }).waitFor(PATIENCE);
  await expectAllHere();
});
