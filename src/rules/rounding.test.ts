import { expect, test } from 'vitest';
import { cleanSum, roundMoney, roundQuantity, roundRefundShare } from './rounding.ts';

test.each([
  ['an amount goes away from zero', roundMoney, 1.005, 2, 1.01],
  ['below zero too', roundMoney, -1.005, 2, -1.01],
  ['without decimals', roundMoney, -2.5, 0, -3],
  ['in fils', roundMoney, 10.475, 3, 10.475],
  ['no number is no money', roundMoney, 'no number', 2, 0],
  ['a sum goes up', cleanSum, -2.5, 0, -2],
  ['and is never negative zero', cleanSum, -0.004, 2, 0],
  ['a refund goes to even', roundRefundShare, 0.125, 2, 0.12],
  ['up', roundRefundShare, 0.135, 2, 0.14],
  ['below zero', roundRefundShare, -0.125, 2, -0.12],
  ['a tie that falls just short of one', roundRefundShare, 2.675, 2, 2.68],
  ['without decimals, down', roundRefundShare, 2.5, 0, 2],
  ['without decimals, up', roundRefundShare, 3.5, 0, 4],
  ['to nothing', roundRefundShare, -0.001, 2, 0],
  ['a weight', roundQuantity, 0.1 + 0.2, undefined, 0.3],
] as const)('money and weights are rounded: %s', (_, round, value, decimals, expected) => {
  expect((round as (value: unknown, decimals?: number) => number)(value, decimals)).toBe(expected);
});
