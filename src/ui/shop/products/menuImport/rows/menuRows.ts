// The rows of a menu, as they were read and corrected and as the cloud takes them. Every error is found here before anything is sent, so that
// a faulty row never leaves half a menu behind.

import { isRecord, type JsonRecord, recordsOf, text, trimmedTextOf } from '../../../../../rules/values.ts';

/** The fields of a row as they are typed. */
export interface MenuCells {
  readonly category: string;
  readonly name: string;
  readonly price: string;
  readonly description: string;
  readonly barcode: string;
  readonly sku: string;
  readonly tax: string;
  readonly openingStock: string;
}

export interface ReadRow {
  readonly cells: MenuCells;
  /** What the server wants to be checked, in its English words. */
  readonly issues: readonly string[];
  /** How sure the reader is of a row from a photo, in per cent; null for a table. */
  readonly accuracy: number | null;
}

export interface MenuImportRow {
  readonly category: string;
  readonly name: string;
  readonly price: number;
  readonly description: string | null;
  readonly barcode: string | null;
  readonly sku?: string;
  /** The shop's own name of the tax, by which the cloud finds it. */
  readonly tax: string | null;
  readonly openingStock: number | null;
}

export type RowFault = 'name' | 'price' | 'stock' | 'barcode' | 'skuLong' | 'barcodeRequired' | 'skuRequired';

export interface RowRules {
  readonly barcodeRequired: boolean;
  readonly skuRequired: boolean;
}

export type CheckedRows =
  | { readonly rows: readonly MenuImportRow[] }
  /** `at`: the index of the row; -1 when there are no rows. */
  | { readonly fault: RowFault | 'none'; readonly name: string; readonly at: number };

export const MENU_BARCODE_MAX = 20;
export const MENU_SKU_MAX = 12;
export const MENU_ROWS_MAX = 5_000;

const USUAL_CATEGORY = 'Menu'; // the cloud's own name for it, in every language
const STOCK = /^\d+(?:\.\d{1,3})?$/;

export const EMPTY_CELLS: MenuCells = Object.freeze({
  category: '',
  name: '',
  price: '',
  description: '',
  barcode: '',
  sku: '',
  tax: '',
  openingStock: '',
});

export const CELLS = Object.freeze(Object.keys(EMPTY_CELLS) as (keyof MenuCells)[]);

const cellsOf = (row: JsonRecord): MenuCells => ({
  category: trimmedTextOf(row.category),
  name: trimmedTextOf(row.name),
  price: trimmedTextOf(row.price),
  description: trimmedTextOf(row.description),
  barcode: trimmedTextOf(row.barcode),
  sku: trimmedTextOf(row.sku),
  tax: trimmedTextOf(row.tax),
  openingStock: trimmedTextOf(row.openingStock),
});

const issuesIn = (issues: unknown) => (Array.isArray(issues) ? issues.flatMap((issue) => text(issue) ?? []) : []);
const percentOf = (value: unknown) => (typeof value === 'number' ? Math.round(value) : null);

/** `data` is a list of rows, or a record with such a list. */
export const readRowsOf = (data: unknown): readonly ReadRow[] =>
  recordsOf(isRecord(data) ? data.rows : data).map((row) => ({
    cells: cellsOf(row),
    issues: issuesIn(row.issues),
    accuracy: percentOf(row.confidence),
  }));

const isPrice = (typed: string) => typed !== '' && Number.isFinite(Number(typed)) && Number(typed) >= 0;

function faultOf({ name, price, openingStock, barcode, sku }: MenuCells, rules: RowRules): RowFault | null {
  const stock = openingStock.replaceAll(',', '').trim();
  if (name.trim() === '') return 'name';
  if (!isPrice(price.trim())) return 'price';
  if (stock !== '' && !STOCK.test(stock)) return 'stock';
  if (barcode.trim().length > MENU_BARCODE_MAX) return 'barcode';
  if (sku.trim().length > MENU_SKU_MAX) return 'skuLong';
  if (rules.barcodeRequired && barcode.trim() === '') return 'barcodeRequired';
  return rules.skuRequired && sku.trim() === '' ? 'skuRequired' : null;
}

function rowOf({ category, name, price, description, barcode, sku, tax, openingStock }: MenuCells): MenuImportRow {
  const stock = openingStock.replaceAll(',', '').trim(); // commas separate thousands here, whatever the shop's language
  const code = text(sku);
  return {
    category: text(category) ?? USUAL_CATEGORY,
    name: name.trim(),
    price: Number(price),
    description: text(description),
    barcode: text(barcode),
    ...(code !== null && { sku: code }),
    tax: text(tax),
    openingStock: stock === '' ? null : Number(stock),
  };
}

/** Stops at the first fault; the next one shows once that is corrected. */
export function validateMenuRows(rows: readonly MenuCells[], rules: RowRules): CheckedRows {
  const at = rows.findIndex((row) => faultOf(row, rules) !== null);
  const faulty = rows[at];
  if (faulty) return { fault: faultOf(faulty, rules) ?? 'name', name: faulty.name.trim(), at };
  return rows.length === 0 ? { fault: 'none', name: '', at } : { rows: rows.map(rowOf) };
}
