import { expect, test } from 'vitest';
import { readCustomer } from '../customers/customerRecord.ts';
import { formatAverageOrder, netPaidSales, netSales, orderListSummary, readBillListInfo } from './orderStats.ts';

test('a refund lowers the sales whatever its sign, and a draft does not count', () => {
  const sale = { status: 1, netPrice: 100.1 };
  const back = { status: 2, netPrice: '-30.05', paidAmount: 30.05 };
  expect(netSales([sale, back, { status: 0, netPrice: 9 }, { status: 3, netPrice: 9 }], 2)).toBe(70.05);
  expect(
    netSales(
      [
        { status: 1, netPrice: 12.6 },
        { status: 2, netPrice: 2.125 },
      ],
      3,
    ),
  ).toBe(10.475);
  expect(netPaidSales([sale, { status: 1, paidAmount: 50 }, back], 2)).toBe(19.95);
  expect(netSales([], 2)).toBe(0);
});

const PAGE = [
  { status: 1, paymentStatus: 10, netPrice: 5 },
  { status: 1, paymentStatus: 12, netPrice: 5 },
  { status: 1, paymentStatus: 11, netPrice: 5 },
  { status: 2, paymentStatus: 10, netPrice: 2 },
];

test.each([
  ['the whole list', { totalRecords: 120, netSales: '0', pendingCount: 3, refundCount: 0 }, [120, 0, 3, 0]],
  ['an older server', { totalRecords: 120, netSales: '', totalAmount: 40.5 }, [120, 40.5, 2, 1]],
  ['nothing', {}, [4, 13, 2, 1]],
])(
  'the totals above a list come from the server as far as it sends them: %s',
  (_, info, [total, totalSales, pending, refunds]) => {
    expect(orderListSummary(readBillListInfo(info), PAGE, 2)).toEqual({ total, totalSales, pending, refunds });
  },
);

test('a customer without an average bill shows a dash, and has no returns', () => {
  const customer = readCustomer({ totalOrders: '3', totalSpent: 90, averageOrder: '', returnsCount: null });
  expect(customer).toMatchObject({ totalOrders: 3, totalSpent: 90, averageOrder: null, returnsAmount: 0, returnsCount: 0 });
  expect(formatAverageOrder(customer, String)).toBe('—');
  expect(formatAverageOrder({ averageOrder: 0 }, (amount) => `₹${amount}`)).toBe('₹0');
});
