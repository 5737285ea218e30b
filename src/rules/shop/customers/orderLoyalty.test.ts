import { expect, test } from 'vitest';
import { loyaltyMovements, loyaltyOfOrder, orderLoyaltySummary } from './orderLoyalty.ts';

const IN_POINTS = [
  { typeId: 100, amount: 98.63 },
  { typeId: 2, amount: 300 },
];

test.each([
  [
    'what the server says',
    { loyaltyPointUsed: 10, loyaltyPointEarned: 2, loyaltyBalance: 40.126 },
    [],
    { used: 10, earned: 2, balance: 40.13 },
  ],
  ['a text of it', { loyaltyPointEarned: '13.55' }, [], { used: 0, earned: 13.55, balance: null }],
  ['its payments', {}, IN_POINTS, { used: 98.63, earned: 0, balance: null }],
  [
    'a stated 0 before its payments',
    { loyaltyPointUsed: 0, loyaltyPointEarned: 1 },
    IN_POINTS,
    { used: 0, earned: 1, balance: null },
  ],
  ['nothing', { loyaltyPointUsed: 0, loyaltyPointEarned: 0, loyaltyBalance: 50 }, [], null],
  ['nowhere before the server tells', { paymentStatus: 11, customerId: 3 }, [], null],
])('the points of a bill come from %s', (_, order, paidNow, expected) => {
  expect(loyaltyOfOrder(order, paidNow)).toEqual(expected);
});

test.each([
  ['a refund', { status: 2, loyaltyPointUsed: 5 }, null],
  ['a paid bill', { customerId: 3, loyaltyPointUsed: 5 }, { used: 5, earned: 0, balance: null }],
  ['a bill that is owed', { customerId: 3, loyaltyPointUsed: 5, paymentStatus: 10 }, { used: 5, earned: null, balance: null }],
])('a bill’s page shows the points that are known of %s', (_, order, expected) => {
  expect(orderLoyaltySummary(order, 1)).toEqual(expected);
});

test('a refund gives back the spent points and takes back the earned ones', () => {
  expect(loyaltyMovements(-2, -50.5)).toEqual([
    { key: 'returned', points: '50.5', added: true },
    { key: 'removed', points: '2', added: false },
  ]);
});
