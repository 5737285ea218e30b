import { expect, test } from 'vitest';
import type { PendingBill } from '../../../../rules/shop/customers/settlements.ts';
import { withinPayment } from './withinPayment.ts';

const bill = (orderUUId: string, amount: number): PendingBill => ({
  ...{ orderUUId, salesOrderId: 1, receiptNumber: orderUUId, orderedDate: '', pendingAmount: 999 },
  ...{ amount, checked: amount > 0 },
});

test.each([
  ['what fits stays', 500, null, [100, 200, 0]],
  ['the oldest keeps its money when less was given', 150, null, [100, 50, 0]],
  ['the one that was touched goes first', 150, 'b', [0, 150, 0]],
  ['and gets no more than there is', 40, 'b', [0, 40, 0]],
  ['before the amount is typed nothing is taken away', '', 'b', [100, 200, 0]],
])('a payment is divided among the ticked bills: %s', (_, amount, meant, parts) => {
  const bills = withinPayment([bill('a', 100), bill('b', 200), bill('c', 0)], amount, 2, meant);
  expect(bills.map((one) => one.amount)).toEqual(parts);
  expect(bills.map(({ checked }) => checked)).toEqual(parts.map((part) => part > 0));
});
