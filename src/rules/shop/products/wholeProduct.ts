// A product as it is sent to be saved. A save replaces the whole product on the server, and a row of a list doesn't hold its
// taxes: saving such a row would delete them. So only products made by `wholeProductOf` are saved.

import { numberOrNull, text } from '../../values.ts';
import { photoOf } from '../photo.ts';
import type { Product } from './productRecord.ts';

const PHOTO_END = /\.(?:jpe?g|png|webp)(?=$|[?#])/i;

const isNamed = ({ uuid }: { readonly uuid: string }) => uuid !== ''; // the server knows taxes and modifiers by uuid only

export type WholeProduct = Readonly<NonNullable<ReturnType<typeof wholeProductOf>>>;
/** Null when the product's taxes are unknown. */
export function wholeProductOf(product: Product | null) {
  if (!product) return null;
  const { listTaxes, taxIds, isTaxFree, photo, photoExtension, sellingPrice, price, purchasePrice } = product.record;
  if (!Array.isArray(listTaxes) && !Array.isArray(taxIds)) return null;
  const taxes = product.taxes.filter(isNamed);
  const storedPhoto = photoOf(photo);
  return {
    ...product,
    /** Null when unknown: a form that showed 0 would give the goods away. */
    sellingPrice: numberOrNull(sellingPrice ?? price),
    purchasePrice: numberOrNull(purchasePrice),
    taxes,
    modifiers: product.modifiers.filter(isNamed),
    // Despite its name, the server's `isTaxFree` is true when taxes apply.
    isTaxed: typeof isTaxFree === 'boolean' ? isTaxFree : taxes.length > 0,
    /** The photo's URL, also while the shop shows the shape instead. */
    storedPhoto,
    /** ".jpg"; empty without a photo. */
    photoExtension: text(photoExtension) ?? PHOTO_END.exec(storedPhoto)?.[0].toLowerCase() ?? '', // missing in local records
  };
}
