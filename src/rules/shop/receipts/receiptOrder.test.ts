import { expect, test } from 'vitest';
import type { JsonRecord } from '../../values.ts';
import { paymentLinesOf } from '../billing/billTotals.ts';
import { readBill } from './billRecord.ts';
import { type ReceiptPayment, receiptPaymentsOf } from './receiptOrder.ts';
import { receiptOrderFromStoredOrder } from './storedReceipt.ts';

const [CREDIT, CASH, POINTS] = [1, 2, 100];
const [PENDING, PAID, PARTLY_PAID] = [10, 11, 12];
const part = (typeId: number, amount: number): ReceiptPayment => ({ typeId, label: `Way ${typeId}`, amount });

test.each([
  ['all on credit', PENDING, 1000, [part(CREDIT, 1000)], 0, 0, 1000],
  ['partly paid', PARTLY_PAID, 1000, [part(CASH, 300.1), part(CREDIT, 699.9)], 0, 300.1, 699.9],
  ['on credit, and settled since', PAID, 1000, [part(CREDIT, 1000)], 0, 1000, 0],
  ['with change', PAID, 1000, [part(CASH, 1200)], 200, 1200, 0],
  ['in amounts that no binary number holds', PAID, 0.3, [part(CASH, 0.1), part(5, 0.2)], 0, 0.3, 0],
])(
  'the receipt of a bill %s shows what was paid and what is owed',
  (_what, paymentStatus, grandTotal, lines, change, paid, balance) => {
    const receipt = receiptPaymentsOf(lines, { bill: { status: 1, paymentStatus }, grandTotal, change });
    expect([receipt.paid, receipt.balance]).toEqual([expect.closeTo(paid), balance]);
  },
);

const storedReceipt = (bill: JsonRecord) => receiptOrderFromStoredOrder(readBill(bill), 2);
const line = { itemName: 'Rice', quantity: 2, price: 50, grossPrice: 100, netPrice: 90, totalDiscount: 10 };

test.each([
  ['carries its share of the bill discount', { billDiscountShare: 0 }, 100, 10],
  ['of an older bill does not', {}, 90, 0],
])('a stored line (%s) prints at %d, less %d', (_what, share, amount, discount) => {
  const bill = { listOrderItems: [{ ...line, ...share }], listOrderPayments: [{ paymentChange: 0.5 }, {}] };
  const { items, change, payments } = storedReceipt(bill);
  expect(items).toMatchObject([{ name: 'Rice', amount, discount }]);
  expect([change, payments.length]).toEqual([0.5, 2]);
});

test('a payment type that was used twice is printed once, on the first receipt and on a later one', () => {
  const parts = [CASH, CREDIT, CASH].map((typeId) => part(typeId, 52.5));
  const payments = parts.map(({ typeId, amount }) => ({ paymentTypeId: typeId, paymentAmountTendered: amount }));
  const saved = paymentLinesOf(payments, 2).map((payment) => ({ ...payment, name: `Way ${payment.paymentTypeId}` }));
  const expected = [part(CASH, 105), part(CREDIT, 52.5)];
  const bill = { status: 1, paymentStatus: PAID };
  expect(receiptPaymentsOf(parts, { bill, grandTotal: 157.5, change: 0 }).payments).toEqual(expected);
  expect(storedReceipt({ listOrderPayments: saved }).payments).toEqual(expected);
});

test('a receipt that is printed again shows points that only a payment tells of', () => {
  const payments = [CASH, POINTS].map((paymentTypeId) => ({ paymentTypeId, paymentTotal: 45 }));
  expect(storedReceipt({ listOrderPayments: payments }).points).toEqual({ used: 45, earned: 0, balance: null });
});
