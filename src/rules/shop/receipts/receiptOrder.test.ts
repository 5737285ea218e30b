import { expect, test } from 'vitest';
import { paymentLinesOf } from '../billing/billTotals.ts';
import { type ReceiptOrder, readReceipt } from './receiptOrder.ts';
import { receiptOrderFromStoredOrder } from './storedReceipt.ts';

const [CREDIT, CASH] = [1, 2];
const totals = { grandTotal: 1000 };

test.each<[what: string, order: ReceiptOrder, paid: number, balance: number]>([
  ['all on credit', { totals, paymentStatus: 10, paymentLines: [{ paymentTypeId: CREDIT, amount: 1000 }] }, 0, 1000],
  [
    'partly paid',
    {
      totals,
      paymentStatus: 12,
      paymentLines: [
        { paymentTypeId: CASH, amount: 300.1 },
        { methodId: CREDIT, amount: 699.9 },
      ],
    },
    300.1,
    699.9,
  ],
  [
    'on credit, and settled since',
    { totals, paymentStatus: 11, paymentLines: [{ paymentTypeId: CREDIT, amount: 1000 }] },
    1000,
    0,
  ],
  ['with change', { totals, changeDue: 200, paymentLines: [{ amount: 1200 }] }, 1200, 0],
  [
    'in amounts that no binary number holds',
    { totals: { grandTotal: 0.3 }, paymentLines: [{ amount: 0.1 }, { amount: 0.2 }] },
    0.3,
    0,
  ],
])('a bill %s', (_what, order, paid, balance) => {
  const receipt = readReceipt(order);
  expect([receipt.paid, receipt.balance]).toEqual([expect.closeTo(paid), balance]);
});

test.each([
  [{ name: 'Meera', phone: '1' }],
  [{ displayName: 'Meera', mobileNumber: 1 }],
  [{ name: ' ', customerName: 'Meera', phone: '', mobileNumber: '1' }],
])('the customer is read from %j', (customer) => {
  expect(readReceipt({ customer }).customer).toEqual({ name: 'Meera', phone: '1', address: '' });
});

const line = { itemName: 'Rice', quantity: 2, price: 50, grossPrice: 100, netPrice: 90, totalDiscount: 10 };

test.each([
  ['carries its share of the bill discount', { billDiscountShare: 0 }, 100, 10],
  ['of an older bill does not', {}, 90, 0],
])('a stored line that %s prints at %d, less %d', (_what, share, amount, discount) => {
  const bill = { listOrderItems: [{ ...line, ...share }], listOrderPayments: [{ paymentChange: 0.5 }, {}] };
  const { items, change, payments } = readReceipt(receiptOrderFromStoredOrder(bill));
  expect(items).toMatchObject([{ name: 'Rice', amount, discount }]);
  expect([change, payments.length]).toEqual([0.5, 2]);
});

test('a way to pay that was used twice stands once on the paper, the first time as later', () => {
  const parts = [CASH, CREDIT, CASH].map((paymentTypeId) => ({ paymentTypeId, method: `Way ${paymentTypeId}`, amount: 52.5 }));
  const payments = parts.map(({ paymentTypeId, amount }) => ({ paymentTypeId, paymentAmountTendered: amount }));
  const saved = paymentLinesOf(payments).map((payment) => ({ ...payment, name: `Way ${payment.paymentTypeId}` }));
  const expected = [
    { typeId: CASH, label: 'Way 2', amount: 105 },
    { typeId: CREDIT, label: 'Way 1', amount: 52.5 },
  ];
  expect(readReceipt({ totals, paymentLines: parts }).payments).toEqual(expected);
  expect(readReceipt(receiptOrderFromStoredOrder({ listOrderPayments: saved })).payments).toEqual(expected);
});
