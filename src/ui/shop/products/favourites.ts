// The favourites of the billing screen: the products that a shop sells all day, in an order that the cashiers know by heart.

import type { Product } from '../../../rules/shop/products/productRecord.ts';
import { text } from '../../../rules/values.ts';

/** The storage key of the favourites: each business has its own on this computer. */
export const FAVOURITES_KEY = 'posSalesPageFavourites';

/** Stands for the favourites where other tabs have the uuid of their category. */
export const FAVOURITES_TAB = '__favourites__';

/** Null: all products. */
export type CategoryTab = string | null;

export function favouriteKeyOf({ uuid, serverId }: Product): string {
  if (uuid !== '') return uuid;
  return serverId === null ? '' : `id:${serverId}`;
}

export const readFavourites = (stored: unknown): readonly string[] =>
  Array.isArray(stored) ? [...new Set(stored.filter((key): key is string => text(key) !== null))] : [];

export function orderByFavourites(products: readonly Product[], favourites: readonly string[]): readonly Product[] {
  if (favourites.length === 0) return [];
  const byKey = new Map(products.filter(({ isActive }) => isActive).map((product) => [favouriteKeyOf(product), product]));
  return [...new Set(favourites)].map((key) => byKey.get(key)).filter((product) => product !== undefined);
}

/** `chosen` is undefined until a cashier has chosen a tab. */
export function categoryInUse(chosen: CategoryTab | undefined, favouriteCount: number): CategoryTab {
  if (chosen === undefined) return favouriteCount > 0 ? FAVOURITES_TAB : null;
  return chosen === FAVOURITES_TAB && favouriteCount === 0 ? null : chosen;
}
