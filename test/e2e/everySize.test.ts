// No amount, heading or button is cut or covered on any screen: in the low and narrow windows of real tills, in short, long and
// right-to-left languages, while a bill waits to upload and online orders have come in.

import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { createBillMaker } from '../../sandbox/testTill.ts';
import { ScreenId } from '../../src/ui/base/screenId.ts';
import { sellFromList } from '../support/atCounter.ts';
import { openWithBill, recordsAt } from '../support/billOnPage.ts';
import { type Allowed, watchHidden } from '../support/hiddenOnPage.ts';
import { askTill, signInAt } from '../support/tillPage.ts';
import { hasShop, shareTill } from './till.ts';

const PATIENCE = { timeout: 60_000 }; // for a busy computer
const LOW = { width: 1280, height: 640 }; // Full HD at 150 %
const COMMON = { width: 1366, height: 690 }; // 1366 × 768 without the taskbar
const NARROW = { width: 1024, height: 700 };
const ZOOMED = { width: 1093, height: 557 }; // COMMON at 125 %
const LANGUAGES = ['en', 'ta', 'ml', 'ar'];

const ALLOWED: readonly (Allowed & { readonly why: string })[] = [
  { part: '.card', by: '.nm', why: 'the name of a product has two lines on its card' },
  { part: '.cats .raised', by: '.cats', why: 'categories slide' },
  { part: '.field, .pick', by: '.val', why: 'what was chosen stands whole in the list of the field' },
  { part: '.guest', by: 'b, .num', why: 'his phone and the end of his name give way to what he owes' },
  { part: '.inbox .money', by: '.hd', why: 'the whole order is a key, which lies over its words unseen' },
  { part: '.data-table :not(button)', by: '.sheet-table > .body', why: 'a wide table slides; the keys at its end stay' },
  {
    part: '*',
    by: '.net-card, .net-card *',
    why: 'it says why the screen has nothing to show; on a busy computer the server is now and then too slow',
  },
];

/** Screens that are opened from a row of a list, each with that list: by their address alone they are empty. */
const FROM_LIST: Readonly<Record<string, string>> = {
  [ScreenId.ORDER_DETAIL]: ScreenId.ORDER_HISTORY,
  [ScreenId.CUSTOMER_DETAIL]: ScreenId.CUSTOMER_LIST,
  [ScreenId.PRODUCT_DETAIL]: ScreenId.PRODUCTS,
};
const LEFT_OUT: readonly string[] = [
  ScreenId.LOGIN,
  ScreenId.SELECTION,
  ScreenId.COUNTER_BILLING, // leads to the billing screen that the shop has chosen, as BILLING does
  ScreenId.WIKI, // a guide that lies over the other screens
  ScreenId.PAYMENT_RESULT,
];
const SCREENS = Object.values(ScreenId).filter((screen) => !LEFT_OUT.includes(screen));

const IN_PAGE = `{
  const { setTimeout } = window;
  window.setTimeout = (act, ms, ...given) => setTimeout(act, ms <= 400 ? 0 : ms, ...given); // notices take their time to make room
  window.requestIdleCallback = (act) => setTimeout(act);
  window.cancelIdleCallback = clearTimeout;
  const BUSY = '.skeleton, [aria-busy=true]';
  const state = () =>
    [...document.querySelectorAll('.offline-banner, .update-banner, .floatingOrders')].map((one) => one.outerHTML).join() +
    document.querySelectorAll('main *').length;
  window.comesToRest = async () => {
    for (let last = '', still = 0; still < 2; await new Promise(requestAnimationFrame)) {
      const now = state();
      still = now === last && !document.querySelector(BUSY) ? still + 1 : 0;
      last = now;
    }
  };
  window.openScreen = async (screen, list) => {
    location.hash = list ?? screen;
    if (!list) return;
    await comesToRest();
    document.querySelector('.data-table .view').click();
  };
}`;

const till = shareTill();

async function openWithAllThatWaits(): Promise<void> {
  const page = till().page();
  await signInAt(page);
  await page.evaluate(`location.hash = '#billing'`);
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500', PATIENCE);
  await page.keyboard.press('Enter');
  await page.waitForURL(/#billing$/, PATIENCE);
  await hasShop(till());
  const noBills = { times: 0, match: { path: '/v3/Sales/Order/Create' }, do: { kind: 'status', http: 503 } };
  await till().cloud.steer('POST', '/faults', noBills);
  await askTill(page, 'POST', '/v3/Sales/Order/Create', createBillMaker()([['milk', 2]]));

  const [customers, charges] = await Promise.all([
    recordsAt(page, '/v3/Customer/list'),
    recordsAt(page, '/v3/OtherCharges/list'),
  ]);
  await openWithBill(page, 'billing', {
    prices: [1200, 60, 25],
    customer: { ...customers.find(({ loyaltyPoints }) => Number(loyaltyPoints) > 0), totalBalance: 120 },
    orderDiscount: { type: 'percentage', value: 5 },
    extraCharges: charges.slice(0, 2),
  });
  await page.locator('.offline-banner[data-tone=amber]').waitFor(PATIENCE);
  await watchHidden(page);
  await page.evaluate(IN_PAGE);
}

/** Changes the language without a reload, after which some languages would be English again. */
async function speak(page: Page, lang: string): Promise<void> {
  await page.evaluate(`location.hash = 'settings'`);
  await page.locator('main li button:has(.lucide-globe)').click(PATIENCE);
  await page.locator(`[role=dialog] button:has(b[lang=${lang}])`).click(PATIENCE);
  await page.locator(`html[lang=${lang}]`).waitFor(PATIENCE);
}

/** A line for each hidden part, with the languages and widths: a failure on another computer must be understood from this text alone. */
async function hiddenOn(screens: readonly string[]): Promise<string> {
  const page = till().page();
  const hidden: Record<string, string> = {};
  for (const lang of LANGUAGES) {
    await speak(page, lang);
    for (const screen of screens) {
      await page.evaluate(`openScreen(${JSON.stringify(screen)}, ${JSON.stringify(FROM_LIST[screen])})`);
      for (const size of [LOW, COMMON, NARROW, ZOOMED]) {
        await page.setViewportSize(size);
        const found = await page.evaluate<string[]>(`comesToRest().then(() => hiddenParts(${JSON.stringify(ALLOWED)}))`);
        for (const part of found) hidden[`${screen}: ${part}`] = `${hidden[`${screen}: ${part}`] ?? ''} ${lang}${size.width}`;
      }
    }
  }
  await speak(page, 'en');
  return Object.entries(hidden)
    .map(([part, where]) => `${part}:${where}`)
    .join('\n');
}

test('no amount, heading or button is cut or covered on any screen', { timeout: 10 * 60_000 }, async () => {
  await openWithAllThatWaits();
  expect(await hiddenOn(SCREENS)).toBe('');
});

const LONG_PAGES = [ScreenId.SETTINGS_ONLINE_STORE, ScreenId.PRODUCT_FORM, ScreenId.PRODUCTS, ScreenId.REORDER_LIST];
const GOES = '.offline-banner, .update-banner, .floatingOrders, .tip'; // these move out of the way a moment later
const IN_USE = `(() => {
  const part = document.activeElement;
  const { left, top, right, bottom, width, height } = part.getBoundingClientRect();
  const middle = (from, to, end) => (Math.max(0, from) + Math.min(end, to)) / 2;
  const seen = document.elementFromPoint(middle(left, right, innerWidth), middle(top, bottom, innerHeight));
  const isThere = part.contains(seen) || seen?.contains(part) || part.closest('label')?.contains(seen) || seen?.closest('${GOES}');
  return { name: part.ariaLabel || part.textContent.trim() || part.outerHTML, isThere: width < 3 || height < 3 || Boolean(isThere) };
})()`;

test('the focused element is visible while Tab moves through a long page in a zoomed-in window', async () => {
  const page = till().page();
  await page.setViewportSize(ZOOMED);
  const covered: string[] = [];
  for (const screen of LONG_PAGES) {
    await page.evaluate(`openScreen('${screen}').then(comesToRest)`);
    await page.locator('main.leaf h1 [tabindex]').focus();
    for (const way of ['Tab', 'Shift+Tab']) {
      for (let step = 0; step < 40; step += 1) {
        await page.keyboard.press(way);
        const { name, isThere } = await page.evaluate<{ name: string; isThere: boolean }>(IN_USE);
        if (!isThere) covered.push(`${screen}: ${name.slice(0, 60)}`);
      }
    }
  }
  expect(covered).toEqual([]);
});

const SEES_LAST_LINE = `(() => {
  const [line, list] = [[...document.querySelectorAll('.cart-item')].at(-1), document.querySelector('.cart > .lines')];
  const [one, all] = [line, list].map((part) => part.getBoundingClientRect());
  return line.textContent.includes('Festive') && one.top >= all.top - 1 && one.bottom <= all.bottom + 1;
})()`;

test('in a low window, a new line with a discount and a tax is fully visible', async () => {
  const page = till().page();
  await page.setViewportSize(LOW);
  await page.evaluate(`location.hash = 'billing'`);
  await page.locator('.card', { hasText: 'Festive gift box' }).click(PATIENCE);
  await expect.poll(() => page.evaluate(SEES_LAST_LINE)).toBe(true);
});

test('the bill shows both the customer’s balance and what he can pay in points', async () => {
  const page = till().page();
  const amounts = `[...document.querySelectorAll('.owes .money')].filter((one) => one.checkVisibility()).length`;
  for (const lang of ['en', 'ta']) {
    await speak(page, lang);
    await page.evaluate(`location.hash = 'billing'`);
    for (const size of [COMMON, NARROW]) {
      await page.setViewportSize(size);
      await expect.poll(() => page.evaluate(amounts)).toBe(2); // the first test checks that they are not cut
    }
  }
  await speak(page, 'en');
});

test('nothing is cut or covered in a shop that sells from a list, even with the banner of an update', async () => {
  const page = till().page();
  await sellFromList(page);
  await till().cloud.steer('POST', '/release', { version: '9.0.0', installer: Buffer.alloc(1000, '#').toString('base64') });
  await page.evaluate('zelmarDesktop.update.checkNow()');
  await page.locator('.update-banner').waitFor(PATIENCE);
  expect(await hiddenOn([ScreenId.BILLING, ScreenId.PAYMENT])).toBe('');
});
