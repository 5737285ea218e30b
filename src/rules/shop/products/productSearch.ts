// Finds products by what a cashier types or scans. Every key press searches thousands of products, so the texts to compare are
// prepared once per product. A reloaded list brings new product objects, and so new texts.

import type { Product } from './productRecord.ts';

/** All in lower case, empty where the product has none. */
interface ProductSearchKeys {
  readonly name: string;
  readonly bar: string;
  readonly sku: string;
  readonly local: string;
}

export const LookupKind = Object.freeze({ EMPTY: 'empty', ONE: 'one', MANY: 'many', LIST: 'list', NONE: 'none' });
export type LookupKind = (typeof LookupKind)[keyof typeof LookupKind];

export interface Lookup {
  readonly kind: LookupKind;
  /** The code without control characters and surrounding blanks. */
  readonly code: string;
  readonly items: readonly Product[];
}

export interface ProductSearch {
  /** Products with exactly this code come first. `categoryUUId` null = all categories. */
  filterProducts(products: readonly Product[], categoryUUId: string | null, query: string): readonly Product[];
  /** The products that a scan or a typed word finds in the item lookup. */
  resolveScannedCode(products: readonly Product[], code: string, limit?: number): Lookup;
}

export const LOOKUP_LIST_LIMIT = 8;

const CONTROL_CHARACTERS = /\p{Cc}/gu; // some scanners send one before or behind the code

export const cleanLookupCode = (code: string): string => code.replace(CONTROL_CHARACTERS, '').trim();

/** Products with this barcode, then those with this SKU; each product once. */
export function exactCodeMatches(products: readonly Product[], code: string): readonly Product[] {
  const wanted = cleanLookupCode(code).toLowerCase();
  if (wanted === '') return [];
  const [byBarcode, bySku]: [Product[], Product[]] = [[], []];
  for (const product of products) {
    if (product.barCode.toLowerCase() === wanted) byBarcode.push(product);
    else if (product.skuCode.toLowerCase() === wanted) bySku.push(product);
  }
  return [...byBarcode, ...bySku];
}

/** The product of a scanned code, where only one is wanted. */
export const productOfCode = (products: readonly Product[], code: string): Product | undefined =>
  exactCodeMatches(products, code)[0];

export function createProductSearch(): ProductSearch {
  const known = new WeakMap<Product, ProductSearchKeys>();

  function productSearchKeys(product: Product): ProductSearchKeys {
    const made = known.get(product);
    if (made) return made;
    const { title, barCode, skuCode, localName } = product;
    const keys = {
      name: title.toLowerCase(),
      bar: barCode.toLowerCase(),
      sku: skuCode.toLowerCase(),
      local: localName.toLowerCase(),
    };
    known.set(product, keys);
    return keys;
  }

  function filterProducts(products: readonly Product[], categoryUUId: string | null, query: string): readonly Product[] {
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
