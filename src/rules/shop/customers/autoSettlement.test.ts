import { expect, test } from 'vitest';
import { oldestFirst } from './autoSettlement.ts';

const bill = (orderUUId: string, pendingAmount: unknown, orderedDate: unknown = `2026-01-0${orderUUId.length}`, more = {}) => ({
  orderUUId,
  pendingAmount,
  orderedDate,
  ...more,
});
const many = Array.from({ length: 60 }, (_, n) => bill(`b${n}`, 1, '2026-01-01'));

test.each<[string, unknown, unknown, number, [string, number][]]>([
  [
    'oldest first, the last in part',
    [bill('aaa', 40), bill('a', 30), bill('aa', 50)],
    100,
    2,
    [
      ['a', 30],
      ['aa', 50],
      ['aaa', 20],
    ],
  ],
  ['the rest is an advance', [bill('a', 30)], 100, 2, [['a', 30]]],
  ['a bill listed twice is paid once', [bill('a', 0), bill('a', 5), bill('a', 9)], 100, 2, [['a', 5]]],
  [
    'undated bills first, then by receipt number as text',
    [bill('n9', 1, 'd', { receiptNumber: '9' }), bill('n10', 1, 'd', { receiptNumber: '10' }), bill('undated', 1, null)],
    100,
    2,
    [
      ['undated', 1],
      ['n10', 1],
      ['n9', 1],
    ],
  ],
  ['less than a hundredth is nothing', [bill('a', 0.004), bill('aa', 1.005)], 100, 2, [['aa', 1]]],
  ['three decimals are counted exactly', [bill('a', 5)], 1.235, 3, [['a', 1.235]]],
  ['two decimals round', [bill('a', 5)], 1.235, 2, [['a', 1.24]]],
  [
    'the other spelling of the list',
    [
      { uuid: 'a', balance: '2.5' },
      { orderUuid: 'b', pendingAmount: 1 },
    ],
    3,
    2,
    [
      ['a', 2.5],
      ['b', 0.5],
    ],
  ],
  ['no payment', [bill('a', 30)], 0, 2, []],
  ['money out', [bill('a', 30)], -5, 2, []],
  ['no list', { a: 1 }, 5, 2, []],
])('a payment is spread over the pending bills: %s', (_case, bills, amount, decimals, expected) => {
  expect(oldestFirst(bills, amount, decimals).map(({ orderUuid, amount: paid }) => [orderUuid, paid])).toEqual(expected);
});

test('one payment settles at most fifty bills, and never more than was paid', () => {
  expect(oldestFirst(many, 100, 2)).toHaveLength(50);
  const thirds = many.map(({ orderUUId }, n) => bill(orderUUId, 0.1 + n / 100, 'd'));
  const units = oldestFirst(thirds, 3.3, 2).reduce((sum, { amount }) => sum + Math.round(amount * 100), 0);
  expect(units).toBe(330);
});
