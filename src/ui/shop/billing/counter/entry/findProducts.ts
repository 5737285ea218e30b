// What a typed word or a scanned code finds at the counter. A scanner types a key every few milliseconds and the shop may sell 20,000 things,
// so the words of each are put together once, and the search ends as soon as the list is full.

import type { Category } from '../../../../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../../../../rules/shop/products/productRecord.ts';

export const MOST_SUGGESTIONS = 15;

export interface Shelves {
  readonly products: readonly Product[];
  readonly categories: readonly Category[];
}

export interface ProductFinder {
  /** In the order of the shop's list, at most as many as the list shows; `category` null = all of them. */
  suggest(shelves: Shelves, category: Category | null, query: string): readonly Product[];
}

const codeOf = (code: string) => code.trim().toLowerCase();

export function createProductFinder(): ProductFinder {
  const known = new WeakMap<Product, string>();

  function wordsOf(product: Product): string {
    const made = known.get(product);
    if (made !== undefined) return made;
    const { title, otherName, localName, skuCode, barCode } = product;
    const words = [title, otherName, localName, skuCode, barCode].map(codeOf).join('\n');
    known.set(product, words);
    return words;
  }

  return Object.freeze<ProductFinder>({
    suggest({ products, categories }, category, query) {
      const wanted = codeOf(query);
      const named = new Set(categories.filter(({ name }) => codeOf(name).includes(wanted)).map(({ uuid }) => uuid));
      const found: Product[] = [];
      for (const product of products) {
        if (category !== null && product.categoryUUId !== category.uuid) continue;
        if (wanted !== '' && !wordsOf(product).includes(wanted) && !named.has(product.categoryUUId ?? '')) continue;
        found.push(product);
        if (found.length === MOST_SUGGESTIONS) break;
      }
      return found;
    },
  });
}
