// Whether a discount on the whole bill makes sense. The dialog asks while it is typed, and the cart again with every line that goes: 80 off
// a bill of 180 would make the rest a present once the line of 100 is taken away.

import { minorUnitsOf, moneyInMinor } from '../../rounding.ts';
import { billDiscountPaise, type OrderDiscount } from './linePricing.ts';

export const DiscountProblem = Object.freeze({
  PERCENT_OVER_100: 'percentOver100',
  FIXED_NOT_BELOW_SUBTOTAL: 'fixedNotBelowSubtotal',
  NOT_POSITIVE: 'notPositive',
});
export type DiscountProblem = (typeof DiscountProblem)[keyof typeof DiscountProblem];

const TOLERANCE = 1e-9; // of a percent: what binary fractions leave over

/** `subtotal` is `fixedDiscountBase` of the priced bill; a percentage needs none. Null when the discount may stand. */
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

/** While it is typed: what it takes off an amount, and what is left. An amount too large is shown as it is, so that the cashier sees why. */
export function discountPreview(discount: OrderDiscount, amount: number, decimals: unknown) {
  const units = minorUnitsOf(decimals);
  const [base, value] = [moneyInMinor(amount, decimals), moneyInMinor(discount.value, decimals)];
  const isTooLarge = discount.type !== 'percentage' && value > base;
  const off = isTooLarge ? value : billDiscountPaise(discount, base, decimals);
  return { discount: off / units, afterDiscount: (base - off) / units };
}
