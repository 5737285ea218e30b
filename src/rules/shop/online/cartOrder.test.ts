import { expect, test } from 'vitest';
import { confirmOnlineCustomer, needsOnlineCustomerCheck, readOrderCode } from './cartOrder.ts';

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
