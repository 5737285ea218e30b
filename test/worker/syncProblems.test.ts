// What people at the counter can do about records that the cloud refused. Each row here was made by the till's own handlers and parked
// by its own uploads.

import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { Entity } from '../../src/contracts/entities.ts';
import type { RouterReply } from '../../src/contracts/requests.ts';
import type { Session } from '../../src/contracts/session.ts';
import type { ShownProblemsList } from '../../src/contracts/syncProblems.ts';
import { createSyncProblemsHandlers, type SyncProblemsHandlers } from '../../src/core/syncProblems/syncProblemsHandlers.ts';
import { isRecord, type JsonRecord, parseRecord, utcStamp } from '../../src/rules/values.ts';
import { cartBody } from '../support/cart.ts';
import { openUploadingTill, type UploadingTill } from '../support/uploadingTill.ts';

const MINUTE_MS = 60 * 1000;

let till: UploadingTill;
let problems: SyncProblemsHandlers;
let kicks: number;

beforeEach(async () => {
  till = await openUploadingTill();
  kicks = 0;
  const { repositories, database, time } = till.shop;
  problems = createSyncProblemsHandlers({
    driver: database.driver,
    outbox: repositories.outbox,
    audit: repositories.audit,
    clock: time.clock,
    moneyDecimals: till.shop.deps.moneyDecimals,
    timeZone: () => 'Asia/Kolkata',
    appVersion: '1.2.3',
    kick: () => {
      kicks += 1;
      throw new Error('uploads are closing');
    },
  });
});
afterEach(() => till.close());

const now = () => utcStamp(till.shop.time.clock.now());

async function make(url: string, data: JsonRecord): Promise<string> {
  await till.shop.time.advance(MINUTE_MS);
  const reply = await till.counter.ask('POST', url, data);
  if (reply.code !== '0') throw new Error(`${url}: ${JSON.stringify(reply)}`);
  return String(data.uuid);
}

const openShift = () => make('/v3/Shift/Create', { uuid: randomUUID(), cashOnStart: 100, openedDate: now() });
const sell = (receiptNumber: string, sellingPrice: number, bill: JsonRecord = {}) =>
  make(
    '/v3/Sales/Order/Create',
    cartBody({ lines: [{ sellingPrice, quantity: 1 }], roundOffMode: 1, bill: { receiptNumber, orderedDate: now(), ...bill } }),
  );
const takeOut = (amount: number) =>
  make('/v3/Expense/Create', { uuid: randomUUID(), type: 2, amount, comment: 'Milk', categoryId: 0, updatedDate: now() });
const refuse = (uuid: string, message: string) => till.fault({ uuid }, { kind: 'refuse', message });

function run(action: string, data?: unknown, session: Session | null = till.session): RouterReply {
  const handler = { ...problems.desktopHandlers, ...problems.destructiveHandlers }[action];
  return handler!({ method: 'POST', url: '', data }, session) as RouterReply;
}
function dataOf(reply: RouterReply): JsonRecord {
  if (!reply.ok || !isRecord(reply.data)) throw new Error(JSON.stringify(reply));
  return reply.data;
}
const list = () => dataOf(run('listSyncProblems')) as unknown as ShownProblemsList;
const shown = () => list().items.map(({ label, state, amountText }) => [label, state, amountText]);
const idOf = (uuid: string) => list().items.find(({ entityUuid }) => entityUuid === uuid)?.id;
const codeOf = (reply: RouterReply) => (reply.ok ? null : reply.error.code);

test('items that need a person are listed first, with their number, amount and reason', async () => {
  const shift = await openShift();
  const late = await sell('1001', 1250);
  await till.shop.time.advance(30 * MINUTE_MS);
  const refused = await sell('1002', 99.5);
  await takeOut(35.25);
  await refuse(refused, 'The tax of this bill is wrong.');
  await till.fault({ uuid: late }, { kind: 'code', code: 100, message: 'System exception' });
  await till.engine.drain();
  await till.counter.ask('PUT', '/v3/Shift/Close', { uuid: shift, cashOnEnd: 0, closedDate: now() });

  expect(shown()).toEqual([
    ['Bill 1002', 'rejected', '₹100.00'],
    ['Bill 1001', 'notUploaded', '₹1,250.00'],
    ['Shift close', 'waiting', ''],
  ]);
  const { items, summary, canDiscard } = list();
  expect(items[0]).toMatchObject({
    text: 'Rejected by server: The tax of this bill is wrong.',
    createdAtText: expect.stringMatching(/^05 Jan, 03:03\s?pm$/i),
    canDiscard: true,
    problem: { kind: 'Validation' },
  });
  expect(items[1]?.text).toBe('Not uploaded · Server refused (1 of 3): System exception');
  expect(summary).toMatchObject({ total: 3, unsent: 3, rejected: 1, notUploaded: 1, waiting: 1, alarm: true, frozen: false });
  expect(canDiscard).toBe(true);
});

test('a retry sends refused rows again, and does nothing when there are none', async () => {
  await openShift();
  const bill = await sell('1001', 50);
  await refuse(bill, 'Try later');
  await till.engine.drain();
  await till.cloud.steer('DELETE', '/faults');
  expect([dataOf(run('retrySyncProblems', 7)), kicks]).toEqual([{ retried: 1 }, 1]);
  await till.engine.drain();
  expect([await till.onCloud('order', bill), list().items]).toMatchObject([{ id: expect.any(Number) }, []]);
  expect([dataOf(run('retrySyncProblems')), kicks]).toEqual([{ retried: 0 }, 1]);
});

test('a payment on account that waits for a refused credit bill names that bill', async () => {
  await openShift();
  const customerUUID = await make('/v3/Customer/Create', { uuid: randomUUID(), displayName: 'Asha' });
  const listOrderPayments = [{ uuid: randomUUID(), paymentTypeId: 1, paymentTotal: 50 }];
  await refuse(await sell('1001', 50, { customerUUID, listOrderPayments }), 'The tax of this bill is wrong.');
  await make('/v3/Ledger/Create', { uuid: randomUUID(), customerUUId: customerUUID, type: 1, amount: 20 });
  await till.uploadAll();
  expect(list().items).toMatchObject([{ label: 'Bill 1001' }, { label: 'Ledger entry', waitsFor: 'Bill 1001' }]);
});

test('a bill that the server has, but refuses to change, is shown and can’t be discarded', async () => {
  await openShift();
  const bill = await sell('1001', 50);
  await till.fault({ uuid: bill }, { kind: 'lostAnswer', how: 'reset' });
  await till.engine.drain();
  const dearer = cartBody({ lines: [{ sellingPrice: 60, quantity: 1 }], bill: { uuid: bill, receiptNumber: '1001' } });
  await till.counter.ask('PUT', '/v3/Sales/Order/Update', dearer);
  await till.fault({ path: '/v3/Sales/Order/Update' }, { kind: 'refuse', message: 'It is paid.' });
  await till.uploadAll();
  const text = expect.stringMatching(/^Saved on the server.*It is paid\.$/);
  expect(list().items).toMatchObject([{ label: 'Bill 1001', state: 'problem', text, canRetry: true, canDiscard: false }]);
});

test('a late bill that the server refuses for its closed register is shown, and blocks no other upload', async () => {
  const shift = await openShift();
  const bill = await sell('1001', 50);
  await refuse(bill, 'The tax of this bill is wrong.');
  await till.counter.ask('PUT', '/v3/Shift/Close', { uuid: shift, cashOnEnd: 0, closedDate: now() });
  await openShift();
  await sell('1002', 60);
  await till.engine.drain();
  await till.cloud.steer('DELETE', '/faults');
  await refuse(bill, 'This register is closed.');
  run('retrySyncProblems');
  await till.engine.drain();
  expect(list().items).toMatchObject([
    { entityUuid: bill, text: 'Rejected by server: This register is closed.', canRetry: true },
  ]);
});

test('a refused change of a customer is dropped when another device has deleted him, and shown when he still exists', async () => {
  const { entities, idMap } = till.shop.repositories;
  const [gone, kept] = [randomUUID(), randomUUID()];
  for (const uuid of [gone, kept]) await make('/v3/Customer/Create', { uuid, displayName: 'Asha' });
  await till.uploadAll();
  const serverId = idMap.serverIdOf(Entity.Customer, gone);
  await till.transport.send({ method: 'DELETE', path: '/v3/Customer/Delete', body: { serverId }, purpose: 'online' });
  for (const uuid of [gone, kept]) {
    await till.counter.ask('PUT', '/v3/Customer/Update', { uuid, displayName: 'Asha', note: 'Rings twice' });
  }
  await till.fault({ path: '/v3/Customer/Update' }, { kind: 'refuse', message: 'No data found' });
  await till.engine.drain();
  expect(list().items).toMatchObject([{ entityUuid: kept, text: 'Rejected by server: No data found', canRetry: true }]);
  expect([gone, kept].map((uuid) => entities.getByUuid(Entity.Customer, uuid)?.deleted)).toEqual([1, 0]);
  expect(till.logged).toContainEqual(['upload', expect.objectContaining({ uuid: gone, op: 'Update', outcome: 'Gone' })]);
});

test('a refund that the cloud calculated differently is shown until it is dismissed, and never sent again', async () => {
  await openShift();
  const bill = cartBody({ lines: [{ sellingPrice: 50, quantity: 1 }], bill: { receiptNumber: '1', orderedDate: now() } });
  await make('/v3/Sales/Order/Create', bill);
  const items = [{ orderItemUUID: bill.listOrderItems[0]!.uuid, refundQuantity: 1 }];
  const uuid = randomUUID();
  await make('/v3/Sales/Order/Refund', { uuid, originalOrderUUID: bill.uuid, reason: 'Broken', items });
  await till.fault({ entity: 'refund' }, { kind: 'refundDiff', amount: 2.5 });
  await till.engine.drain();
  expect(list().items).toMatchObject([
    { state: 'problem', status: 'Done', text: expect.stringMatching(/^Server refund differs .* \(difference [+-]2\.50\)$/) },
  ]);
  expect(list().summary).toMatchObject({ total: 1, unsent: 0, oldestUnsentAt: null, alarm: false });
  run('retrySyncProblems', { ids: [idOf(uuid)] });
  expect([list().items, till.open()]).toEqual([[], []]);
});

test('after the cloud has ended the session, all items wait for the next sign-in', async () => {
  await openShift();
  await sell('1001', 50);
  await till.fault({}, { kind: 'code', code: 1012 }, { times: 0 });
  await till.engine.drain();
  expect(shown().map(([, state]) => state)).toEqual(['signIn', 'signIn']);
  expect(list().summary).toMatchObject({ waiting: 2, frozen: true });
});

test('a discard deletes only what was exported before and has not changed since', async () => {
  await openShift();
  const [bill, cash] = [await sell('1001', 50), await takeOut(35)];
  for (const uuid of [bill, cash]) await refuse(uuid, 'No');
  await till.engine.drain();
  const ids = [idOf(bill), idOf(cash)];
  const prepare = () => dataOf(run('discardUnsent', { ids }));
  const commit = (commitToken: unknown, session?: Session) =>
    run('discardUnsent', { commitToken, exportFile: 'a.json' }, session);

  const first = prepare();
  expect(first).toMatchObject({
    phase: 'export',
    fileName: expect.stringMatching(/^discarded-uploads-\d+-20260105-\d{6}\.json$/),
    doc: { appVersion: '1.2.3', count: 2, items: [{ type: 'Bill 1001', payload: { uuid: bill } }, { type: 'Cash entry' }] },
  });
  await till.shop.time.advance(1000);
  run('retrySyncProblems', { ids: [ids[0]] });
  expect(codeOf(commit(first.token))).toBe('SYNC_PROBLEMS_CHANGED');
  expect(till.open()).toHaveLength(2);

  await refuse(bill, 'No');
  await till.engine.drain();
  const { token } = prepare();
  expect(codeOf(commit(token, { ...till.session!, userId: 999 }))).toBe('SYNC_PROBLEMS_BAD_TOKEN');
  expect(codeOf(commit(token))).toBe('SYNC_PROBLEMS_BAD_TOKEN');
  const late = prepare().token;
  await till.shop.time.advance(600_000);
  expect(codeOf(commit(late))).toBe('SYNC_PROBLEMS_BAD_TOKEN');

  const last = prepare().token;
  await till.shop.time.advance(599_999);
  expect(dataOf(commit(last))).toEqual({ phase: 'done', discarded: 2, ids });
  const { entities, audit } = till.shop.repositories;
  expect([till.open(), entities.getByUuid(Entity.CashTxn, cash)]).toEqual([[], undefined]);
  expect(entities.getByUuid(Entity.SalesOrder, bill)).toMatchObject({ deleted: 0 });
  expect(audit.list({ action: 'outbox.discard' })).toMatchObject([{ detail: { export: 'a.json', rows: [{}, {}] } }]);
});

test('a discarded customer leaves the list, and his bill is uploaded without him', async () => {
  await openShift();
  const customer = await make('/v3/Customer/Create', { uuid: randomUUID(), displayName: 'Asha' });
  const bill = await sell('1001', 50, { customerUUID: customer });
  await refuse(customer, 'No');
  await till.engine.drain();
  const { token } = dataOf(run('discardUnsent', { ids: [idOf(customer)] }));
  run('discardUnsent', { commitToken: token });
  expect(await till.counter.ask('GET', '/v3/Customer/list')).toMatchObject({ code: '0', data: [] });
  await till.uploadAll();
  expect(till.open()).toEqual([]);
  expect((await till.onCloud('order', bill))?.fields.body).toMatchObject({ netPrice: 50, customerUUID: null });
});

test('retrying a credit bill of a discarded customer brings him back to be corrected', async () => {
  await openShift();
  const customer = { uuid: randomUUID(), displayName: 'Asha', mobileNumber: '12', mobileNumberCountryCode: '91' };
  await make('/v3/Customer/Create', customer);
  const sellOnCredit = (receiptNumber: string) => {
    const listOrderPayments = [{ uuid: randomUUID(), paymentTypeId: 1, paymentTotal: 50 }];
    return sell(receiptNumber, 50, { customerUUID: customer.uuid, listOrderPayments });
  };
  const bill = await sellOnCredit('1001');
  await sellOnCredit('1002');
  await make('/v3/Ledger/Create', { uuid: randomUUID(), customerUUId: customer.uuid, type: 1, amount: 20 });
  await refuse(customer.uuid, 'The mobile number is wrong.');
  await till.engine.drain();
  const { token } = dataOf(run('discardUnsent', { ids: [idOf(customer.uuid)] }));
  run('discardUnsent', { commitToken: token });
  await till.uploadAll();
  expect(list().items).toMatchObject([
    { label: 'Bill 1001', state: 'problem', reason: 'customerRefused', waitsFor: 'Customer Asha', canDiscard: false },
    { label: 'Bill 1002', reason: 'customerRefused' },
    { label: 'Ledger entry', waitsFor: 'Bill 1001' },
  ]);

  run('retrySyncProblems', { ids: [idOf(bill)] });
  const { items } = list();
  expect(items).toMatchObject([
    { label: 'Customer Asha', text: 'Rejected by server: The mobile number is wrong.', canDiscard: true, canUseExisting: true },
    { label: 'Bill 1001', waitsFor: 'Customer Asha', canRetry: false },
    { label: 'Bill 1002', waitsFor: 'Customer Asha', canRetry: false },
    { label: 'Ledger entry', waitsFor: 'Customer Asha', canRetry: false },
  ]);
  await till.counter.ask('PUT', '/v3/Customer/Update', { ...customer, mobileNumber: '9876543210' });
  await till.cloud.steer('DELETE', '/faults');
  await till.uploadAll();
  expect(till.open()).toEqual([]);
  expect((await till.onCloud('customer', customer.uuid))?.fields).toMatchObject({ mobileNumber: '9876543210' });
  expect((await till.onCloud('order', bill))?.fields.body).toMatchObject({ customerUUID: customer.uuid });
});

test('a payment whose refused deletion was discarded can be deleted again', async () => {
  const customerUUId = await make('/v3/Customer/Create', { uuid: randomUUID(), displayName: 'Asha' });
  const payment = await make('/v3/Ledger/Create', { uuid: randomUUID(), customerUUId, type: 1, amount: 20 });
  await till.uploadAll();
  await refuse(payment, 'No');
  const remove = () => till.counter.ask('DELETE', '/v3/Ledger/Delete', { uuid: payment });
  await remove();
  await till.engine.drain();
  const { token } = dataOf(run('discardUnsent', { ids: [idOf(payment)] }));
  run('discardUnsent', { commitToken: token });
  await till.cloud.steer('DELETE', '/faults');
  expect(await remove()).toMatchObject({ code: '0' });
  await till.uploadAll();
  expect(await till.onCloud('ledger', payment)).toBeNull();
});

test.each(['before', 'after'])(
  'the next register does not wait for one that was closed %s its refused opening was discarded',
  async (closed) => {
    const shift = await openShift();
    await refuse(shift, 'No');
    await till.engine.drain();
    const close = () => till.counter.ask('PUT', '/v3/Shift/Close', { uuid: shift, cashOnEnd: 100, closedDate: now() });
    if (closed === 'before') await close();
    const { token } = dataOf(run('discardUnsent', { ids: [idOf(shift)] }));
    run('discardUnsent', { commitToken: token });
    if (closed === 'after') await close();
    await openShift();
    await till.uploadAll();
    expect(till.open()).toEqual([]);
  },
);

test('an action that is invalid or not allowed is refused and changes nothing', async () => {
  await openShift();
  const [refused, waiting] = [await sell('1001', 50), await sell('1002', 60)];
  await refuse(refused, 'No');
  await till.fault({ uuid: waiting }, { kind: 'code', code: 100 });
  await till.engine.drain();
  const before = till.open();
  const cashier: Session = { ...till.session!, roleId: 3, permissions: ['ACCESS_POS'] };
  const elsewhere: Session = { ...till.session!, businessId: 999 };
  const ids = [idOf(refused)];

  const refusals: [action: string, data: unknown, session: Session | null | undefined, code: string][] = [
    ['listSyncProblems', undefined, null, 'NO_SESSION'],
    ['exportSyncProblems', undefined, null, 'NO_SESSION'],
    ['retrySyncProblems', { ids: [true] }, undefined, 'NO_ROWS'],
    ['retrySyncProblems', { ids: Array(501).fill(1) }, undefined, 'NO_ROWS'],
    ['retrySyncProblems', { ids: [...ids, 12_345] }, undefined, 'NOT_FOUND'],
    ['retrySyncProblems', { ids }, elsewhere, 'OTHER_BUSINESS'],
    ['discardUnsent', {}, undefined, 'NO_ROWS'],
    ['discardUnsent', { ids }, elsewhere, 'OTHER_BUSINESS'],
    ['discardUnsent', { ids }, cashier, 'NOT_ALLOWED'],
    ['discardUnsent', { ids: [...ids, idOf(waiting)] }, undefined, 'NOT_REFUSED'],
    ['discardUnsent', { ids, commitToken: 'guessed' }, undefined, 'BAD_TOKEN'],
    ['useExistingCustomer', {}, undefined, 'NO_ROWS'],
    ['useExistingCustomer', { id: ids[0] }, cashier, 'NOT_ALLOWED'],
    ['useExistingCustomer', { id: ids[0] }, undefined, 'NOT_CUSTOMER'],
  ];
  for (const [action, data, session, code] of refusals) {
    expect([action, data, codeOf(run(action, data, session))]).toEqual([action, data, `SYNC_PROBLEMS_${code}`]);
  }
  expect([till.open(), kicks]).toEqual([before, 0]);
  expect(list().items.map(({ canDiscard }) => canDiscard)).toEqual([true, false]);
  expect((dataOf(run('listSyncProblems', {}, cashier)) as unknown as ShownProblemsList).items[0]?.canDiscard).toBe(false);
});

test('a customer from another counter can take over the bills of a refused duplicate', async () => {
  const { entities, outbox } = till.shop.repositories;
  const theirs = { uuid: randomUUID(), displayName: 'Asha Rao', mobileNumber: '98765 43210', mobileNumberCountryCode: '91' };
  await till.transport.send({ method: 'POST', path: '/v3/Customer/Create', body: theirs, purpose: 'online' });
  await openShift();
  const ours = randomUUID();
  await make('/v3/Customer/Create', { ...theirs, uuid: ours, displayName: 'Asha', mobileNumber: '9876543210' });
  const bill = await sell('1001', 50, { customerUUID: ours });
  await till.engine.drain();
  expect(list().items).toMatchObject([
    { label: 'Customer Asha', canUseExisting: true },
    { label: 'Bill 1001', waitsFor: 'Customer Asha', canRetry: false },
  ]);
  const id = idOf(ours);
  expect(codeOf(run('useExistingCustomer', { id }))).toBe('SYNC_PROBLEMS_NO_MATCH');

  const known = await till.onCloud('customer', theirs.uuid);
  const businessId = till.session!.businessId;
  entities.upsertFromServer(Entity.Customer, { uuid: theirs.uuid, serverId: Number(known?.id), businessId, json: theirs });
  const junior: Session = { ...till.session!, roleId: 3, permissions: ['ACCESS_POS', 'ACCESS_CUSTOMER_CREATE'] };
  expect(dataOf(run('useExistingCustomer', { id }, junior))).toEqual({
    remapped: 1,
    customer: { uuid: theirs.uuid, serverId: known?.id, name: 'Asha Rao' },
  });
  expect(kicks).toBe(1);
  expect(outbox.rowsOfEntity(ours)).toMatchObject([{ status: 'Done', serverId: known?.id }]);
  expect(entities.getByUuid(Entity.Customer, ours)).toMatchObject({ deleted: 1 });
  expect(parseRecord(entities.getByUuid(Entity.SalesOrder, bill)?.json).customerUUID).toBe(theirs.uuid);

  await till.engine.drain();
  expect(till.open()).toEqual([]);
  expect((await till.onCloud('order', bill))?.fields.body).toMatchObject({ customerUUID: theirs.uuid });
});

test.each([
  ['goes to the other one', false],
  ['ends when the other one was edited too', true],
])('the edit of a replaced customer %s', async (_what, isEdited) => {
  const { entities, outbox } = till.shop.repositories;
  const customer = { displayName: 'Asha', mobileNumber: '9876543210', mobileNumberCountryCode: '91' };
  const [theirs, ours] = [randomUUID(), randomUUID()];
  const edit = (uuid: string) => till.counter.ask('PUT', '/v3/Customer/Update', { ...customer, uuid, note: 'Pays on Fridays' });
  await till.transport.send({
    method: 'POST',
    path: '/v3/Customer/Create',
    body: { ...customer, uuid: theirs },
    purpose: 'online',
  });
  const serverId = Number((await till.onCloud('customer', theirs))?.id);
  const json = { ...customer, uuid: theirs };
  entities.upsertFromServer(Entity.Customer, { uuid: theirs, serverId, businessId: till.session!.businessId, json });
  if (isEdited) await edit(theirs);
  await make('/v3/Customer/Create', { ...customer, uuid: ours });
  await edit(ours);
  await till.engine.drain();

  expect(dataOf(run('useExistingCustomer', { id: idOf(ours) }))).toMatchObject({ remapped: 1 });
  await till.engine.drain();
  expect([till.open(), list().items]).toEqual([[], []]);
  const edits = [...outbox.rowsOfEntity(theirs), ...outbox.rowsOfEntity(ours)].filter(({ op }) => op === 'Update');
  expect(edits.map(({ entityUuid }) => entityUuid)).toEqual(isEdited ? [theirs, ours] : [theirs]);
});
