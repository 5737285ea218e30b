import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../test/support/pageShop.ts';
import { toSell } from '../../../../../test/support/toSell.ts';
import { createCart } from './cart.ts';
import { type GuardedCart, guardCart } from './guardedCart.ts';

const [REMOVE, DISCOUNT, PRICE] = ['ACCESS_BILL_ITEM_REMOVE', 'ACCESS_BILL_DISCOUNT', 'ACCESS_BILL_PRICE_EDIT'];
const NO_RIGHTS = { canRemoveLine: false, canDiscount: false, canEditPrice: false };
const ALL_RIGHTS = { canRemoveLine: true, canDiscount: true, canEditPrice: true };
const SERVICE = { uuid: 'service', type: 0, percentage: 10 };

/** Three pieces at 100 with a charge of 10 %. */
function openGuarded(rights: typeof NO_RIGHTS) {
  const cart = createCart({ shop: openPageShop().shop, draftTag: 'a', backupTag: '' });
  cart.addOrderLine(toSell({ serverId: 1, title: 'Tea', sellingPrice: 100 }), 3);
  cart.setExtraCharges([SERVICE]);
  const denied: string[] = [];
  return { cart, denied, id: cart.view().items[0]!.id, guarded: guardCart(cart, rights, (code) => denied.push(code)) };
}

const DEEDS: readonly (readonly [
  string,
  (cart: GuardedCart, id: number) => unknown,
  missing: readonly string[],
  allowed: number,
])[] = [
  ['removes a line', (cart, id) => cart.removeItem(id), [REMOVE], 0],
  ['clears the bill', (cart) => cart.clearCartByUser(), [REMOVE], 0],
  ['lowers a quantity', (cart, id) => cart.updateItemQuantity(id, 2), [REMOVE], 220],
  ['raises a quantity', (cart, id) => cart.updateItemQuantity(id, 4), [], 440],
  ['changes a price', (cart, id) => cart.updateItemPrice(id, 50), [PRICE], 165],
  ['wants to give a discount', (cart) => cart.askDiscount(() => {}), [DISCOUNT], 330],
  ['gives a discount', (cart) => cart.setOrderDiscount({ type: 'percentage', value: 50 }), [DISCOUNT], 165],
  ['takes a discount off', (cart) => cart.setOrderDiscount(null), [DISCOUNT], 330],
  ['takes a charge off', (cart) => cart.setExtraChargesByUser([]), [REMOVE], 300],
  ['adds a charge', (cart) => cart.setExtraChargesByUser([SERVICE, { uuid: 'bag', type: 1, value: 5 }]), [], 335],
  ['edits a line', (cart, id) => cart.updateItemBulk(id, { quantity: 1, discountPercent: 50 }), [REMOVE, DISCOUNT], 55],
];

test.each(DEEDS)('a change takes effect only with the rights that it needs: a cashier %s', (_, act, missing, allowed) => {
  const free = openGuarded(ALL_RIGHTS);
  act(free.guarded, free.id);
  expect([free.cart.view().totals.netPrice, free.denied]).toEqual([allowed, []]);
  const bound = openGuarded(NO_RIGHTS);
  act(bound.guarded, bound.id);
  expect([bound.cart.view().totals.netPrice, bound.denied]).toEqual([missing.length > 0 ? 330 : allowed, missing]);
});

test('changes that need no right are made even when others are refused, and an empty bill can always be cleared', () => {
  const { cart, guarded, denied, id } = openGuarded(NO_RIGHTS);
  guarded.updateItemBulk(id, { discountUUID: 'happy-hour', sellingPrice: 1, comment: 'hot' });
  expect(cart.view().items[0]).toMatchObject({ discountUUID: null, sellingPrice: 100, comment: 'hot' });
  expect(denied).toEqual([DISCOUNT, PRICE]);
  cart.clearCart();
  expect(guarded.clearCartByUser()).toBe(true);
});
