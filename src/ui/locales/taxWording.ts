// The screens were worded for GST with its two halves. A shop that charges VAT, or a tax of another
// name, reads its own word instead, and sees one tax row where the halves would be two. Which word it
// is follows from the names of the shop's taxes, never from a setting that someone could forget.

export type TaxMode = 'GST' | 'VAT' | 'Tax';

/** The page's word for tax: GST until the shop's taxes are known after sign-in. */
export interface TaxWord {
  getTaxMode(): TaxMode;
  setTaxMode(mode: TaxMode | null): void;
}

export interface TaxSummaryRow {
  readonly name: string;
  readonly rate: number;
  readonly included: boolean;
  readonly taxableValue: number;
  readonly tax: number;
}

/** What of a receipt's order the tax wording changes. */
export interface TaxedOrder {
  readonly totals: { readonly byTax: { readonly rows: readonly TaxSummaryRow[] } | null };
}

export interface NamedTax {
  readonly name?: string | null;
  readonly percentage?: number | null;
  readonly price?: number | null;
}

export type TaxSummaryTitleKey = 'receipt.gstSummary' | 'receipt.vatSummary' | 'receipt.taxSummaryTitle';

const MODE_OF_TITLE: Readonly<Record<TaxSummaryTitleKey, TaxMode>> = {
  'receipt.gstSummary': 'GST',
  'receipt.vatSummary': 'VAT',
  'receipt.taxSummaryTitle': 'Tax',
};

const TAX_NUMBER_LABELS: Readonly<Record<TaxMode, string>> = { GST: 'GSTIN', VAT: 'TRN', Tax: 'Tax No.' };

const VAT_NAME = /\bVAT/i;
const GST_NAME = /\b(?:C|S|I|UT)?GST/i;
const HALF_TAX_NAME = /^(?:C|S|UT)GST$/i;

const filled = (names: readonly string[]): readonly string[] => names.filter((name) => name.trim() !== '');

const toThreeDecimals = (value: number): number => Math.round(value * 1000) / 1000;

export function createTaxWord(): TaxWord {
  let current: TaxMode = 'GST';
  return Object.freeze({
    getTaxMode: () => current,
    setTaxMode(mode: TaxMode | null) {
      current = mode ?? 'GST';
    },
  });
}

export function taxSummaryTitleKey(names: readonly string[]): TaxSummaryTitleKey {
  const given = filled(names);
  const vat = given.some((name) => VAT_NAME.test(name));
  const gst = given.some((name) => GST_NAME.test(name));
  if (given.length === 0 || (gst && !vat)) return 'receipt.gstSummary';
  return vat && !gst ? 'receipt.vatSummary' : 'receipt.taxSummaryTitle';
}

export function taxModeOfNames(names: readonly string[], emptyIsGst = true): TaxMode {
  if (filled(names).length === 0) return emptyIsGst ? 'GST' : 'Tax';
  return MODE_OF_TITLE[taxSummaryTitleKey(names)];
}

/** The text with the shop's word in place of GST; a longer word such as GSTIN stays. */
export function swapTaxWord(text: string, mode: TaxMode, word = 'Tax'): string {
  if (mode === 'GST') return text;
  if (mode === 'VAT') return text.replace(/\bGST\b/g, () => 'VAT');
  return text
    .replace(/\s+\(GST\)/g, '')
    .replace(/\bGST\b/g, (_, at: number, whole: string) => (/(?:^|\.)\s*$/.test(whole.slice(0, at)) ? word : word.toLowerCase()));
}

export const taxNumberLabel = (mode: TaxMode): string => TAX_NUMBER_LABELS[mode];

export function taxLabelWithRate({ name, percentage, price }: NamedTax): string {
  const label = (name ?? '').trim();
  const rate = percentage ?? price;
  if (rate === null || rate === undefined || !Number.isFinite(rate) || label.includes('%')) return label;
  return `${label} ${toThreeDecimals(rate)}%`.trim();
}

/** One row for each rate, where the two halves of a split tax were two rows over the same base. */
export function mergeSplitTaxRows<T extends TaxedOrder>(order: T, mode: TaxMode): T {
  const { byTax } = order.totals;
  if (!byTax || mode === 'GST') return order;
  const merged = new Map<string, TaxSummaryRow>();
  for (const row of byTax.rows) {
    const rate = HALF_TAX_NAME.test(row.name.trim()) ? row.rate * 2 : row.rate;
    const key = `${rate} ${row.included}`;
    const earlier = merged.get(key);
    merged.set(
      key,
      earlier
        ? { ...earlier, tax: toThreeDecimals(earlier.tax + row.tax) }
        : { name: mode, rate, included: row.included, taxableValue: row.taxableValue, tax: row.tax },
    );
  }
  return { ...order, totals: { ...order.totals, byTax: { ...byTax, rows: [...merged.values()] } } };
}
