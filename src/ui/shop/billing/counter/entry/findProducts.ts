// What a typed word or a scanned code finds at the counter. A scanner types a key every few milliseconds and the shop may sell 20,000 things,
// so the words of each are put together once, and the search ends as soon as the list is full.

import type { CategoryRecord, ProductRecord } from '../../../../../contracts/records.ts';

export const MOST_SUGGESTIONS = 15;

export interface Shelves {
  readonly products: readonly ProductRecord[];
  readonly categories: readonly CategoryRecord[];
}

export interface ProductFinder {
  /** In the order of the shop's list, at most as many as the list shows; `category` null = all of them. */
  suggest(shelves: Shelves, category: CategoryRecord | null, query: string): readonly ProductRecord[];
  /** The first one with exactly this barcode or SKU. */
  byCode(products: readonly ProductRecord[], code: string): ProductRecord | null;
}

const codeOf = (code: unknown) =>
  String(code ?? '')
    .trim()
    .toLowerCase();

export function createProductFinder(): ProductFinder {
  const known = new WeakMap<ProductRecord, string>();

  function wordsOf(product: ProductRecord): string {
    const made = known.get(product);
    if (made !== undefined) return made;
    const { title, name, localName, skuCode, barCode } = product;
    const words = [title, name, localName, skuCode, barCode].map(codeOf).join('\n');
    known.set(product, words);
    return words;
  }

  return Object.freeze<ProductFinder>({
    suggest({ products, categories }, category, query) {
      const wanted = codeOf(query);
      const named = new Set(categories.filter(({ name }) => codeOf(name).includes(wanted)).map(({ uuid }) => uuid));
      const found: ProductRecord[] = [];
      for (const product of products) {
        if (category !== null && product.categoryUUId !== category.uuid) continue;
        if (wanted !== '' && !wordsOf(product).includes(wanted) && !named.has(product.categoryUUId)) continue;
        found.push(product);
        if (found.length === MOST_SUGGESTIONS) break;
      }
      return found;
    },
    byCode(products, code) {
      const wanted = codeOf(code);
      if (wanted === '') return null;
      return products.find(({ barCode, skuCode }) => codeOf(barCode) === wanted || codeOf(skuCode) === wanted) ?? null;
    },
  });
}
