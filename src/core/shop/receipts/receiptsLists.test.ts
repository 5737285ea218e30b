import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op } from '../../../contracts/outbox.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { isRecord, type JsonRecord, recordOf } from '../../../rules/values.ts';
import { type HandlerAnswer, isPassThrough } from '../../routes/handlerTypes.ts';
import { createOrderGet } from './billDetail.ts';
import { createOrderList, createReceiptsList, type ReceiptsListDeps } from './receiptsLists.ts';

let shop: TestShop;
beforeEach(async () => {
  shop = await openTestShop();
});
afterEach(() => shop.close());

const UPLOADED = { uploadState: 'uploaded', cloud: 'green', uploadText: 'Uploaded', syncState: 'uploaded' };
const WAITING = { uploadState: 'waiting', cloud: 'amber', uploadText: 'Not uploaded yet', syncState: 'pending_upload' };

interface List {
  readonly data: readonly JsonRecord[];
  readonly info: JsonRecord;
}

const listOf = (reply: RouterReply | null | undefined): List => {
  const envelope = recordOf(reply?.ok && reply.data);
  const { data, info } = envelope;
  if (!Array.isArray(data) || !isRecord(info)) throw new Error(`no list: ${JSON.stringify(reply)}`);
  return { data, info };
};
const passedOn = (answer: HandlerAnswer) => {
  if (!isPassThrough(answer)) throw new Error(`answered at once: ${JSON.stringify(answer)}`);
  const { fallback } = answer;
  return { ...answer, fallback: typeof fallback === 'function' ? fallback : () => fallback };
};
const receipts = (list: List) => list.data.map((row) => row.receiptNumber);

/** Sells one bill a minute: the last is the newest. */
async function sellInTurn(bills: readonly JsonRecord[]): Promise<string[]> {
  const uuids: string[] = [];
  for (const bill of bills) {
    await shop.time.advance(60_000);
    uuids.push(shop.sell(bill));
  }
  return uuids;
}

describe('the detail of a bill', () => {
  const get = async (id: unknown, deps = shop.deps) => createOrderGet(deps)(shop.ask({ params: { id: String(id) } }));
  const notFound = { data: { code: -1, message: 'No data found' } };

  it('is read from this computer while the upload waits', async () => {
    const customer = shop.addCustomer({ displayName: 'Ann' });
    shop.repositories.entities.upsertFromServer(Entity.PaymentType, {
      uuid: 'payment_type:7',
      serverId: null,
      businessId: BUSINESS,
      json: { paymentTypeId: 7, name: 'Voucher' },
    });
    const payments = [{ paymentTypeId: 2 }, { paymentTypeId: 7 }, { paymentTypeId: 9 }, { paymentTypeId: 1, name: 'On account' }];
    const listOrderItems = [{ totaltaxIncludedInPriceValue: 0.1 }, { totaltaxIncludedInPriceValue: 0.2 }];
    const uuid = shop.sell({ customerUUID: customer, channelType: 101, listOrderPayments: payments, listOrderItems });
    const alias = shop.repositories.idMap.aliasOf(Entity.SalesOrder, uuid);
    const salesOrder = {
      ...{ uuid, salesOrderId: alias, invoiceNo: null, channelType: 102, isLocal: true, customerName: 'Ann', ...WAITING },
      totaltaxIncludedInPrice: 0.3,
      listOrderPayments: [
        { name: 'Cash' },
        { paymentTypeName: 'Voucher' },
        { paymentTypeId: 9 },
        { paymentTypeName: 'On account' },
      ],
    };
    for (const id of [uuid, alias]) expect(await get(id)).toMatchObject({ data: { code: '0', salesOrder } });
  });

  it('comes from the server once the bill is uploaded, and from this computer when that fails', async () => {
    const uuid = shop.sell();
    const serverId = shop.deliver(uuid);
    const answer = passedOn(await get(uuid));
    expect(answer.path).toBe(`/v3/Sales/Order/Get/${serverId}`);
    expect(answer.fallback()).toMatchObject({ data: { salesOrder: { uuid, salesOrderId: serverId, ...UPLOADED } } });
    expect(answer.merge?.({ ok: true, data: { salesOrder: { invoiceNo: 'I1' } } })).toEqual({
      ok: true,
      data: { salesOrder: { invoiceNo: 'I1', ...UPLOADED } },
    });
    const missing: RouterReply = { ok: true, data: { code: -1 } };
    expect(answer.merge?.(missing)).toBe(missing);
  });

  it('includes refunds made here, whether the server or this computer answers', async () => {
    const line = { uuid: 'line-1', quantity: 3, netPrice: 30 };
    const uuid = shop.sell({ receiptNumber: '1001', netPrice: 30, listOrderItems: [line] });
    const returned = { refundedOrderItemUUID: line.uuid, quantity: 2, netPrice: 20 };
    const back = shop.sell({
      receiptNumber: 'R-1001',
      status: 2,
      refundedOrderUUID: uuid,
      netPrice: 20,
      listOrderItems: [returned],
    });
    const known = (refundedQuantity: number, refundedNetTotal: number) => ({
      data: { salesOrder: { listOrderItems: [{ refundedQuantity }] }, refundInfo: { refundedNetTotal } },
    });
    expect(await get(uuid)).toMatchObject(known(2, 20));

    shop.deliver(uuid);
    const answer = passedOn(await get(uuid));
    expect(answer.fallback()).toMatchObject(known(2, 20));
    const told = (refundedQuantity: number, refundedNetTotal: number): RouterReply => ({
      ok: true,
      data: { salesOrder: { status: 1, listOrderItems: [{ ...line, refundedQuantity }] }, refundInfo: { refundedNetTotal } },
    });
    expect(answer.merge?.(told(0, 0))).toMatchObject(known(2, 20)); // an answer stored before the refund
    expect(answer.merge?.(told(1, 10))).toMatchObject(known(2, 30)); // another till has refunded the rest
    shop.deliver(back);
    expect(answer.merge?.(told(3, 30))).toMatchObject(known(3, 30));
  });

  it('shows which lines were weighed, and their codes, taken from the products', async () => {
    const productUUID = randomUUID();
    const fish = { uuid: productUUID, soldBy: 1, skuCode: 'F-1', barCode: '77' };
    shop.deps.repo.putLocal(Entity.Product, productUUID, fish, { businessId: BUSINESS });
    const listOrderItems = [
      { uuid: 'fish', productUUID, quantity: 2 },
      { uuid: 'tin', quantity: 2 },
    ];
    const known = [{ soldBy: 1, skuCode: 'F-1', barCode: '77' }, { soldBy: 0 }];
    for (const status of [1, 2]) {
      expect(await get(shop.sell({ status, listOrderItems }))).toMatchObject({ data: { salesOrder: { listOrderItems: known } } });
    }
    const elsewhere = { ok: true, data: { salesOrder: { status: 1, listOrderItems } } } as const;
    expect(passedOn(await get('77')).merge?.(elsewhere)).toMatchObject({ data: { salesOrder: { listOrderItems: known } } });
  });

  it('shows a discarded bill as not uploaded', async () => {
    const uuid = shop.sell();
    shop.repositories.outbox.deleteUnsentRows(shop.repositories.outbox.rowsOfEntity(uuid).map(({ id }) => id));
    expect(await get(uuid)).toMatchObject({ data: { salesOrder: { cloud: 'red', uploadText: 'Not uploaded' } } });
    const list = listOf(passedOn(await createOrderList(shop.deps, false)(shop.ask())).fallback());
    expect(list.data).toMatchObject([{ uuid, cloud: 'red' }]);
  });

  it('is not found for a bill of another business, a deleted bill or an invalid id', async () => {
    const [other, deleted] = [shop.sell(), shop.sell()];
    shop.repositories.entities.markDeleted(Entity.SalesOrder, deleted!);
    shop.database.driver.run('UPDATE entity_sales_order SET businessId = 2 WHERE uuid = ?', [other!]);
    for (const id of [other, deleted, randomUUID(), -99, 0, 'abc', 1.5]) expect(await get(id)).toMatchObject(notFound);
    expect(passedOn(await get(4711))).not.toHaveProperty('path');
  });
});

describe('a page of the server', () => {
  const listed = async (body: JsonRecord, reply: RouterReply, full = false) =>
    listOf(passedOn(await createOrderList(shop.deps, full)(shop.ask({ body }))).merge?.(reply));
  const pageOf = (data: readonly JsonRecord[], meta = {}): RouterReply => ({
    ok: true,
    data: { code: '0', data, info: { totalRecords: 40, totalPages: 2, netSales: 100.1, pendingCount: 1 } },
    meta,
  });

  it('gets the unsent bills on top and in its totals', async () => {
    await sellInTurn([
      { receiptNumber: 'A', netPrice: 10.2 },
      { receiptNumber: 'B', netPrice: 5, paymentStatus: 10 },
    ]);
    const server = [{ uuid: randomUUID(), receiptNumber: 'S', netPrice: 1 }];
    const first = await listed({}, pageOf(server));
    expect(receipts(first)).toEqual(['B', 'A', 'S']);
    expect(first.data).toMatchObject([WAITING, WAITING, UPLOADED]);
    const totals = { totalRecords: 42, totalPages: 2, netSales: 115.3, pendingCount: 2, desktopIncludesNotUploaded: 2 };
    expect(first.info).toEqual({ ...totals, desktopUnsent: { count: 2, amount: 15.2 } });
    const second = await listed({ page: 2 }, pageOf(server));
    expect(receipts(second)).toEqual(['S']);
    expect(second.info).toEqual(first.info);
    const filtered = await listed({ referenceNumber: 'b' }, pageOf([]), true);
    expect(filtered.data).toMatchObject([{ receiptNumber: 'B', listOrderItems: [{}] }]);
  });

  it('shows a bill once that also waits here, matched by uuid or receipt number', async () => {
    const uuid = shop.sell({ receiptNumber: 'A' });
    for (const row of [
      { uuid, netPrice: 3 },
      { receiptNumber: 'A', netPrice: 3 },
    ]) {
      expect((await listed({}, pageOf([row]))).data).toEqual([{ ...row, ...WAITING }]);
    }
  });

  it('shows both refunds when another till and this one gave them the same number', async () => {
    const refund = { receiptNumber: 'R-A', status: 2 };
    const uuid = shop.sell(refund);
    const other = { ...refund, uuid: randomUUID(), orderedDate: '2026-01-04 09:00:00' };
    expect((await listed({}, pageOf([other]))).data).toMatchObject([
      { uuid, ...WAITING },
      { ...other, ...UPLOADED },
    ]);
    shop.deliver(uuid);
    expect((await listed({}, pageOf([other], { stale: true }))).data).toMatchObject([{ uuid }, other]);
  });

  it('that comes from the cache is completed with the bills and payments made since', async () => {
    const [old, paid, newer] = await sellInTurn([{ receiptNumber: 'A' }, { receiptNumber: 'B' }, { receiptNumber: 'C' }]);
    for (const uuid of [old!, paid!, newer!]) shop.deliver(uuid);
    const server = { uuid: paid, receiptNumber: 'B', paymentStatus: 10, customerName: 'Ann', orderedDate: '2026-01-05 09:02:00' };
    const stale = await listed({}, pageOf([server], { stale: true }));
    expect(stale.data).toMatchObject([
      { receiptNumber: 'C', ...UPLOADED },
      { ...server, paymentStatus: 11, ...UPLOADED },
    ]);
    expect(receipts(await listed({}, pageOf([server])))).toEqual(['B']);
    expect(receipts(await listed({}, pageOf([], { stale: true })))).toEqual(['C', 'B', 'A']);
  });

  it('is passed on unchanged when it is a refusal', async () => {
    const { merge } = passedOn(await createOrderList(shop.deps, false)(shop.ask()));
    const refusal: RouterReply = { ok: true, data: { code: -1, data: [] } };
    expect(merge?.(refusal)).toBe(refusal);
  });
});

describe('a list made here', () => {
  /** As the list is made when the indexed reads have failed. */
  const withoutQuery = (): ReceiptsListDeps => ({ ...shop.deps, salesOrders: undefined });
  const made = async (body: JsonRecord, deps: ReceiptsListDeps = shop.deps) =>
    listOf(createReceiptsList(deps, false)(shop.ask({ body })).fallback());

  it('pages, counts and filters alike with and without the indexed query', async () => {
    const customer = shop.addCustomer();
    const customerId = shop.repositories.idMap.aliasOf(Entity.Customer, customer);
    await sellInTurn([
      { receiptNumber: 'A-1', netPrice: 10.1, paymentStatus: 12, employeeId: 7 },
      { receiptNumber: 'A_2', netPrice: 20.2, customerUUID: customer, note: 'Online #4' },
      { receiptNumber: 'R-A-1', netPrice: -5, status: 2 },
      { receiptNumber: 'D', invoiceNo: 'INV-a_9', netPrice: 1 },
    ]);
    shop.repositories.entities.markDeleted(Entity.SalesOrder, shop.sell());
    const refund = randomUUID();
    shop.queue(EntityType.Refund, Op.Create, refund, {}); // its bill is missing: nothing to show

    const cases: [JsonRecord, string[], JsonRecord][] = [
      [{}, ['D', 'R-A-1', 'A_2', 'A-1'], { totalRecords: 4, totalPages: 1, netSales: 26.3, pendingCount: 1, refundCount: 1 }],
      [{ page: 2, pageSize: 3 }, ['A-1'], { totalRecords: 4, totalPages: 2, netSales: 26.3 }],
      [{ page: -3, pageSize: 1000 }, ['D', 'R-A-1', 'A_2', 'A-1'], { page: 1, pageSize: 500 }],
      [{ status: '2', pageSize: 'x' }, ['R-A-1'], { netSales: -5, refundCount: 1, pageSize: 20 }],
      [{ paymentStatus: 12 }, ['A-1'], { totalRecords: 1 }],
      [{ referenceNumber: ' a_ ' }, ['D', 'A_2'], { totalRecords: 2 }],
      [{ customerId }, ['A_2'], { totalRecords: 1 }],
      [{ employeeId: 7 }, ['A-1'], { netSales: 10.1 }],
      [{ orderSource: 2 }, ['A_2'], { netSales: 20.2 }],
      [{ customerId: 4711 }, [], { totalRecords: 0, totalPages: 1, netSales: 0 }],
      [{ status: 'x' }, [], { totalRecords: 0, totalPages: 1, netSales: 0 }],
    ];
    for (const [body, expected, info] of cases) {
      for (const deps of [shop.deps, withoutQuery()]) {
        const list = await made(body, deps);
        expect([receipts(list), list.info], JSON.stringify(body)).toMatchObject([expected, { ...info, desktopLocalOnly: true }]);
      }
    }
  });

  it('finds an old receipt by its whole number, even behind the newest 5,000 bills', async () => {
    await sellInTurn([
      { receiptNumber: '2026', netPrice: 7, orderedDate: '2025-06-01 09:00:00' },
      { receiptNumber: 'R-2026', status: 2, netPrice: 2, orderedDate: '2025-06-02 09:00:00' },
    ]);
    shop.database.driver.run(
      'WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 5000) ' +
        'INSERT INTO entity_sales_order (uuid, businessId, deleted, localOnly, receiptNumber, orderedUtc, json) ' +
        "SELECT 'u' || i, ?, 0, 0, i, '2026-01-01 00:00:00', json_object('receiptNumber', i, 'orderedDate', '2026-01-01 00:00:00') FROM n",
      [BUSINESS],
    );
    const found = async (body: JsonRecord) => {
      const { data, info } = await made(body);
      return [data.map(({ receiptNumber }) => String(receiptNumber)), info.totalRecords, info.netSales];
    };
    expect(await found({ referenceNumber: ' 2026 ' })).toEqual([['2026', '2026'], 2, 7]); // one of the newest has that number too
    expect(await found({ referenceNumber: 'r-2026' })).toEqual([['R-2026'], 1, -2]);
    for (const body of [{ referenceNumber: 'R-2026', status: 1 }, { referenceNumber: 'r' }])
      expect(await found(body)).toEqual([[], 0, 0]);
  });

  it('shows a cashier only his own bills and their totals', async () => {
    await sellInTurn([
      { receiptNumber: 'own', userId: 5, netPrice: 2 },
      { receiptNumber: 'of another', userId: 7, netPrice: 30 },
      { receiptNumber: 'of nobody', netPrice: 400 },
    ]);
    const cashier = { ...shop.ask().session, roleId: 2, permissions: ['ACCESS_BILL_VIEW'] };
    for (const deps of [shop.deps, withoutQuery()]) {
      const answer = createReceiptsList(deps, false)(shop.ask({ session: cashier }));
      const list = listOf(answer.fallback());
      expect([receipts(list), list.info]).toMatchObject([['own'], { totalRecords: 1, netSales: 2 }]);
      const page: RouterReply = { ok: true, data: { code: '0', data: [], info: { totalRecords: 0 } } };
      expect(receipts(listOf(answer.merge(page)))).toEqual(['own']);
    }
    expect(receipts(await made({ employeeId: 7 }))).toEqual(['of another']);
  });

  it('filters by the day in the shop’s time zone, not in UTC', async () => {
    shop.sell({ receiptNumber: 'late', orderedDate: '2026-01-04 20:00:00' }); // 01:30 of the 5th in the shop
    shop.sell({ receiptNumber: 'early', orderedDate: '2026-01-04 18:00:00' });
    shop.sell({ receiptNumber: 'undated', orderedDate: null });
    expect(receipts(await made({ fromDate: '2026-01-05T00:00:00' }))).toEqual(['late']);
    expect(receipts(await made({ toDate: '2026-01-04' }))).toEqual(['early']);
    expect(receipts(await made({ toDate: 'yesterday' }))).toEqual(['late', 'early']);
    const withoutZone = { ...shop.deps, toBusinessDate: undefined };
    expect(receipts(await made({ toDate: '2026-01-04' }, withoutZone))).toEqual(['late', 'early']);
  });

  it('calculates the totals once for all pages of a filter', async () => {
    await sellInTurn([{ netPrice: 1 }, { netPrice: 2 }]);
    let sums = 0;
    const stats = () => {
      sums += 1;
      return { netSales: sums, pendingCount: 0, refundCount: 0 };
    };
    const salesOrders = { ...shop.deps.salesOrders, stats };
    const list = createOrderList({ ...shop.deps, salesOrders }, false);
    const netSales = async (body: JsonRecord) => listOf(passedOn(await list(shop.ask({ body }))).fallback()).info.netSales;
    expect([await netSales({}), await netSales({ page: 2 }), await netSales({ status: 1 }), await netSales({})]).toEqual([
      1, 1, 2, 3,
    ]);
    shop.time.setWall(shop.time.clock.now() - 1000);
    expect(await netSales({})).toBe(4);
    await shop.time.advance(15_000);
    expect(await netSales({})).toBe(5);
  });

  it('shows an unreadable bill record as an empty bill', async () => {
    const [broken] = await sellInTurn([
      { receiptNumber: 'A', netPrice: 2 },
      { receiptNumber: 'B', netPrice: 3 },
    ]);
    shop.database.driver.run("UPDATE entity_sales_order SET json = '[]' WHERE uuid = ?", [broken!]);
    const list = await made({});
    expect(list.data).toMatchObject([{ receiptNumber: 'B' }, { receiptNumber: null }]);
    expect(list.info).toMatchObject({ netSales: 3, totalRecords: 2 });
  });
});
