import { type RefObject, useMemo, useState } from 'react';
import { readStoredJson } from '../../../../base/pageStore.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import {
  type CategoryTab,
  categoryInUse,
  FAVOURITES_KEY,
  orderByFavourites,
  readFavourites,
} from '../../../products/favourites.ts';
import { useCart } from '../../cart/CartProvider.tsx';
import type { ShopDataView } from '../../shopData/shopData.ts';
import type { BillingDesk } from '../billingDesk.ts';
import type { BillingDisplaySettings } from '../displaySettings.ts';
import { CategoryBar } from './CategoryBar.tsx';
import { foundProducts } from './foundProducts.ts';
import type { ProductClick } from './ProductCard.tsx';
import { ProductFinder } from './ProductFinder.tsx';
import { ProductGrid } from './ProductGrid.tsx';
import { ProductsToCome } from './ProductsToCome.tsx';

export interface ProductsPaneProps {
  readonly lists: Pick<ShopDataView, 'products' | 'categories' | 'discounts' | 'isLoaded'>;
  readonly displaySettings: BillingDisplaySettings;
  /** The same for as long as the screen shows. */
  readonly onProductClick: ProductClick;
  readonly desk: BillingDesk;
  readonly isAsking: boolean;
  readonly searchField: RefObject<HTMLInputElement | null>;
}

/** The products of the shop, by favourites, category or search. The search field takes scans even before the products are read. */
export function ProductsPane({ lists, displaySettings, onProductClick, desk, isAsking, searchField }: ProductsPaneProps) {
  const { products, categories, discounts, isLoaded } = lists;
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
    () => foundProducts(productSearch, { products, favourites }, category, query),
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
        <ProductFinder onQuery={setQuery} desk={desk} isReady={isLoaded && !isAsking} searchField={searchField} />
      </div>
      {isLoaded ? (
        <ProductGrid
          products={found}
          cartItems={items}
          discountMap={discounts}
          categories={categories}
          onProductClick={onProductClick}
          displaySettings={displaySettings}
          resetKey={`${category ?? ''}|${query.trim().toLowerCase()}`}
        />
      ) : (
        <ProductsToCome />
      )}
    </>
  );
}
