// Sums the taxes of a bill: by rate for the books, by tax for the customer. The sums are made in minor units from the lines, so
// that they add up to the bill, whether it is still in the cart or was stored a year ago.

import { minorUnitsOf, wholeMinor } from '../../rounding.ts';
import { type GstLine, isActiveTax, isIncludedTax, sumOf } from './linePricing.ts';

/** All amounts here in currency units. */
export interface GstSummaryRow {
  /** The rates of all taxes of a line, added up. */
  readonly rate: number;
  readonly taxableValue: number;
  readonly tax: number;
}

export interface TaxRow extends GstSummaryRow {
  readonly name: string;
  /** True when the price contains the tax. */
  readonly included: boolean;
}

export interface TaxBreakdown {
  readonly rows: readonly TaxRow[];
  /** The sum of all lines with a tax, each counted once. */
  readonly taxableValue: number;
  readonly tax: number;
}

/** One tax of a line. */
export type LineTax = Omit<TaxRow, 'taxableValue'>;

export interface TaxedLine extends GstSummaryRow {
  readonly taxes: readonly LineTax[];
}

export interface CartTax {
  readonly name: string;
  readonly percentage: number;
  readonly approachType: number | string;
  readonly value: number;
}

export const taxedLineOf = (line: GstLine): TaxedLine => ({
  rate: line.totalTaxPercent,
  taxableValue: line.taxableValue,
  tax: line.lineTax,
  taxes: line.taxes.filter(isActiveTax).map((tax) => ({
    name: tax.name,
    rate: tax.taxPercentage,
    included: isIncludedTax(tax),
    tax: tax.lineTaxValue,
  })),
});

const nameOf = (name: string, rate: number) => name.trim() || `Tax ${rate}%`;

function total(rows: readonly GstSummaryRow[], field: 'taxableValue' | 'tax', decimals: unknown): number {
  const units = minorUnitsOf(decimals);
  return sumOf(rows.map((row) => wholeMinor(row[field] * units))) / units;
}

/** Merges the rows with equal keys: the first row, with the sums of all. */
const merged = <Row extends GstSummaryRow>(rows: readonly Row[], keyOf: (row: Row) => unknown, decimals: unknown): Row[] =>
  [...Map.groupBy(rows, keyOf).values()].map((same) => ({
    ...same[0]!,
    taxableValue: total(same, 'taxableValue', decimals),
    tax: total(same, 'tax', decimals),
  }));

export function gstSummaryOf(lines: readonly TaxedLine[], decimals: unknown): GstSummaryRow[] {
  const rows = lines.map(({ rate, taxableValue, tax }) => ({ rate, taxableValue, tax }));
  return merged(rows, ({ rate }) => rate, decimals).sort((a, b) => a.rate - b.rate);
}

export function buildTaxBreakdown(lines: readonly TaxedLine[], decimals: unknown): TaxBreakdown {
  const taxes = lines.flatMap(({ taxableValue, taxes }) => taxes.map((tax): TaxRow => ({ ...tax, taxableValue })));
  const keyOf = ({ name, rate, included }: TaxRow) => `${name.trim().toUpperCase()}|${rate}|${included}`;
  const rows = merged(taxes, keyOf, decimals)
    .map((row) => ({ ...row, name: nameOf(row.name, row.rate) }))
    .sort((a, b) => a.rate - b.rate || a.name.localeCompare(b.name, 'en') || Number(b.included) - Number(a.included));
  const taxed = lines.filter((line) => line.taxes.length > 0);
  return { rows, taxableValue: total(taxed, 'taxableValue', decimals), tax: total(rows, 'tax', decimals) };
}

/** Each tax of the cart once, in the order of the lines. */
export function cartTaxList(lines: readonly GstLine[], decimals: unknown): CartTax[] {
  const units = minorUnitsOf(decimals);
  const taxes = lines.flatMap((line) => line.taxes).filter(({ enabled, lineTaxValue }) => enabled && lineTaxValue !== 0);
  const byTax = Map.groupBy(taxes, ({ uuid, name, taxPercentage }) => uuid || name || `tax_${taxPercentage}`);
  return [...byTax.values()].map((same) => {
    const { name, taxPercentage, approachType } = same[0]!;
    const value = sumOf(same.map(({ lineTaxValue }) => wholeMinor(lineTaxValue * units))) / units;
    return { name: nameOf(name, taxPercentage), percentage: taxPercentage, approachType, value };
  });
}
