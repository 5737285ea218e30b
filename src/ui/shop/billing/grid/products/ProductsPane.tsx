import { type RefObject, useMemo, useState } from 'react';
import type { ProductRecord } from '../../../../../contracts/records.ts';
import { readStoredJson } from '../../../../base/pageStore.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import {
  type CategoryTab,
  categoryInUse,
  FAVOURITES_KEY,
  FAVOURITES_TAB,
  orderByFavourites,
  readFavourites,
} from '../../../products/favourites.ts';
import { useCart } from '../../cart/CartProvider.tsx';
import type { ShopLists } from '../../shopData/shopLists.ts';
import type { BillingDisplaySettings } from '../displaySettings.ts';
import { CategoryBar } from './CategoryBar.tsx';
import type { ProductClick } from './ProductCard.tsx';
import { ProductFinder } from './ProductFinder.tsx';
import { ProductGrid } from './ProductGrid.tsx';

export interface ProductsPaneProps {
  readonly lists: Pick<ShopLists, 'products' | 'categories' | 'discounts'>;
  readonly displaySettings: BillingDisplaySettings;
  /** The same for as long as the screen shows. */
  readonly onProductClick: ProductClick;
  /** Null when no product has that code. */
  readonly onCode: (code: string) => ProductRecord | null;
  readonly searchField: RefObject<HTMLInputElement | null>;
  /** Gives the code that was scanned before this came, the first time; empty when there is none. */
  readonly takeScanned: () => string;
}

/** Everything that the shop sells: favourites, categories, and what a typed word finds. */
export function ProductsPane({ lists, displaySettings, onProductClick, onCode, searchField, takeScanned }: ProductsPaneProps) {
  const { products, categories, discounts } = lists;
  const { store, businessKeys, productSearch } = useShop();
  const { items } = useCart();
  const [favouriteKeys] = useState(() => {
    const key = businessKeys.scopedKey(FAVOURITES_KEY);
    return readFavourites(key && readStoredJson(store, key));
  });
  const [chosen, setChosen] = useState<CategoryTab>();
  const [query, setQuery] = useState('');

  const favourites = useMemo(() => orderByFavourites(products, favouriteKeys), [products, favouriteKeys]);
  const category = categoryInUse(chosen, favourites.length);
  const found = useMemo(
    () =>
      category === FAVOURITES_TAB
        ? productSearch.filterProducts(favourites, null, query)
        : productSearch.filterProducts(products, category, query),
    [productSearch, products, favourites, category, query],
  );

  return (
    <>
      <div className="pick">
        <CategoryBar
          categories={categories}
          selectedCategoryId={category}
          onCategorySelect={setChosen}
          favouriteCount={favourites.length}
        />
        <ProductFinder onQuery={setQuery} onCode={onCode} searchField={searchField} takeScanned={takeScanned} />
      </div>
      <ProductGrid
        products={found}
        cartItems={items}
        discountMap={discounts}
        categories={categories}
        onProductClick={onProductClick}
        displaySettings={displaySettings}
        resetKey={`${category ?? ''}|${query.trim().toLowerCase()}`}
      />
    </>
  );
}
