import { expect, test } from 'vitest';
import { confirmOnlineCustomer, needsOnlineCustomerCheck, orderCodeFromCart } from './cartOrder.ts';

const suggested = { onlineOrderId: 12, customerConfirmed: false };

test.each([
  ['a bill without a code', null, false],
  ["a customer's own code", { code: 'AB12' }, false],
  ['a suggested customer', suggested, true],
  ['a customer that the cashier chose', confirmOnlineCustomer(suggested), false],
  ['a customer who came with the order', orderCodeFromCart({ onlineOrderId: '12', customer: { uuid: 'c' } }), false],
  ['an order without one', orderCodeFromCart({ onlineOrderId: 12, customer: null }), true],
])('%s is checked before credit and points', (_, code, expected) => {
  expect(needsOnlineCustomerCheck(code)).toBe(expected);
});

test('without a customer there is nobody to check', () => {
  expect(needsOnlineCustomerCheck(suggested, false)).toBe(false);
});
