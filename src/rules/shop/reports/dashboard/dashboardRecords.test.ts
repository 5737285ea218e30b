import { expect, test } from 'vitest';
import { readPayments, readRecentBills, readSalesSeries, readStockAlerts, readTopItems } from './cardRecords.ts';
import { readDashboardSummary } from './summaryRecord.ts';

test('a dashboard card is read from a series or from rows, and is empty when the answer makes no sense', () => {
  const series = { seriesLabel: ['Tea', 'Milk'], seriesValue: [30], seriesQty: [3, 4] };
  expect(readTopItems(series)).toEqual([
    { name: 'Tea', amount: 30, quantity: 3 },
    { name: 'Milk', amount: 0, quantity: 4 },
  ]);
  expect(readTopItems([{ categoryName: 'Dairy', amount: 5, qty: 2 }])).toEqual([{ name: 'Dairy', amount: 5, quantity: 2 }]);
  expect(readPayments({ labels: ['Cash'], values: [7], period: { label: 'Dec 2026' } })).toEqual({
    shares: [{ paymentTypeName: 'Cash', amount: 7 }],
    period: 'Dec 2026',
  });
  expect(readPayments([{ name: 'Card', amount: 7 }]).shares).toEqual([{ paymentTypeName: 'Card', amount: 7 }]);
  expect(readSalesSeries({ months: [{ label: 'Jul', sales: 9 }], totalSales: 9 })).toMatchObject({
    months: [{ month: 'Jul', sales: 9 }],
    totalSales: 9,
  });
  const orders = [{ receiptNumber: 7, netPrice: 0, totalAmount: 12, status: 'Success', paymentStatus: 12 }];
  expect(readRecentBills({ orders })).toMatchObject([{ receiptNumber: '7', totalAmount: 12, customerName: null }]);
  const nonsense = 'x';
  expect([readTopItems(nonsense), readPayments(nonsense).shares, readRecentBills(nonsense), readSalesSeries(nonsense)]).toEqual([
    [],
    [],
    [],
    null,
  ]);
});

test.each([
  [{ items: [{ quantity: 0 }, { quantity: 2 }, { currentStock: -1 }] }, 2],
  [{ items: [{ quantity: 0 }], outOfStockTotal: 0 }, 0],
  [{ data: { outOfStockTotal: 9 }, items: [] }, 9],
])('counts what is out of stock in %j', (body, count) => {
  expect(readStockAlerts(body).outOfStock).toBe(count);
});

test('newer figures that a server doesn’t send stay unknown instead of 0', () => {
  const { today, currentMonth, yesterdaySameTime } = readDashboardSummary({
    today: { grossSales: 'none', charges: 0, loyaltyRedeemed: null },
    yesterdaySameTime: { profit: 5, upTo: '2026-12-29 12:30:00' },
  });
  expect(today).toMatchObject({ grossSales: 0, charges: 0, tax: null, salesExGst: null, loyaltyRedeemed: null });
  expect([currentMonth.refund, currentMonth.profit]).toEqual([null, 0]);
  expect(yesterdaySameTime).toMatchObject({ profit: 5, upTo: Date.UTC(2026, 11, 29, 12, 30) });
});
