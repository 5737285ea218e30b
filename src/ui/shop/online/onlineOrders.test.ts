import { expect, test } from 'vitest';
import { readIntakeSettings } from '../../../rules/shop/online/intakeRecord.ts';
import { OnlineOrderStatus } from '../../../rules/shop/online/orderStatus.ts';
import { acceptSecondsLeft, minutesSecondsText } from './acceptCountdown.ts';
import { pauseSettingsBody, validateOrderIntake } from './intakeSettings.ts';
import { canSaveOrderCustomer } from './orderCustomer.ts';
import { onlineStatusLook, ordersOfTab } from './orderLists.ts';
import { onlineOrderRightsOf } from './orderRights.ts';

test.each([
  ['rejected', 4, 'statusRejectedReason', 'reason4'],
  ['rejected', 7, 'statusRejected', undefined],
  ['expired', 4, 'statusExpired', undefined],
] as const)('an order that was %s for reason %s shows as %s', (status, reasonCode, wordKey, reasonKey) => {
  expect(onlineStatusLook({ status, reasonCode })).toMatchObject({ wordKey, ...(reasonKey && { reasonKey }) });
});

test('rejected, expired, cancelled and closed orders are in the tab of cancelled ones', () => {
  const orders = Object.values(OnlineOrderStatus).map((status) => ({ status }));
  expect(ordersOfTab(orders, 'cancelled').map(({ status }) => status)).toEqual(['rejected', 'expired', 'cancelled', 'closed']);
  expect(ordersOfTab(orders, 'accepted')).toEqual([{ status: 'accepted' }]);
});

test.each([
  ['in whole seconds', 30_900, null, 30],
  ['not below 0', -60_000, 5, 0],
  ['not at all without a limit', 90_000, 0, null],
  ['not at all without an end', null, 5, null],
])('the countdown runs %s', (_, expiresAt, acceptMinutes, left) => {
  expect(acceptSecondsLeft({ expiresAt }, 0, acceptMinutes)).toBe(left);
});

test('seconds are written as minutes and seconds', () => {
  expect([90, 5, 600].map(minutesSecondsText)).toEqual(['1:30', '0:05', '10:00']);
});

test('a pause keeps all other settings, and a store that takes orders needs at least one kind of order', () => {
  expect(pauseSettingsBody(readIntakeSettings({ allowDineIn: false, allowDelivery: true }), '1h')).toEqual({
    isPaused: true,
    pauseFor: '1h',
    pauseMessage: '',
    allowPickup: true,
    allowDineIn: false,
    allowDelivery: true,
  });
  const none = { takeOrders: true, allowPickup: false, allowDineIn: false, allowDelivery: false, pauseMessage: 'x'.repeat(150) };
  expect(validateOrderIntake(none)).toBeNull();
  expect(validateOrderIntake({ ...none, allowDelivery: true })?.pauseMessage).toHaveLength(100);
  const told = [{ takeOrders: false, isPaused: false }, { isPaused: false }, {}];
  expect(told.map((settings) => readIntakeSettings(settings).takeOrders)).toEqual([false, true, false]);
});

test('a user who may not see online orders may do nothing with them', () => {
  const rights = onlineOrderRightsOf((code) => code !== 'ACCESS_ONLINE_ORDER_VIEW');
  expect(rights).toEqual({ canView: false, canManage: false, canBill: false, canCancel: false, canCreateCustomers: true });
});

test.each([
  ['98765', false],
  ['987654', true],
])('a new customer with the phone %s is saved: %s', (phoneLocal, expected) => {
  expect(canSaveOrderCustomer({ match: null, name: 'Asha', phoneLocal, phoneCc: '' })).toBe(expected);
});
