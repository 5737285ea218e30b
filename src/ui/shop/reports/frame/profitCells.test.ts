import { expect, test } from 'vitest';
import { deduction, marginText, profitCellClass, profitCellValue } from './profitCells.ts';

test('a loss that the row has in a column of its own is shown as a negative profit', () => {
  const loss = { profit: 0, loss: 45 };
  const column = { key: 'profit', profitLoss: true, signedProfit: true };
  expect([profitCellValue(column, loss), profitCellClass(column, loss, 'n')]).toEqual([-45, 'n profit-down']);
  expect([profitCellValue({ key: 'loss' }, loss), profitCellClass({}, loss)]).toEqual([45, undefined]);
  expect(profitCellClass(column, { profit: 0 })).toBe('profit-up');
});

test('a deduction is written with a minus, and a negative one with a plus', () => {
  expect([deduction(30), deduction(-30)]).toEqual([
    { sign: '−', amount: 30 },
    { sign: '+', amount: 30 },
  ]);
});

test.each([
  [19350, '—'],
  [100, '100.0%'],
  [-250, '-250.0%'],
])('a margin of %d %% reads %s', (percent, shown) => expect(marginText(percent)).toBe(shown));
