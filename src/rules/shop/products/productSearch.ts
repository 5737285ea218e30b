// Finding a product by what a cashier types or scans. At each key thousands of products are looked through, so what is compared is made once
// a product; a list that is loaded again brings new records, and with them new words.

import type { ProductRecord } from '../../../contracts/records.ts';

/** All in lower case, empty where the product has none. */
export interface ProductSearchKeys {
  readonly name: string;
  readonly bar: string;
  readonly sku: string;
  readonly local: string;
}

export const LookupKind = Object.freeze({ EMPTY: 'empty', ONE: 'one', MANY: 'many', LIST: 'list', NONE: 'none' });
export type LookupKind = (typeof LookupKind)[keyof typeof LookupKind];

export interface Lookup<Product> {
  readonly kind: LookupKind;
  /** As it was understood. */
  readonly code: string;
  readonly items: readonly Product[];
}

export interface ProductSearch {
  productSearchKeys(product: ProductRecord): ProductSearchKeys;
  /** Those with exactly this code come first. `categoryUUId` null = all categories. */
  filterProducts<Product extends ProductRecord>(
    products: readonly Product[],
    categoryUUId: string | null,
    query: string,
  ): readonly Product[];
  /** What a scan or a typed word means on the item lookup. */
  resolveScannedCode<Product extends ProductRecord>(products: readonly Product[], code: unknown, limit?: number): Lookup<Product>;
}

export const LOOKUP_LIST_LIMIT = 8;

const CONTROL_CHARACTERS = /\p{Cc}/gu; // some scanners send one before or behind the code

const keyOf = (value: unknown) => String(value ?? '').toLowerCase();

export const cleanLookupCode = (code: unknown): string =>
  String(code ?? '')
    .replace(CONTROL_CHARACTERS, '')
    .trim();

/** By barcode, then by SKU; a product once. */
export function exactCodeMatches<Product extends ProductRecord>(products: readonly Product[], code: unknown): readonly Product[] {
  const wanted = cleanLookupCode(code).toLowerCase();
  if (wanted === '') return [];
  const has = (value: unknown) => keyOf(value).trim() === wanted;
  const byBarcode = products.filter(({ barCode }) => has(barCode));
  return [...byBarcode, ...products.filter(({ barCode, skuCode }) => !has(barCode) && has(skuCode))];
}

export function createProductSearch(): ProductSearch {
  const known = new WeakMap<ProductRecord, ProductSearchKeys>();

  function productSearchKeys(product: ProductRecord): ProductSearchKeys {
    const made = known.get(product);
    if (made) return made;
    const { title, name, barCode, skuCode, localName } = product;
    const keys = { name: keyOf(title || name), bar: keyOf(barCode), sku: keyOf(skuCode), local: keyOf(localName) };
    known.set(product, keys);
    return keys;
  }

  function filterProducts<Product extends ProductRecord>(
    products: readonly Product[],
    categoryUUId: string | null,
    query: string,
  ): readonly Product[] {
    const offered = categoryUUId === null ? products : products.filter((product) => product.categoryUUId === categoryUUId);
    const wanted = query.trim().toLowerCase();
    if (wanted === '') return offered;
    const exact: Product[] = [];
    const partial: Product[] = [];
    for (const product of offered) {
      const { name, bar, sku, local } = productSearchKeys(product);
      if (bar === wanted || sku === wanted) exact.push(product);
      else if (name.includes(wanted) || local.includes(wanted) || bar.includes(wanted) || sku.includes(wanted))
        partial.push(product);
    }
    return [...exact, ...partial];
  }

  return Object.freeze<ProductSearch>({
    productSearchKeys,
    filterProducts,
    resolveScannedCode(products, given, limit = LOOKUP_LIST_LIMIT) {
      const code = cleanLookupCode(given);
      if (code === '') return { kind: LookupKind.EMPTY, code, items: [] };
      const exact = exactCodeMatches(products, code);
      if (exact.length > 0) return { kind: exact.length === 1 ? LookupKind.ONE : LookupKind.MANY, code, items: exact };
      const items = filterProducts(products, null, code).slice(0, Math.max(1, limit));
      return { kind: items.length > 0 ? LookupKind.LIST : LookupKind.NONE, code, items };
    },
  });
}
