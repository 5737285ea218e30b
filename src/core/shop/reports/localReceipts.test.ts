import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { isRecord, type JsonRecord, recordsOf } from '../../../rules/values.ts';
import { applyLocalRules, localReceipt, localReceiptsList, mergeUnsent, type ReceiptDeps } from './localReceipts.ts';

let shop: TestShop;
let deps: ReceiptDeps;
beforeEach(async () => {
  shop = await openTestShop();
  // The shop's day begins 5.5 hours before the UTC day.
  const toDayKey = (ms: number) => new Date(ms + 5.5 * 3_600_000).toISOString().slice(0, 10);
  deps = { ...shop.deps, toDayKey, now: () => shop.time.clock.now() };
});
afterEach(() => shop.close());

const owner = { userId: 5, businessId: BUSINESS, permissions: [], roleId: 1 };
const cashier = { ...owner, permissions: ['ACCESS_BILL_VIEW'], roleId: 2 };
const UPLOADED = { uploadState: 'uploaded', cloud: 'green', uploadText: 'Uploaded', syncState: 'uploaded' };
const WAITING = { uploadState: 'waiting', cloud: 'amber', uploadText: 'Not uploaded yet', syncState: 'pending_upload' };

const receipts = (envelope: unknown) => {
  if (!isRecord(envelope)) throw new Error('no envelope');
  return recordsOf(envelope.data).map(({ receiptNumber }) => receiptNumber);
};

/** Makes a bill an uploaded one; answers its server id. */
function uploaded(bill: JsonRecord): number {
  return shop.deliver(shop.sell(bill));
}

describe('a page made from the local bills', () => {
  it('filters, pages and adds up', () => {
    const customerId = 44;
    uploaded({ receiptNumber: 'R-1001', netPrice: 10.1, orderedDate: '2026-01-04 20:00:00', userId: 5 }); // the 5th in the shop
    uploaded({ receiptNumber: 'B', netPrice: 5, orderedDate: '2026-01-04 10:00:00', userId: 7, paymentStatus: 12, customerId });
    shop.sell({ receiptNumber: 'C', netPrice: -3, status: 2, orderedDate: '2026-01-03 10:00:00', userId: 7 });
    shop.sell({ receiptNumber: 'D', netPrice: 2, orderedDate: null, note: 'Online #4' });
    shop.repositories.entities.markDeleted(Entity.SalesOrder, shop.sell());

    const all = ['R-1001', 'B', 'C', 'D'];
    const totals = { salesAmount: 17.1, refundAmount: 3, netSales: 14.1, totalAmount: 14.1, refundCount: 1, pendingCount: 1 };
    const paging = { page: 1, pageSize: 10, pageNumber: 1, totalRecords: 4, totalPages: 1 };
    const cases: [body: unknown, expected: string[], info: JsonRecord][] = [
      [undefined, all, { ...paging, ...totals }],
      [{ status: 3, referenceNumber: ' ', page: -1, pageSize: 1000 }, all, { page: 1, pageSize: 500 }],
      [{ page: '2', pageSize: '3' }, ['D'], { totalRecords: 4, totalPages: 2, ...totals }],
      [{ page: 9 }, [], { page: 9, totalRecords: 4 }],
      [{ page: 1.5, status: '2' }, ['C'], { page: 1, salesAmount: 0, netSales: -3, refundCount: 1 }],
      [{ paymentStatus: 12 }, ['B'], { pendingCount: 1 }],
      [{ customerId }, ['B'], {}],
      [{ orderSource: 2 }, ['D'], {}],
      [{ employeeId: 7 }, ['B', 'C', 'D'], {}],
      [{ referenceNumber: ' r-10 ' }, ['R-1001'], {}],
      [{ fromDate: '2026-01-05 00:00:00' }, ['R-1001'], {}],
      [{ toDate: '2026-01-04' }, ['B', 'C', 'D'], {}],
      [{ fromDate: '05/01/2026' }, all, {}],
    ];
    for (const [body, expected, info] of cases) {
      const page = localReceiptsList(deps, owner, body);
      expect([receipts(page), page.info], JSON.stringify(body)).toMatchObject([expected, info]);
    }
  });

  it('shows what is known of a bill, and never a guessed invoice number', () => {
    const waiting = shop.sell({ receiptNumber: 'A', invoiceNo: 'I1', channelType: 101, userId: 5, netPrice: 'odd' });
    const sent = uploaded({ receiptNumber: 'B', invoiceNo: 'I2', channelType: 101, createdDate: '2026-01-05 08:00:00' });
    const { data } = localReceiptsList(deps, owner, {});
    const alias = shop.repositories.idMap.aliasOf(Entity.SalesOrder, waiting);
    expect(data).toMatchObject([
      { salesOrderId: alias, invoiceNo: null, channelType: 102, createdByUserId: 5, netPrice: 0, ...WAITING },
      { salesOrderId: sent, invoiceNo: 'I2', channelType: 101, createdByUserId: null, ...UPLOADED },
    ]);
  });

  it('shows a cashier the own bills alone', () => {
    uploaded({ receiptNumber: 'own', userId: 5 });
    uploaded({ receiptNumber: 'of another', userId: 7 });
    uploaded({ receiptNumber: 'of nobody' });
    expect(receipts(localReceiptsList(deps, cashier, { employeeId: 7 }))).toEqual(['own']);
  });

  it('still shows the bills when the waiting uploads cannot be read', () => {
    shop.sell({ receiptNumber: 'A' });
    const unreadableRows = () => {
      throw new Error('disk I/O error');
    };
    const unreadable = { ...deps, openHeads: unreadableRows };
    expect(receipts(localReceiptsList(unreadable, owner, {}))).toEqual(['A']);
    const page = { code: '0', data: [] };
    expect(mergeUnsent(unreadable, owner, {}, page)).toBe(page);
  });
});

describe('a page of others', () => {
  it('gets the unsent bills that it lacks', () => {
    const known = shop.sell({ receiptNumber: 'A' });
    shop.sell({ receiptNumber: 'B' });
    shop.sell({ receiptNumber: 'C', netPrice: 2.5 });
    shop.sell({ receiptNumber: 'R', netPrice: 1, status: 2 });
    uploaded({ receiptNumber: 'D' });
    const info = { totalRecords: 40, netSales: 100.1, refundAmount: 3, refundCount: 1, totalPages: 'x' };
    const page = { code: '0', data: [{ uuid: known }, { uuid: randomUUID(), receiptNumber: 'B' }], info };
    const grown = { totalRecords: 42, netSales: 101.6, refundAmount: 4, refundCount: 2, totalPages: 'x' };
    const first = mergeUnsent(deps, owner, undefined, page);
    expect(first).toMatchObject({ info: grown });
    expect(receipts(first)).toEqual(['C', 'R', undefined, 'B']);
    expect(mergeUnsent(deps, owner, { page: 2 }, page)).toEqual({ ...page, info: grown });
    for (const unchanged of [null, { code: -1, data: [] }, { code: '0' }]) {
      expect(mergeUnsent(deps, owner, {}, unchanged)).toBe(unchanged);
    }
    expect(mergeUnsent(deps, owner, { status: 1, referenceNumber: 'A' }, page)).toBe(page);
  });

  it('loses the bills of other users', () => {
    const [own, nobodys, others] = [{ createdByUserId: 5 }, {}, { createdByUserId: 7 }];
    const page = { code: '0', data: [own, nobodys, others], info: { totalRecords: 30, netSales: 9 } };
    expect(applyLocalRules(cashier, page)).toEqual({ ...page, data: [own, nobodys], info: { totalRecords: 29, netSales: 9 } });
    expect(applyLocalRules(owner, page)).toBe(page);
    const ownPage = { code: '0', data: [own] };
    expect(applyLocalRules(cashier, ownPage)).toBe(ownPage);
  });
});

describe('a bill from here', () => {
  const detail = (id: number) => localReceipt(deps, BUSINESS, id);

  it('comes by alias or server id, as far as it is uploaded', () => {
    const customerUUID = shop.addCustomer({ displayName: 'Ann' });
    const uuid = shop.sell({ invoiceNo: 'I1', channelType: 101, customerUUID });
    const alias = shop.repositories.idMap.aliasOf(Entity.SalesOrder, uuid);
    const customerId = shop.repositories.idMap.aliasOf(Entity.Customer, customerUUID);
    const bill = { uuid, customerName: 'Ann', customerId, refundedInvoiceNo: null };
    const waiting = { ...bill, salesOrderId: alias, invoiceNo: null, channelType: 102, ...WAITING };
    expect(detail(alias)).toMatchObject({ code: '0', salesOrder: waiting, desktopSource: 'local' });
    const serverId = shop.deliver(uuid);
    const sent = { ...bill, salesOrderId: serverId, invoiceNo: 'I1', channelType: 101, ...UPLOADED };
    for (const id of [serverId, alias]) expect(detail(id)).toMatchObject({ salesOrder: sent });
  });

  it('is not called uploaded when its upload was discarded', () => {
    const uuid = shop.sell();
    shop.repositories.outbox.deleteUnsentRows(shop.repositories.outbox.rowsOfEntity(uuid).map(({ id }) => id));
    const notUploaded = { uploadState: 'notUploaded', cloud: 'red', uploadText: 'Not uploaded', syncState: 'pending_upload' };
    expect(detail(shop.repositories.idMap.aliasOf(Entity.SalesOrder, uuid))).toMatchObject({ salesOrder: notUploaded });
    expect(localReceiptsList(deps, owner, {}).data).toMatchObject([notUploaded]);
  });

  it('is none of another business, none deleted, and none by an odd id', () => {
    const [other, deleted] = [uploaded({}), shop.sell()];
    shop.repositories.entities.markDeleted(Entity.SalesOrder, deleted);
    shop.database.driver.run('UPDATE entity_sales_order SET businessId = 2 WHERE serverId = ?', [other]);
    const ids = [other, shop.repositories.idMap.aliasOf(Entity.SalesOrder, deleted), 0, 2.5, Number.NaN, -99];
    for (const id of ids) expect(detail(id), String(id)).toBeNull();
  });
});
