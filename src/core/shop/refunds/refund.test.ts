import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { type JsonRecord, parseRecord, utcStamp } from '../../../rules/values.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';
import { unsentRefundCreditOf } from '../customers/creditLimit.ts';
import { createLedgerCreate, createLedgerDelete } from '../customers/ledger.ts';
import { refundedQuantitiesOf, refundsOf } from '../receipts/refundsOfSale.ts';
import { createRefundCreate, REFUND_NEEDS_INTERNET, REFUND_WINDOW_TEXT } from './refund.ts';

let shop: TestShop;
beforeEach(async () => {
  shop = await openTestShop();
});
afterEach(() => shop.close());

const LINE = 'c1f6f3f0-2a54-4a57-9d0c-0a4f6b2d9a11';
const DAY_MS = 24 * 60 * 60 * 1000;
const daysAgo = (days: number) => utcStamp(shop.time.clock.now() - days * DAY_MS);
const saleOf = (bill: JsonRecord = {}) => ({
  receiptNumber: '1001',
  netPrice: 50,
  listOrderItems: [{ uuid: LINE, itemName: 'Rice', quantity: 5, netPrice: 50 }],
  listOrderPayments: [{ paymentTypeId: 2, paymentTotal: 50 }],
  ...bill,
});

function pulled(bill: JsonRecord, businessId = BUSINESS): string {
  const uuid = randomUUID();
  const json = { ...saleOf(), status: 1, uuid, ...bill };
  shop.deps.repo.upsertFromServer(Entity.SalesOrder, { uuid, serverId: 7, businessId, json });
  return uuid;
}

function discard(uuid: string): string {
  shop.deps.outbox.deleteUnsentRows(shop.deps.outbox.rowsOfEntity(uuid).map(({ id }) => id));
  return uuid;
}

const refund = (originalOrderUUID: unknown, body: JsonRecord = {}, deps: HandlerDeps = shop.deps) => {
  const items = [{ orderItemUUID: LINE, refundQuantity: 1 }];
  const request = { uuid: randomUUID(), originalOrderUUID, reason: ' Broken ', items, ...body };
  return createRefundCreate(deps)(shop.ask({ body: request }));
};
const done = (salesOrder: JsonRecord = {}) => ({ ok: true, data: { code: '0', salesOrder } });
const asksServer = (offlineMessage: string) => ({ passThrough: true, kind: 'online', offlineMessage });

test.each<[string, () => string, object]>([
  ['an unknown bill', () => randomUUID(), asksServer(REFUND_NEEDS_INTERNET)],
  ['a bill of another business', () => pulled({}, BUSINESS + 1), asksServer(REFUND_NEEDS_INTERNET)],
  [
    'a bill that the server refused and somebody discarded',
    () => discard(shop.sell(saleOf())),
    asksServer(REFUND_NEEDS_INTERNET),
  ],
  ['a bill from elsewhere, 31 days old', () => pulled({ orderedDate: daysAgo(31) }), asksServer(REFUND_WINDOW_TEXT)],
  ['one 29 days old', () => pulled({ orderedDate: daysAgo(29) }), done()],
  ['one without a date', () => pulled({}), done()],
  ['a bill made here, 90 days old', () => shop.sell(saleOf({ orderedDate: daysAgo(90) })), done()],
  ['a refund', () => pulled({ refundedOrderUUID: randomUUID() }), { data: { message: 'Only completed orders can be refunded' } }],
])('a refund of %s is made here, left to the server or refused', (_, sale, answer) =>
  expect(refund(sale())).toMatchObject(answer),
);

test('an old bill made here can be refunded here after its upload too', () => {
  const sale = shop.sell(saleOf({ orderedDate: daysAgo(90) }));
  shop.deliver(sale);
  expect(refund(sale)).toMatchObject(done({ netPrice: 10 }));
});

test('a refund that is sent twice pays back once', () => {
  const sale = shop.sell(saleOf());
  const uuid = randomUUID();
  const first = refund(sale, { uuid });
  expect(first).toMatchObject(done({ uuid, status: 2, refundedOrderUUID: sale, note: ' Broken ' }));
  expect(refund(sale, { uuid, items: [] })).toEqual(first);
  expect(refundsOf(shop.deps, BUSINESS, sale)).toHaveLength(1);
  expect(shop.deps.outbox.rowsOfEntity(uuid)).toHaveLength(1);
  expect(refund(sale, { uuid: sale })).toMatchObject({ data: { message: 'This refund was already processed' } });
});

test('a refund that the server refused and somebody discarded can be made again', () => {
  const sale = shop.sell(saleOf());
  const refused = randomUUID();
  const items = [{ orderItemUUID: LINE, refundQuantity: 5 }];
  refund(sale, { uuid: refused, items });
  discard(refused);
  expect(refund(sale, { items })).toMatchObject(done({ netPrice: 50 }));
});

test('a refund belongs to the open shift, and has the real time even after the computer clock was ahead', () => {
  const shiftUUID = randomUUID();
  shop.deps.repo.putLocal(Entity.Shift, shiftUUID, { uuid: shiftUUID, openedDate: daysAgo(0) }, { businessId: BUSINESS });
  const sale = shop.sell(saleOf());
  const uuid = randomUUID();
  const clockLeadMs = () => 3 * DAY_MS; // the computer's clock was ahead for a moment
  refund(sale, { uuid, shiftUUID: randomUUID(), channelType: 101 }, { ...shop.deps, clockLeadMs });
  expect(shop.deps.repo.getByUuid(Entity.SalesOrder, uuid)).toMatchObject({ shiftUuid: shiftUUID, receiptNumber: 'R-1001' });
  const [row] = shop.deps.outbox.rowsOfEntity(uuid);
  expect(row).toMatchObject({ dependsOnUuids: [sale, shiftUUID].sort().join(), priority: 3 });
  expect(parseRecord(row?.payloadJson)).toMatchObject({
    request: { originalOrderUUID: sale, shiftUUID, updatedDate: daysAgo(3), channelType: 102 },
    localNetPrice: 10,
  });
});

test('a refund of another till’s credit bill lowers the customer’s debt, also when the customer arrived after the bill', () => {
  const uuid = randomUUID();
  const sale = pulled({ customerId: 77, listOrderPayments: [{ paymentTypeId: 1, paymentTotal: 50 }] });
  shop.repositories.entities.upsertFromServer(Entity.Customer, { uuid, serverId: 77, businessId: BUSINESS, json: { uuid } });
  refund(sale);
  expect(unsentRefundCreditOf(shop.deps, BUSINESS, uuid)).toBe(10);
});

test('a payment that was deleted while its upload was in doubt stays deleted when its bill is refunded', () => {
  const { outbox, entities } = shop.repositories;
  const customerUUID = shop.addCustomer();
  const sale = shop.sell(saleOf({ customerUUID, listOrderPayments: [{ paymentTypeId: 1, paymentTotal: 50 }] }));
  const uuid = randomUUID();
  const payment = { uuid, customerUUId: customerUUID, type: 1, amount: 50, settlements: [{ orderUUId: sale, amount: 50 }] };
  createLedgerCreate(shop.deps)(shop.ask({ body: payment }));
  outbox.markInFlight(outbox.rowsOfEntity(uuid)[0]!.id);
  outbox.resetInFlightOnStart(); // the power was cut
  createLedgerDelete(shop.deps)(shop.ask({ body: { uuid } }));
  expect(refund(sale)).toMatchObject(done());
  expect(entities.getByUuid(Entity.LedgerEntry, uuid)).toMatchObject({ deleted: 1 });
});

test('refunds of a bill get free receipt numbers, and are still found after the bill was renumbered', () => {
  const sale = shop.sell(saleOf());
  shop.sell({ receiptNumber: 'R-1001-2' });
  const numbers = [1, 2].map(() => refund(sale));
  expect(numbers).toMatchObject([done({ receiptNumber: 'R-1001' }), done({ receiptNumber: 'R-1001-3' })]);

  // The server renumbers a clashing bill; its refunds still wait under their old numbers.
  shop.repositories.entities.updateJson(Entity.SalesOrder, sale, (bill) => ({ ...bill, receiptNumber: '1001-2' }));
  expect(refundedQuantitiesOf(shop.deps, BUSINESS, sale)).toEqual({ [LINE]: 2 });
  expect(refund(sale, { items: [{ orderItemUUID: LINE, refundQuantity: 4 }] })).toMatchObject({
    data: { message: "Refund quantity (4) exceeds available quantity (3) for 'Rice'" },
  });
});

test('a weighed product can only be refunded whole, also when it weighed exactly 2 kg', () => {
  const productUUID = randomUUID();
  shop.deps.repo.putLocal(Entity.Product, productUUID, { uuid: productUUID, soldBy: 1 }, { businessId: BUSINESS });
  const line = { uuid: LINE, itemName: 'Fish', netPrice: 50 };
  const kilos = shop.sell(saleOf({ listOrderItems: [{ ...line, productUUID, quantity: 2 }] }));
  const unknown = shop.sell(saleOf({ listOrderItems: [{ ...line, quantity: 1.5 }], receiptNumber: '1002' }));
  for (const sale of [kilos, unknown]) {
    expect(refund(sale)).toMatchObject({ data: { message: expect.stringContaining('must be fully refunded') } });
  }
});
