// Online orders arrive while customers queue at the counter: the till rings and shows them, no button moves, and an order becomes a bill
// after a few clicks. The program still hears of orders after closing it was cancelled, and while it is locked.

import { randomUUID } from 'node:crypto';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { recordOf, recordsOf } from '../../src/rules/values.ts';
import { createPinHasher } from '../../src/ui/session/pin/pinHash.ts';
import { askTill, keep, openAnew, signInAt } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click(PATIENCE);
/** The positions of the buttons and fields that a cashier finds without looking. */
const places = (page: Page) =>
  page.evaluate<string>(`JSON.stringify([...document.querySelectorAll('.top :is(button, h1), .pick :is(button, input), .cart button')]
    .filter((one) => !one.closest('.newOrders'))
    .map((one) => Object.values(one.getBoundingClientRect().toJSON())))`);

/** Clicks at the place of the first order's button, whatever is there by then; `whenFirst` does so as soon as the list has moved. */
const HAND = `
  const { x, y, width, height } = document.querySelector('.inbox li .do button').getBoundingClientRect();
  const press = (detail) =>
    document.elementFromPoint(x + width / 2, y + height / 2).dispatchEvent(new MouseEvent('click', { bubbles: true, detail }));
  const whenFirst = (isNewcomer, detail) => new Promise((done) => new MutationObserver((_, watch) => {
    if (document.querySelector('.inbox li')?.textContent.includes('Newcomer') !== isNewcomer) return;
    watch.disconnect();
    done(press(detail));
  }).observe(document.querySelector('.inbox'), { childList: true, subtree: true }));`;

test('online orders that arrive during a bill move no button, and an accepted one gets a bill of its own', async () => {
  const till = await openTill();
  const page = till.page();
  await signInAt(page);
  const openedDate = new Date().toISOString();
  const shift = { uuid: randomUUID(), cashOnStart: 100, openedDate, updatedDate: openedDate };
  expect(await askTill(page, 'POST', '/v3/Shift/Create', shift)).toMatchObject({ ok: true });

  const hash = await createPinHasher(crypto)?.createPinHash('2468');
  await keep(page, 'pos_pin_lock_v1', JSON.stringify({ pins: { 1: hash }, idleMinutes: 5 }));
  await page.evaluate('location.reload()');
  await page.getByText('Enter your PIN').first().waitFor(PATIENCE);
  await expect.poll(() => page.title(), PATIENCE).toMatch(/^\(3\) /); // the demo shop's own orders
  await page.keyboard.type('2468');
  await page
    .getByText('Enter your PIN')
    .first()
    .waitFor({ ...PATIENCE, state: 'detached' });

  await page.evaluate(`{
    window.rings = 0;
    const { start } = OscillatorNode.prototype;
    OscillatorNode.prototype.start = function (...at) { window.rings += 1; return start.apply(this, at); };
    location.hash = 'billing';
  }`);
  const search = page.getByPlaceholder('Search products...');
  await search.fill('Lemon', PATIENCE);
  await press(page, 'Lemon ₹');
  await search.fill('');
  const dock = page.getByRole('button', { name: /New online orders/ });
  await dock.waitFor(PATIENCE);
  await expect.poll(() => page.evaluate('zelmarDesktop.unsentCount()'), PATIENCE).toBe(0); // then the notice about the shift is gone
  const before = await places(page);
  const rung = await page.evaluate<number>('rings');

  await page.evaluate(`dispatchEvent(new Event('beforeunload', { cancelable: true }))`); // as if closing the window was cancelled
  await search.pressSequentially('To');
  const body = { uuid: randomUUID(), title: 'Plum cake', sellingPrice: 90, updatedDate: openedDate };
  const made = await till.cloud.steer('POST', '/change', { method: 'POST', path: '/v3/Product/Create', body }); // at another till
  const cake = { productId: recordOf(recordOf(made).product).serverId, qty: 1 };
  for (let at = 0; at < 10; at++) {
    await till.cloud.steer('POST', '/online-order', {
      customerName: `Guest ${at}`,
      orderTypeId: 3,
      lines: [{ productId: 2, qty: 3 }, cake],
    });
  }
  await search.pressSequentially('ma');
  await page.evaluate(`dispatchEvent(new Event('focus'))`); // makes the till ask for orders at once, not within fifteen seconds
  await expect.poll(() => dock.textContent(), PATIENCE).toContain('(13)');
  await expect.poll(() => search.inputValue()).toBe('Toma');
  await search.fill('');
  await expect.poll(() => places(page)).toBe(before);
  await expect.poll(() => page.evaluate<number>('rings'), PATIENCE).toBeGreaterThan(rung);
  await expect.poll(() => page.title()).toMatch(/^\(13\) /);

  await dock.click();
  const more = page.getByRole('button', { name: 'More options' });
  await more.hover(PATIENCE); // waits until the button no longer moves
  const place = await more.boundingBox();
  await more.click();
  await page.getByText('Rest of today').waitFor(PATIENCE);
  expect(await more.boundingBox()).toEqual(place);
  await page.keyboard.press('Escape');

  const accepted = async () =>
    recordsOf(await till.cloud.steer('GET', '/requests')).filter(({ path }) => String(path).endsWith('/accept')).length;
  await page.locator('.inbox li').getByRole('button', { name: 'Accept' }).first().hover(PATIENCE);
  const early = page.evaluate(`{${HAND} whenFirst(true, 1)}`);
  await till.cloud.steer('POST', '/online-order', { customerName: 'Newcomer', lines: [{ productId: 2, qty: 3 }] });
  await page.evaluate(`dispatchEvent(new Event('focus'))`);
  await early; // a click that was meant for the order that stood there before
  await page.evaluate(`{${HAND} new Promise((settled) => setTimeout(settled, 500)).then(() => {
    const otherHalf = whenFirst(false, 2);
    press(1);
    return otherHalf;
  })}`);
  await page.locator('.inbox li', { hasText: 'Newcomer' }).waitFor({ ...PATIENCE, state: 'detached' });
  expect(await accepted()).toBe(1); // only the first click of the double click counts

  await page.evaluate('new Promise((settled) => setTimeout(settled, 500))'); // a click on a list that has just moved is ignored
  const order = page.locator('.inbox li').filter({ hasText: 'Guest 7' });
  await order.getByRole('button', { name: 'Accept' }).click(PATIENCE);
  await page.getByRole('tab', { name: /^Accepted/ }).click();
  await order.locator('.hd').click(PATIENCE);
  await press(page, 'Make bill');
  await page.getByRole('dialog').getByRole('button', { name: 'Make bill' }).click(PATIENCE);
  await press(page, 'Hold and continue'); // the bill with the lemon is held
  await expect
    .poll(() => page.locator('.cart-item .what').allTextContents(), PATIENCE)
    .toEqual([expect.stringContaining('Onions'), expect.stringContaining('Plum cake')]);
  await page.getByText(/Online #\d+$/).waitFor(PATIENCE);
  await page.locator('.cart').getByText('Delivery', { exact: true }).waitFor(PATIENCE);

  await openAnew(page, 'billing'); // and the till has locked itself
  await press(page, 'Sign out of business');
  await page.getByRole('dialog').getByRole('button', { name: 'Sign out' }).click(PATIENCE);
  await signInAt(page, 'ravi@banyan.example'); // another cashier, who takes the money for the order
  const asked = recordsOf(await till.cloud.steer('GET', '/requests')).map(({ path }) => String(path));
  const lock = asked.findLast((path) => path.endsWith('/bill-lock')) ?? '';
  expect(await askTill(page, 'POST', lock, { release: false })).toMatchObject({ ok: true, data: { code: '0' } });
});
