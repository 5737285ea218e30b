// The tax rates of a line, kept as short as possible for a receipt.

import { cleanSum, PERCENT_DECIMALS } from '../../rounding.ts';
import { isActiveTax, isIncludedTax, pairsOf, type TaxEntry } from '../billing/linePricing.ts';

/** "18%" for two halves of 9 % each; "5% incl + 12%" when one tax is in the price and the other is added. */
export function taxRateLabel(taxes: readonly TaxEntry[] | null | undefined): string {
  const all = taxes ?? [];
  const halves = pairsOf(all);
  const shown = all.flatMap((tax, at) => {
    const half = halves.get(at);
    if (!isActiveTax(tax) || half?.isCgst === false) return [];
    return [{ rate: cleanSum(tax.taxPercentage * (half ? 2 : 1), PERCENT_DECIMALS), isIncluded: isIncludedTax(tax) }];
  });
  const isMixed = new Set(shown.map(({ isIncluded }) => isIncluded)).size > 1;
  return shown.map(({ rate, isIncluded }) => `${rate}%${isMixed && isIncluded ? ' incl' : ''}`).join(' + ');
}
