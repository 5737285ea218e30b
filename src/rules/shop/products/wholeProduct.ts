// A save replaces the whole product on the server, and a row of a list doesn't say what is taxed: whoever saves such a one takes the taxes
// off the product. So only this is ever written back.

import { numberOrNull, text } from '../../values.ts';
import { photoOf } from '../photo.ts';
import type { Product } from './productRecord.ts';

const PHOTO_END = /\.(?:jpe?g|png|webp)(?=$|[?#])/i;

const isNamed = ({ uuid }: { readonly uuid: string }) => uuid !== ''; // by nothing else is it sent

export type WholeProduct = Readonly<NonNullable<ReturnType<typeof wholeProductOf>>>;
/** Null for one that is known in part. */
export function wholeProductOf(product: Product | null) {
  if (!product) return null;
  const { listTaxes, taxIds, isTaxFree, photo, photoExtension, sellingPrice, price, purchasePrice } = product.record;
  if (!Array.isArray(listTaxes) && !Array.isArray(taxIds)) return null;
  const taxes = product.taxes.filter(isNamed);
  const storedPhoto = photoOf(photo);
  return {
    ...product,
    /** Null when nobody has said: a form that showed 0 would give the goods away. */
    sellingPrice: numberOrNull(sellingPrice ?? price),
    purchasePrice: numberOrNull(purchasePrice),
    taxes,
    modifiers: product.modifiers.filter(isNamed),
    /** Its taxes apply. */
    isTaxed: typeof isTaxFree === 'boolean' ? isTaxFree : taxes.length > 0, // the server's word for "taxes apply"
    /** Its address, also while the shop shows the shape. */
    storedPhoto,
    /** ".jpg"; empty without a photo. */
    photoExtension: text(photoExtension) ?? PHOTO_END.exec(storedPhoto)?.[0].toLowerCase() ?? '', // this computer's own records lack it
  };
}
