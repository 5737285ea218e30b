import type { ProductRecord } from '../../../../contracts/records.ts';
import type { Shop } from '../../../base/shop.ts';

/** The first one in the list with exactly this barcode or SKU, in any case. */
export function productOfCode(
  products: readonly ProductRecord[],
  code: string,
  { productSearchKeys }: Pick<Shop['productSearch'], 'productSearchKeys'>,
): ProductRecord | undefined {
  const wanted = code.trim().toLowerCase();
  if (wanted === '') return undefined;
  return products.find((product) => {
    const { bar, sku } = productSearchKeys(product);
    return bar === wanted || sku === wanted;
  });
}
