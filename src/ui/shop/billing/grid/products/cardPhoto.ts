import type { Product } from '../../../../../rules/shop/products/productRecord.ts';

const ADDRESS = /^(http|\/|data:image)/i;

/** The address of the product's photo; undefined when the shop chose a shape instead, or a picture that a page can't show. */
export function cardPhotoOf({ photo }: Product): string | undefined {
  return ADDRESS.test(photo) ? photo : undefined;
}
