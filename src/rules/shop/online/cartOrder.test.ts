import { expect, test } from 'vitest';
import { confirmOnlineCustomer, needsOnlineCustomerCheck, readOrderCode, usualDiningOption } from './cartOrder.ts';

const suggested = readOrderCode({ onlineOrderId: '12' });

test.each([
  ['a bill without a code', null, false],
  ["a customer's own code", { code: 'AB12' }, false],
  ['a suggested customer', suggested, true],
  ['a customer that the cashier chose', confirmOnlineCustomer(suggested), false],
])('%s is checked before credit and points', (_, code, expected) => {
  expect(needsOnlineCustomerCheck(code)).toBe(expected);
});

test('without a customer there is nobody to check', () => {
  expect(needsOnlineCustomerCheck(suggested, false)).toBe(false);
});

test.each([
  [null, 'Dine in'],
  [{ onlineOrderId: 1, orderType: 'delivery' }, 'Home delivery'],
  [{ onlineOrderId: 1, orderType: 'pickup' }, 'Take away'],
  [{ onlineOrderId: 1 }, 'Dine in'], // as older versions stored it
])('a new bill of %j begins with "%s"', (stored, expected) => {
  const options = ['Dine in', 'Take away', 'Home delivery'].map((name) => ({ name }));
  expect(usualDiningOption(options, readOrderCode(stored))?.name).toBe(expected);
  expect(usualDiningOption(options.slice(0, 1), readOrderCode(stored))?.name).toBe('Dine in');
});
