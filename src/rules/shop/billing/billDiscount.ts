// Checks a discount on the whole bill, while it is typed and again whenever a line is removed: a discount of 80 on a bill of 180
// would make the rest free once the line of 100 is removed.

import { minorUnitsOf, moneyInMinor } from '../../rounding.ts';
import { billDiscountPaise, type OrderDiscount } from './linePricing.ts';

export const DiscountProblem = Object.freeze({
  PERCENT_OVER_100: 'percentOver100',
  FIXED_NOT_BELOW_SUBTOTAL: 'fixedNotBelowSubtotal',
  NOT_POSITIVE: 'notPositive',
});
export type DiscountProblem = (typeof DiscountProblem)[keyof typeof DiscountProblem];

const TOLERANCE = 1e-9; // in percent; covers binary rounding errors

/** `subtotal` is the priced bill's `fixedDiscountBase`; only fixed discounts need it. Null when the discount is allowed. */
export function checkOrderDiscount(
  value: number,
  isPercentage: boolean,
  subtotal: number,
  decimals: unknown,
): DiscountProblem | null {
  if (!Number.isFinite(value) || value <= 0) return DiscountProblem.NOT_POSITIVE;
  if (isPercentage) return value > 100 + TOLERANCE ? DiscountProblem.PERCENT_OVER_100 : null;
  const isBelow = value < subtotal - 0.5 / minorUnitsOf(decimals);
  return isBelow ? null : DiscountProblem.FIXED_NOT_BELOW_SUBTOTAL;
}

/**
 * What the discount takes off an amount and what is left, shown while the discount is typed. A fixed discount above the amount is
 * not capped, so that the cashier sees why it is refused.
 */
export function discountPreview(discount: OrderDiscount, amount: number, decimals: unknown) {
  const units = minorUnitsOf(decimals);
  const [base, value] = [moneyInMinor(amount, decimals), moneyInMinor(discount.value, decimals)];
  const isTooLarge = discount.type !== 'percentage' && value > base;
  const off = isTooLarge ? value : billDiscountPaise(discount, base, decimals);
  return { discount: off / units, afterDiscount: (base - off) / units };
}
