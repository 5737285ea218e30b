import { expect, test } from 'vitest';
import { loyaltyMovements, loyaltyOfOrder, loyaltyPointsEarned, orderLoyaltySummary } from './orderLoyalty.ts';

const paidInPoints = {
  paymentLines: [
    { methodId: 100, amount: 98.63 },
    { paymentTypeId: 2, paymentTotal: 300 },
  ],
};

test.each([
  ['what the reply says', { loyalty: { used: 10, earned: 2, balance: 40.126 } }, { used: 10, earned: 2, balance: 40.13 }],
  ['the fields of a stored bill', { loyaltyPointEarned: '3.5' }, { used: 0, earned: 3.5, balance: null }],
  ['its payments', paidInPoints, { used: 98.63, earned: 0, balance: null }],
  ['a stated 0 before its payments', { ...paidInPoints, loyalty: { used: 0, earned: 1 } }, { used: 0, earned: 1, balance: null }],
  ['nothing', { loyalty: { used: 0, earned: 0, balance: 50 } }, null],
])('the points of a bill come from %s', (_, order, expected) => {
  expect(loyaltyOfOrder(order)).toEqual(expected);
});

test.each([
  ['a refund', { status: 2, loyaltyPointUsed: 5 }, null],
  ['a paid bill', { customerId: 3, loyaltyPointUsed: 5 }, { used: 5, earned: 0, balance: null }],
  ['a bill that is owed', { customerId: 3, loyaltyPointUsed: 5, paymentStatus: 10 }, { used: 5, earned: null, balance: null }],
])('the page of %s', (_, order, expected) => {
  expect(orderLoyaltySummary(order, 1)).toEqual(expected);
});

test('a bill has earned what the server says, and nothing before', () => {
  expect(loyaltyPointsEarned({ paymentStatus: 11, customerId: 3 })).toBeNull();
  expect(loyaltyPointsEarned({ paymentStatus: 11, loyaltyPointEarned: 13.55 })).toBe(13.55);
});

test('a refund turns both ways round', () => {
  expect(loyaltyMovements(-2, -50.5)).toEqual([
    { key: 'returned', points: '50.5', added: true },
    { key: 'removed', points: '2', added: false },
  ]);
});
