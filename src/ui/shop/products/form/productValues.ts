// The values of the product form. What is typed stays text, written as the shop writes it.

import { isSoldByWeight } from '../../../../rules/shop/billing/billTotals.ts';
import type { WholeProduct } from '../../../../rules/shop/products/wholeProduct.ts';
import { DEFAULT_COLOUR } from '../../../base/choices/serverCodes.ts';
import { formatQuantity, toFixedOrBlank } from '../../../base/numbers/digits.ts';

/** A choice that was not made is an empty text. */
export interface ProductValues {
  readonly name: string;
  readonly localName: string;
  readonly categoryId: string;
  readonly byWeight: boolean;
  readonly price: string;
  readonly cost: string;
  readonly barcode: string;
  readonly sku: string;
  readonly unitId: string;
  readonly discountId: string;
  readonly description: string;
  readonly trackStock: boolean;
  readonly stock: string;
  readonly lowStock: string;
  readonly preventSale: boolean;
  readonly isTaxed: boolean;
  readonly taxIds: readonly string[];
  readonly modifierIds: readonly string[];
  readonly showsPicture: boolean;
  readonly colour: string;
  readonly shape: number;
}

/** A picture, made small enough to be sent with the product. */
export interface NewPicture {
  readonly base64: string;
  /** The same picture as a data URL, to be shown. */
  readonly dataUrl: string;
  /** ".jpg" */
  readonly ext: string;
}

export interface ProductPicture {
  /** The address of the picture; empty without one. */
  readonly shown: string;
  readonly ext: string;
  /** Null unless a new picture was chosen. */
  readonly chosen: NewPicture | null;
  /** The server's picture is to be removed. */
  readonly isRemoved: boolean;
  /** True for the photo that filled in the form, false for a picture that the user chose. */
  readonly isFromPacket: boolean;
}

export interface FormStart {
  /** A scanned code that no product has yet; else empty. */
  readonly barcode: string;
  readonly turnOnTracking: boolean;
  readonly decimals: number;
}

export const SQUARE = 1;

/** `product`: null for a new one. */
export function valuesOf(product: WholeProduct | null, { barcode, turnOnTracking, decimals }: FormStart): ProductValues {
  const { lowStockReminder = null, stockInHand = null } = product ?? {};
  return {
    name: product?.title ?? '',
    localName: product?.localName ?? '',
    categoryId: product?.categoryUUId ?? '',
    byWeight: product !== null && isSoldByWeight(product),
    price: toFixedOrBlank(product?.sellingPrice, decimals),
    cost: toFixedOrBlank(product?.purchasePrice, decimals),
    barcode: product?.barCode || barcode,
    sku: product?.skuCode ?? '',
    unitId: String(product?.unitId ?? ''),
    discountId: product?.discountUUId ?? '',
    description: product?.description ?? '',
    trackStock: turnOnTracking || (product?.trackStock ?? false),
    stock: stockInHand === null ? '' : formatQuantity(stockInHand),
    lowStock: String(lowStockReminder || ''),
    preventSale: product?.preventSaleWhenOutOfStock ?? false,
    isTaxed: product?.isTaxed ?? false,
    taxIds: product?.taxes.map(({ uuid }) => uuid) ?? [],
    modifierIds: product?.modifiers.map(({ uuid }) => uuid) ?? [],
    showsPicture: product?.showsPhoto ?? false,
    colour: product?.color ?? DEFAULT_COLOUR,
    shape: product?.photoShape || SQUARE,
  };
}

export const pictureOf = (product: WholeProduct | null): ProductPicture => ({
  shown: product?.storedPhoto ?? '',
  ext: product?.photoExtension ?? '',
  chosen: null,
  isRemoved: false,
  isFromPacket: false,
});
