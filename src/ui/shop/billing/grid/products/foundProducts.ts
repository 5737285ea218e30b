// Which products the grid shows. A typed text that matches nothing in the chosen category is looked for in all of them: whoever types a name or a
// code wants that product.

import type { Product } from '../../../../../rules/shop/products/productRecord.ts';
import type { ProductSearch } from '../../../../../rules/shop/products/productSearch.ts';
import { type CategoryTab, FAVOURITES_TAB } from '../../../products/favourites.ts';

export interface Shelves {
  readonly products: readonly Product[];
  /** In their own order. */
  readonly favourites: readonly Product[];
}

export function foundProducts(
  { filterProducts }: Pick<ProductSearch, 'filterProducts'>,
  { products, favourites }: Shelves,
  tab: CategoryTab,
  query: string,
): readonly Product[] {
  const isTyped = query.trim() !== '';
  if (tab === FAVOURITES_TAB && !isTyped) return favourites;
  const here = filterProducts(products, tab === FAVOURITES_TAB ? null : tab, query);
  return isTyped && here.length === 0 ? filterProducts(products, null, query) : here;
}
