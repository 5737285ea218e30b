// The shop's own discounts: what comes off a product by itself, and what a cashier can choose. One that its owner has ended is given no more.

import { PERCENTAGE } from '../../../../rules/shop/billing/billTotals.ts';
import type { Discount } from '../../../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import type { ShopLists } from './shopLists.ts';

/** Only a percentage is taken off a product by itself. */
export function productDiscount({ discountUUId }: Product, discounts: ShopLists['discounts']): Discount | null {
  const discount = discountUUId ? discounts.get(discountUUId) : undefined;
  return discount?.isActive && discount.type === PERCENTAGE && (discount.value ?? 0) > 0 ? discount : null;
}

/** `own`: the uuid of what the line has already; it keeps its name there whatever became of it. */
export const discountsToChoose = (discounts: ShopLists['discounts'], own: string | null): readonly Discount[] =>
  [...discounts.values()].filter(({ isActive, uuid }) => isActive || uuid === own);
