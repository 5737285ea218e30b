import { expect, test } from 'vitest';
import type { PaymentLine } from '../../../../rules/shop/billing/payment/tender.ts';
import { putRestOnMethod } from './restOnMethod.ts';

const CASH = { id: 2, label: 'Cash' };
const linesOf = (...parts: readonly (readonly [methodId: number | null, amount: number])[]): PaymentLine[] =>
  parts.map(([methodId, amount], id) => ({ id, methodId, method: '', label: '', amount, note: '' }));
const cards = (count: number, amount: number) => linesOf(...Array.from({ length: count }, () => [7, amount] as const));

test.each([
  [
    'lands on the first cash line',
    linesOf([2, 30], [null, 20]),
    [
      [2, 80],
      [2, 20],
    ],
    0,
  ],
  ['types a part that settles the bill already', linesOf([null, 100]), [[2, 100]], 0],
  [
    'makes a line of its own',
    linesOf([7, 60]),
    [
      [7, 60],
      [2, 40],
    ],
    1,
  ],
  ['is nothing on a paid bill', linesOf([7, 100]), null, null],
  ['finds no room behind eight lines', cards(8, 11.25), null, null],
  ['is the eighth line at the most', cards(7, 10), [...Array.from({ length: 7 }, () => [7, 10]), [2, 30]], 7],
])('the rest in cash %s', (_, lines, expected, index) => {
  const placed = putRestOnMethod(lines, 100, CASH, 50, 2);
  expect(placed?.lines.map(({ methodId, amount }) => [methodId, amount]) ?? null).toEqual(expected);
  expect(placed?.index ?? null).toBe(index);
});

test('the rest in cash gets a ninth line beside earlier payments in cash, which stay as they are', () => {
  const paid = [...cards(7, 10), ...linesOf([2, 10])];
  const placed = putRestOnMethod(paid, 100, CASH, 50, 2, () => false);
  expect(placed?.lines).toEqual([...paid, expect.objectContaining({ methodId: 2, amount: 20 })]);
});
