// Checks one row of an imported menu. Problems are returned as the codes that tills know.

import { hasWrongCheckDigit } from '../../src/rules/shop/products/gtin.ts';
import type { JsonRecord } from '../../src/rules/values.ts';
import type { Cloud } from '../state/cloud.ts';
import type { Business } from '../state/records.ts';
import { flagOf, numberOf, textOf } from '../values.ts';

export interface ImportedItem {
  readonly category: string;
  readonly name: string;
  readonly price: number;
  readonly description: string;
  readonly barcode: string;
  readonly sku: string;
  readonly taxUuids: readonly string[];
  /** Null when the stock is not tracked. */
  readonly openingStock: number | null;
  /** Problems because of which the row can't be added. */
  readonly faults: readonly string[];
  /** Problems that somebody should look at; the row can still be added. */
  readonly doubts: readonly string[];
}

const NAME_MAX = 64;
const BARCODE_MAX = 20;
const SKU_MAX = 12;
const AMOUNT = /^\d+(?:\.\d+)?$/;
const RATE = /\s*[\d.]+\s*%$/;

/** Checks the rows of one file, and remembers them to find duplicates. */
export function createItemCheck(cloud: Cloud, { businessId, settings }: Business) {
  const known = cloud.tables.product.all(businessId).map(({ fields }) => fields);
  const taxes = cloud.tables.tax.all(businessId);
  const lower = (values: readonly (string | null)[]) => new Set(values.flatMap((value) => value?.toLowerCase() ?? []));
  const inMenu = {
    name: lower(known.map(({ title }) => title)),
    barcode: lower(known.map(({ barCode }) => barCode)),
    sku: lower(known.map(({ skuCode }) => skuCode)),
  };
  const inFile = { name: new Set<string>(), barcode: new Set<string>(), sku: new Set<string>() };

  const repeated = (what: keyof typeof inMenu, value: string, taken: string, twice: string): readonly string[] => {
    const key = value.toLowerCase();
    if (key === '') return [];
    const said = inMenu[what].has(key) ? [taken] : inFile[what].has(key) ? [twice] : [];
    inFile[what].add(key);
    return said;
  };
  const taxNamed = (wanted: string) =>
    taxes.find(({ fields }) =>
      [fields.name, fields.name.replace(RATE, '')].some((name) => name.toLowerCase() === wanted.toLowerCase()),
    );

  return (row: JsonRecord): ImportedItem => {
    const [name, barcode, sku, category] = [textOf(row.name), textOf(row.barcode), textOf(row.sku), textOf(row.category)];
    const [price, stock] = [textOf(row.price).replaceAll(',', ''), textOf(row.openingStock).replaceAll(',', '')];
    const wanted = textOf(row.tax).split('+').map(textOf).filter(Boolean);
    const unknown = wanted.filter((tax) => !taxNamed(tax));
    const tooLong = (what: string, value: string, max: number) =>
      value.length > max ? [`${what} is longer than ${max} characters`] : [];
    return {
      category: category || 'Menu',
      name,
      price: numberOf(price),
      description: textOf(row.description),
      barcode,
      sku,
      taxUuids: wanted.flatMap((tax) => taxNamed(tax)?.uuid ?? []),
      openingStock: stock === '' ? null : numberOf(stock),
      faults: [
        ...(name === '' ? ['Missing item name'] : []),
        ...tooLong('The item name', name, NAME_MAX),
        ...tooLong(`The category name "${category}"`, category, NAME_MAX),
        ...(AMOUNT.test(price) ? [] : ['Price not found']),
        ...repeated('name', name, 'Already in your menu', 'Duplicate in this file'),
        ...tooLong('Barcode', barcode, BARCODE_MAX),
        ...repeated('barcode', barcode, 'Barcode already used by another item', 'Barcode used twice in this file'),
        ...(barcode === '' && flagOf(settings['GENERAL.BARCODEREQUIRED']) ? ['Barcode is required'] : []),
        ...tooLong('SKU code', sku, SKU_MAX),
        ...repeated('sku', sku, 'SKU code already used by another item', 'SKU code used twice in this file'),
        ...(sku === '' && flagOf(settings['GENERAL.SKUCODEREQUIRED']) ? ['SKU code is required'] : []),
        ...unknown.map((tax) => `Tax "${tax}" not found`),
        ...(stock === '' || AMOUNT.test(stock) ? [] : ['Opening stock must be 0 or more']),
      ],
      doubts: hasWrongCheckDigit(barcode) ? ['Check the barcode: the last digit does not match'] : [],
    };
  };
}
