import { expect, test } from 'vitest';
import { checkOrderDiscount, discountPreview } from './billDiscount.ts';

test.each([
  ['100 %', 100, true, 0, null],
  ['more than everything', 100.01, true, 500, 'percentOver100'],
  ['nothing', 0, true, 500, 'notPositive'],
  ['no number', Number.NaN, false, 500, 'notPositive'],
  ['a part of the bill', 79.99, false, 80, null],
  ['the whole bill', 80, false, 80, 'fixedNotBelowSubtotal'],
  ['all but less than a paisa', 79.999, false, 80, 'fixedNotBelowSubtotal'],
])('a discount of %s is accepted or refused', (_, value, isPercentage, subtotal, problem) => {
  expect(checkOrderDiscount(value, isPercentage, subtotal, 2)).toBe(problem);
});

test('with three decimals, a discount may leave a single fils to pay', () => {
  expect(checkOrderDiscount(79.999, false, 80, 3)).toBeNull();
});

test.each([
  ['percentage', 150, { discount: 15, afterDiscount: 0 }],
  ['percentage', 12.5, { discount: 1.88, afterDiscount: 13.12 }],
  ['fixed', 20, { discount: 20, afterDiscount: -5 }],
])('a %s discount of %s off 15.00 shows %j', (type, value, shown) => {
  expect(discountPreview({ type, value }, 15, 2)).toEqual(shown);
});
