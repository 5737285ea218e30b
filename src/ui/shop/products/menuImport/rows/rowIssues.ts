// The cloud describes in English what is wrong with a row. Sentences that are known here are translated, all others stay as they are.

import type { TextKey } from '../../../../locales/english/dictionary.ts';
import type { Translate } from '../../../../locales/translate.ts';
import type { MenuCells, RowFault } from './menuRows.ts';

/** The text for each fault that keeps a row from being added, and the cell to correct. */
export const ROW_FAULTS: Readonly<Record<RowFault | 'none', readonly [text: TextKey, cell: keyof MenuCells]>> = Object.freeze({
  name: ['catalog.importNeedName', 'name'],
  price: ['catalog.importNeedPrice', 'price'],
  stock: ['catalog.importNeedStock', 'openingStock'],
  barcode: ['catalog.importBarcodeTooLong', 'barcode'],
  skuLong: ['settingsScreens.importSkuTooLong', 'sku'],
  barcodeRequired: ['settingsScreens.importNeedBarcode', 'barcode'],
  skuRequired: ['settingsScreens.importNeedSku', 'sku'],
  none: ['catalog.importNothingSelected', 'name'],
});

type Pattern = readonly [said: RegExp, key: TextKey, placeholder?: string];

/** The first pattern that matches is used. */
const IMPORT_ISSUE_PATTERNS: readonly Pattern[] = Object.freeze([
  [/^Barcode is required\.?$/i, 'settingsScreens.barcodeRequired'],
  [/^SKU code is required\.?$/i, 'settingsScreens.skuRequired'],
  [/^Check the price/i, 'menuImport.issuePriceCheck'],
  [/^Duplicate in this file$/i, 'menuImport.issueDupFile'],
  [/^Already in your menu$/i, 'menuImport.issueDupMenu'],
  [/^SKU code (?:already used by another item|.+ is already used)$/is, 'menuImport.issueSkuTaken'],
  [/^SKU code used twice/i, 'menuImport.issueSkuTwice'],
  [/^(?:the )?item name is longer than (\d+)/i, 'menuImport.issueNameLong', 'max'],
  [/^(?:the )?category name .*is longer than (\d+)/is, 'menuImport.issueCategoryLong', 'max'],
  [/^barcode (?:already used by another item|.+ is already used)$/is, 'menuImport.issueBarcodeTaken'],
  [/^Barcode used twice/i, 'menuImport.issueBarcodeTwice'],
  [/^Check the barcode/i, 'menuImport.issueBarcodeDigit'],
  [/^tax "(.*?)" not found/is, 'menuImport.issueTaxNotFound', 'tax'],
  [/^Missing item name$/i, 'menuImport.issueMissingName'],
  [/^Price not found$/i, 'menuImport.issuePriceNotFound'],
  [/^Opening stock (?:is not a number of|must be) 0 or more$/i, 'menuImport.issueStockNotNumber'],
  [/^barcode is longer than (\d+)/i, 'menuImport.issueBarcodeLong', 'max'],
  [/^SKU code is longer than (\d+)/i, 'menuImport.issueSkuLong', 'max'],
]);

export function translateImportIssue(t: Translate, issue: string): string {
  const said = issue.trim();
  for (const [pattern, key, placeholder] of IMPORT_ISSUE_PATTERNS) {
    const found = pattern.exec(said);
    if (found) return placeholder ? t(key, { [placeholder]: found[1] ?? '' }) : t(key);
  }
  return said;
}

/** Translates a sentence that begins with the name of its item: `"Tea": Already in your menu`. */
export function translateRowIssue(t: Translate, said: string): string {
  const [, name, issue] = /^"(.*?)":\s+(.+)$/s.exec(said) ?? [];
  return issue === undefined ? translateImportIssue(t, said) : `${name}: ${translateImportIssue(t, issue)}`;
}
