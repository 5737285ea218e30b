import { expect, test } from 'vitest';
import {
  otherPaymentLabel,
  paymentSummaryText,
  paymentTypeClassOf,
  readPaymentTypeRow,
  summarizePaymentTypes,
} from './paymentTypes.ts';

test.each([
  ['Credit Card', 4, 'other'],
  ['Cash / Credit', 5, 'cash'],
  ['Khata', null, 'credit'],
  ['PhonePe UPI', 6, 'upi'],
  ['Paytm QR', '', 'upi'],
  ['Cash', '1', 'credit'],
  [null, undefined, 'other'],
])('the payment type %s with the id %s counts as %s', (paymentType, paymentTypeId, expected) =>
  expect(paymentTypeClassOf(readPaymentTypeRow({ paymentType, paymentTypeId }))).toBe(expected),
);

const row = (paymentType: string, netSale: unknown) => readPaymentTypeRow({ paymentType, netSale });

test('a day’s payments are added up by kind, and their total is that of all bills', () => {
  const day = [row('Cash', 0.105), row('GPay', 0.105), row('Khata', '20'), row('Card', -5), row('Wallet', null)];
  expect(summarizePaymentTypes(day, 2)).toEqual({ cash: 0.11, upi: 0.11, credit: 20, other: -5, total: 15.21 });
  expect(summarizePaymentTypes(day, 3)).toMatchObject({ cash: 0.105, total: 15.21 });
});

test.each([
  ['one name, however it is written', [row('Card', 200), row('card ', 50), row('Wallet', 0.0001)], 'Card'],
  ['three names', [row('Card', 1), row('Wallet', 1), row('Voucher', 1), row('Cash', 1)], 'Card / Wallet / Voucher'],
  ['too many names', ['a', 'b', 'c', 'd'].map((name) => row(name, 1)), 'Other'],
  ['none', [row('Cash', 5)], 'Other'],
])('all other payment types are named by %s', (_, rows, label) => expect(otherPaymentLabel(rows, 'Other')).toBe(label));

test.each([
  [{ credit: 20, other: 5 }, 'On credit', 'Day total – 5 Mar\nCash: 1\nQR: 2\nOn credit: 20\nCard: 5\nTotal: 28'],
  [{ credit: 0.0004, other: 0.004 }, 'On credit', 'Day total – 5 Mar\nCash: 1\nQR: 2\nTotal: 28'],
  [{ credit: 20, other: 0 }, undefined, 'Day total – 5 Mar\nCash: 1\nQR: 2\nTotal: 28'],
])('a payment summary leaves out amounts of zero: %j', (amounts, credit, message) => {
  const labels = { cash: 'Cash', upi: 'QR', other: 'Card', total: 'Total', ...(credit && { credit }) };
  const summary = { cash: 1, upi: 2, total: 28, ...amounts };
  expect(paymentSummaryText({ title: 'Day total', date: '5 Mar', labels, summary, money: String })).toBe(message);
});
