import { expect, test } from 'vitest';
import type { ShiftSummary } from '../../../contracts/records.ts';
import { readListedShift } from './shiftRecord.ts';
import { cashDifference, cashInSplit, shiftNetSales, shiftSalesRows, shiftTakings, storedDifference } from './shiftTakings.ts';

const figuresOf = (record: ShiftSummary) => readListedShift(record).figures;
const type = (paymentTypeId: number, paymentTypeName: string, totalSaleAmount: number, totalRefundAmount = 0) => ({
  paymentTypeId,
  paymentTypeName,
  totalSaleAmount,
  totalRefundAmount,
});
const day = {
  paymentTypeSummary: [type(3, ' Card ', 50), type(100, 'Points', 10), type(2, 'Cash', 100, -5), type(1, 'Credit', 30, 7)],
  duePaymentSummary: [
    { paymentTypeName: 'UPI', isCash: false, amount: 0.004 },
    { paymentTypeName: 'Cash', isCash: true, amount: 12.5 },
    { paymentTypeName: 'Cash at the door', isCash: true, amount: 7.5 },
  ],
};

test('the takings of a day list cash first, and count neither credit nor points as money', () => {
  const cash = { name: 'Cash', amount: 100 };
  expect(shiftTakings(figuresOf({ ...day, totalNetSale: 191 }), 2)).toEqual({
    salesTotal: 191,
    paidNow: [cash, { name: 'Card', amount: 50 }],
    paidNowTotal: 150,
    credit: 30,
    loyalty: 10,
    refundsPaidBack: [{ name: 'Cash', amount: 5 }],
    refundsPaidBackTotal: 5,
    duePayments: [{ name: '', amount: 20, isCash: true }],
    dueTotal: 20,
    collected: 165,
  });
  expect(shiftTakings(figuresOf(day), 2).salesTotal).toBe(190);
  expect(shiftTakings(figuresOf({}), 2)).toMatchObject({ salesTotal: 0, paidNow: [], collected: 0 });
});

test.each([
  [0.004, []],
  [0.005, [0.01]],
  [1.005, [1.01]],
])('a sale of %d counts as %j', (amount, shown) => {
  const { paidNow } = shiftTakings(figuresOf({ paymentTypeSummary: [type(2, 'Cash', amount)] }), 2);
  expect(paidNow.map((sale) => sale.amount)).toEqual(shown);
});

test.each([
  [
    { totalGrossSale: 100, totalDiscount: -10, totalTax: 5, totalNetSale: 97, totalRefund: -4 },
    'gross 100 discount 10 tax 5 charges 2 refunds 4 net 93',
  ],
  [{ totalGrossSale: 100, totalDiscount: 10, totalTax: 5, totalNetSale: 95 }, 'gross 100 discount 10 tax 5 refunds 0 net 95'],
  [{ totalGrossSale: 0.3, totalNetSale: 0.1 }, 'gross 0.3 charges -0.2 refunds 0 net 0.1'],
  [{}, 'gross 0 refunds 0 net 0'],
])('the rows of a shift lead from gross to net sales: %j', (summary, rows) => {
  const figures = figuresOf(summary);
  expect(
    shiftSalesRows(figures, 2)
      .map(({ kind, amount }) => `${kind} ${amount}`)
      .join(' '),
  ).toBe(rows);
  expect(rows).toMatch(new RegExp(`net ${shiftNetSales(figures, 2)}$`));
});

test.each([
  [15, 20, [0, 15]],
  [15, 5, [10, 5]],
  [15, -5, [15, 0]],
  [0.3, 0.1, [0.2, 0.1]],
])('a cash-in total of %d is separated from its collected dues of %d', (totalCashIn, amount, [cashIn, dueCash]) => {
  const duePaymentSummary = [
    { isCash: true, amount },
    { isCash: false, amount: 99 },
  ];
  expect(cashInSplit(figuresOf({ totalCashIn, duePaymentSummary }), 2)).toEqual({ cashIn, dueCash });
});

test.each([
  [99.996, 100, 2, 'exact 0'],
  [99.994, 100, 2, 'short 0.01'],
  [0, 1250.5, 2, 'short 1250.5'],
  [0.1 + 0.2, 0.3, 3, 'exact 0'],
  [100.005, 100, 3, 'over 0.005'],
])('a drawer counted at %d instead of %d, with %d decimals, is %s', (counted, expected, decimals, said) => {
  const { kind, amount } = cashDifference(counted, expected, decimals);
  expect(`${kind} ${amount}`).toBe(said);
});

test('a stored difference below 0 means that cash is short', () => {
  expect(storedDifference(-2.5, 2)).toEqual({ kind: 'short', amount: 2.5 });
});
