// A cashier signs out, or is signed out, while bills are held or wait to upload: nothing is lost, and the till tells him what is safe.

import { expect, test } from 'vitest';
import { withCheckDigit } from '../../sandbox/demo/barcode.ts';
import { createBillMaker } from '../../sandbox/testTill.ts';
import { businessDraftTag } from '../../src/ui/shop/billing/cart/cartDrafts.ts';
import { askTill, isRead, keep, kept, openAnew, scanAt, signInAt } from '../support/tillPage.ts';
import { hasShop, shareTill, type Till } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const bill = createBillMaker();

const press = (till: Till, name: string) => till.page().getByRole('button', { name, exact: true }).click();
const sees = (till: Till, text: string) => till.page().getByText(text).first().waitFor();
const seesSignedOut = async (till: Till) => {
  await sees(till, 'You were signed out');
  await isRead(till.page());
};
const signInPage = (till: Till) => till.page().getByRole('textbox', { name: 'Password' }).waitFor();
const sell = (till: Till) => askTill(till.page(), 'POST', '/v3/Sales/Order/Create', bill([['milk', 2]]));

const shared = shareTill();

test('a sign-out asks first about held bills and then about unsent items, and then succeeds', async () => {
  const till = shared();
  await signInAt(till.page());
  const held = `heldOrders:${await kept(till.page(), 'businessId')}`;
  await keep(till.page(), held, '[{"holdId":1,"items":[{}]}]');
  await press(till, 'Logout');
  await sees(till, 'You have 1 held bill.');
  await press(till, 'Open held bills');
  await till.page().waitForURL(/#heldOrders$/);

  await keep(till.page(), held, '[]');
  await till.page().evaluate(`location.hash = 'dashboard'`);
  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  await sell(till);
  await till.page().getByRole('button', { name: '1 bill waiting to upload' }).waitFor(); // shown as text or as an icon
  await press(till, 'Logout');
  await sees(till, 'Items not uploaded');
  await press(till, 'Cancel');
  await till.cloud.steer('DELETE', '/faults');
  await till.page().evaluate('zelmarDesktop.syncNow()');
  await expect.poll(() => till.page().evaluate('zelmarDesktop.unsentCount()'), PATIENCE).toBe(0);
  await press(till, 'Logout');
  await signInPage(till);
});

test('a sign-out that waits for uploads goes on by itself once the internet is back', async () => {
  const till = shared();
  await signInAt(till.page());
  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  await sell(till);
  await sell(till);
  await expect.poll(() => till.page().evaluate('zelmarDesktop.unsentCount()'), PATIENCE).toBe(2);
  await press(till, 'Logout');
  await sees(till, 'Bills: 2');
  await till.cloud.steer('DELETE', '/faults');
  await till.page().getByRole('textbox', { name: 'Password' }).waitFor({ timeout: 60_000 }); // it looks for the server only now and then
});

test('when the server ends a sign-in, selling goes on, and signing in again first asks about the open bill', async () => {
  const till = shared();
  await signInAt(till.page());
  await till.cloud.steer('POST', '/end-session', { userId: 1, how: '401' });
  await sell(till);
  await seesSignedOut(till);
  await press(till, 'Later');
  expect(await sell(till)).toMatchObject({ ok: true });
  await sees(till, 'Sign in again to upload 2 bills.');

  const draft = `pos.cartDraft.${businessDraftTag((await kept(till.page(), 'businessId')) ?? '')}`;
  await keep(till.page(), draft, '{"items":[{}]}');
  await till.page().evaluate('location.reload()');
  await seesSignedOut(till);
  await press(till, 'Sign in again');
  await sees(till, 'You have 1 held bill.');
  await press(till, 'Close');
  await till.page().evaluate(`localStorage.removeItem('${draft}')`);
  await till.page().evaluate('location.reload()');
  await seesSignedOut(till);
  await press(till, 'Sign in again');
  await signInAt(till.page());
  await expect.poll(() => till.page().evaluate('zelmarDesktop.unsentCount()'), PATIENCE).toBe(0);
});

test('a sign-out without internet or server first warns that nobody can sign in again', async () => {
  const till = shared();
  const warning = till.page().getByRole('dialog').filter({ hasText: 'Signing in needs internet' });
  const isMissed = `new Promise((done) => zelmarDesktop.onSync((now) => now.connectivity !== 'Online' && done()))`;
  for (const fault of [{ kind: 'offline' }, { kind: 'status', http: 503, body: 'html' }]) {
    await till.cloud.steer('POST', '/faults', { times: 0, do: fault });
    await askTill(till.page(), 'GET', '/v1/Business/Detail');
    await till.page().evaluate(isMissed);
    await press(till, 'Logout');
    await warning.getByRole('button', { name: 'Cancel' }).click(PATIENCE);
    await till.cloud.steer('DELETE', '/faults');
  }
  await press(till, 'Logout'); // before the till has noticed that the server is back
  await signInPage(till);
  await signInAt(till.page());
  await till.cloud.steer('POST', '/end-session', { userId: 1, how: '401' });
  await askTill(till.page(), 'GET', '/v1/Business/Detail');
  await seesSignedOut(till);
  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  await press(till, 'Sign in again');
  await warning.getByRole('button', { name: 'Logout' }).click(PATIENCE);
  await signInPage(till);
  await till.cloud.steer('DELETE', '/faults');
  await signInAt(till.page());
});

test('a sign-out in another window signs this one out too, and keeps the held bills', async () => {
  const till = shared();
  const held = `heldOrders:${await kept(till.page(), 'businessId')}`;
  await keep(till.page(), held, '[{"holdId":1}]');
  const opened = till.page().context().waitForEvent('page');
  await till.page().keyboard.press('Control+Shift+KeyU');
  const other = await opened;
  await other.waitForURL(/sync-problems/);
  await other.evaluate(`new BroadcastChannel('zelmar-pos-auth').postMessage({ type: 'signout' })`);
  await signInPage(till);
  expect(await kept(till.page(), held)).toBe('[{"holdId":1}]');
});

test('a sign-in that ends between two scans loses neither, and is told only after the bill is left', async () => {
  const till = shared();
  await signInAt(till.page(), 'ravi@banyan.example'); // his shift is already open
  await hasShop(till);
  await till.page().evaluate(`location.hash = 'billing'`);
  await till.page().locator('.product-grid .card').first().waitFor(PATIENCE);
  const milk = withCheckDigit('200000000012');
  const pieces = () => till.page().locator('.cart-item').allInnerTexts();
  await scanAt(till.page(), milk);
  await expect.poll(pieces, PATIENCE).toHaveLength(1);
  await till.cloud.steer('POST', '/end-session', { userId: 2, how: '401' });
  await askTill(till.page(), 'GET', '/v1/Business/Detail');
  const strip = till.page().getByRole('button', { name: 'Your sign-in ended' });
  await strip.waitFor(PATIENCE);
  await scanAt(till.page(), milk);
  await scanAt(till.page(), milk);
  await expect.poll(async () => (await pieces()).join(), PATIENCE).toMatch(/\b3\b/);

  const told = till.page().getByRole('dialog', { name: 'You were signed out' });
  expect(await told.count()).toBe(0);
  await strip.click();
  await told.getByRole('button', { name: 'Later' }).click(PATIENCE);
  await till.page().evaluate('location.reload()');
  await till.page().locator('.cart-item').waitFor(PATIENCE);
  expect(await told.count()).toBe(0);

  await till.page().evaluate(`location.hash = 'dashboard'`);
  await told.waitFor(PATIENCE);

  await openAnew(till.page(), 'billing');
  await till.page().locator('.cart-item').waitFor(PATIENCE);
  await till.page().keyboard.press('F7');
  await till.page().getByRole('button', { name: 'Validate Payment' }).waitFor(PATIENCE);
  await till.page().keyboard.press('F1');
  await till.page().getByRole('button', { name: 'Validate Payment' }).click();
  await till.page().getByText('New Order').first().waitFor(PATIENCE);
  await till.page().evaluate(`new Promise((done) => new MutationObserver((_, watch) => {
    const buttons = document.querySelectorAll('[role="dialog"] footer button');
    if (buttons.length === 0) return;
    watch.disconnect();
    for (const button of buttons) button.click(); // by a hand that was on its way to "New Order"
    done();
  }).observe(document.body, { childList: true, subtree: true }))`);
  await isRead(till.page());
  await expect.poll(() => till.page().evaluate('document.activeElement.textContent')).toBe('Later');
  await till.page().keyboard.press('Enter');
  await told.waitFor({ ...PATIENCE, state: 'detached' });
  expect(await kept(till.page(), 'authToken')).not.toBeNull();
});
