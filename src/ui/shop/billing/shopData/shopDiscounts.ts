// The shop's own discounts: what comes off a product by itself, and what a cashier can choose. One that its owner has ended is given no more.

import { type Discount, isForProducts } from '../../../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import type { ShopLists } from './shopLists.ts';

export function productDiscount({ discountUUId }: Product, discounts: ShopLists['discounts']): Discount | null {
  const discount = discountUUId ? discounts.get(discountUUId) : undefined;
  return discount && isForProducts(discount) ? discount : null;
}

/** `own`: the uuid of what the line has already; it keeps its name there whatever became of it. */
export const discountsToChoose = (discounts: ShopLists['discounts'], own: string | null): readonly Discount[] =>
  [...discounts.values()].filter(({ isActive, uuid }) => isActive || uuid === own);
