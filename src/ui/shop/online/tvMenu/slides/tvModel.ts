// The store as the television sees it: what the server tells of it, brought into one form.

import { isRecord, type JsonRecord, recordsOf } from '../../../../../rules/values.ts';

export interface TvProduct {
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

export interface TvModel {
  readonly shop: { readonly name: string; readonly logoUrl: string; readonly currency: string };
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
  readonly products: readonly TvProduct[];
}

const STOCK_LEFT_LIMIT = 5; // few enough to hurry
const PLACEHOLDER_IMAGE_PATTERN = /(?:^|\/)no_main_product\.[a-z]+(?:\?.*)?$/i; // what the server sends for a product without a photo

const firstTextOf = (...values: readonly unknown[]) =>
  values.find((value): value is string => typeof value === 'string' && value !== '') ?? '';
const idOf = (...values: readonly unknown[]) => String(values.find((value) => value !== undefined && value !== null) ?? '');
const numberOr0 = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : 0);

function pricesOf({ price, discount }: JsonRecord): Pick<TvProduct, 'price' | 'compareAtPrice'> {
  const [whole, off] = [numberOr0(price), numberOr0(discount)];
  return off > 0 && off < whole ? { price: whole - off, compareAtPrice: whole } : { price: whole, compareAtPrice: 0 };
}

function stockOf({ checkStock, availableQuantity }: JsonRecord): Pick<TvProduct, 'soldOut' | 'stockLeft'> {
  if (checkStock !== true || typeof availableQuantity !== 'number' || !Number.isFinite(availableQuantity)) {
    return { soldOut: false, stockLeft: null };
  }
  const isFew = availableQuantity > 0 && availableQuantity <= STOCK_LEFT_LIMIT;
  return { soldOut: availableQuantity <= 0, stockLeft: isFew ? Math.floor(availableQuantity) : null };
}

function productOf(product: JsonRecord): TvProduct {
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

/** Of the preview that the server gives, with the currency of the television's settings in it. */
export function buildTvModel({ store, categories, products, currencySymbol }: Readonly<JsonRecord>): TvModel {
  const shop = isRecord(store) ? store : {};
  return {
    shop: {
      name: firstTextOf(shop.name),
      logoUrl: firstTextOf(shop.logo, shop.logoUrl),
      currency: firstTextOf(currencySymbol).trim() || '₹',
    },
    ordering: {
      themeColor: firstTextOf(shop.themeColor),
      announcement: firstTextOf(shop.announcement),
      openNow: typeof shop.open === 'boolean' ? shop.open : null,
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
