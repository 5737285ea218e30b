import { expect, test } from 'vitest';
import { readSettledBill } from './ledgerRecord.ts';
import { settlementBreakdownLines, shortBillNumber } from './settlementBreakdown.ts';

const paid = (...amounts: readonly number[]) => amounts.map((amount, at) => readSettledBill({ receiptNumber: `#${at}`, amount }));

test.each([
  ['one bill', 100, paid(100), { inline: 100, shown: [], more: 0 }],
  ['one bill and an advance', 150, paid(100), { inline: null, shown: [100, 50], more: 0 }],
  ['two bills', 90, paid(60, 30), { inline: null, shown: [60, 30], more: 0 }],
  ['three bills and an advance', 7, paid(1, 2, 3), { inline: null, shown: [1, 2, 1], more: 1 }],
  ['five bills', 5, paid(1, 1, 1, 1, 1), { inline: null, shown: [1, 1, 1], more: 2 }],
  ['a bill that got nothing', 100, paid(0, 100), { inline: 100, shown: [], more: 0 }],
])('a payment of %s shows which bills it settled', (_, amount, settlements, { inline, shown, more }) => {
  const breakdown = settlementBreakdownLines(amount, settlements, 2);
  expect(breakdown?.inlineBill?.amount ?? null).toBe(inline);
  expect(breakdown?.shown.map((line) => line.amount)).toEqual(shown);
  expect(breakdown?.moreBills).toBe(more);
});

test('a payment that settled nothing has no lines', () => {
  expect(settlementBreakdownLines(100, [], 2)).toBeNull();
  expect(settlementBreakdownLines(100, paid(0), 2)).toBeNull();
});

test('a long bill number is shortened to its last four digits', () => {
  expect(['#20260305012', ' #123456 ', '1234567', null].map(shortBillNumber)).toEqual(['…5012', '123456', '…4567', '']);
});
