// Makes a listed product ready for the bill: the list only names its taxes, its discount and its unit, and they are looked up here.

import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { itemTaxOf, type ProductToSell } from '../cart/cartItem.ts';
import { productDiscount } from './shopDiscounts.ts';
import type { ShopLists } from './shopLists.ts';

export function unitNameOf({ unitId }: Product, units: ShopLists['units']): string {
  const unit = units.get(String(unitId));
  return unit?.code || unit?.name || 'PCS';
}

export const prepareProduct = (
  product: Product,
  { taxes, discounts, units }: Pick<ShopLists, 'taxes' | 'discounts' | 'units'>,
): ProductToSell => ({
  ...product,
  taxes: product.taxes.map(({ uuid }) =>
    itemTaxOf(taxes.get(uuid) ?? { uuid, serverId: null, name: '', percentage: null, type: 0 }),
  ),
  discountPercent: Math.min(100, productDiscount(product, discounts)?.value ?? 0),
  unitName: unitNameOf(product, units),
});
