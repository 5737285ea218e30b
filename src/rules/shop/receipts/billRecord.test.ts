import { expect, test } from 'vitest';
import type { JsonRecord } from '../../values.ts';
import { type Bill, readBill } from './billRecord.ts';
import { receiptOrderFromStoredOrder } from './storedReceipt.ts';

test.each<[string, JsonRecord, Partial<Bill>]>([
  ['ids as texts', { salesOrderId: '70', customerId: '8' }, { salesOrderId: 70, customerId: 8 }],
  ['nobody who made it', { createdBy: '-', createdByUserId: '3' }, { createdBy: null, createdByUserId: 3 }],
  ['its online order only in the note', { note: 'Online #77 · Asha' }, { orderSource: 2, onlineOrderNo: '77' }],
  ['no word on where it came from', {}, { orderSource: null, onlineOrderNo: null }],
  ['no mark of a refund but the sale that it takes back', { status: 3, refundedSaleOrderId: 7 }, { isRefund: true, status: 3 }],
])('a bill with %s can be read', (_, record, expected) => expect(readBill(record)).toMatchObject(expected));

test('a bill of an older server can be read, printed and refunded like one of today', () => {
  const bill = readBill({
    status: 'Success',
    referenceNumber: 1001,
    salesOrderItems: [{ productName: 'Tea', quantity: 2, price: 10, netPrice: 20, salesOrderItemModifiers: [{ name: 'Milk' }] }],
    listOrderPayments: [{ paymentTypeName: 'Cash', paymentAmountTendered: 20 }],
  });
  expect(bill).toMatchObject({
    status: 1,
    receiptNumber: '1001',
    items: [{ itemName: 'Tea', quantity: 2, modifiers: [{ name: 'Milk' }] }],
    payments: [{ name: 'Cash', paymentTotal: 20 }],
  });
  const { items, payments } = receiptOrderFromStoredOrder(bill, 2);
  expect(items).toMatchObject([{ name: 'Tea', amount: 20, modifiers: [{ name: 'Milk' }] }]);
  expect(payments).toMatchObject([{ label: 'Cash', amount: 20 }]);
  expect(bill.record.status).toBe(1);
});
