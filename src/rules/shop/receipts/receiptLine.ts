// A line of the cart as a receipt shows it: what was asked for it, what was taken off, and its tax in as few signs as will do.

import { cleanSum } from '../../rounding.ts';
import { numberOf } from '../../values.ts';
import type { CartLine } from '../billing/billTotals.ts';
import { isActiveTax, isIncludedTax, pairsOf, type TaxEntry, taxRateOf } from '../billing/linePricing.ts';

/** A line that was priced already, or one from an older bill that wasn't. */
export interface PricedCartLine extends CartLine {
  readonly price?: number | string | null;
  readonly grossPrice?: number | string | null;
  readonly totalDiscount?: number | string | null;
  readonly totaltaxPercentage?: number | string | null;
  readonly taxPercent?: number | string | null;
  readonly calculatedTaxes?: readonly TaxEntry[] | null;
}

export interface ReceiptLineFigures {
  readonly price: number;
  readonly totalPrice: number;
  readonly totalDiscount: number;
  readonly discountAmount: number;
  readonly taxPercent: number;
  readonly taxLabel: string;
}

/** "18%" for the two halves of 9 each; of taxes in the price and on top of it "5% incl + 12%". */
export function taxRateLabel(taxes: readonly TaxEntry[] | null | undefined): string {
  const all = taxes ?? [];
  const halves = pairsOf(all);
  const shown = all.flatMap((tax, at) => {
    const half = halves.get(at);
    if (!isActiveTax(tax) || half?.isCgst === false) return [];
    return [{ rate: cleanSum(taxRateOf(tax) * (half ? 2 : 1)), isIncluded: isIncludedTax(tax) }];
  });
  const isMixed = new Set(shown.map(({ isIncluded }) => isIncluded)).size > 1;
  return shown.map(({ rate, isIncluded }) => `${rate}%${isMixed && isIncluded ? ' incl' : ''}`).join(' + ');
}

export function toReceiptLine<Line extends PricedCartLine>(line: Line): Line & ReceiptLineFigures {
  const price = numberOf(line.sellingPrice ?? line.price);
  const totalDiscount = numberOf(line.totalDiscount);
  return {
    ...line,
    price,
    totalPrice: numberOf(line.grossPrice ?? (price + numberOf(line.modifierPrice)) * numberOf(line.quantity, 1)),
    totalDiscount,
    discountAmount: totalDiscount,
    taxPercent: numberOf(line.totaltaxPercentage ?? line.taxPercent),
    taxLabel: taxRateLabel(line.calculatedTaxes ?? line.taxes),
  };
}
