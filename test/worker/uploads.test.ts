// Whatever happens to the line and to the cloud, every record made at the counter ends up in the cloud once, with the same
// amounts, and the counter knows it.

import { randomUUID } from 'node:crypto';
import { afterEach, expect, test } from 'vitest';
import { Entity } from '../../src/contracts/entities.ts';
import { SyncClass } from '../../src/contracts/outbox.ts';
import { createHandlers } from '../../src/core/shop/handlerMap.ts';
import { isRecord, type JsonRecord, parseRecord, recordsOf, utcStamp } from '../../src/rules/values.ts';
import { type Cart, type CartBody, cartBody, included, onTop } from '../support/cart.ts';
import { counterOf } from '../support/counterOf.ts';
import { openUploadingTill, type UploadingTill } from '../support/uploadingTill.ts';

const [CREDIT, CASH, UPI] = [1, 2, 11];
const ROUNDING = 1; // of the demo shop

let till: UploadingTill;
afterEach(() => till.close());

interface Day {
  readonly bills: readonly CartBody[];
  readonly refund: string;
  readonly customer: string;
  readonly cash: string;
  readonly payment: string;
  readonly shifts: readonly string[];
}

async function ask(method: string, url: string, data?: JsonRecord): Promise<JsonRecord> {
  await till.shop.time.advance(60_000);
  const reply = await till.counter.ask(method, url, data);
  if (reply.code !== '0') throw new Error(`${method} ${url}: ${JSON.stringify(reply)}`);
  return reply;
}

const now = () => utcStamp(till.shop.time.clock.now());

async function sell(cart: Cart): Promise<CartBody> {
  const receiptNumber = String(till.shop.time.clock.now());
  const bill = cartBody({ roundOffMode: ROUNDING, ...cart, bill: { receiptNumber, orderedDate: now(), ...cart.bill } });
  await ask('POST', '/v3/Sales/Order/Create', bill);
  return bill;
}

/** Makes at least one record of each kind that is uploaded; they depend on one another. */
async function tradeADay(): Promise<Day> {
  const shifts = [randomUUID(), randomUUID()];
  const customer = randomUUID();
  await ask('POST', '/v3/Shift/Create', { uuid: shifts[0], cashOnStart: 500, openedDate: now() });
  await ask('POST', '/v3/Customer/Create', { uuid: customer, displayName: 'Asha' });
  const bills = [
    await sell({ lines: [{ sellingPrice: 9.99, quantity: 2, taxes: [included('CGST', 2.5), included('SGST', 2.5)] }] }),
    await sell({ lines: [{ sellingPrice: 48.9, quantity: 1, taxes: [onTop('VAT', 5)] }], paid: [[CASH, 0.5], [UPI]] }),
    await sell({ lines: [{ sellingPrice: 100, quantity: 1 }], paid: [[CREDIT]], bill: { customerUUID: customer } }),
    await sell({ lines: [{ sellingPrice: 30, quantity: 1 }], paid: [[CREDIT]], bill: { customerUUID: customer } }),
  ];
  await ask('POST', '/v1/OnlineOrder/Code/ab-12/used', { orderUuid: bills[1]!.uuid, receiptNumber: '1' });
  const refund = randomUUID();
  await ask('POST', '/v3/Sales/Order/Refund', {
    uuid: refund,
    originalOrderUUID: bills[0]!.uuid,
    reason: 'Broken',
    items: [{ orderItemUUID: bills[0]!.listOrderItems[0]!.uuid, refundQuantity: 1 }],
  });
  const cash = randomUUID();
  await ask('POST', '/v3/Expense/Create', {
    uuid: cash,
    type: 2,
    amount: 35.25,
    comment: 'Milk',
    categoryId: 0,
    updatedDate: now(),
  });
  const payment = randomUUID();
  await ask('POST', '/v3/Ledger/Create', { uuid: payment, customerUUId: customer, type: 1, amount: 120, updatedDate: now() });
  await ask('PUT', '/v3/Shift/Close', { uuid: shifts[0], cashOnEnd: 600, closedDate: now() });
  await ask('POST', '/v3/Shift/Create', { uuid: shifts[1], cashOnStart: 600, openedDate: now() });
  return { bills, refund, customer, cash, payment, shifts };
}

async function counts(): Promise<JsonRecord> {
  const state = await till.cloud.steer('GET', '/state');
  return isRecord(state) && isRecord(state.counts) ? state.counts : {};
}

const stored = <E extends Entity>(entity: E, uuid: string) => {
  const row = till.shop.repositories.entities.getByUuid(entity, uuid);
  return { serverId: row?.serverId ?? null, json: parseRecord(row?.json) };
};

/** `withIds` is false when the cloud only answers that it already has a record, without the record's id. */
async function expectOnceOnBothSides(day: Day, before: JsonRecord, { withIds }: { withIds: boolean }): Promise<void> {
  const after = await counts();
  const added = ['bill', 'shift', 'customer', 'cash', 'ledger'].map((kind) => Number(after[kind]) - Number(before[kind]));
  expect(added).toEqual([5, 2, 1, 1, 3]); // each of the two credit bills writes its own entry into the customer's account

  for (const { uuid, netPrice } of day.bills) {
    const bill = await till.onCloud('order', uuid);
    const here = stored(Entity.SalesOrder, uuid);
    expect([bill?.fields.body, here.json]).toMatchObject([{ netPrice, channelType: 102 }, { netPrice }]);
    if (withIds) expect([here.serverId, here.json.invoiceNo]).toEqual([bill?.id, bill?.fields.invoiceNo]);
  }
  const shift = await till.onCloud('shift', day.shifts[0]!);
  const { netPrice } = stored(Entity.SalesOrder, day.refund).json;
  expect(shift?.fields).toMatchObject({ cashOnStart: 500, cashOnEnd: 600 });
  expect((await till.onCloud('refund', day.refund))?.fields).toMatchObject({ shiftId: shift?.id, body: { netPrice } });
  expect((await till.onCloud('cash', day.cash))?.fields).toMatchObject({ amount: 35.25, shiftId: shift?.id });
  expect((await till.onCloud('ledger', day.payment))?.fields).toMatchObject({ amount: 120 });
  const [, , paid, owed] = await Promise.all(day.bills.map(({ uuid }) => till.onCloud('order', uuid)));
  expect([paid, owed].map((bill) => bill?.fields)).toMatchObject([
    { creditSettled: 100, invoiceNo: expect.stringMatching(/^BC-/) },
    { creditSettled: 20, invoiceNo: null },
  ]);
}

test('a day offline is uploaded in order, and the counter gets ids, invoice numbers and settled amounts back', async () => {
  till = await openUploadingTill();
  const before = await counts();
  const day = await tradeADay();
  await till.cloud.steer('DELETE', '/requests');
  expect(await till.engine.drain()).toEqual({ result: 'Completed', delivered: 12, conflicts: 0 });
  await expectOnceOnBothSides(day, before, { withIds: true });
  expect(till.open()).toEqual([]);

  const requests = await till.cloud.steer('GET', '/requests');
  const paths = (Array.isArray(requests) ? requests : []).map(({ method, path }) => `${method} ${path}`);
  const customerId = stored(Entity.Customer, day.customer).serverId;
  expect(paths).toEqual([
    'POST /v3/Customer/Create',
    'POST /v3/Shift/Create',
    ...day.bills.map(() => 'POST /v3/Sales/Order/Create'),
    'POST /v3/Expense/Create',
    'POST /v3/Sales/Order/Refund',
    'PUT /v3/Shift/Close',
    `GET /v1/Ledger/customer/${customerId}/pending-payments`,
    'POST /v3/Ledger/Create',
    'POST /v1/OnlineOrder/Code/AB12/used',
    'POST /v3/Shift/Create', // the next one, once the last is closed
  ]);
  const [, , first, second] = day.bills;
  expect(stored(Entity.LedgerEntry, day.payment).json.settlements).toEqual([
    { orderUUId: first!.uuid, amount: 100, invoiceNo: expect.stringMatching(/^BC-/) },
    { orderUUId: second!.uuid, amount: 20 },
  ]);
  expect(stored(Entity.SalesOrder, first!.uuid).json).toMatchObject({
    paymentStatus: 11,
    invoiceNo: expect.stringMatching(/^BC-/),
  });
  expect(stored(Entity.SalesOrder, second!.uuid).json).toMatchObject({ paymentStatus: 10, invoiceNo: null });
});

/** Reads the customers as a full pull does: only this brings the id of a customer whom the cloud already had. */
async function pullCustomers(): Promise<void> {
  const { raw } = await till.transport.send({ method: 'GET', path: '/v3/Customer/list', purpose: 'pull' });
  for (const json of recordsOf(isRecord(raw) ? raw.data : null)) {
    const { uuid, serverId } = json;
    const row = { uuid: String(uuid), serverId: Number(serverId), businessId: till.session?.businessId ?? null, json };
    till.shop.repositories.entities.upsertFromServer(Entity.Customer, row);
  }
}

/** Changes and deletes uploaded records, and expects the cloud to follow. */
async function expectChangesOnCloud(day: Day, troubled: () => Promise<void>): Promise<void> {
  await ask('PUT', '/v3/Customer/Update', { uuid: day.customer, displayName: 'Asha K', mobileNumber: '' });
  await ask('PUT', '/v3/Ledger/Update', { uuid: day.payment, comment: 'By bank' });
  await troubled();
  const changed = [await till.onCloud('customer', day.customer), await till.onCloud('ledger', day.payment)];
  expect(changed.map((record) => record?.fields)).toMatchObject([{ displayName: 'Asha K' }, { comment: 'By bank', amount: 120 }]);
  await ask('DELETE', '/v3/Ledger/Delete', { uuid: day.payment });
  await troubled();
  expect(await till.onCloud('ledger', day.payment)).toBeNull();
}

const UPLOADS = ['order', 'refund', 'customer', 'shift', 'cash', 'ledger', 'orderCode'];
const LOST: JsonRecord = { kind: 'lostAnswer', how: 'reset' };
const CUT: JsonRecord = { kind: 'cutBody', how: 'length' };
const HALF: JsonRecord = { kind: 'cutBody', how: 'json' };

test.each<[string, JsonRecord, number, repeat: 'refuse' | 'stored']>([
  ['the answer is lost and the cloud says so', LOST, 1, 'refuse'],
  ['the answer is lost and the cloud gives it again', LOST, 1, 'stored'],
  ['half an answer arrives', CUT, 1, 'refuse'],
  ['half an answer arrives first', CUT, 1, 'stored'],
  ['half a text arrives', HALF, 1, 'refuse'],
  ['half a text arrives first', HALF, 1, 'stored'],
  ['the line breaks before', { kind: 'reset' }, 1, 'refuse'],
  ['the cloud is being restarted', { kind: 'status', http: 503, body: 'html', retryAfter: 400 }, 2, 'refuse'],
  ['the cloud is busy', { kind: 'code', code: 1013 }, 1, 'refuse'],
  ['too many tills ask', { kind: 'status', http: 429, body: 'envelope', retryAfter: 40 }, 1, 'refuse'],
  ['a proxy says that too many ask', { kind: 'status', http: 429, body: 'html', retryAfter: 40 }, 1, 'refuse'],
  ['the cloud fails twice', { kind: 'code', code: 100, message: 'System exception' }, 2, 'refuse'],
  ['a stranger answers', { kind: 'status', http: 404, body: 'html' }, 3, 'refuse'],
])('each upload ends as one record on both sides when %s', async (_case, deed, times, repeat) => {
  till = await openUploadingTill();
  await till.cloud.steer('POST', '/mode', { repeat });
  const before = await counts();
  const day = await tradeADay();
  for (const entity of UPLOADS) await till.fault({ entity }, deed, { times });
  await till.uploadAll();
  await pullCustomers();
  await till.uploadAll();
  expect([till.open(), await till.cloud.steer('GET', '/faults')]).toEqual([[], []]);
  const withIds = repeat === 'stored' || ![LOST, CUT, HALF].includes(deed);
  await expectOnceOnBothSides(day, before, { withIds });

  await expectChangesOnCloud(day, async () => {
    for (const entity of ['customer', 'ledger']) await till.fault({ entity }, deed, { times });
    await till.uploadAll();
    expect(till.open()).toEqual([]);
    await till.cloud.steer('DELETE', '/faults');
  });
});

test('a payment waits for the credit bill that it pays, however often the bill has to be sent', async () => {
  till = await openUploadingTill();
  const day = await tradeADay();
  const [, , owed] = day.bills;
  await till.fault({ uuid: owed!.uuid }, { kind: 'status', http: 404, body: 'html' }, { times: 2 });
  await till.engine.drain();
  expect(till.open().map(({ entityType }) => entityType)).toContain('Ledger');
  await till.uploadAll();
  expect((await till.onCloud('order', owed!.uuid))?.fields).toMatchObject({
    creditSettled: 100,
    invoiceNo: expect.stringMatching(/^BC-/),
  });
});

test('a bill that is changed after its answer was lost reaches the cloud with the change', async () => {
  till = await openUploadingTill();
  const held = await sell({ lines: [{ sellingPrice: 10, quantity: 1 }] });
  await till.fault({ uuid: held.uuid }, LOST);
  await till.engine.drain();
  const completed = cartBody({ roundOffMode: ROUNDING, lines: [{ sellingPrice: 30, quantity: 1 }], bill: { uuid: held.uuid } });
  await ask('PUT', '/v3/Sales/Order/Update', completed);
  await till.uploadAll();
  expect((await till.onCloud('order', held.uuid))?.fields.body).toMatchObject({ netPrice: 30 });
});

test('a payment and a refund of the same bill are both uploaded when the line breaks between them', async () => {
  till = await openUploadingTill();
  const customerUUID = randomUUID();
  await ask('POST', '/v3/Customer/Create', { uuid: customerUUID, displayName: 'Asha' });
  const bill = await sell({ lines: [{ sellingPrice: 50, quantity: 2 }], paid: [[CREDIT]], bill: { customerUUID } });
  await till.uploadAll();
  const settlements = [{ orderUUId: bill.uuid, amount: 100 }];
  const [payment, refund] = [randomUUID(), randomUUID()];
  await ask('POST', '/v3/Ledger/Create', { uuid: payment, customerUUId: customerUUID, type: 1, amount: 100, settlements });
  const breaking = till.engineWith({
    sender: {
      async send() {
        const items = [{ orderItemUUID: bill.listOrderItems[0]!.uuid, refundQuantity: 1 }];
        await ask('POST', '/v3/Sales/Order/Refund', { uuid: refund, originalOrderUUID: bill.uuid, reason: 'Broken', items });
        return { cls: SyncClass.Offline, serverAnswered: false, counted: true };
      },
    },
  });
  expect((await breaking.drain()).result).toBe('Retry');
  await till.uploadAll();
  expect(till.open().map(({ entityType, lastError }) => [entityType, lastError])).toEqual([]);
  const taken = [await till.onCloud('ledger', payment), await till.onCloud('refund', refund)];
  expect(taken.map((record) => record?.fields)).toMatchObject([{ amount: 100 }, { body: { netPrice: 50 } }]);
});

test('one refused bill is parked with its reason and holds up only what needs it', async () => {
  till = await openUploadingTill();
  const shift = randomUUID();
  await ask('POST', '/v3/Shift/Create', { uuid: shift, cashOnStart: 0, openedDate: now() });
  const bills: CartBody[] = [];
  for (let n = 0; n < 10; n += 1) bills.push(await sell({ lines: [{ sellingPrice: 10 + n, quantity: 1 }] }));
  const refused = bills[3]!.uuid;
  const items = [{ orderItemUUID: bills[3]!.listOrderItems[0]!.uuid, refundQuantity: 1 }];
  await ask('POST', '/v3/Sales/Order/Refund', { uuid: randomUUID(), originalOrderUUID: refused, reason: 'Broken', items });
  await ask('PUT', '/v3/Shift/Close', { uuid: shift, cashOnEnd: 0, closedDate: now() });

  await till.fault({ uuid: refused }, { kind: 'refuse', message: 'The tax of this bill is wrong.' });
  expect(await till.engine.drain()).toEqual({ result: 'Completed', delivered: 11, conflicts: 1 });
  expect(till.open().map(({ entityType, op, status, lastError }) => [entityType, op, status, lastError])).toEqual([
    ['Order', 'Create', 'Conflict', 'The tax of this bill is wrong.'],
    ['Refund', 'Create', 'Pending', null],
  ]);

  await till.cloud.steer('DELETE', '/faults');
  till.shop.repositories.outbox.resolveConflict(till.open()[0]!.id, 'Retry');
  expect(await till.engine.drain()).toEqual({ result: 'Completed', delivered: 2, conflicts: 0 });
  const closed = await till.onCloud('shift', shift);
  expect(await till.onCloud('order', refused)).toMatchObject({ fields: { shiftId: closed?.id } }); // although the shift is closed
});

test('fifty bills made without the internet are uploaded in the order in which they were made', async () => {
  till = await openUploadingTill();
  await till.fault({}, { kind: 'offline' });
  const bills: CartBody[] = [];
  for (let n = 0; n < 50; n += 1) {
    bills.push(await sell({ lines: [{ sellingPrice: 10 + n, quantity: 1 }] }));
    if (n % 10 === 0) expect((await till.engine.drain()).result).toBe('Retry');
  }
  expect(till.engine.status()).toMatchObject({ unsent: 50, notUploadedAlarm: true });
  await till.cloud.steer('DELETE', '/faults');
  await till.uploadAll();
  const uploaded = await Promise.all(bills.map(({ uuid }) => till.onCloud('order', uuid)));
  const numbers = uploaded.map((bill) => Number(String(bill?.fields.invoiceNo).replace('BC-', '')));
  expect(numbers).toEqual(bills.map((_, n) => numbers[0]! + n));
});

test.each([
  ['ended by the cloud', '401', '401'],
  ['taken over by another device', '1012', 'LOGGED_IN_ELSEWHERE'],
])('a session %s keeps every bill here until the next sign-in', async (_case, how, expected) => {
  const lost: string[] = [];
  till = await openUploadingTill({ onSessionLost: (reason) => lost.push(reason) });
  const bill = await sell({ lines: [{ sellingPrice: 10, quantity: 1 }] });
  await till.cloud.steer('POST', '/end-session', { userId: till.session?.userId, how });
  expect(await till.engine.drain()).toMatchObject({ result: 'Frozen', delivered: 0 });
  expect([lost, await till.engine.drain()]).toMatchObject([[expected], { result: 'Frozen' }]);
  expect(till.open()).toMatchObject([{ status: 'Pending', attempts: 0 }]);

  await till.signIn();
  await till.engine.resume();
  expect(await till.engine.drain()).toMatchObject({ result: 'Completed', delivered: 1 });
  expect((await till.onCloud('order', bill.uuid))?.fields.body).toMatchObject({ netPrice: 10 });
});

test('a till that dies after the cloud has stored a bill does not send a second one', async () => {
  till = await openUploadingTill();
  const bills = [
    await sell({ lines: [{ sellingPrice: 10, quantity: 1 }] }),
    await sell({ lines: [{ sellingPrice: 20, quantity: 1 }] }),
  ];
  const before = await counts();
  let isThere = () => {};
  const taken = new Promise<void>((resolve) => {
    isThere = resolve;
  });
  const dying = till.engineWith({
    sender: {
      async send(row, context) {
        await till.sender.send(row, context);
        isThere();
        return new Promise(() => {});
      },
    },
  });
  void dying.drain();
  await taken;
  expect(till.open().map(({ status }) => status)).toEqual(['InFlight', 'Pending']);

  expect(await till.engineWith().drain()).toEqual({ result: 'Completed', delivered: 2, conflicts: 0 });
  expect(Number((await counts()).bill)).toBe(Number(before.bill) + bills.length);
});

test.each([
  ['', false],
  [' once its first answer got lost', true],
])('a cashier who may not bill online orders is told so%s, and the owner can still cancel the order', async (_, isLost) => {
  const notices: unknown[] = [];
  till = await openUploadingTill({ onNotice: (notice) => notices.push(notice) });
  const order = await till.cloud.steer('POST', '/online-order', { statusId: 20 });
  const { onlineOrderId, orderNo } = isRecord(order) ? order : {};
  await till.signIn('meena@banyan.example'); // a junior cashier
  const bill = cartBody({ lines: [{ sellingPrice: 10, quantity: 1 }], bill: { onlineOrderId, note: `Online #${orderNo}` } });
  const counter = counterOf(till.shop, createHandlers(till.shop.deps), till.session ?? {});
  await till.cloud.steer('POST', '/mode', { repeat: 'stored' });
  if (isLost) await till.fault({ uuid: bill.uuid }, { kind: 'lostAnswer', how: 'reset' });
  expect(await counter.ask('POST', '/v3/Sales/Order/Create', bill)).toMatchObject({ code: '0' });
  await till.uploadAll();
  expect(notices).toMatchObject([{ type: 'onlineOrderUnlinked', reason: 'noPermission', entityUuid: bill.uuid, orderNo }]);

  await till.signIn();
  const cancel = {
    method: 'POST',
    path: `/v1/OnlineOrders/${onlineOrderId}/cancel`,
    body: { reasonCode: 9 },
    purpose: 'online',
  } as const;
  expect((await till.transport.send(cancel)).ok).toBe(true);
});

test('a bill for an online order that was cancelled meanwhile is saved without it, and the cashier is told', async () => {
  const notices: unknown[] = [];
  till = await openUploadingTill({ onNotice: (notice) => notices.push(notice) });
  const order = await till.cloud.steer('POST', '/online-order', { statusId: 81 });
  const { onlineOrderId, orderNo } = isRecord(order) ? order : {};
  const bill = await sell({ lines: [{ sellingPrice: 10, quantity: 1 }], bill: { onlineOrderId, note: `Online #${orderNo}` } });
  expect(await till.engine.drain()).toMatchObject({ result: 'Completed', delivered: 1 });
  expect((await till.onCloud('order', bill.uuid))?.fields).toMatchObject({ onlineOrderId: null, body: { netPrice: 10 } });
  expect(notices).toMatchObject([
    { type: 'onlineOrderUnlinked', reason: 'onlineOrderClosed', entityUuid: bill.uuid, onlineOrderId, orderNo },
  ]);
});
