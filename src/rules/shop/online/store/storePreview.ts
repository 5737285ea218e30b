// The online store's page as customers see it, read from the server's answer.

import {
  firstTextIn,
  flagOrNull,
  isRecord,
  type JsonRecord,
  numberOf,
  recordOf,
  recordsOf,
  trimmedTextOf,
} from '../../../values.ts';
import { photoOf } from '../../photo.ts';
import { storePageLabelOf } from './storefrontRecord.ts';

const STOCK_LEFT_LIMIT = 5; // customers are told how many are left when there are no more than this
/** The page shows the first offer; the server doesn't send any yet. */
const NO_OFFERS: readonly { readonly title: string }[] = [];

const idOf = (...values: readonly unknown[]) => String(values.find((value) => value !== undefined && value !== null) ?? '');

/** `compareAtPrice`: the price before the discount; 0 without a discount. */
function pricesOf({ price, discount }: JsonRecord) {
  const [whole, off] = [numberOf(price), numberOf(discount)];
  const isReduced = off > 0 && off < whole;
  return { price: isReduced ? whole - off : whole, compareAtPrice: isReduced ? whole : 0 };
}

/** `stockLeft`: null unless only a few are left. */
function stockOf({ checkStock, availableQuantity: left }: JsonRecord) {
  if (checkStock !== true || typeof left !== 'number' || !Number.isFinite(left)) return { soldOut: false, stockLeft: null };
  return { soldOut: left <= 0, stockLeft: left > 0 && left <= STOCK_LEFT_LIMIT ? Math.floor(left) : null };
}

function readProduct(product: JsonRecord) {
  return {
    productId: idOf(product.productId, product.id),
    categoryId: idOf(product.categoryId),
    name: firstTextIn(product, 'title', 'name'),
    description: firstTextIn(product, 'description', 'desc'),
    /** Empty without one. */
    imageUrl: photoOf(firstTextIn(product, 'photo', 'image')),
    ...pricesOf(product),
    ...stockOf(product),
  };
}
export type StoreProduct = ReturnType<typeof readProduct>;

export function readStorePreview({ store, features, categories, products }: JsonRecord) {
  const shop = recordOf(store);
  return {
    label: storePageLabelOf(isRecord(features) ? features.label : null) ?? 0,
    shop: { name: trimmedTextOf(shop.name), logoUrl: firstTextIn(shop, 'logo', 'logoUrl') },
    ordering: {
      themeColor: trimmedTextOf(shop.themeColor),
      announcement: trimmedTextOf(shop.announcement),
      /** Null when unknown. */
      openNow: flagOrNull(shop.open),
      nextOpening: trimmedTextOf(shop.nextOpening),
    },
    offers: NO_OFFERS,
    categories: recordsOf(categories)
      .filter(({ id }) => id !== 'all')
      .map(({ categoryId, id, categoryName, name }) => ({
        categoryId: idOf(categoryId, id),
        name: trimmedTextOf(categoryName) || trimmedTextOf(name),
      })),
    products: recordsOf(products).map(readProduct),
  };
}
export type StorePreview = ReturnType<typeof readStorePreview>;
