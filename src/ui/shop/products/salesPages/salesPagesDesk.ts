// Arranges the favourites of the billing screen. Nothing is stored before "Done": a user who leaves in another way keeps the old order.

import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { readStoredJson } from '../../../base/pageStore.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { FAVOURITES_KEY, favouriteKeyOf, orderByFavourites, readFavourites } from '../favourites.ts';

export interface SalesPagesView {
  /** Null until they have loaded. */
  readonly products: readonly Product[] | null;
  /** Why they could not be loaded. */
  readonly problem: Said | null;
  /** All stored keys, including those of products that are no longer sold. */
  readonly keys: readonly string[];
  /** The key of the tile that is being moved. */
  readonly picked: string | null;
  readonly isChanged: boolean;
  /** The search for products to add; emptied once one is added. */
  readonly search: string;
}

export interface SalesPagesDesk extends Desk<SalesPagesView> {
  tiles(): readonly Product[];
  /** Picks a tile, releases it, or moves the picked tile to the place of this one. */
  press(key: string): void;
  /** Moves the picked tile by one place. */
  step(by: -1 | 1): void;
  /** Removes the picked tile. */
  remove(): void;
  type(search: string): void;
  add(product: Product): void;
  /** The products that can still be added, found by a part of their name or barcode. */
  candidates(search: string): readonly Product[];
  /** False when nothing was changed, or when the storage is full. */
  keep(): boolean;
  forgetProblem(): void;
}

function moveFavourite<Item>(items: readonly Item[], from: number, to: number): readonly Item[] {
  const item = items[from];
  const target = Math.min(Math.max(to, 0), items.length - 1);
  return item === undefined || target === from ? items : items.toSpliced(from, 1).toSpliced(target, 0, item);
}

export type SalesPagesDeps = Pick<Shop, 'calls' | 'store' | 'businessKeys' | 'log'> & {
  /** Sorts names as the language of the screens does. */
  readonly compare: (a: string, b: string) => number;
};

export function createSalesPagesDesk({ calls, store, businessKeys, log, compare }: SalesPagesDeps): SalesPagesDesk {
  const place = businessKeys.scopedKey(FAVOURITES_KEY);
  const { view, subscribe, change } = createView<SalesPagesView>({
    products: null,
    problem: null,
    keys: readFavourites(place && readStoredJson(store, place)),
    picked: null,
    isChanged: false,
    search: '',
  });
  const tiles = () => orderByFavourites(view().products ?? [], view().keys);
  const tileKeys = () => tiles().map(favouriteKeyOf);
  const put = (keys: readonly string[], picked: string | null) => change({ keys, picked, isChanged: true });

  return Object.freeze<SalesPagesDesk>({
    view,
    subscribe,
    open() {
      let isShown = true;
      calls.catalog.listProducts().then(
        (products) => isShown && change({ products }),
        (error: unknown) => {
          log('salesPages.notLoaded', { error: String(error) });
          if (isShown) change({ products: [], problem: saidBy(error, 'webParity.salesPageLoadFailed') });
        },
      );
      return () => {
        isShown = false;
      };
    },
    tiles,
    press(key) {
      const { picked } = view();
      if (picked === null || picked === key) return change({ picked: picked === null ? key : null });
      const keys = tileKeys();
      put(moveFavourite(keys, keys.indexOf(picked), keys.indexOf(key)), null);
    },
    step(by) {
      const { picked } = view();
      const keys = tileKeys();
      const from = picked === null ? -1 : keys.indexOf(picked);
      if (from >= 0) put(moveFavourite(keys, from, from + by), picked);
    },
    remove: () =>
      put(
        tileKeys().filter((key) => key !== view().picked),
        null,
      ),
    type: (search) => change({ search }),
    add(product) {
      change({ search: '' });
      const key = favouriteKeyOf(product);
      const keys = tileKeys();
      if (key !== '' && !keys.includes(key)) put([...keys, key], view().picked);
    },
    candidates(search) {
      const there = new Set(tileKeys());
      const wanted = search.trim().toLowerCase();
      return (view().products ?? [])
        .filter((product) => product.isActive && !there.has(favouriteKeyOf(product)))
        .filter((product) => [product.title, product.barCode].some((said) => said.toLowerCase().includes(wanted)))
        .map((product) => ({ product, name: product.title.toLowerCase() }))
        .sort((a, b) => compare(a.name, b.name))
        .map(({ product }) => product);
    },
    keep() {
      if (!view().isChanged || place === null) return false;
      const keys = tileKeys();
      change({ isChanged: false });
      if (keys.length > 0) return store.set(place, JSON.stringify(keys));
      store.remove(place);
      return true;
    },
    forgetProblem: () => change({ problem: null }),
  });
}
