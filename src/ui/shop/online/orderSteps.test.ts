import { expect, test } from 'vitest';
import { ApiErrorType } from '../../../contracts/requests.ts';
import { readOnlineOrder } from '../../../rules/shop/online/onlineOrderRecord.ts';
import { ApiError } from '../../base/api/apiError.ts';
import { onlineOrdersSaid } from '../../locales/features/onlineOrders.ts';
import { onlineOrderActions, onlineOrderReasonBody, onlineOrderRefusal } from './orderSteps.ts';

const ALL = { canManage: true, canBill: true, canCancel: true };

test.each([
  [{ statusId: 10 }, 90, ALL, ['accept', 'reject']],
  [{ statusId: 10 }, 0, ALL, ['reject']],
  [{ statusId: 20 }, null, ALL, ['preparing', 'ready', 'makeBill', 'cancel']],
  [{ statusId: 20 }, null, { ...ALL, canManage: false }, ['makeBill', 'cancel']],
  [{ statusId: 40 }, null, ALL, ['makeBill', 'cancel']],
  [{ statusId: 40, receiptNumber: 'R1' }, null, ALL, []],
  [{ statusId: 82 }, null, ALL, []],
])('an order %o with %s seconds left offers a user with the rights %o the steps %j', (order, seconds, rights, steps) => {
  expect(onlineOrderActions(readOnlineOrder(order, 0), rights, seconds)).toEqual(steps);
});

test.each([
  ['reject', { code: 5, note: '', block: false }, 'pickReason'],
  ['reject', { code: 9, note: '  ', block: false }, 'reasonNoteNeeded'],
  ['reject', { code: 4, note: 'x'.repeat(250), block: true }, { reasonCode: 4, note: 'x'.repeat(200), block: true }],
  ['reject', { code: 1, note: '', block: true }, { reasonCode: 1, note: '', block: false }],
  ['cancel', { code: 6, note: ' late ', block: true }, { reasonCode: 6, note: 'late' }],
] as const)('to %s an order with the answers %o gives %o', (kind, given, body) => {
  expect(onlineOrderReasonBody(kind, given)).toEqual(body);
});

const refusal = (reason: string | null, data?: object) =>
  new ApiError(reason ? '' : 'Closed for today', ApiErrorType.BUSINESS_ERROR, { reason, data });

test.each([
  // Without a connection, the error's reason only names what could not be reached.
  [new ApiError('No internet', ApiErrorType.NEEDS_INTERNET, { reason: 'onlineOrder' }), onlineOrdersSaid('errOffline')],
  [refusal('expired'), onlineOrdersSaid('errExpired')],
  [refusal('alreadyHandled', { handledBy: 'Ravi' }), onlineOrdersSaid('errAlreadyHandled', { name: 'Ravi' })],
  [refusal('alreadyHandled'), onlineOrdersSaid('errAlreadyHandledNoName')],
  [refusal(null), { words: 'Closed for today' }],
  [new Error('x of undefined'), onlineOrdersSaid('errFailed')],
])('the error %o is shown as %o', (error, said) => {
  expect(onlineOrderRefusal(error, 0)).toEqual(said);
});
