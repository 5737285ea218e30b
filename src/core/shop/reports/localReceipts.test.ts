import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import { applyLocalRules, localReceipt, type ReceiptDeps } from './localReceipts.ts';

let shop: TestShop;
let deps: ReceiptDeps;
beforeEach(async () => {
  shop = await openTestShop();
  deps = { ...shop.deps, now: () => shop.time.clock.now() };
});
afterEach(() => shop.close());

const owner = { userId: 5, businessId: BUSINESS, permissions: [], roleId: 1 };
const cashier = { ...owner, permissions: ['ACCESS_BILL_VIEW'], roleId: 2 };
const UPLOADED = { uploadState: 'uploaded', cloud: 'green', uploadText: 'Uploaded', syncState: 'uploaded' };
const WAITING = { uploadState: 'waiting', cloud: 'amber', uploadText: 'Not uploaded yet', syncState: 'pending_upload' };

/** Stores an uploaded bill and returns its server id. */
function uploaded(bill: JsonRecord): number {
  return shop.deliver(shop.sell(bill));
}

describe('a page of the receipts list', () => {
  it('leaves out the bills of other users for a cashier', () => {
    const [own, nobodys, others] = [{ createdByUserId: 5 }, {}, { createdByUserId: 7 }];
    const page = { code: '0', data: [own, nobodys, others], info: { totalRecords: 30, netSales: 9 } };
    expect(applyLocalRules(cashier, page)).toEqual({ ...page, data: [own, nobodys], info: { totalRecords: 29, netSales: 9 } });
    expect(applyLocalRules(owner, page)).toBe(page);
    const ownPage = { code: '0', data: [own] };
    expect(applyLocalRules(cashier, ownPage)).toBe(ownPage);
  });
});

describe('a bill stored on this computer', () => {
  const detail = (id: number) => localReceipt(deps, BUSINESS, id);

  it('is found by its local id, and after the upload by its server id too', () => {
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
  });

  it('is not found when it is deleted, of another business, or asked for by an invalid id', () => {
    const [other, deleted] = [uploaded({}), shop.sell()];
    shop.repositories.entities.markDeleted(Entity.SalesOrder, deleted);
    shop.database.driver.run('UPDATE entity_sales_order SET businessId = 2 WHERE serverId = ?', [other]);
    const ids = [other, shop.repositories.idMap.aliasOf(Entity.SalesOrder, deleted), 0, 2.5, Number.NaN, -99];
    for (const id of ids) expect(detail(id), String(id)).toBeNull();
  });
});
