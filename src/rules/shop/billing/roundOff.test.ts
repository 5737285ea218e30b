import { expect, test } from 'vitest';
import { applyRoundOff, roundOffModeOf, roundOffPreview, tenderedRoundOff } from './roundOff.ts';

test.each([
  [10.49, 1, 2, 10, -0.49],
  [10.5, 1, 2, 11, 0.5],
  [10.24, 2, 2, 10, -0.24],
  [10.25, 2, 2, 10.5, 0.25],
  [10.74, 2, 2, 10.5, -0.24],
  [10.75, 2, 2, 11, 0.25],
  [10.99, 3, 2, 10, -0.99],
  [10.01, 4, 2, 11, 0.99],
  [-10.25, 4, 2, -11, -0.75],
  [10.49, 0, 2, 10.49, 0],
  [10.49, 9, 2, 10.49, 0],
  [7, 2, 0, 7, 0],
  [10.25, 2, 3, 10.5, 0.25],
  [1296.29, '1', 2, 1296, -0.29],
])('rounds a bill of %s in mode %s at %s decimals to %s', (amount, mode, decimals, total, roundOff) => {
  expect(applyRoundOff(amount, mode, decimals)).toEqual({ total, roundOff, beforeRoundOff: amount });
});

test.each([
  [2, 2],
  [' 2 ', 2],
  [2.5, 0],
  [5, 0],
  ['+2', 0],
  [null, 0],
])('reads the stored mode %s as %s', (value, mode) => expect(roundOffModeOf(value)).toBe(mode));

test.each([
  ['the rounded total, of more money', [99.6, 200, false, 1, 2], { total: 100, roundOff: 0.4 }],
  ['no more than lies there', [99.6, 99.6, false, 1, 2], { total: 99.6, roundOff: 0 }],
  ['what lies there, when that is enough', [103, 100, true, 0, 2], { total: 100, roundOff: -3 }],
  ['fils to the last one', [1.235, 1.2, true, 0, 3], { total: 1.2, roundOff: -0.035 }],
  ['nothing for less than nothing', [-5, -1, true, 1, 2], { total: 0, roundOff: 0 }],
] as const)('the total of a fully paid bill is %s', (_, [total, paid, takePaid, mode, decimals], taken) => {
  expect(tenderedRoundOff(total, paid, takePaid, mode, decimals)).toEqual(taken);
});

test.each([
  [1, 2, { itemsTotal: 1234.56, tax: 61.73, roundOff: -0.29, total: 1296 }],
  [2, 3, { itemsTotal: 1234.56, tax: 61.73, roundOff: 0.21, total: 1296.5 }],
  [4, 1, { itemsTotal: 1234.6, tax: 61.7, roundOff: 0.7, total: 1297 }],
  [4, 0, { itemsTotal: 1235, tax: 62, roundOff: 0, total: 1297 }],
])('the example bill in mode %s at %s decimals adds up', (mode, decimals, bill) => {
  expect(roundOffPreview(mode, decimals)).toEqual(bill);
});
