import { expect, test } from 'vitest';
import {
  autoAllocate,
  buildSettlements,
  excessAmount,
  excessMode,
  type PendingBill,
  readPendingBill,
  settleNextPending,
  unallocatedAmount,
} from './settlements.ts';

const billsOf = (...bills: readonly (readonly [number: string, date: string | null, owed: number])[]) =>
  bills.map(([receiptNumber, orderedDate, pendingAmount]) =>
    readPendingBill({ uuid: receiptNumber, receiptNumber, orderedDate, pendingAmount }),
  );
const told = (bills: readonly PendingBill[]) =>
  bills.map(({ receiptNumber, amount, checked }) => `${receiptNumber} ${checked ? amount : '-'}`);
const tick = (bills: readonly PendingBill[], number: string, amount: number) =>
  bills.map((bill) => (bill.receiptNumber === number ? { ...bill, amount, checked: true } : bill));

test.each([
  [
    'an undated bill comes last',
    250,
    [
      ['A', '2026-03-01 08:00:00', 100],
      ['B', null, 100],
      ['C', '2026-03-02', 100],
    ],
    ['A 100', 'C 100', 'B 50'],
  ],
  [
    'numbers in their order',
    1,
    [
      ['R-10', '2026-03-01', 5],
      ['R-9', '2026-03-01', 5],
    ],
    ['R-9 1', 'R-10 -'],
  ],
  [
    'nothing typed',
    '',
    [
      ['B', '2026-03-02', 5],
      ['A', '2026-03-01', 5],
    ],
    ['A -', 'B -'],
  ],
  [
    'a bill that owes nothing',
    9,
    [
      ['A', '2026-03-01', -5],
      ['B', '2026-03-02', 0],
      ['C', '2026-03-03', 5],
    ],
    ['A -', 'B -', 'C 5'],
  ],
  [
    'amounts that binary fractions can’t hold',
    0.3,
    [
      ['A', '2026-03-01', 0.1],
      ['B', '2026-03-02', 0.2],
    ],
    ['A 0.1', 'B 0.2'],
  ],
] as const)('money goes to the oldest bill first: %s', (_, amount, bills, expected) => {
  expect(told(autoAllocate(billsOf(...bills), amount, 2))).toEqual(expected);
});

test('bills are settled to the smallest unit of the currency, with three decimals or with none', () => {
  const bills = billsOf(['A', '2026-03-01', 1.005], ['B', '2026-03-02', 2]);
  expect(told(autoAllocate(bills, 1.006, 3))).toEqual(['A 1.005', 'B 0.001']);
  expect(told(autoAllocate(bills, 2, 0))).toEqual(['A 1', 'B 1']);
});

test('the rest of a payment first fills up the ticked bill, and then goes to the next one', () => {
  const bills = tick(billsOf(['A', '2026-03-01', 100], ['B', '2026-03-02', 100]), 'A', 40);
  expect(unallocatedAmount(bills, '140', 2)).toBe(100);
  const settled = settleNextPending(bills, '140', 2);
  expect(told(settled)).toEqual(['A 100', 'B 40']);
  expect(buildSettlements(settled, 2)).toEqual([
    { orderUUId: 'A', amount: 100 },
    { orderUUId: 'B', amount: 40 },
  ]);
});

test('the screen asks what to do with money that no ticked bill takes', () => {
  const bills = billsOf(['A', '2026-03-01', 100], ['B', '2026-03-02', 100]);
  const ticked = autoAllocate(bills, 200, 2);
  expect(excessMode('ready', bills, 50, 200, 2)).toBe('settleNext');
  expect(excessMode('ready', ticked, 200, 200, 2)).toBeNull();
  expect(excessMode('ready', ticked, 200.01, 200, 2)).toBe('advance');
  expect(excessMode('ready', ticked, 250, 300, 2)).toBeNull(); // the customer owes more than his bills
  expect(excessMode('failed', [], 10, 300, 2)).toBe('advance');
  expect(excessMode('failed', [], '', 300, 2)).toBeNull();
  expect([excessAmount('failed', 10, 300, 2), excessAmount('ready', 310.5, 300, 2)]).toEqual([10, 10.5]);
});
