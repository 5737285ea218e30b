// The figures under a stored bill, computed from its lines. The lines of older bills don't carry their share of the bill discount
// and were calculated differently, so the stored figures of such a bill are shown instead.

import type { BillLine, BillRecord, BillTax, Fields } from '../../../contracts/records.ts';
import { cleanSum, minorUnitsOf, moneyInMinor, wholeMinor } from '../../rounding.ts';
import { numberOf } from '../../values.ts';
import { linesOf, taxesOf } from './billParts.ts';
import { sumOf, TAX_INCLUDED, totalOf } from './linePricing.ts';
import { buildTaxBreakdown, type GstSummaryRow, gstSummaryOf, type TaxBreakdown, type TaxedLine } from './taxSummary.ts';

export interface MoneySummary {
  readonly discountProduct: number;
  readonly discountExtra: number;
  readonly totalDiscount: number;
  /** Taxes added to the prices. */
  readonly totalTax: number;
  readonly inclTaxAdjustment: number;
  readonly gstSummary: readonly GstSummaryRow[];
  readonly taxSummary: TaxBreakdown | null;
}

/** How much the bill discount changed the taxes in the prices; without this amount, the figures shown would not add up. */
export function inclTaxAdjustmentOf(
  itemsTotal: number,
  { grossPrice, totalDiscount, totalTax }: Readonly<Record<'grossPrice' | 'totalDiscount' | 'totalTax', number>>,
  decimals: unknown,
): number {
  return cleanSum(itemsTotal - (grossPrice - totalDiscount + totalTax), decimals);
}

export const hasBillDiscountShares = (lines: readonly BillLine[]): boolean =>
  lines.some(({ billDiscountShare }) => billDiscountShare != null);

const nameOf = ({ taxName, name }: BillTax & Fields<'name'>) => String(taxName ?? String(name ?? '').split(',')[0]);

const taxedLineOf = (line: BillLine): TaxedLine => ({
  rate: numberOf(line.totaltaxPercentage),
  taxableValue: numberOf(line.taxableAmount),
  tax: numberOf(line.totaltaxIncludedInPriceValue) + numberOf(line.totaltaxExcludedInPriceValue),
  taxes: taxesOf(line)
    .filter((tax) => tax.lineTaxValue != null && (numberOf(tax.taxPercentage) !== 0 || numberOf(tax.lineTaxValue) !== 0))
    .map((tax) => ({
      name: nameOf(tax),
      rate: numberOf(tax.taxPercentage),
      included: numberOf(tax.approachType) === TAX_INCLUDED,
      tax: numberOf(tax.lineTaxValue),
    })),
});

export const storedOrderGstSummary = (lines: readonly BillLine[], decimals: unknown): readonly GstSummaryRow[] =>
  hasBillDiscountShares(lines) ? gstSummaryOf(lines.map(taxedLineOf), decimals) : [];

export const storedOrderTaxSummary = (lines: readonly BillLine[], decimals: unknown): TaxBreakdown | null =>
  hasBillDiscountShares(lines) ? buildTaxBreakdown(lines.map(taxedLineOf), decimals) : null;

export function storedOrderMoneySummary(bill: BillRecord, decimals: unknown): MoneySummary | null {
  const lines = linesOf(bill);
  if (!hasBillDiscountShares(lines)) return null;
  const units = minorUnitsOf(decimals);
  const sum = (field: keyof BillLine) => sumOf(lines.map((line) => wholeMinor(numberOf(line[field]) * units))) / units;
  const itemDiscounts = sumOf(lines.map((line) => moneyInMinor(line.totalDiscount, decimals)));
  const billDiscount = moneyInMinor(bill.discountExtra, decimals);
  const totalDiscount = (itemDiscounts + billDiscount) / units;
  const totalTax = sum('totaltaxExcludedInPriceValue');
  const figures = { grossPrice: numberOf(bill.grossPrice), totalDiscount, totalTax };
  return {
    discountProduct: itemDiscounts / units,
    discountExtra: billDiscount / units,
    totalDiscount,
    totalTax,
    inclTaxAdjustment: inclTaxAdjustmentOf(sum('netPrice'), figures, decimals),
    gstSummary: storedOrderGstSummary(lines, decimals),
    taxSummary: storedOrderTaxSummary(lines, decimals),
  };
}

/** The part of the bill's discount that is not in its lines; 0 when each line carries its share. */
export function orderDiscountRemainder(bill: BillRecord, lines: readonly BillLine[]): number {
  return hasBillDiscountShares(lines) ? 0 : Math.max(0, numberOf(bill.totalDiscount) - totalOf(lines, 'totalDiscount'));
}
