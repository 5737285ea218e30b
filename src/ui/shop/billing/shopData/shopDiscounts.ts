// The shop's own discounts: which one a product gets by itself, and which ones a cashier can choose. Ended discounts are no longer given.

import { type Discount, isForProducts } from '../../../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import type { ShopLists } from './shopLists.ts';

export function productDiscount({ discountUUId }: Product, discounts: ShopLists['discounts']): Discount | null {
  const discount = discountUUId ? discounts.get(discountUUId) : undefined;
  return discount && isForProducts(discount) ? discount : null;
}

/** `own`: the uuid of the discount that the line has already. It is offered even when it has ended, so that the line can still name it. */
export const discountsToChoose = (discounts: ShopLists['discounts'], own: string | null): readonly Discount[] =>
  [...discounts.values()].filter(({ isActive, uuid }) => isActive || uuid === own);
