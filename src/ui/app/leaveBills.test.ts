import { expect, test } from 'vitest';
import { openPageShop } from '../../../test/support/pageShop.ts';
import { toSell } from '../../../test/support/toSell.ts';
import { RoundOffMode } from '../../rules/shop/billing/roundOff.ts';
import { recordsOf } from '../../rules/values.ts';
import { readStoredJson } from '../base/pageStore.ts';
import { createCart } from '../shop/billing/cart/cart.ts';
import { businessDraftTag } from '../shop/billing/cart/cartDrafts.ts';
import { createCounterTabs } from '../shop/billing/counter/tabs/counterTabs.ts';
import { createTabStore } from '../shop/billing/counter/tabs/tabStore.ts';
import { leaveCounter } from '../shop/billing/grid/leaveCounter.ts';
import { NO_LINK } from '../shop/billing/held/heldBill.ts';
import { leaveBills, leaveStoredBills } from './leaveBills.ts';

const TEA = toSell({ serverId: 1, uuid: 'tea', title: 'Tea', sellingPrice: 100 });
const businesses = [{ businessId: 7 }, { businessId: 9 }];
const IN_TAB = { 'counterPosBillData:7': '{"1":{"items":[{}]}}' };

function openTill({ stored = {}, isCounterShop = false, note = '' } = {}) {
  const { shop } = openPageShop({ stored: { businessId: '7', 'heldOrders:7': '[{"holdId":1,"title":"Table 1"}]', ...stored } });
  const other = createCart({ shop, draftTag: 'b', backupTag: businessDraftTag('9') });
  other.addProduct(TEA);
  other.setHeldBill({ ...NO_LINK, holdId: 5, title: 'Table 5' });
  const cart = createCart({ shop, draftTag: 'a', backupTag: businessDraftTag('7') });
  cart.addProduct(TEA);
  cart.setOrderNote(note);
  const problem = leaveBills({ shop, cart, businesses, isCounterShop })?.text ?? null;
  const held = (id: number) =>
    recordsOf(readStoredJson(shop.store, `heldOrders:${id}`)).map(({ holdId, title }) => title || holdId);
  const drafts = shop.store.keys().filter((key) => key.startsWith('pos.cartDraft'));
  return { problem, held, drafts, lines: cart.view().items.length };
}

test('before a sign-out, the cart of each shop becomes one of its held bills', () => {
  const { problem, held, drafts, lines } = openTill();
  expect([problem, lines, drafts]).toEqual([null, 0, []]);
  expect(held(7)).toEqual(['Table 1', expect.stringMatching(/:/)]);
  expect(held(9)).toEqual(['Table 5']);
});

test('a cart of another shop is held with that shop’s own rounding and time zone', () => {
  const { shop } = openPageShop({
    stored: { businessId: '9' },
    settings: { 'GENERAL.ROUNDOFF': RoundOffMode.UP_1, 'GENERAL.TIMEZONENAME': 'Arabian Standard Time' },
  });
  createCart({ shop, draftTag: 'b', backupTag: businessDraftTag('9') }).addProduct({ ...TEA, sellingPrice: 10.4 });
  shop.settings.leaveBusiness('9');
  shop.settings.storeBusinessSettings({ 'GENERAL.TIMEZONENAME': 'India Standard Time' });
  shop.businessKeys.setCurrentBusinessId('7');
  leaveStoredBills(shop, businesses);
  expect(recordsOf(readStoredJson(shop.store, 'heldOrders:9'))).toMatchObject([{ total: 11, title: '05-Jan-2026 01:00:00 PM' }]);
});

test('a sign-out leaves a bill of the counter in its tab', () => {
  const { held, lines } = openTill({ stored: IN_TAB, isCounterShop: true });
  expect([held(7), lines]).toEqual([['Table 1'], 1]);
});

test('a bill of the counter is held once and complete when the shop changes to tiles before the sign-out', () => {
  const { shop } = openPageShop({ stored: { businessId: '7' }, settings: {} });
  const cart = createCart({ shop, draftTag: 'a', backupTag: businessDraftTag('7') });
  const labelOf = (num: number) => `Bill ${num}`;
  const tabs = createCounterTabs({ ...shop, cart, tabStore: createTabStore({ ...shop, labelOf }), now: shop.clock.now });
  const leaveScreen = tabs.open?.();
  cart.addProduct(TEA);
  leaveScreen?.();
  cart.addProduct(TEA); // on the billing screen with tiles, which could not read the settings
  leaveBills({ shop, cart, businesses, isCounterShop: false });
  leaveCounter(shop, createCart({ shop, draftTag: 'b', backupTag: '' }), labelOf); // the next cashier
  expect(shop.heldBills.loadHeldBills().map(({ total }) => total)).toEqual([200]);
});

test('a bill that can’t be stored stays in the cart, and the cashier is told', () => {
  const { problem, held, lines } = openTill({ note: 'x'.repeat(1024 * 1024) });
  expect([problem, held(7), lines]).toEqual(['billing.cartSaveFailed', ['Table 1'], 1]);
});
