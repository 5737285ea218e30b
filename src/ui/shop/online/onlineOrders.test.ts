import { expect, test } from 'vitest';
import { acceptSecondsLeft, clockOffsetOf, minutesSecondsText } from './acceptCountdown.ts';
import { isTakingOrders, pauseSettingsBody, validateOrderIntake } from './intakeSettings.ts';
import { canSaveOrderCustomer } from './orderCustomer.ts';
import { isNotBilled, onlineStatusLook, ordersOfTab } from './orderLists.ts';
import { onlineOrderRightsOf } from './orderRights.ts';

test.each([
  [{ statusId: 81, reasonCode: 4 }, 'statusRejectedReason', 'reason4'],
  [{ statusId: 81, reasonCode: 7 }, 'statusRejected', undefined],
  [{ statusId: 82, reasonCode: 4 }, 'statusExpired', undefined],
])('an order %o shows as %s', (order, wordKey, reasonKey) => {
  expect(onlineStatusLook(order)).toMatchObject({ wordKey, ...(reasonKey && { reasonKey }) });
});

test('whatever came to nothing lies in the last tab', () => {
  const orders = [10, 20, 50, 80, 81, 82, 84].map((statusId) => ({ statusId }));
  expect(ordersOfTab(orders, 'cancelled').map(({ statusId }) => statusId)).toEqual([80, 81, 82, 84]);
  expect(ordersOfTab(orders, 'accepted')).toEqual([{ statusId: 20 }]);
});

test.each([
  [{ statusId: 40 }, true],
  [{ statusId: 40, receiptNumber: 'R1' }, false],
  [{ statusId: 40, isTest: true }, false],
  [{ statusId: 10 }, false],
  [{ statusId: 50, notBilled: true }, true],
])('%o waits for its bill: %s', (order, expected) => {
  expect(isNotBilled(order)).toBe(expected);
});

const NOW = Date.UTC(2026, 2, 1, 9, 20);

test.each([
  ['by the server clock, on a till that is 5 minutes ahead', { expiresAtUtc: '2026-03-01 09:15:30' }, null, 30],
  ['by an end with a zone', { expiresAtUtc: '2026-03-01T14:46:00+05:30' }, null, 60],
  ['by seconds, less the time since they came', { secondsLeft: 90, _receivedAtMs: NOW - 30_500 }, null, 59],
  ['not below 0', { expiresAtUtc: '2026-03-01 09:00:00' }, 5, 0],
  ['not at all without a limit', { secondsLeft: 90 }, 0, null],
  ['not at all without an end', {}, 5, null],
])('the countdown runs %s', (_, order, acceptMinutes, left) => {
  const offset = clockOffsetOf('2026-03-01 09:15:00', NOW);
  expect(acceptSecondsLeft(order, offset, NOW, acceptMinutes)).toBe(left);
});

test('seconds read as on a clock', () => {
  expect([90, 5, 600].map(minutesSecondsText)).toEqual(['1:30', '0:05', '10:00']);
});

test('a pause changes nothing else, and a store that takes no kind of order is not saved', () => {
  expect(pauseSettingsBody({ allowDineIn: false, allowDelivery: true }, '1h')).toEqual({
    isPaused: true,
    pauseFor: '1h',
    pauseMessage: '',
    allowPickup: true,
    allowDineIn: false,
    allowDelivery: true,
  });
  const none = { takeOrders: true, allowPickup: false, allowDineIn: false, pauseMessage: 'x'.repeat(150) };
  expect(validateOrderIntake(none)).toBeNull();
  expect(validateOrderIntake({ ...none, allowDelivery: true })?.pauseMessage).toHaveLength(100);
  expect([
    isTakingOrders({ takeOrders: false, isPaused: false }),
    isTakingOrders({ isPaused: false }),
    isTakingOrders({}),
  ]).toEqual([false, true, false]);
});

test('who may not see orders may do nothing with them', () => {
  const rights = onlineOrderRightsOf((code) => code !== 'ACCESS_ONLINE_ORDER_VIEW');
  expect(rights).toEqual({ canView: false, canManage: false, canBill: false, canCancel: false, canCreateCustomers: true });
});

test.each([
  ['98765', false],
  ['987654', true],
])('a new customer with the phone %s is saved: %s', (phoneLocal, expected) => {
  expect(canSaveOrderCustomer({ match: null, name: 'Asha', phoneLocal, phoneCc: '' })).toBe(expected);
});
