// The page of the online store as customers see it: what the server tells of it, brought into one form.

import { flagOrNull, isRecord, type JsonRecord, recordsOf } from '../../../values.ts';
import { type StorePageLabel, storePageLabelOf } from './storefrontRecord.ts';

export interface StoreProduct {
  readonly productId: string;
  readonly categoryId: string;
  readonly name: string;
  readonly description: string;
  /** Empty without one. */
  readonly imageUrl: string;
  readonly price: number;
  /** 0 when nothing is taken off. */
  readonly compareAtPrice: number;
  readonly soldOut: boolean;
  /** Null while there are plenty. */
  readonly stockLeft: number | null;
}

export interface StorePreview {
  readonly label: StorePageLabel;
  readonly shop: { readonly name: string; readonly logoUrl: string };
  readonly ordering: {
    readonly themeColor: string;
    readonly announcement: string;
    /** Null: not known. */
    readonly openNow: boolean | null;
    readonly nextOpening: string;
  };
  /** The first one is shown. */
  readonly offers: readonly { readonly title: string }[];
  readonly categories: readonly { readonly categoryId: string; readonly name: string }[];
  readonly products: readonly StoreProduct[];
}

const STOCK_LEFT_LIMIT = 5; // few enough to hurry
const PLACEHOLDER_IMAGE_PATTERN = /(?:^|\/)no_main_product\.[a-z]+(?:\?.*)?$/i; // what the server sends for a product without a photo

const firstTextOf = (...values: readonly unknown[]) =>
  values.find((value): value is string => typeof value === 'string' && value !== '') ?? '';
const idOf = (...values: readonly unknown[]) => String(values.find((value) => value !== undefined && value !== null) ?? '');
const numberOr0 = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : 0);

function pricesOf({ price, discount }: JsonRecord): Pick<StoreProduct, 'price' | 'compareAtPrice'> {
  const [whole, off] = [numberOr0(price), numberOr0(discount)];
  return off > 0 && off < whole ? { price: whole - off, compareAtPrice: whole } : { price: whole, compareAtPrice: 0 };
}

function stockOf({ checkStock, availableQuantity }: JsonRecord): Pick<StoreProduct, 'soldOut' | 'stockLeft'> {
  if (checkStock !== true || typeof availableQuantity !== 'number' || !Number.isFinite(availableQuantity)) {
    return { soldOut: false, stockLeft: null };
  }
  const isFew = availableQuantity > 0 && availableQuantity <= STOCK_LEFT_LIMIT;
  return { soldOut: availableQuantity <= 0, stockLeft: isFew ? Math.floor(availableQuantity) : null };
}

function productOf(product: JsonRecord): StoreProduct {
  const photo = firstTextOf(product.photo, product.image);
  return {
    productId: idOf(product.productId, product.id),
    categoryId: idOf(product.categoryId),
    name: firstTextOf(product.title, product.name),
    description: firstTextOf(product.description, product.desc),
    imageUrl: PLACEHOLDER_IMAGE_PATTERN.test(photo) ? '' : photo,
    ...pricesOf(product),
    ...stockOf(product),
  };
}

export function readStorePreview({ store, features, categories, products }: JsonRecord): StorePreview {
  const shop = isRecord(store) ? store : {};
  return {
    label: storePageLabelOf(isRecord(features) ? features.label : null) ?? 0,
    shop: { name: firstTextOf(shop.name), logoUrl: firstTextOf(shop.logo, shop.logoUrl) },
    ordering: {
      themeColor: firstTextOf(shop.themeColor),
      announcement: firstTextOf(shop.announcement),
      openNow: flagOrNull(shop.open),
      nextOpening: firstTextOf(shop.nextOpening),
    },
    offers: [],
    categories: recordsOf(categories)
      .filter(({ id }) => id !== 'all')
      .map(({ categoryId, id, categoryName, name }) => ({
        categoryId: idOf(categoryId, id),
        name: firstTextOf(categoryName, name),
      })),
    products: recordsOf(products).map(productOf),
  };
}
