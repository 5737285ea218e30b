import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import type { Shop } from '../../../base/shop.ts';

/** The first one in the list with exactly this barcode or SKU, in any case. */
export function productOfCode(
  products: readonly Product[],
  code: string,
  { productSearchKeys }: Pick<Shop['productSearch'], 'productSearchKeys'>,
): Product | undefined {
  const wanted = code.trim().toLowerCase();
  if (wanted === '') return undefined;
  return products.find((product) => {
    const { bar, sku } = productSearchKeys(product);
    return bar === wanted || sku === wanted;
  });
}
