// A product as the bill takes it: the list names its taxes, its discount and its unit, and here they are looked up.

import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { numberOf, text } from '../../../../rules/values.ts';
import type { ProductToSell } from '../cart/cartItem.ts';
import { productDiscount } from './shopDiscounts.ts';
import type { ShopLists } from './shopLists.ts';

export function prepareProduct(
  product: Product,
  { taxes, discounts, units }: Pick<ShopLists, 'taxes' | 'discounts' | 'units'>,
): ProductToSell {
  const unit = units.get(String(product.unitId));
  return {
    ...product.record,
    taxes: product.taxes.map(({ uuid }) => {
      const tax = taxes.get(uuid);
      return {
        uuid,
        taxPercentage: numberOf(tax?.percentage),
        approachType: numberOf(tax?.type),
        name: text(tax?.name) ?? '',
        enabled: true,
      };
    }),
    discountPercent: Math.min(100, numberOf(productDiscount(product, discounts)?.value)),
    unitName: text(unit?.code) ?? text(unit?.name) ?? 'PCS',
  };
}
