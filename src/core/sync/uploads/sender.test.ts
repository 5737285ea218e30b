import { expect, test } from 'vitest';
import { EntityType, Op, type OutboxRow, OutboxStatus, type SendTimeResolver } from '../../../contracts/outbox.ts';
import { SessionState } from '../../../contracts/session.ts';
import type { ApiAnswer, TransportRequest } from '../../../contracts/transport.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import { failedAnswer } from '../../net/apiAnswer.ts';
import type { Outcome } from './answers.ts';
import { createSender } from './sender.ts';

const { Create, Update, Delete, Close } = Op;
const MADE_AT = 1_700_000_000_000;
const SESSION = {
  userId: 1,
  businessId: 1,
  orgKey: 'org',
  channelDeviceId: 'till',
  permissions: [],
  roleId: 1,
  state: SessionState.Active,
};

type Reply = JsonRecord | 'timeout' | 'offline';
type Known = Partial<SendTimeResolver>;

function row(entityType: EntityType, op: Op, payload: unknown, entityUuid = 'own'): OutboxRow {
  return {
    id: 1,
    entityType,
    entityUuid,
    op,
    payloadJson: typeof payload === 'string' ? payload : JSON.stringify(payload),
    dependsOnUuids: '',
    userId: 1,
    businessId: 1,
    status: OutboxStatus.Pending,
    priority: 0,
    attempts: 0,
    failures: 0,
    refusals: 0,
    nextAttemptAt: 0,
    lastError: null,
    createdAt: MADE_AT,
    updatedAt: MADE_AT,
    serverId: null,
    needsId: 0,
    isLegacy: 0,
  };
}

function answerOf(reply: Reply): ApiAnswer {
  if (typeof reply === 'string') return failedAnswer(reply);
  const details = reply.data ?? reply.details ?? reply;
  const code = Number(reply.code ?? 0);
  return {
    ...failedAnswer('reset'),
    networkError: null,
    ok: code === 0,
    code,
    httpStatus: 200,
    message: String(reply.message ?? ''),
    raw: reply,
    details,
  };
}

function till(replies: readonly Reply[], known: Known = {}, moneyDecimals = 2) {
  const sent: TransportRequest[] = [];
  const left = [...replies];
  const resolver = {
    serverIdOf: () => null,
    shiftIdOf: () => null,
    customerRowOf: () => null,
    customerIdOfEntry: () => null,
    cashCategories: () => [],
    hasUnsentCredit: () => false,
    settlementsToCome: () => [],
    wasSentStraight: () => false,
    forgetSentStraight: () => undefined,
    ...known,
  };
  const sender = createSender({
    transport: {
      async send(request) {
        sent.push(request);
        const reply = left.shift();
        if (reply === undefined) throw new Error('nobody answers');
        return answerOf(reply);
      },
    },
    resolver,
    moneyDecimals: () => moneyDecimals,
  });
  const context = { session: SESSION, now: 0 };
  return { sent, sender, send: (upload: OutboxRow) => sender.send(upload, context), context };
}

const sale = { uuid: 'own', shiftUUID: 'shift', shiftID: null, receiptNumber: '17', channelType: 101 };
const shiftKnown: Known = { shiftIdOf: (uuid) => (uuid === 'shift' ? 8 : null) };
const reply = (salesOrder: JsonRecord) => ({ code: 0, salesOrder });

test.each<[string, OutboxRow, Known, Reply, string, unknown, Partial<Outcome>]>([
  [
    'a sale goes with its shift and this desktop’s channel',
    row(EntityType.Order, Create, sale),
    shiftKnown,
    reply({ salesOrderId: 5, invoiceNo: 'A-1', paymentStatus: 11, receiptNumber: '17' }),
    'POST /v3/Sales/Order/Create',
    { ...sale, shiftID: 8, channelType: 102 },
    { delivery: { serverId: 5, serverInvoiceNo: 'A-1', serverPaymentStatus: 11, serverReceiptNumber: null } },
  ],
  [
    'a held bill, whose shift has no id yet and whose number was taken',
    row(EntityType.Order, Update, { ...sale, channelType: 4 }),
    {},
    reply({ id: 5, receiptNumber: '17-2' }),
    'PUT /v3/Sales/Order/Update',
    { ...sale, channelType: 4 },
    { delivery: { serverId: 5, serverInvoiceNo: null, serverPaymentStatus: null, serverReceiptNumber: '17-2' } },
  ],
  [
    'a refund is booked when it was made, and a difference is told',
    row(EntityType.Refund, Create, { request: { ...sale, updatedDate: ' ' }, localNetPrice: 100 }),
    shiftKnown,
    reply({ salesOrderId: 6, netPrice: 99.5, receiptNumber: 'R-17' }),
    'POST /v3/Sales/Order/Refund',
    { ...sale, shiftID: 8, channelType: 102, updatedDate: '2023-11-14 22:13:20' },
    { delivery: { serverId: 6, refundVariance: -0.5, serverReceiptNumber: 'R-17' } },
  ],
  [
    'a cent is no difference',
    row(EntityType.Refund, Create, { request: { updatedDate: '2026-01-05 09:00:00', channelType: 102 }, localNetPrice: 100 }),
    {},
    reply({ salesOrderId: 6, netPrice: 100.01 }),
    'POST /v3/Sales/Order/Refund',
    { updatedDate: '2026-01-05 09:00:00', channelType: 102 },
    { delivery: { serverId: 6, refundVariance: null, serverReceiptNumber: null } },
  ],
  [
    'the edit of a customer is the customer as stored now',
    row(EntityType.Customer, Update, { email: 'old@example', note: 'Regular', uuid: 'own', totalBalance: 5 }),
    { customerRowOf: () => ({ displayName: 'Asha', email: null, serverId: null }), serverIdOf: () => 12 },
    { code: 0, details: { id: 12 } },
    'PUT /v3/Customer/Update',
    { displayName: 'Asha', email: null, note: 'Regular', serverId: 12 },
    { delivery: { serverId: 12 } },
  ],
  [
    'cash takes the shop’s first category of its kind',
    row(EntityType.Cash, Create, { categoryId: 0, type: 1 }),
    { cashCategories: () => [{ id: 5, type: 1 }, [3, 1], { id: 2, type: 2 }, { id: 0, type: 1 }] },
    { code: 0, details: { id: 4 } },
    'POST /v3/Expense/Create',
    { categoryId: 3, type: 1 },
    { delivery: { serverId: 4 } },
  ],
  [
    'cash of a kind without a category takes the first of all',
    row(EntityType.Cash, Create, { categoryId: 0, type: 7 }),
    {
      cashCategories: () => [
        { id: 3, type: 1 },
        { id: 2, type: 2 },
      ],
    },
    { code: 0, details: { id: 4 } },
    'POST /v3/Expense/Create',
    { categoryId: 2, type: 7 },
    {},
  ],
  [
    'a category that was chosen stays',
    row(EntityType.Cash, Create, { categoryId: null, type: 1 }),
    { cashCategories: () => [{ id: 3, type: 1 }] },
    { code: 0, details: { id: 4 } },
    'POST /v3/Expense/Create',
    { categoryId: null, type: 1 },
    {},
  ],
  [
    'a shift closes',
    row(EntityType.Shift, Close, { uuid: 's' }),
    {},
    { code: 0, details: { id: 9 } },
    'PUT /v3/Shift/Close',
    { uuid: 's' },
    {},
  ],
  [
    'a ledger entry that settles bills named by the cashier',
    row(EntityType.Ledger, Create, { autoSettle: true, amount: 5, settlements: [{ orderUUId: 'b', amount: 5 }] }),
    {},
    {
      code: 0,
      details: {
        id: 3,
        settlements: [
          { orderUUId: 'b', invoiceNo: ' A-2 ' },
          { orderUUId: 'c', invoiceNo: null },
        ],
      },
    },
    'POST /v3/Ledger/Create',
    { amount: 5, settlements: [{ orderUUId: 'b', amount: 5 }] },
    { delivery: { serverId: 3, settledInvoiceNos: { b: 'A-2' } } },
  ],
  [
    'money paid out settles nothing',
    row(EntityType.Ledger, Create, { autoSettle: true, amount: 5, type: 2, customerUUId: 'c' }),
    { serverIdOf: () => 1 },
    { code: 0, details: { id: 3 } },
    'POST /v3/Ledger/Create',
    { amount: 5, type: 2, customerUUId: 'c' },
    { delivery: { serverId: 3, settledInvoiceNos: {} } },
  ],
  [
    'a deleted ledger entry is named by its server id',
    row(EntityType.Ledger, Delete, { serverId: null }),
    { serverIdOf: (entity, uuid) => (entity === 'ledger_entry' && uuid === 'own' ? 44 : null) },
    { code: 0 },
    'DELETE /v3/Ledger/Delete',
    { serverId: 44 },
    { delivery: { serverId: null } },
  ],
  [
    'a redeemed order code',
    row(EntityType.OnlineOrderUsed, Create, { code: ' ab-12_c/d ', orderUuid: 'own' }),
    {},
    { code: 0 },
    'POST /v1/OnlineOrder/Code/AB12C%2FD/used',
    { orderUuid: 'own', receiptNumber: '' },
    { cls: 'Delivered' },
  ],
])('%s', async (_case, upload, known, answer, request, body, expected) => {
  const { sent, send } = till([answer], known);
  expect(await send(upload)).toMatchObject({ cls: 'Delivered', ...expected });
  expect(sent.map(({ method, path, purpose }) => [`${method} ${path}`, purpose])).toEqual([[request, 'push']]);
  expect(sent[0]?.body).toEqual(body);
});

const NOTHING: Reply = { code: -1, message: 'No data found' };
const note = row(EntityType.Customer, Update, { note: 'Rings twice' });
const comment = row(EntityType.Ledger, Update, { serverId: 44, comment: 'Got 5' });
const deletion = row(EntityType.Ledger, Delete, { serverId: 44 });
const GONE: Partial<Outcome> = { cls: 'Delivered', delivery: { serverId: null, isGone: true } };
const REFUSED: Partial<Outcome> = { cls: 'Permanent', message: 'No data found' };

test.each<[string, OutboxRow, Reply, Partial<Outcome>]>([
  ['a note on a customer whom another till has deleted', note, NOTHING, GONE],
  ['a note on one who is there all the same', note, { code: 0, customer: { serverId: 12 } }, REFUSED],
  ['a note on one whom an older server tells otherwise', note, { code: 0, data: { uuid: 'own', serverId: 12 } }, REFUSED],
  ['a note on one of whom nothing may be told', note, { code: 403, message: 'Ask the owner' }, REFUSED],
  ['a note while the line breaks', note, 'offline', { cls: 'Offline' }],
  ['a note whose customer alone the server can’t tell, and which holds up nothing else', note, 'timeout', { cls: 'Transient' }],
  ['the comment of a payment that another till has deleted', comment, { code: 0, data: [{ uuid: 'other' }] }, GONE],
  ['the comment of one that is there all the same', comment, { code: 0, data: [{ uuid: 'own' }] }, REFUSED],
  ['the comment of one when the answer holds no list', comment, { code: 0 }, REFUSED],
  ['the deletion of one that is there all the same', deletion, { code: 0, data: [{ uuid: 'own' }] }, REFUSED],
])('%s counts as done after "No data found" only if the record is gone', async (_case, upload, there, expected) => {
  const { sent, send } = till([NOTHING, there], {
    customerRowOf: () => ({ note: 'Rings twice', serverId: 12 }),
    customerIdOfEntry: () => 12,
  });
  expect(await send(upload)).toMatchObject(expected);
  const asked = upload === note ? '/v3/Customer/Get/12' : '/v3/Ledger/customer/12/';
  expect(sent[1]).toMatchObject({ method: 'GET', path: asked });
});

const unreadable = (detail: string) => ({
  cls: 'Permanent',
  kind: 'Validation',
  message: `Unreadable outbox payload: ${detail}`,
});

test.each<[string, OutboxRow, object]>([
  ['a list', row(EntityType.Order, Create, [1]), unreadable('payload is not a JSON object')],
  [
    'a payment without an amount',
    row(EntityType.Ledger, Create, { autoSettle: true, amount: '5' }),
    unreadable('ledger amount is not a number'),
  ],
  ['a code of dashes', row(EntityType.OnlineOrderUsed, Create, { code: '--' }), unreadable('online order code missing')],
  [
    'half a text',
    row(EntityType.Shift, Update, '{"a'),
    { cls: 'Permanent', message: expect.stringMatching(/^Unreadable outbox payload: ./) },
  ],
  [
    'a shift can’t be changed',
    row(EntityType.Shift, Update, {}),
    { cls: 'Permanent', message: 'Unsupported outbox row: Shift/Update' },
  ],
  [
    'an edit of a deleted customer',
    row(EntityType.Customer, Update, '{"a'),
    { cls: 'Delivered', delivery: { serverId: null, isGone: true } },
  ],
  ['an edit of an unknown entry', row(EntityType.Ledger, Update, {}), { cls: 'Permanent', message: 'Ledger entry not uploaded' }],
])('nothing is sent for %s', async (_case, upload, expected) => {
  const { sent, send } = till([{ code: 0 }]);
  expect(await send(upload)).toMatchObject(expected);
  expect(sent).toEqual([]);
});

test('a bill whose online order is already billed is saved without the order link, and the cashier is told', async () => {
  const bill = { ...sale, channelType: 102, onlineOrderId: 42 };
  const refused = { code: -1, reason: 'onlineOrderBilled', data: { orderNo: 7, status: 'Completed' } };
  const taken = till([refused, reply({ salesOrderId: 5, receiptNumber: '17' })]);
  expect(await taken.send(row(EntityType.Order, Create, bill))).toMatchObject({
    cls: 'Delivered',
    delivery: { serverId: 5 },
    notice: {
      type: 'onlineOrderUnlinked',
      reason: 'onlineOrderBilled',
      onlineOrderId: 42,
      orderNo: 7,
      status: 'Completed',
      receiptNumber: '17',
    },
  });
  expect(taken.sent.map(({ body }) => body)).toEqual([bill, { ...sale, channelType: 102 }]);

  const twice = till([refused, refused, reply({ salesOrderId: 5 })]);
  expect(await twice.send(row(EntityType.Order, Create, bill))).toMatchObject({ cls: 'Permanent', reason: 'onlineOrderBilled' });
  expect(twice.sent).toHaveLength(2);
  const without = till([refused, reply({ salesOrderId: 5 })]);
  expect(await without.send(row(EntityType.Order, Create, { ...sale, onlineOrderId: null }))).toMatchObject({ cls: 'Permanent' });
  expect(without.sent).toHaveLength(1);
});

test.each<[string, Reply, Partial<Outcome>]>([
  ['waits until the change is there too', 'timeout', { cls: 'Offline' }],
  [
    'is a problem when the server takes no change',
    { code: -1, message: 'It is paid.' },
    { cls: 'Permanent', message: expect.stringMatching(/^Saved on the server.*It is paid\.$/) },
  ],
])('a bill that was changed after it reached the server %s', async (_, changed, outcome) => {
  const { sent, send } = till([{ code: -1, message: 'uuid already exist' }, changed]);
  expect(await send(row(EntityType.Order, Create, { ...sale, changedSinceSent: true }))).toMatchObject(outcome);
  expect(sent.map(({ method }) => method)).toEqual(['POST', 'PUT']);
});

const customers: Reply = {
  code: 0,
  data: [
    { uuid: 'other', serverId: 8 },
    { uuid: 'own', serverId: 9 },
  ],
};

test.each<[string, readonly Reply[], Partial<Outcome>]>([
  ['is told his id', [customers], { delivery: { serverId: 9 } }],
  ['is told his id at once when the line breaks over it', ['timeout', customers], { delivery: { serverId: 9 } }],
  ['is gone when it lists him no more', [{ code: 0, data: [] }], { delivery: { serverId: null, isGone: true } }],
  ['waits without a line', ['offline'], { cls: 'Offline' }],
  ['is known without it when the list is too long for the line', ['timeout', 'timeout'], { cls: 'AlreadyApplied' }],
  ['is known without it to who may not list customers', [{ code: 403, message: 'No' }], { cls: 'AlreadyApplied' }],
  ['is known without it when the answer holds none', [{ code: 0 }], { cls: 'AlreadyApplied' }],
  ['is known without it when the list fails', [{ code: 100, message: 'System exception' }], { cls: 'AlreadyApplied' }],
])('a customer whom the server saved without its answer arriving %s', async (_, lists, outcome) => {
  const { sent, send } = till([{ code: -1, message: 'uuid already exist' }, ...lists]);
  expect(await send(row(EntityType.Customer, Create, { uuid: 'own', displayName: 'Asha' }))).toMatchObject(outcome);
  expect(sent.map(({ path }) => path)).toEqual(['/v3/Customer/Create', ...lists.map(() => '/v3/Customer/list')]);
});

const payment = row(EntityType.Ledger, Create, {
  uuid: 'own',
  type: 1,
  amount: 1.235,
  customerUUId: 'asha',
  autoSettle: true,
  settlements: [],
});
const customerKnown: Known = { serverIdOf: (entity, uuid) => (entity === 'customer' && uuid === 'asha' ? 12 : null) };
const owed = { code: 0, data: [{ orderUUId: 'b', pendingAmount: 5 }] };
const body = { uuid: 'own', type: 1, amount: 1.235, customerUUId: 'asha' };
const chosen = [{ orderUUId: 'b', amount: 1.235 }];

test.each<[string, Known, Reply[], unknown, unknown]>([
  [
    'pays the oldest bills',
    customerKnown,
    [owed, { code: 0, details: { id: 3 } }],
    chosen,
    { serverId: 3, autoSettlements: chosen },
  ],
  [
    'leaves those alone that a payment still to come names',
    { ...customerKnown, settlementsToCome: (uuid) => (uuid === 'asha' ? [{ orderUUId: 'b', amount: 4 }] : []) },
    [owed, { code: 0, details: { id: 3 } }],
    [{ orderUUId: 'b', amount: 1 }],
    { serverId: 3 },
  ],
  [
    'is an advance when the list fails',
    customerKnown,
    [{ code: 404 }, { code: 0, details: { id: 3 } }],
    null,
    { autoSettlements: [] },
  ],
  ['is an advance of a customer without an id', {}, [{ code: 0, details: { id: 3 } }], null, { autoSettlements: [] }],
  [
    'keeps what an earlier send settled, whose answer was lost',
    customerKnown,
    [owed, { code: 0, details: { id: 3, settlements: [{ orderUUId: 'a', invoiceNo: 'A-9' }] } }],
    chosen,
    { settledInvoiceNos: { a: 'A-9' }, autoSettlements: [] },
  ],
])('a payment that names no bill %s', async (_case, known, replies, settlements, delivery) => {
  const { sent, send } = till(replies, known, 3);
  expect(await send(payment)).toMatchObject({ cls: 'Delivered', delivery });
  expect(sent.map(({ path }) => path)).toEqual(
    replies.length === 2 ? ['/v1/Ledger/customer/12/pending-payments', '/v3/Ledger/Create'] : ['/v3/Ledger/Create'],
  );
  expect(sent.at(-1)?.body).toEqual({ ...body, settlements });
});

test.each<[string, Reply, string]>([
  ['out of reach', 'timeout', 'Offline'],
  ['busy', { code: 1013 }, 'Offline'],
  ['signed out', { code: 401 }, 'SessionLost'],
])('a payment waits while the server is %s', async (_case, answer, cls) => {
  const { sent, send } = till([answer, { code: 0 }], customerKnown);
  expect(await send(payment)).toMatchObject({ cls });
  expect(sent).toHaveLength(1);
});

const overpaid = { code: -1, message: 'More than is pending for bill 17.' };
const lists = (...pending: number[]) => ({
  code: 0,
  data: pending.map((amount, at) => ({ orderUUId: 'bc'[at], pendingAmount: amount })),
});
const gives = (...amounts: number[]) => amounts.map((amount, at) => ({ orderUUId: 'bc'[at], amount }));
const TAKEN = { code: 0, details: { id: 3 } };

test.each<[string, Reply[], object, unknown]>([
  ['less, once another till has collected a part', [overpaid, lists(2, 5), TAKEN], { cls: 'Delivered' }, gives(2, 5)],
  [
    'still less, when a third till is faster',
    [overpaid, lists(2, 5), overpaid, lists(2, 1), TAKEN],
    { cls: 'Delivered' },
    gives(2, 1),
  ],
  [
    'nothing, once it is paid, and the next one is paid instead',
    [overpaid, lists(0, 0), lists(0, 0), TAKEN],
    { cls: 'Delivered' },
    null,
  ],
  [
    'all of it, and the refusal had another reason',
    [overpaid, lists(5, 5)],
    { cls: 'Permanent', message: overpaid.message },
    gives(5, 5),
  ],
  ['nobody knows what, and the payment waits', [overpaid, 'timeout'], { cls: 'Offline' }, gives(5, 5)],
  ['nobody knows what, while the server is broken', [overpaid, { code: 100 }], { cls: 'Refused' }, gives(5, 5)],
])('a refused payment for named bills asks again what they owe: %s', async (_case, replies, outcome, settlements) => {
  const named = row(EntityType.Ledger, Create, { ...body, amount: 10, settlements: gives(5, 5) });
  const { sent, send } = till(replies, customerKnown);
  expect(await send(named)).toMatchObject(outcome);
  expect(sent).toHaveLength(replies.length);
  expect(sent.findLast(({ path }) => path === '/v3/Ledger/Create')?.body).toEqual({ ...body, amount: 10, settlements });
});

test('a payment picks other bills when another till has paid the oldest one meanwhile', async () => {
  const { sent, send } = till([lists(1, 5), overpaid, lists(0, 5), TAKEN], customerKnown);
  const chosen = [{ orderUUId: 'c', amount: 1.24 }];
  expect(await send(payment)).toMatchObject({ cls: 'Delivered', delivery: { autoSettlements: chosen } });
  expect(sent.at(-1)?.body).toMatchObject({ settlements: chosen });
});

test('an exception while sending is returned as an outcome', async () => {
  expect(await till([]).send(row(EntityType.Order, Create, sale))).toMatchObject({ cls: 'Offline', networkError: 'reset' });
  const broken: Known = {
    shiftIdOf() {
      throw new Error('database locked');
    },
  };
  expect(await till([], broken).send(row(EntityType.Order, Create, sale))).toMatchObject({
    cls: 'Transient',
    message: 'Send failed: database locked',
  });
});

const customerCreate = row(EntityType.Customer, Create, {}, 'asha');
const shiftCreate = row(EntityType.Shift, Create, {}, 'shift');
const ledgerCreate = row(EntityType.Ledger, Create, {});

test.each<[string, OutboxRow, Known, OutboxRow[], boolean]>([
  ['a bill before its shift', row(EntityType.Order, Create, sale), {}, [shiftCreate], false],
  ['a refund before its shift', row(EntityType.Refund, Create, { request: sale }), {}, [shiftCreate], false],
  ['a bill whose shift has its id', row(EntityType.Order, Create, sale), shiftKnown, [shiftCreate], true],
  [
    'a bill whose shift is on the server without an id',
    row(EntityType.Order, Create, sale),
    {},
    [{ ...shiftCreate, status: 'Done' }],
    true,
  ],
  ['a bill while its shift waits to close', row(EntityType.Order, Create, sale), {}, [{ ...shiftCreate, op: Close }], true],
  ['an edit before its customer', row(EntityType.Customer, Update, {}, 'asha'), {}, [customerCreate], false],
  ['an edit of a customer that never got an id', row(EntityType.Customer, Update, {}, 'asha'), {}, [], true],
  ['a payment before its customer', payment, {}, [customerCreate], false],
  ['a payment of an uploaded customer', payment, customerKnown, [customerCreate], true],
  ['a payment whose customer is uploaded, his id still to come', payment, { customerRowOf: () => ({}) }, [], false],
  [
    'a payment before a bill that it may pay',
    payment,
    { ...customerKnown, hasUnsentCredit: (uuid) => uuid === 'asha' },
    [],
    false,
  ],
  [
    'a payment for a bill that the cashier named',
    row(EntityType.Ledger, Create, { customerUUId: 'asha', autoSettle: true, settlements: [{ orderUUId: 'b', amount: 5 }] }),
    { ...customerKnown, hasUnsentCredit: () => true },
    [],
    true,
  ],
  ['a deletion before its entry', row(EntityType.Ledger, Delete, {}), {}, [ledgerCreate], false],
  ['a deletion that knows the id', row(EntityType.Ledger, Delete, { serverId: 5 }), {}, [ledgerCreate], true],
  ['what nobody can read', row(EntityType.Order, Create, '{"'), {}, [shiftCreate], true],
])('the sender knows whether a row can be sent: %s', (_case, upload, known, open, expected) => {
  const { sender, context } = till([], known);
  const openRowsOfUuid = (uuid: string) => open.filter(({ entityUuid }) => entityUuid === uuid);
  expect(sender.isReady(upload, { ...context, openRowsOfUuid })).toBe(expected);
});
