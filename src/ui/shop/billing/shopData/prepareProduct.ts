// A product as the bill takes it: the list names its taxes, its discount and its unit, and here they are looked up.

import type { DiscountRecord, ProductRecord } from '../../../../contracts/records.ts';
import { numberOf, recordsOf, text } from '../../../../rules/values.ts';
import type { ProductToSell } from '../cart/cartItem.ts';
import type { ShopLists } from './shopLists.ts';

const PERCENTAGE = 0;

/** Only a percentage is taken off a product by itself, and only while the shop gives it. */
export function productDiscount({ discountUUId }: ProductRecord, discounts: ShopLists['discounts']): DiscountRecord | null {
  const discount = discountUUId ? discounts.get(String(discountUUId)) : undefined;
  if (!discount || discount.isActive === false || Number(discount.type) !== PERCENTAGE) return null;
  return numberOf(discount.value) > 0 ? discount : null;
}

export function prepareProduct(
  product: ProductRecord,
  { taxes, discounts, units }: Pick<ShopLists, 'taxes' | 'discounts' | 'units'>,
): ProductToSell {
  const unit = units.get(String(product.unitId));
  return {
    ...product,
    taxes: recordsOf(product.taxes).map(({ uuid }) => {
      const tax = taxes.get(String(uuid));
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
