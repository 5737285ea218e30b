import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity, InvoiceState } from '../../../contracts/entities.ts';
import { type JsonRecord, parseRecord } from '../../../rules/values.ts';
import { isMaybeSent } from '../../db/outbox/openHeads.ts';
import { createOrderCreate } from './orderCreate.ts';
import { sentStraightKey } from './storedSale.ts';

let shop: TestShop;
beforeEach(async () => {
  shop = await openTestShop();
});
afterEach(() => shop.close());

const [CREDIT, CASH] = [1, 2];
const paidWith = (amounts: Record<number, number>) =>
  Object.entries(amounts).map(([type, paymentTotal]) => ({ paymentTypeId: Number(type), paymentTotal }));

const billOf = (bill: JsonRecord = {}): JsonRecord => ({
  uuid: randomUUID(),
  status: 1,
  netPrice: 100,
  listOrderItems: [{ quantity: 1, netPrice: 100 }],
  listOrderPayments: paidWith({ [CASH]: 100 }),
  ...bill,
});

const save = (bill: unknown) => createOrderCreate(shop.deps)(shop.ask({ body: bill }));
const storedRow = (bill: JsonRecord) => shop.deps.repo.getByUuid(Entity.SalesOrder, String(bill.uuid).trim());
const stored = (bill: JsonRecord) => parseRecord(storedRow(bill)?.json);
const rowsOf = (bill: JsonRecord) => shop.deps.outbox.rowsOfEntity(String(bill.uuid).trim());

test('a double click gives one bill and one upload, whatever the second body says', () => {
  const bill = billOf();
  const first = save(bill);
  expect(first).toMatchObject({ data: { code: '0', salesOrder: { salesOrderId: null, syncState: 'pending_upload' } } });
  expect(save({ ...bill, netPrice: 7 })).toEqual(first);
  expect(stored(bill).netPrice).toBe(100);
  expect(rowsOf(bill)).toHaveLength(1);
  expect(save({ ...bill, netPrice: -7 })).toMatchObject({ data: { code: 101 } });

  const salesOrderId = shop.deliver(String(bill.uuid));
  expect(save(bill)).toMatchObject({ data: { salesOrder: { salesOrderId, invoiceNo: null, syncState: 'uploaded' } } });
});

test('a bill whose direct request to the server got no answer is queued as possibly sent', () => {
  const [sold, asked] = [billOf(), billOf()];
  shop.deps.kv.set(sentStraightKey(String(asked.uuid)), '');
  save(sold);
  save(asked);
  expect([sold, asked].flatMap(rowsOf).map(isMaybeSent)).toEqual([false, true]);
});

test.each([
  [{ [CASH]: 100 }, 11, InvoiceState.PendingUpload],
  [{ [CREDIT]: 60, [CASH]: 40 }, 12, InvoiceState.AwaitingPayment],
  [{ [CREDIT]: 100, [CASH]: 0 }, 10, InvoiceState.AwaitingPayment],
])('a bill paid with %o has the payment status %i', (paid, paymentStatus, invoiceState) => {
  const bill = billOf({ customerUUID: shop.addCustomer(), listOrderPayments: paidWith(paid) });
  expect(save(bill)).toMatchObject({ data: { salesOrder: { paymentStatus } } });
  expect(storedRow(bill)).toMatchObject({ invoiceState });
});

test('numbers and states that only the server gives are not taken from the page', () => {
  const bill = billOf({
    uuid: ` ${randomUUID()} `,
    invoiceNo: 'INV-1',
    salesOrderId: 7,
    paymentStatus: 10,
    userId: 99,
    channelType: 101,
  });
  expect(save(bill)).toMatchObject({ data: { salesOrder: { invoiceNo: null, paymentStatus: 11, channelType: 102 } } });
  expect(stored(bill)).toMatchObject({ invoiceNo: null, salesOrderId: null, paymentStatus: 11, userId: 5, channelType: 102 });
  expect(storedRow(bill)).toMatchObject({ serverId: null, localOnly: 1 });
});

test('the upload of a bill waits for its customer and its shift, when it has them', () => {
  const shiftUUID = randomUUID();
  const alone = billOf();
  save(alone);
  expect(stored(alone).shiftUUID).toBeNull();
  expect(rowsOf(alone)).toMatchObject([{ dependsOnUuids: '' }]);

  shop.deps.repo.putLocal(Entity.Shift, shiftUUID, { uuid: shiftUUID, openedDate: '2026-01-05 08:00:00' }, { businessId: 1 });
  const customerUUID = shop.addCustomer();
  const bill = billOf({ customerUUID, shiftUUID: ' ' });
  save(bill);
  expect(storedRow(bill)).toMatchObject({ shiftUuid: shiftUUID });
  expect(rowsOf(bill)).toMatchObject([{ dependsOnUuids: [customerUUID, shiftUUID].sort().join() }]);
});

test('a credit bill needs a known customer within his limit, and an online order is billed only once', () => {
  const onCredit = { listOrderPayments: paidWith({ [CREDIT]: 100 }) };
  const words = (bill: JsonRecord) => {
    const answer = save(billOf(bill));
    expect(answer).toMatchObject({ data: { code: -1 } });
    return answer;
  };
  const needsCustomer = { data: { message: expect.stringContaining('requires a customer') } };
  expect(words(onCredit)).toMatchObject(needsCustomer);
  expect(words({ ...onCredit, customerUUID: randomUUID() })).toMatchObject(needsCustomer);
  const customerUUID = shop.addCustomer({ enableCreditLimit: true, creditLimit: 99.99 });
  expect(words({ ...onCredit, customerUUID })).toMatchObject({ data: { message: expect.stringContaining('limit') } });

  const first = billOf({ onlineOrderId: 42 });
  save(first);
  expect(words({ onlineOrderId: '42' })).toMatchObject({ data: { reason: 'onlineOrderBilled' } });
  expect(save(first)).toMatchObject({ data: { code: '0' } });
});
