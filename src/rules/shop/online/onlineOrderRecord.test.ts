import { expect, test } from 'vitest';
import { readOnlineOrder, readOnlineOrderDetail, readOnlineOrderList, readOrderToBill } from './onlineOrderRecord.ts';
import { readOrderCount } from './orderCount.ts';

const NOW = Date.UTC(2026, 2, 1, 9, 15);

test.each([
  [{ statusId: '50' }, 'completed'],
  [{ statusId: 83 }, 'cancelled'],
  [{ status: 'placed' }, 'waiting'],
  [{ status: 'Cancelled_By_Shop' }, 'cancelled'],
  [{ status: 'auto closed' }, 'closed'],
  [{ status: 'something new' }, 'closed'],
])('an order %o is %s', (order, status) => expect(readOnlineOrderDetail(order, NOW)?.status).toBe(status));

test('an answer without a status is not read as an order, so that its bill is not refused', () => {
  expect([null, {}, { status: '' }].map((answer) => readOnlineOrderDetail(answer, NOW))).toEqual([null, null, null]);
});

test.each([
  [{ statusId: 40 }, true, true],
  [{ statusId: 40, receiptNumber: 'R1' }, false, false],
  [{ statusId: 40, isTest: true }, false, true],
  [{ statusId: 40, notBilled: false }, false, false],
  [{ statusId: 10 }, false, false],
  [{ statusId: 50, notBilled: true }, true, false],
])('%o waits for its bill: %s, and can be billed: %s', (order, notBilled, canBeBilled) => {
  expect(readOnlineOrder(order, NOW)).toMatchObject({ notBilled, canBeBilled });
});

test.each([
  [{ orderTypeId: '3' }, 'delivery'],
  [{ orderType: 'Dine-In' }, 'dineIn'],
  [{}, 'pickup'],
])('the order %o is for %s', (order, orderType) => expect(readOnlineOrder(order, NOW)).toMatchObject({ orderType }));

test.each([
  [{ expiresAtUtc: '2026-03-01 09:15:30' }, 30],
  [{ expiresAtUtc: '2026-03-01T14:46:00+05:30' }, 60],
  [{ secondsLeft: 90 }, 90],
])('the order %o expires in %i s', (order, seconds) => expect(readOnlineOrder(order, NOW).expiresAt).toBe(NOW + seconds * 1000));

test('the counts of orders are read under older names too, and a missing count stays unknown', () => {
  const { counts } = readOnlineOrderList({ counts: { placed: 2, billed: 5, ready: '1' } }, NOW);
  expect(counts).toEqual({ waiting: 2, completed: 5, ready: null, accepted: null, preparing: null, cancelled: null });
});

test('quantities for the bill have three decimals, and a line with the quantity 0 is left out', () => {
  const lines = [
    { productId: '1', qty: 1.23456 },
    { productId: 2, qty: 0 },
  ];
  expect(readOrderToBill({ lines }, NOW).lines).toEqual([{ productId: 1, quantity: 1.235 }]);
});

test('the order count is read even when values are missing or invalid', () => {
  expect(readOrderCount({})).toEqual(readOrderCount({ waiting: -1, open: 'x', paused: 0 }));
  const told = { waiting: '3', open: 5, latestId: 9, paused: 1, setUp: 0, manyFromOneSource: false, sourceAlert: true };
  expect(readOrderCount(told)).toMatchObject({
    waiting: 3,
    open: 5,
    latestId: 9,
    paused: true,
    setUp: true,
    sourceAlert: false,
  });
  expect(readOrderCount({ setUp: false, sourceAlert: true })).toMatchObject({ setUp: false, sourceAlert: true });
});
