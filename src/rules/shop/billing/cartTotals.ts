// All figures that a screen shows under a bill in the cart: the amounts of the bill, and the breakdown of its taxes.

import { roundQuantity } from '../../rounding.ts';
import { type CartLine, type ExtraCharge, type OrderTotals, orderTotals } from './billTotals.ts';
import { type OrderDiscount, sumOf } from './linePricing.ts';
import { inclTaxAdjustmentOf } from './storedSummary.ts';
import {
  buildTaxBreakdown,
  type CartTax,
  cartTaxList,
  type GstSummaryRow,
  gstSummaryOf,
  type TaxBreakdown,
  taxedLineOf,
} from './taxSummary.ts';

export interface CartTotals<Line, Charge> extends OrderTotals<Line, Charge> {
  readonly taxableValue: number;
  readonly inclTaxAdjustment: number;
  /** The amount that a percentage discount is computed from; `fixedDiscountBase` is the one for fixed discounts. */
  readonly billDiscountBase: number;
  readonly fixedDiscountBase: number;
  readonly taxBreakdown: readonly CartTax[];
  readonly gstSummary: readonly GstSummaryRow[];
  readonly taxSummary: TaxBreakdown;
  readonly itemCount: number;
  readonly totalQuantity: number;
}

export function computeCartTotals<Line extends CartLine, Charge extends ExtraCharge>(
  lines: readonly Line[],
  discount: OrderDiscount | null,
  charges: readonly Charge[],
  roundOffMode: unknown,
  decimals: unknown,
): CartTotals<Line, Charge> {
  const totals = orderTotals(lines, discount, charges, roundOffMode, decimals);
  const { priced, gstLines } = totals;
  const taxed = gstLines.map(taxedLineOf);
  return {
    ...totals,
    taxableValue: priced.taxableValue,
    inclTaxAdjustment: inclTaxAdjustmentOf(priced.itemsTotal, totals, decimals),
    billDiscountBase: priced.netTaxable,
    fixedDiscountBase: priced.fixedDiscountBase,
    taxBreakdown: cartTaxList(gstLines, decimals),
    gstSummary: gstSummaryOf(taxed, decimals),
    taxSummary: buildTaxBreakdown(taxed, decimals),
    itemCount: lines.length,
    totalQuantity: roundQuantity(sumOf(totals.calculated.map(({ quantity }) => quantity))),
  };
}
