import { expect, test } from 'vitest';
import { ApiErrorType } from '../../../contracts/requests.ts';
import { OnlineOrderStatus } from '../../../rules/shop/online/orderStatus.ts';
import { ApiError } from '../../base/api/apiError.ts';
import { onlineOrdersSaid } from '../../locales/features/onlineOrders.ts';
import { beingBilledOf, billRefusalOfOrder } from './billRefusal.ts';

test.each([
  [OnlineOrderStatus.READY, null],
  [OnlineOrderStatus.WAITING, null],
  [OnlineOrderStatus.COMPLETED, 'onlineOrderBilled'],
  [OnlineOrderStatus.CANCELLED, 'onlineOrderClosed'],
  [OnlineOrderStatus.CLOSED, 'onlineOrderClosed'],
])('billing an online order that is %s gives the refusal %s', (status, reason) => {
  expect(billRefusalOfOrder({ status, orderNo: 21 })?.reason ?? null).toBe(reason);
});

const NOW = Date.UTC(2026, 2, 1, 9, 15);

test.each([
  [{ billingBy: 'Asha', billingByMinutesAgo: 3 }, 'errBeingBilled', 'Asha', 3],
  [{ billingBy: { name: 'Asha', device: 'Web', sinceUtc: '2026-03-01 09:10:30' } }, 'errBeingBilledWeb', 'Asha', 4],
  [{ billingBy: { userName: 'Asha', device: 'till 2', minutesAgo: 1 } }, 'errBeingBilledDevice', 'Asha', 1],
  [{ billingBy: { name: 'Asha', sameUser: true, minutesAgo: 2 } }, 'errBeingBilledSameUser', 'Asha', 2],
  [null, 'errBeingBilledNoName', '', 0],
] as const)('for an order being billed elsewhere, the answer %o is shown as %s', (data, key, name, minutes) => {
  const error = new ApiError('Being billed', ApiErrorType.BUSINESS_ERROR, { reason: 'beingBilled', data });
  expect(beingBilledOf(error, NOW)).toEqual(onlineOrdersSaid(key, { name, minutes }));
});

test('any other failure to hold an order doesn’t stop the sale', () => {
  expect(beingBilledOf(new ApiError('No internet', ApiErrorType.NEEDS_INTERNET), NOW)).toBeNull();
});
