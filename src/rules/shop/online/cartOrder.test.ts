import { expect, test } from 'vitest';
import { confirmOnlineCustomer, needsOnlineCustomerCheck, readOrderCode, usualDiningOption } from './cartOrder.ts';

const suggested = readOrderCode({ onlineOrderId: '12' });

test.each([
  ['a bill without a code', null, false],
  ["a customer's own code", { code: 'AB12' }, false],
  ['a suggested customer', suggested, true],
  ['a customer that the cashier chose', confirmOnlineCustomer(suggested), false],
])('whether the customer must be confirmed before credit and points: %s', (_, code, expected) => {
  expect(needsOnlineCustomerCheck(code)).toBe(expected);
});

test('without a customer nobody has to be confirmed', () => {
  expect(needsOnlineCustomerCheck(suggested, false)).toBe(false);
});

test.each([
  [null, 'Dine in'],
  [{ onlineOrderId: 1, orderType: 'delivery' }, 'Home delivery'],
  [{ onlineOrderId: 1, orderType: 'pickup' }, 'Take away'],
  [{ onlineOrderId: 1 }, 'Dine in'], // as older versions stored it
])('a new bill for the order %j starts with "%s"', (stored, expected) => {
  const options = ['Dine in', 'Take away', 'Home delivery'].map((name) => ({ name }));
  expect(usualDiningOption(options, readOrderCode(stored))?.name).toBe(expected);
  expect(usualDiningOption(options.slice(0, 1), readOrderCode(stored))?.name).toBe('Dine in');
});
