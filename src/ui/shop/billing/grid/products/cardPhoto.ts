import type { ProductRecord } from '../../../../../contracts/records.ts';
import { photoOf } from '../../../../../rules/shop/products/goodsShape.ts';

const SHOWS_PHOTO = 1;
const ADDRESS = /^(http|\/|data:image)/i;

/** Its address; undefined where the shop has chosen the shape, or has no picture that a page can show. */
export function cardPhotoOf({ photo, photoDisplayType }: ProductRecord): string | undefined {
  const address = Number(photoDisplayType) === SHOWS_PHOTO ? photoOf(photo) : '';
  return ADDRESS.test(address) ? address : undefined;
}
