// Signing in by keyboard alone, the PIN lock, and every way to sign out while bills are held or wait to upload, in the real program.

import { expect, test } from 'vitest';
import { createBillMaker } from '../../sandbox/testTill.ts';
import { isRecord, parseRecord, recordsOf } from '../../src/rules/values.ts';
import { createPinHasher } from '../../src/ui/session/pin/pinHash.ts';
import { openWithBill } from '../support/billOnPage.ts';
import { askTill, fieldHears, hearsKeys, isStored, keep, kept, rest, signInAt } from '../support/tillPage.ts';
import { openTill, type Till } from './till.ts';

const PATIENCE = { timeout: 60_000 }; // for a busy computer
const bill = createBillMaker();

const press = async (till: Till, ...keys: string[]) => {
  for (const key of keys) await till.page().keyboard.press(key);
};
const type = async (till: Till, text: string) => {
  await till.page().keyboard.type(text);
  await rest(till.page());
};
const focused = (till: Till) =>
  till.page().evaluate<string>('document.activeElement.ariaLabel ?? document.activeElement.textContent');
const sees = (till: Till, text: string) => till.page().getByText(text).first().waitFor(PATIENCE);

async function fillIn(till: Till, email: string, password: string): Promise<void> {
  await fieldHears(till.page(), 'Email Address');
  await type(till, email);
  await press(till, 'Tab');
  await type(till, password);
  await press(till, 'Enter');
}

/** Sells a bill that the cloud doesn't take yet. */
async function sell(till: Till): Promise<void> {
  expect(await askTill(till.page(), 'POST', '/v3/Sales/Order/Create', bill([['milk', 2]]))).toMatchObject({ ok: true });
  await expect.poll(() => till.page().evaluate('zelmarDesktop.unsentCount()'), PATIENCE).toBe(1);
}

test('the shop is changed by keyboard alone, and a locked till takes only its PIN, also after a restart', async () => {
  const till = await openTill();
  await fillIn(till, 'asha@banyan.example', 'Asha-2468');
  await till.page().getByRole('navigation').first().waitFor(PATIENCE);

  const toKiosk = async () => {
    await press(till, 'Enter');
    await till.page().getByRole('menuitemradio', { name: 'Kiosk' }).press('Enter');
  };
  await till.cloud.steer('POST', '/faults', { match: { path: '/v1/Business/Switch' }, do: { kind: 'code', code: -1 } });
  await till.page().getByRole('button', { name: 'Switch business' }).focus();
  await toKiosk();
  await sees(till, 'Operation failed.');
  await expect.poll(() => focused(till), PATIENCE).toMatch(/^Switch business: /); // so that it can be tried again
  await toKiosk();
  await till
    .page()
    .getByRole('button', { name: /Switch business: .*Kiosk/ })
    .waitFor(PATIENCE);

  const hash = await createPinHasher(crypto)?.createPinHash('2468');
  await keep(till.page(), 'pos_pin_lock_v1', JSON.stringify({ pins: { 1: hash }, idleMinutes: 5 }));
  await till.page().evaluate('location.reload()');
  await sees(till, 'Enter your PIN');
  const isGreeted = till.page().evaluate(`new Promise((done) => {
    const look = () => (document.body.innerText.includes('Welcome, Asha') ? done(true) : requestAnimationFrame(look));
    look();
  })`); // watched in the page, because the greeting shows for less than a second
  await type(till, '2468');
  expect(await isGreeted).toBe(true);
  await till.page().getByText('Welcome, Asha').waitFor({ state: 'detached' });

  // The window of the sync problems closes when the till is locked, and can be opened again afterwards.
  const context = till.page().context();
  const openProblems = async () => {
    const opened = context.waitForEvent('page', PATIENCE);
    await press(till, 'Control+Shift+KeyU');
    await (await opened).locator('.headline').waitFor(PATIENCE);
  };
  await openProblems();
  await till.page().getByRole('button', { name: 'Lock now' }).press('Enter');
  await expect.poll(() => context.pages().length, PATIENCE).toBe(1);
  await type(till, '2468');
  for (const shown of ['Enter your PIN', 'Welcome, Asha']) await till.page().getByText(shown).waitFor({ state: 'detached' });
  await openProblems();

  await till.page().evaluate(`window.heard = 0; addEventListener('keydown', () => window.heard++, { capture: true })`);
  await till.page().getByRole('button', { name: 'Lock now' }).focus();
  await press(till, 'Enter', 'F2', 'Escape', 'a');
  for (const answer of ['2 tries left', '1 try left', 'Too many wrong tries']) {
    await type(till, '0000');
    await sees(till, answer);
  }
  await expect.poll(() => till.page().evaluate('window.heard')).toBe(1);

  const { lockout, ...pins } = parseRecord(await kept(till.page(), 'pos_pin_lock_v1'));
  const lockedAt = Date.now() + 3_600_000; // in the future, so that the lockout outlasts a slow restart
  await keep(till.page(), 'pos_pin_lock_v1', JSON.stringify({ ...pins, lockout: { ...parseRecord(lockout), lockedAt } }));
  await isStored(till.page());
  await till.restart('kill');
  await sees(till, 'Too many wrong tries');
  await press(till, 'Tab', 'Tab', 'Enter');
  await sees(till, 'Sign out of business?');
  await hearsKeys(till.page());
  await press(till, 'Enter');
  await till.page().getByRole('textbox', { name: 'Password' }).waitFor(PATIENCE);
});

test('a cashier who has forgotten his PIN leaves his bill to the next one, but not his register', async () => {
  const till = await openTill();
  const screen = () => till.page().evaluate('location.hash');
  await signInAt(till.page(), 'ravi@banyan.example'); // his shift is already open
  await till.page().evaluate(`location.hash = '#billing'`);
  await till.page().getByPlaceholder('Search products...').waitFor(PATIENCE);
  await keep(till.page(), 'pos_pin_lock_v1', '{"pins":{"2":"forgotten"}}');
  await openWithBill(till.page(), 'billing', { prices: [40] });
  await sees(till, 'Enter your PIN');
  await press(till, 'Tab', 'Enter');
  await sees(till, 'Sign out, then sign in again with your password.');
  await hearsKeys(till.page());
  await press(till, 'Enter');
  await signInAt(till.page());
  expect(recordsOf(JSON.parse((await kept(till.page(), 'heldOrders:101')) ?? '[]'))).toHaveLength(1);
  await till.page().evaluate(`location.hash = '#billing'`);
  await expect.poll(screen, PATIENCE).toBe('#shift');
});

test('a sign-out waits until unsent bills are uploaded, and keeps the held ones', async () => {
  const till = await openTill();
  await signInAt(till.page());
  const lostOnTheWay = { kind: 'status', http: 404, body: 'html' }; // only bills fail: the till stays online, and goes on offering the upload
  await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, times: 0, do: lostOnTheWay });
  const signOut = till.page().getByRole('button', { name: 'Logout' });
  await keep(till.page(), 'heldOrders:101', '[{"holdId":1}]');
  await signOut.press('Enter');
  await sees(till, 'You have 1 held bill.');
  await sell(till); // like a bill that was saved a moment ago and is only counted now
  await till.page().getByRole('dialog').getByRole('button', { name: 'Logout' }).press('Enter');
  await sees(till, 'These items from Banyan Corner Grocery & Café have not uploaded yet.');
  await sees(till, 'Bills: 1');
  await press(till, 'Escape');
  await expect.poll(() => focused(till), PATIENCE).toBe('Logout');

  await keep(till.page(), 'heldOrders:101', '[]');
  await press(till, 'Enter');
  await sees(till, 'Bills: 1');
  await hearsKeys(till.page());
  await press(till, 'Enter');
  await sees(till, 'Some items did not upload.');
  await expect.poll(() => focused(till), PATIENCE).toBe('Try again');
  await till.cloud.steer('DELETE', '/faults');
  await keep(till.page(), 'heldOrders:101', '[{"holdId":1}]');
  await press(till, 'Enter');
  await till.page().getByRole('textbox', { name: 'Password' }).waitFor(PATIENCE);
  await expect.poll(() => till.page().evaluate('zelmarDesktop.unsentCount()')).toBe(0);
  expect([await kept(till.page(), 'heldOrders:101'), await kept(till.page(), 'authToken')]).toEqual(['[{"holdId":1}]', null]);
});

test('a user who signs in uploads the unsent items of the last cashier first', async () => {
  const till = await openTill();
  await signInAt(till.page());
  const stumbles = { kind: 'code', code: 100 }; // only bills fail, so that Ravi can sign in
  await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, times: 0, do: stumbles });
  await sell(till);
  await keep(till.page(), 'pos_pin_lock_v1', '{"pins":{"1":"forgotten"}}');
  await till.page().evaluate('location.reload()');
  await sees(till, 'Enter your PIN');
  await press(till, 'Tab', 'Enter');
  await sees(till, 'Sign out, then sign in again with your password.');
  await hearsKeys(till.page());
  await press(till, 'Enter');

  await fillIn(till, 'ravi@banyan.example', 'Ravi-2468');
  await sees(till, 'This computer has items from Banyan Corner Grocery & Café that have not uploaded yet.');
  await sees(till, 'Bills: 1 · Asha');
  await till.cloud.steer('DELETE', '/faults');
  await till.page().getByRole('button', { name: 'Upload now' }).press('Enter');
  await sees(till, 'Ravi (Senior cashier)');
  await expect.poll(() => till.page().evaluate('zelmarDesktop.unsentCount()')).toBe(0);
});

test('a cashier who may not discard refused bills can still sign out, and the owner is offered to discard them', async () => {
  const till = await openTill();
  const answer = (name: string) => till.page().getByRole('dialog').getByRole('button', { name }).press('Enter');
  await signInAt(till.page(), 'ravi@banyan.example');
  const refusal = { kind: 'refuse', message: 'The tax is wrong.' };
  await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, times: 0, do: refusal });
  await sell(till);
  await till.page().getByRole('button', { name: 'Logout' }).press('Enter');
  await answer('Upload now');
  await answer('Logout');
  await fillIn(till, 'asha@banyan.example', 'Asha-2468');
  await sees(till, 'Discard and continue');
});

/** Waits until the list has closed and its button has the focus again: whoever moves on earlier loses the focus to the button. */
const hasChosen = (till: Till) => till.page().locator('#page button:focus').waitFor(PATIENCE);

test('a new shop is registered with a one-time code, and a sign-out in another window signs out here too', async () => {
  const till = await openTill();
  const email = 'mira@sunrise.example';
  await till.page().getByRole('button', { name: 'OTP' }).press('Enter');
  await till
    .page()
    .getByRole('button', { name: /Country/ })
    .press('ArrowDown');
  await hearsKeys(till.page());
  await type(till, '971');
  await press(till, 'Enter');
  await hasChosen(till);
  await till.page().getByRole('textbox', { name: 'Email Address' }).focus();
  await type(till, email);
  await press(till, 'Enter');
  await sees(till, 'mi***@sunrise.example');
  const codes = await till.cloud.steer('GET', '/codes');
  await fieldHears(till.page());
  await type(till, String(isRecord(codes) ? codes[email] : ''));

  await sees(till, 'This is a new account.');
  await fieldHears(till.page());
  await type(till, 'Sunrise Grocery');
  await press(till, 'Tab', 'ArrowDown');
  await hearsKeys(till.page());
  await type(till, 'groc');
  await press(till, 'Enter');
  await hasChosen(till);
  await till.page().getByRole('textbox', { name: 'Business mobile number' }).focus();
  await type(till, '050 123 4567');
  await press(till, 'Enter');
  await till.page().getByRole('navigation').first().waitFor(PATIENCE);
  await sees(till, 'Sunrise Grocery');

  await keep(till.page(), 'heldOrders:1', '[{"holdId":1}]');
  await till.page().evaluate(`new BroadcastChannel('zelmar-pos-auth').postMessage({ type: 'signout' })`); // as another window does
  await till.page().getByRole('textbox', { name: 'Password' }).waitFor(PATIENCE);
  expect([await kept(till.page(), 'heldOrders:1'), await kept(till.page(), 'authToken')]).toEqual(['[{"holdId":1}]', null]);
});
