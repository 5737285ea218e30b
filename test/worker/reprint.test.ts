// A customer who has lost his receipt gets the same one again, printed from this computer's own records.

import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { Entity } from '../../src/contracts/entities.ts';
import { snapshotKey } from '../../src/core/db/pullSnapshots.ts';
import { readBill } from '../../src/rules/shop/receipts/billRecord.ts';
import type { ReceiptOrder } from '../../src/rules/shop/receipts/receiptOrder.ts';
import { receiptOrderFromStoredOrder } from '../../src/rules/shop/receipts/storedReceipt.ts';
import { isRecord, type JsonRecord } from '../../src/rules/values.ts';
import { cartBody } from '../support/cart.ts';
import { openPaperShop, TEMPLATES } from '../support/papers/papers.ts';
import { CUSTOMER, productUuidOf, sellEverything, sellPlain } from '../support/papers/sales.ts';
import { openUploadingTill } from '../support/uploadingTill.ts';

const WAYS_TO_PAY = [
  [1, 'Credit'],
  [2, 'Cash'],
  [5, 'UPI'],
] as const;
const ON_PAPER = {
  showItemCode: true,
  showCustomerName: true,
  showOrderComment: true,
  showBalanceAmount: true,
  showOrderBarCode: 1,
};

test.each([
  ['with everything on it', sellEverything],
  ['paid in cash', sellPlain],
])('a receipt %s is reprinted unchanged, and after its upload only the invoice number is new', async (_, sell) => {
  const till = await openUploadingTill();
  const { businessId } = till.session!;
  const keep = (entity: Entity, uuid: string, serverId: number, json: JsonRecord) =>
    till.shop.repositories.entities.upsertFromServer(entity, { uuid, serverId, businessId, json });
  for (const [paymentTypeId, name] of WAYS_TO_PAY) keep(Entity.PaymentType, name, paymentTypeId, { paymentTypeId, name });
  till.shop.deps.kv.set(snapshotKey(businessId, 'diningOption'), JSON.stringify([{ diningOptionid: 1, name: 'Dine in' }]));
  const paper = await openPaperShop();
  const { order, bill } = sell(paper, {});
  for (const [at, { sku: skuCode, barcode: barCode }] of order.items.entries()) {
    keep(Entity.Product, productUuidOf(at), 900 + at, { skuCode, barCode });
  }
  const { ask } = till.counter;
  await ask('POST', '/v3/Customer/Create', { uuid: CUSTOMER, displayName: paper.texts.customer });
  await ask('POST', '/v3/Sales/Order/Create', bill);

  const drawn = (printed: ReceiptOrder) =>
    TEMPLATES.map((template) => paper.draw({ order: printed, template, settings: ON_PAPER }).split(/(?=<div|<tr)/));
  const again = async () => {
    const { salesOrder } = await ask('GET', `/v3/Sales/Order/Get/${bill.uuid}`);
    return receiptOrderFromStoredOrder(readBill(isRecord(salesOrder) ? salesOrder : {}), 2);
  };
  expect(drawn(await again())).toEqual(drawn(order));

  await till.uploadAll();
  const { id } = (await till.onCloud('order', bill.uuid))!;
  const { raw } = await till.transport.send({ method: 'GET', path: `/v3/Sales/Order/Get/${id}`, purpose: 'online' });
  till.counter.cloud = () => (isRecord(raw) ? raw : null);
  const { invoiceNo } = (await again()).bill;
  expect(drawn(await again())).toEqual(drawn({ ...order, bill: { ...order.bill, invoiceNo } }));
  await till.close();
});

test('the receipt of a refund made without the internet is marked as a refund', async () => {
  const till = await openUploadingTill();
  const { userId, businessId } = till.session!;
  till.shop.deps.kv.set(snapshotKey(businessId, 'employee'), JSON.stringify([{ employeeId: userId, displayName: 'Meena' }]));
  const { ask } = till.counter;
  const sale = cartBody({ lines: [{ sellingPrice: 40, quantity: 2 }] });
  await ask('POST', '/v3/Sales/Order/Create', sale);
  const items = sale.listOrderItems.map((line) => ({ orderItemUUID: line.uuid, refundQuantity: 2 }));
  const uuid = randomUUID();
  await ask('POST', '/v3/Sales/Order/Refund', { uuid, originalOrderUUID: sale.uuid, reason: 'Sour', items });

  const paper = await openPaperShop();
  const saysRefund = async (id: string) => {
    const { salesOrder } = await ask('GET', `/v3/Sales/Order/Get/${id}`);
    expect(salesOrder).toMatchObject({ createdBy: 'Meena' });
    const order = receiptOrderFromStoredOrder(readBill(isRecord(salesOrder) ? salesOrder : {}), 2);
    return TEMPLATES.map((template) => paper.draw({ order, template }).includes('class="mark">Refund<'));
  };
  expect(await saysRefund(uuid)).toEqual(TEMPLATES.map(() => true));
  expect(await saysRefund(sale.uuid)).toEqual(TEMPLATES.map(() => false));
  await till.close();
});
