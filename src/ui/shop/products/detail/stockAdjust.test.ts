import { expect, test } from 'vitest';
import { planStockAdjust, reasonUnder, StockAdjustType } from './stockAdjust.ts';

const { ADD, REDUCE, SET_COUNT } = StockAdjustType;

test.each([
  [REDUCE, 10, '12', 'reduceExceedsStock'],
  [REDUCE, -2, '1', 'reduceExceedsStock'],
  [SET_COUNT, 4.9999, '5', 'stockCountNoChange'],
  [SET_COUNT, 5, '-1', 'invalidQuantity'],
  [ADD, 5, ' ', 'invalidQuantity'],
  [ADD, 5, '0', 'invalidQuantity'],
  [ADD, 5, 'many', 'invalidQuantity'],
  [ADD, 5, '1e999', 'invalidQuantity'],
])('a change of type %d at a stock of %d by "%s" is refused: %s', (type, stock, typed, problem) => {
  expect(planStockAdjust(type, stock, typed)).toEqual({ problem });
});

test.each([
  [REDUCE, 10, '10', { type: REDUCE, quantity: 10, after: 0 }],
  [REDUCE, 0.3, '0.1', { type: REDUCE, quantity: 0.1, after: 0.2 }],
  [ADD, null, '1.23456', { type: ADD, quantity: 1.235, after: 1.235 }],
  [SET_COUNT, 5, '0', { type: REDUCE, quantity: 5, difference: -5 }],
  [SET_COUNT, -2, '8', { type: ADD, quantity: 10, difference: 10, after: 8 }],
])('a change of type %d at a stock of %d by %s becomes a stock movement', (type, stock, typed, plan) =>
  expect(planStockAdjust(type, stock, typed)).toMatchObject(plan),
);

test.each([
  ['Purchase', REDUCE, ''],
  ['Correction', REDUCE, 'Correction'],
  ['Torn bag', SET_COUNT, 'Torn bag'],
  ['Damaged', SET_COUNT, 'Count fix'],
  ['Count fix', ADD, ''],
])('the reason "%s", after a switch to type %d, becomes "%s"', (reason, type, left) =>
  expect(reasonUnder(type, reason)).toBe(left),
);
