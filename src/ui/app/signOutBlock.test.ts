import { expect, test } from 'vitest';
import { openPageShop } from '../../../test/support/pageShop.ts';
import { businessDraftTag } from '../shop/billing/cart/cartDrafts.ts';
import { blockOfSignOut } from './signOutBlock.ts';

test('open bills block a sign-out only for a cashier who may sell, unsent ones for everybody', () => {
  const asked = (unsent: number, maySell: boolean) => {
    const stored = { businessId: '7', 'heldOrders:7': '[{}]' };
    const { shop } = openPageShop({ stored, bridge: { unsentCount: () => unsent } });
    return blockOfSignOut({ shop, businesses: [{ businessId: 7 }], isBillOpen: true, isCounterShop: false, maySell });
  };
  expect(asked(0, true)).toMatchObject({ count: 2, screen: 'held' });
  expect(asked(0, false)).toBeNull();
  expect(asked(3, false)).toMatchObject({ count: 3, unsent: 3 });
});

test('a bill in the cart of another shop blocks a sign-out, and counts once', () => {
  const cart = { [`pos.cartDraft.${businessDraftTag('9')}`]: '{"items":[{}]}' };
  const asked = (stored: Readonly<Record<string, string>>) => {
    const { shop } = openPageShop({ stored: { businessId: '7', ...stored }, bridge: { unsentCount: () => 0 } });
    const businesses = [{ businessId: 7 }, { businessId: 9 }];
    return blockOfSignOut({ shop, businesses, isBillOpen: false, isCounterShop: false, maySell: true });
  };
  const told = { count: 1, unsent: 0, screen: 'selection', otherBusiness: true };
  expect(asked(cart)).toEqual(told);
  expect(asked({ ...cart, 'counterPosBillData:9': '{"1":{"items":[{}]}}' })).toEqual(told);
  expect(asked({ [`pos.cartDraft.${businessDraftTag('7')}`]: '{"items":[{}]}' })).toBeNull(); // `isBillOpen` reports this one
});

const COUNTER_BILL = { 'counterPosBillData:7': '{"1":{"items":[{}]}}' };

test.each([
  ['the open bill of a counter is one of its bills', true, COUNTER_BILL, true, 1],
  ['a cart that the counter has not taken over yet is a bill, too', true, {}, true, 1],
  ['a shop that sells by tiles again can’t open the counter’s bills, so they hold nobody back', false, COUNTER_BILL, false, 0],
  ['and its own cart still does', false, COUNTER_BILL, true, 1],
])('open bills at a sign-out: %s', (_, isCounterShop, stored, isBillOpen, count) => {
  const { shop } = openPageShop({ stored: { businessId: '7', ...stored }, bridge: { unsentCount: () => 0 } });
  const block = blockOfSignOut({ shop, businesses: [{ businessId: 7 }], isBillOpen, isCounterShop, maySell: true });
  expect(block?.count ?? 0).toBe(count);
});
