// What the product form holds: all that is typed as text, as the shop writes it.

import type { ProductDetail } from '../../../../contracts/records.ts';
import { photoOf } from '../../../../rules/shop/products/goodsShape.ts';
import {
  categoryIdOf,
  discountIdOf,
  isByWeight,
  modifierIdsOf,
  taxIdsOf,
  unitIdOf,
} from '../../../../rules/shop/products/productLinks.ts';
import { numberOf, text } from '../../../../rules/values.ts';
import { DEFAULT_COLOUR } from '../../../base/choices/serverCodes.ts';
import { formatQuantity, toFixedOrBlank } from '../../../base/numbers/digits.ts';

/** What isn't chosen is an empty text. */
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

/** A picture made small enough to travel with the product. */
export interface NewPicture {
  readonly base64: string;
  /** The same, to be shown. */
  readonly dataUrl: string;
  /** ".jpg" */
  readonly ext: string;
}

export interface ProductPicture {
  /** Its address; empty without one. */
  readonly shown: string;
  readonly ext: string;
  /** Null while it is the one that the server has. */
  readonly chosen: NewPicture | null;
  /** The server's own is to go. */
  readonly isRemoved: boolean;
  /** Taken to fill the form, not chosen by the user. */
  readonly isFromPacket: boolean;
}

export interface FormStart {
  /** Of a code that was scanned and belongs to nothing yet. */
  readonly barcode: string;
  readonly turnOnTracking: boolean;
  readonly decimals: number;
}

export const SQUARE = 1;
const SHOWS_PICTURE = 1;
const PICTURE_END = /\.(?:jpe?g|png|webp)(?=$|[?#])/i;

const typed = (value: unknown) => String(value ?? '');

/** Null for a new product. */
export function valuesOf(product: ProductDetail | null, { barcode, turnOnTracking, decimals }: FormStart): ProductValues {
  const known = product ?? {};
  const taxIds = taxIdsOf(known);
  const lowStock = numberOf(known.lowStockReminder);
  return {
    name: typed(known.title ?? known.name),
    localName: typed(known.localName),
    categoryId: categoryIdOf(known) ?? '',
    byWeight: isByWeight(known),
    price: toFixedOrBlank(known.sellingPrice, decimals),
    cost: toFixedOrBlank(known.purchasePrice, decimals),
    barcode: typed(known.barCode) || barcode,
    sku: typed(known.skuCode),
    unitId: typed(unitIdOf(known)),
    discountId: discountIdOf(known) ?? '',
    description: typed(known.description),
    trackStock: turnOnTracking || known.trackStock === true,
    stock: known.stockInHand == null ? '' : formatQuantity(numberOf(known.stockInHand)),
    lowStock: lowStock === 0 ? '' : String(lowStock),
    preventSale: known.preventSaleWhenOutOfStock === true,
    isTaxed: typeof known.isTaxFree === 'boolean' ? known.isTaxFree : taxIds.length > 0, // the server's word for "taxes apply"
    taxIds,
    modifierIds: modifierIdsOf(known),
    showsPicture: numberOf(known.photoDisplayType) === SHOWS_PICTURE,
    colour: text(known.color) ?? DEFAULT_COLOUR,
    shape: numberOf(known.photoShape) || SQUARE,
  };
}

export function pictureOf(product: ProductDetail | null): ProductPicture {
  const shown = photoOf(product?.photo);
  return {
    shown,
    ext: text(product?.photoExtension) ?? PICTURE_END.exec(shown)?.[0].toLowerCase() ?? '', // this computer's own records lack it
    chosen: null,
    isRemoved: false,
    isFromPacket: false,
  };
}
