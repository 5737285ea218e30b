import type { Product } from '../../../../../rules/shop/products/productRecord.ts';

const ADDRESS = /^(http|\/|data:image)/i;

/** Its address; undefined where the shop has chosen the shape, or has no picture that a page can show. */
export function cardPhotoOf({ photo }: Product): string | undefined {
  return ADDRESS.test(photo) ? photo : undefined;
}
