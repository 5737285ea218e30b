import { expect, test } from 'vitest';
import { splitPayment } from './splitPayment.ts';

test.each([
  ['700', 500, 2, [700, 500, 200]],
  ['300', '500', 2, [300, 300, 0]],
  ['120.555', 100, 2, [120.56, 100, 20.56]],
  ['5', 0, 2, [5, 0, 5]],
  ['-5', 100, 2, [0, 0, 0]],
  ['', 100, 2, [0, 0, 0]],
  ['1.0005', 1, 3, [1.001, 1, 0.001]],
])('a payment of %s towards a debt of %s is split, with %i decimals', (typed, outstanding, decimals, [amount, settle, extra]) => {
  expect(splitPayment(typed, outstanding, decimals)).toEqual({ amount, settle, extra });
});
