// The shop's bills of other counters, made on the sandbox cloud by another device.

import { afterEach, beforeEach, expect, it } from 'vitest';
import { createBillMaker } from '../../../../sandbox/testTill.ts';
import { openUploadingTill, type UploadingTill } from '../../../../test/support/uploadingTill.ts';
import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op } from '../../../contracts/outbox.ts';
import type { TransportRequest } from '../../../contracts/transport.ts';
import { isRecord, type JsonRecord, parseRecord, recordsOf, utcStamp } from '../../../rules/values.ts';
import { sentStraightKey } from '../../shop/billing/storedSale.ts';
import { createPullApplier } from '../pull/pullApplier.ts';
import { createServerBackoff } from '../serverBackoff.ts';
import { copyJsonOf } from './copyJson.ts';
import { createServerReceiptStore, type ServerReceiptStore } from './receiptStore.ts';
import { createRecentBillsPull, type RecentBillsDeps, type RecentBillsPull } from './recentBills.ts';

const DAY = 86_400_000;

let till: UploadingTill;
let store: ServerReceiptStore;
let sent: TransportRequest[];

beforeEach(async () => {
  till = await openUploadingTill();
  store = createServerReceiptStore({ driver: till.shop.database.driver, repos: till.shop.repositories });
  sent = [];
});
afterEach(() => till.close());

const now = () => till.shop.time.clock.now();
const business = () => till.session?.businessId ?? 0;

function recentBills(more: Partial<RecentBillsDeps> = {}): RecentBillsPull {
  return createRecentBillsPull({
    transport: {
      async send(request) {
        sent.push(request);
        return till.transport.send(request);
      },
    },
    store,
    getSession: () => till.session,
    clock: till.shop.time.clock,
    ...more,
  });
}

/** Makes a bill at another counter and returns its body. */
async function billElsewhere(sale: Parameters<ReturnType<typeof createBillMaker>>[1] = {}): Promise<JsonRecord> {
  const body = createBillMaker(now())([['basmati', 2]], { receiptNumber: String(Math.random()).slice(2), ...sale });
  const answer = await till.cloud.steer('POST', '/change', { method: 'POST', path: '/v3/Sales/Order/Create', body });
  if (!isRecord(answer) || answer.code !== '0') throw new Error(JSON.stringify(answer));
  return body;
}

const stored = (uuid: unknown) => {
  const row = till.shop.repositories.entities.getByUuid(Entity.SalesOrder, String(uuid));
  return row && { row, json: parseRecord(row.json) };
};
/** A row of the server's list. */
const listed = (more: JsonRecord = {}): JsonRecord => ({
  uuid: 'bill',
  receiptNumber: '77',
  status: 1,
  orderedDate: utcStamp(now()),
  salesOrderId: 500,
  listOrderItems: [],
  ...more,
});

it('opens and refunds a bill of another counter without the internet', async () => {
  const { details } = await till.transport.send({
    method: 'GET',
    path: '/v3/Synchronization/MasterDataToMobile',
    purpose: 'pull',
  });
  const applier = createPullApplier({ driver: till.shop.database.driver, repos: till.shop.repositories });
  applier.applyFull(details, { businessId: business(), startedAt: now() });
  const customer = till.shop.repositories.entities.list(Entity.Customer)[0]!;
  const body = await billElsewhere({ customerUuid: customer.uuid });
  expect(await recentBills().run()).toMatchObject({ pages: 1, added: 1, stopped: false, skipped: null });

  const copy = stored(body.uuid);
  expect(copy?.json).toMatchObject({ desktopCopy: 1, customerUUID: customer.uuid, netPrice: body.netPrice });
  expect(copy?.json).not.toHaveProperty('shiftUUID');
  const bill = await till.counter.ask('GET', `/v3/Sales/Order/Get/${copy?.row.serverId}`);
  expect(bill.salesOrder).toMatchObject({ uuid: body.uuid, netPrice: body.netPrice });
  const line = recordsOf(body.listOrderItems)[0];
  const refund = { uuid: crypto.randomUUID(), originalOrderUUID: body.uuid, reason: 'Broken' };
  const items = [{ orderItemUUID: line?.uuid, refundQuantity: 1 }];
  const taken = await till.counter.ask('POST', '/v3/Sales/Order/Refund', { ...refund, items });
  expect(taken).toMatchObject({ code: '0' });

  await till.uploadAll();
  expect(await till.onCloud('refund', refund.uuid)).toMatchObject({
    fields: { body: { netPrice: parseRecord(taken.salesOrder).netPrice } },
  });
  // The server lists the refund by now, but it is not replaced by a copy.
  await recentBills().run({ force: true });
  expect(stored(refund.uuid)?.json).not.toHaveProperty('desktopCopy');
});

it('adds to an uploaded bill of this till only its server id, invoice number and payment status', () => {
  const uuid = till.shop.sell({ netPrice: 20 });
  till.shop.database.driver.run('UPDATE entity_sales_order SET businessId = ?', [business()]);
  const row = listed({ uuid, invoiceNo: 'BC-9', paymentStatus: 11, netPrice: 99 });
  const waiting = stored(uuid);
  expect(store.save([row], business())).toMatchObject({ skipped: 1 });
  expect(stored(uuid)).toEqual(waiting);

  // The server had the bill already, and its answer brought no id.
  const { outbox, idMap } = till.shop.repositories;
  for (const { id } of outbox.rowsOfEntity(uuid)) outbox.markDelivered(id, { needsId: true });
  expect(store.save([row], business())).toMatchObject({ adopted: 1 });
  expect(stored(uuid)?.json).toEqual({ ...waiting?.json, invoiceNo: 'BC-9', paymentStatus: 11 });
  expect(idMap.serverIdOf(Entity.SalesOrder, uuid)).toBe(500);
  expect(store.save([row], business())).toMatchObject({ skipped: 1 });
});

it('refuses a second refund of the same goods when the first one reached the server, though it was discarded here', async () => {
  const sale = createBillMaker(now())([['basmati', 2]]);
  await till.counter.ask('POST', '/v3/Sales/Order/Create', sale);
  const items = [{ orderItemUUID: recordsOf(sale.listOrderItems)[0]?.uuid, refundQuantity: 2 }];
  const refund = async () => {
    const uuid = crypto.randomUUID();
    const body = { uuid, originalOrderUUID: sale.uuid, reason: 'Broken', items };
    return { uuid, reply: await till.counter.ask('POST', '/v3/Sales/Order/Refund', body) };
  };
  const { uuid } = await refund();
  await till.fault({ uuid }, { kind: 'lostAnswer', how: 'reset' });
  await till.fault({ uuid }, { kind: 'refuse', message: 'All of it is back' });
  await till.uploadAll();
  till.shop.repositories.outbox.deleteUnsentRows(till.open().map(({ id }) => id));
  await recentBills().run();
  expect((await refund()).reply).toMatchObject({ code: -1 });
});

it.each([
  ['a held bill', { status: 3 }],
  ['no receipt number', { receiptNumber: ' ' }],
  ['no time', { orderedDate: 'soon' }],
  ['no uuid', { uuid: null }],
  ['a number that another bill here has', { uuid: 'other', receiptNumber: '1001' }],
  ['another business', { uuid: 'kiosk' }],
])('skips a row with %s', (_, wrong) => {
  const { entities } = till.shop.repositories;
  store.save([listed({ uuid: 'first', receiptNumber: '1001', salesOrderId: 1 })], business());
  entities.upsertFromServer(Entity.SalesOrder, { uuid: 'kiosk', serverId: 3, businessId: 102, json: {} });
  expect(store.save([listed(wrong), 'x', listed()], business())).toEqual({ added: 1, updated: 0, adopted: 0, skipped: 2 });
});

it('writes a copy again only when the server changed it', () => {
  const once = (row: JsonRecord) => store.save([row], business());
  expect([once(listed()), once(listed()), once(listed({ note: 'x' }))]).toMatchObject([
    { added: 1 },
    { skipped: 1 },
    { updated: 1 },
  ]);
  expect(once(listed({ uuid: 'second', receiptNumber: '78' }))).toMatchObject({ skipped: 1 }); // its id belongs to the first
  expect(store.save([listed()], null)).toMatchObject({ added: 0, skipped: 0 });
  expect(store.saveReply('/v3/sales/order/get/12', { code: '0', salesOrder: listed({ note: 'y' }) }, business())).toMatchObject({
    updated: 1,
  });
  expect(store.saveReply('/v3/sales/order/get/12', { code: -1 }, business())).toBeNull();
  expect(store.saveReply('/v3/sales/order/listPM', { code: '0', data: [listed()] }, business())).toBeNull();
});

it('keeps a bill that got no answer in the shift where the server had it, also when it is sent again in the next one', () => {
  for (const shiftUUID of ['first', 'next']) {
    till.shop.repositories.kv.set(sentStraightKey('bill'), JSON.stringify({ at: now(), shiftUUID }));
    store.save([listed()], business());
  }
  expect(stored('bill')?.json.shiftUUID).toBe('first');
});

it("translates the server's field names into the till's", () => {
  const row = {
    shiftUuid: 's',
    refundedSaleOrderUUID: 'sale',
    userId: 3,
    createdByUserId: '4',
    customerId: 57,
    listOrderItems: [
      { productUUId: 'p', refundedSaleItemOrderUUID: 'line', listOrderItemTax: [{ taxUUId: 't' }, 5] },
      { productUUID: 'own', productUUId: 'p' },
      null,
    ],
  };
  expect(copyJsonOf(row, (id) => (id === 57 ? 'asha' : null))).toEqual({
    refundedSaleOrderUUID: 'sale',
    refundedOrderUUID: 'sale',
    userId: 4,
    createdByUserId: 4,
    employeeId: 4,
    customerId: 57,
    customerUUID: 'asha',
    listOrderItems: [
      {
        productUUId: 'p',
        productUUID: 'p',
        refundedSaleItemOrderUUID: 'line',
        refundedOrderItemUUID: 'line',
        listOrderItemTax: [{ taxUUId: 't', taxUUID: 't' }, 5],
      },
      { productUUID: 'own', productUUId: 'p' },
      null,
    ],
    desktopCopy: 1,
  });
  expect(copyJsonOf({}, () => null)).toEqual({ listOrderItems: [], desktopCopy: 1 });
});

it('stores a page in small steps, and stops when the session changes', async () => {
  const rows = Array.from({ length: 60 }, (_, index) =>
    listed({ uuid: `b${index}`, receiptNumber: `N${index}`, salesOrderId: index + 1 }),
  );
  let pauses = 0;
  const pause = async () => {
    pauses += 1;
  };
  expect(await store.saveChunked(rows, business(), { pause, still: () => pauses < 2 })).toMatchObject({
    added: 25,
    stopped: true,
  });
  pauses = 0;
  expect(await store.saveChunked(rows, business(), { pause })).toMatchObject({ added: 35, skipped: 25, stopped: false });
  expect(pauses).toBe(3);
});

it('deletes old copies, but no bill made here and none that an unsent refund needs', () => {
  const old = (uuid: string, days: number, number: number) =>
    listed({ uuid, receiptNumber: uuid, salesOrderId: number, orderedDate: utcStamp(now() - days * DAY) });
  store.save([old('old', 36, 1), old('young', 34, 2), old('REFUNDED', 36, 3), old('waits', 36, 4)], business());
  const mine = till.shop.sell({ orderedDate: utcStamp(now() - 400 * DAY), shiftUUID: null });
  till.shop.deliver(mine);
  const refund = { entityType: EntityType.Refund, op: Op.Create, payloadJson: '{}', userId: 1, businessId: 1, createdAt: 1 };
  const { outbox } = till.shop.repositories;
  outbox.insertIgnore({ ...refund, entityUuid: 'r1', dependsOnUuids: ['refunded'] });
  outbox.insertIgnore({ ...refund, entityUuid: 'r2', dependsOnUuids: ['after:waits'] });
  expect(store.trim(now())).toBe(1);
  expect(['old', 'young', 'REFUNDED', 'waits', mine].map((uuid) => stored(uuid) !== undefined)).toEqual([
    false,
    true,
    true,
    true,
    true,
  ]);
});

it('reads all pages the first time, and later only until a page holds nothing new', async () => {
  for (let count = 0; count < 5; count += 1) {
    await billElsewhere();
    await till.shop.time.advance(1000);
  }
  const zone = 'Asia/Kolkata';
  const format = new Intl.DateTimeFormat('en-CA', { timeZone: zone });
  const pull = recentBills({ pageSize: 2, toBusinessDate: () => (ms) => format.format(ms) });
  const [first, same] = await Promise.all([pull.run(), pull.run()]);
  expect(first).toMatchObject({ pages: 3, added: 5 });
  expect(same).toBe(first);
  expect(sent[0]?.body).toEqual({ page: 1, pageSize: 2, fromDate: '2025-12-30', toDate: '2026-01-05' });
  expect(await pull.run()).toEqual({ skipped: 'recent' });
  await billElsewhere();
  expect(await pull.run({ force: true })).toMatchObject({ pages: 2, added: 1 });
  await till.shop.time.advance(2 * 60_000);
  expect(await pull.run()).toMatchObject({ pages: 1, added: 0 });
  pull.reset();
  expect(await pull.run()).toMatchObject({ pages: 3 });
  pull.stop();
  expect(await pull.run({ force: true })).toEqual({ skipped: 'stopped' });
});

it('asks for a full week also when summer time ends within it', async () => {
  const format = new Intl.DateTimeFormat('en-CA', { timeZone: 'America/New_York' });
  till.shop.time.setWall(Date.parse('2026-11-04T04:30Z')); // half past eleven at night
  await recentBills({ toBusinessDate: () => (ms) => format.format(ms) }).run();
  expect(sent[0]?.body).toMatchObject({ fromDate: '2026-10-28', toDate: '2026-11-03' });
});

it.each([
  ['a refusal', { kind: 'code', code: 403, http: 403 }, { skipped: 'refused', stopped: false }, false],
  ['a busy server', { kind: 'code', code: 1013, http: 503 }, { skipped: null, stopped: true }, true],
  ['half an answer', { kind: 'cutBody', how: 'json' }, { skipped: 'refused' }, false],
])('fetches the bills at the next run after %s', async (_, deed, expected, waits) => {
  await billElsewhere();
  const backoff = createServerBackoff({ clock: till.shop.time.clock });
  const pull = recentBills({ backoff });
  await till.fault({ path: '/v3/Sales/Order/listPL' }, deed);
  expect(await pull.run()).toMatchObject({ ...expected, added: 0 });
  expect(backoff.isActive()).toBe(waits);
  if (waits) expect(await pull.run({ force: true })).toMatchObject({ skipped: 'backoff' });
  backoff.reset();
  expect(await pull.run({ force: true })).toMatchObject({ added: 1 });
});

it('pulls only for a user who may see the bills of others, and reports only its own session as lost', async () => {
  const session = till.session!;
  const lost: string[] = [];
  const pull = recentBills({ onSessionLost: (reason) => lost.push(reason) });
  till.session = { ...session, roleId: 9, permissions: ['ACCESS_POS'] };
  expect(await pull.run()).toMatchObject({ skipped: 'permission' });
  till.session = null;
  expect(await pull.run()).toMatchObject({ skipped: 'noSession' });
  expect(sent).toEqual([]);

  till.session = session;
  await till.fault({ path: '/v3/Sales/Order/listPL' }, { kind: 'code', code: 1012, http: 401 }, { times: 2 });
  const run = pull.run();
  till.session = { ...session, businessId: 102 };
  expect(await run).toMatchObject({ stopped: true });
  expect(lost).toEqual([]);
  till.session = session;
  expect(await pull.run({ force: true })).toMatchObject({ stopped: true });
  expect(lost).toEqual(['LOGGED_IN_ELSEWHERE']);
});
