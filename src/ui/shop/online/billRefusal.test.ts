import { expect, test } from 'vitest';
import { ApiErrorType } from '../../../contracts/requests.ts';
import { ApiError } from '../../base/api/apiError.ts';
import { beingBilledOf, billRefusalOfOrder } from './billRefusal.ts';

test.each([
  [{ statusId: 40 }, null],
  [{ status: 'placed' }, null],
  [{}, null],
  [{ statusId: '50' }, 'onlineOrderBilled'],
  [{ statusId: 83 }, 'onlineOrderClosed'],
  [{ status: 'Cancelled_By_Shop' }, 'onlineOrderClosed'],
  [{ status: 'auto closed' }, 'onlineOrderClosed'],
  [{ status: 'something new' }, 'onlineOrderClosed'],
])('an online order %o is refused as %s', (order, reason) => {
  expect(billRefusalOfOrder(order)?.reason ?? null).toBe(reason);
});

const NOW = Date.UTC(2026, 2, 1, 9, 15);

test.each([
  [{ billingBy: 'Asha', billingByMinutesAgo: 3 }, 'errBeingBilled', 'Asha', 3],
  [{ billingBy: { name: 'Asha', device: 'Web', sinceUtc: '2026-03-01 09:10:30' } }, 'errBeingBilledWeb', 'Asha', 4],
  [{ billingBy: { userName: 'Asha', device: 'till 2', minutesAgo: 1 } }, 'errBeingBilledDevice', 'Asha', 1],
  [{ billingBy: { name: 'Asha', sameUser: true, minutesAgo: 2 } }, 'errBeingBilledSameUser', 'Asha', 2],
  [null, 'errBeingBilledNoName', '', 0],
])('%o is said as %s', (data, wordKey, name, minutes) => {
  const error = new ApiError('Being billed', ApiErrorType.BUSINESS_ERROR, { reason: 'beingBilled', data });
  expect(beingBilledOf(error, NOW)).toEqual({ wordKey, params: { name, minutes } });
});

test('any other failure of the lock stops no sale', () => {
  expect(beingBilledOf(new ApiError('No internet', ApiErrorType.NEEDS_INTERNET), NOW)).toBeNull();
});
