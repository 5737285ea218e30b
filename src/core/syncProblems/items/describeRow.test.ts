import { expect, test } from 'vitest';
import { ConflictKind, NOT_UPLOADED_ALARM_MS, type OutboxRow } from '../../../contracts/outbox.ts';
import { ServerIdClashText } from '../../sync/rowRules.ts';
import { type DescribeContext, describeRow, type RowDescription } from './describeRow.ts';
import { uploadReasonOf } from './uploadReason.ts';

const NOW = 1_767_600_000_000;

const row = (fields: Partial<OutboxRow>): OutboxRow => ({
  id: 1,
  entityType: 'Order',
  entityUuid: 'bill',
  op: 'Create',
  payloadJson: '{}',
  dependsOnUuids: '',
  userId: 5,
  businessId: 1,
  status: 'Conflict',
  priority: 2,
  attempts: 1,
  failures: 0,
  refusals: 0,
  nextAttemptAt: 0,
  lastError: null,
  createdAt: NOW,
  updatedAt: NOW,
  serverId: null,
  needsId: 0,
  isLegacy: 0,
  ...fields,
});
const problem = (message: string, kind: ConflictKind = ConflictKind.Validation, amountDifference = 0) => ({
  kind,
  message,
  amountDifference,
});

type Case = [
  what: string,
  row: Partial<OutboxRow>,
  problem: ReturnType<typeof problem> | null,
  expected: Partial<RowDescription>,
  context?: Partial<DescribeContext>,
];

const REFUSED = { state: 'rejected', canRetry: true, refused: true } as const;
const LOOK = { state: 'problem', canRetry: true, refused: false } as const;
const NO_ANSWER = { state: 'temporary', canRetry: true, refused: false } as const;
const LATE = NOW - NOT_UPLOADED_ALARM_MS;

test.each<Case>([
  ['a refusal', {}, problem('Tax is wrong'), { ...REFUSED, text: 'Rejected by server: Tax is wrong' }],
  ['the third refusal', {}, problem('Rejected by server: code 100'), { ...REFUSED, text: 'Rejected by server: code 100' }],
  [
    'a bill of a customer who was deleted',
    {},
    problem('This customer is not known'),
    { ...LOOK, reason: 'customerDeleted' },
    { lacksCustomer: () => true },
  ],
  ['a row without its problem', { lastError: 'Bad body' }, null, { ...REFUSED, text: 'Rejected by server: Bad body' }],
  ['a refusal without words', {}, null, { ...REFUSED, text: 'Rejected by server: no reason given' }],
  ['25 tries without an answer', {}, problem('Server unavailable, HTTP 502', 'Unknown'), NO_ANSWER],
  ['25 tries offline', { lastError: ' offline' }, null, NO_ANSWER],
  ['a refusal in the same words', {}, problem('Server unavailable for you'), REFUSED],
  ['an id that is taken here', {}, problem(`${ServerIdClashText}: 7`), { ...LOOK, text: `${ServerIdClashText}: 7` }],
  [
    'a refund that differs',
    { status: 'Done', entityType: 'Refund', createdAt: LATE },
    problem('Server refund differs', 'RefundVariance', -2.5),
    { ...LOOK, text: 'Server refund differs (difference -2.50)', alarm: false },
  ],
  [
    'a refund that differs where money has three decimals',
    { status: 'Done' },
    problem('Differs', 'RefundVariance', 0.125),
    { ...LOOK, text: 'Differs (difference +0.125)' },
    { decimals: 3 },
  ],
  [
    'a new row',
    { status: 'Pending', createdAt: LATE + 1 },
    null,
    { state: 'waiting', text: 'Not uploaded yet · uploads by itself', alarm: false, canRetry: true, refused: false },
  ],
  [
    'an old row that was refused once',
    { status: 'Pending', createdAt: LATE, lastError: 'Server refused (1 of 3): busy' },
    null,
    { state: 'notUploaded', text: 'Not uploaded · Server refused (1 of 3): busy', alarm: true, canRetry: true, refused: false },
  ],
  [
    'a row that hangs on a refused one',
    { status: 'Pending', lastError: 'Offline' },
    null,
    { state: 'waiting', text: 'Not uploaded yet · uploads after this is fixed: Customer Asha', canRetry: false },
    { waitsFor: () => 'Customer Asha' },
  ],
  ['a row on its way', { status: 'InFlight' }, null, { state: 'waiting', canRetry: false }],
  ['a held row', { status: 'Held' }, null, { state: 'waiting', canRetry: false }],
  ['a row after the session ended', { status: 'Pending' }, null, { state: 'signIn', canRetry: false }, { frozen: true }],

  // Refusals with words of their own. A paid bill is never thrown away, nor a shift with its bills.
  [
    'a billed online order, its number in the note',
    { payloadJson: '{"order":{"note":" Online #5512 extra cheese"}}' },
    problem('onlineOrderBilled'),
    {
      ...LOOK,
      reason: 'onlineOrderBilled',
      text: 'Online order #5512 was already billed – bill saved without the order link',
    },
  ],
  [
    'a billed online order without a number',
    {},
    problem('onlineOrderBilled: order not found'),
    { ...LOOK, text: 'Online order was already billed – bill saved without the order link' },
  ],
  [
    "a cancelled online order in the server's whole reply",
    { lastError: '{"reason":"onlineOrderClosed","data":{"orderNo":12}}' },
    problem('Closed'),
    { ...LOOK, text: 'Online order #12 was cancelled – bill saved without the order link' },
  ],
  [
    'an older shift on the server',
    { entityType: 'Shift' },
    problem('This user already has a shift open (on another device or the web).'),
    { ...LOOK, reason: 'shiftOpenElsewhere' },
  ],
  [
    "a customer's phone code",
    { entityType: 'Customer' },
    problem('Please choose a valid country code'),
    {
      ...REFUSED,
      reason: 'phoneCode',
      text: 'Customer phone code was not accepted – click Retry to upload it again',
    },
  ],
  [
    'a phone code that is tried again',
    { status: 'Pending', lastError: 'Server refused (1 of 3): country code' },
    null,
    {
      state: 'waiting',
      reason: 'phoneCode',
      text: 'Not uploaded yet · Server refused (1 of 3): country code',
    },
  ],
])('the list of sync problems describes %s', (_what, fields, open, expected, context) => {
  expect(describeRow(row(fields), open, { now: NOW, frozen: false, decimals: 2, ...context })).toMatchObject(expected);
});

test.each([
  ['onlineOrderClosed, order no. 5512 is gone', '5512'],
  ['onlineOrderClosed (order #A17)', 'A17'],
])('the number of an online order is found in "%s"', (message, orderNo) => {
  expect(uploadReasonOf(row({}), problem(message))?.orderNo).toBe(orderNo);
});
