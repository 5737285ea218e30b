// The shop's own discounts: what comes off a product by itself, and what a cashier can choose. One that its owner has ended is given no more.

import type { DiscountRecord } from '../../../../contracts/records.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { numberOf } from '../../../../rules/values.ts';
import type { ShopLists } from './shopLists.ts';

const PERCENTAGE = 0;

const isGiven = ({ isActive }: DiscountRecord) => isActive !== false;

/** Only a percentage is taken off a product by itself. */
export function productDiscount({ discountUUId }: Product, discounts: ShopLists['discounts']): DiscountRecord | null {
  const discount = discountUUId ? discounts.get(discountUUId) : undefined;
  if (!discount || !isGiven(discount) || Number(discount.type) !== PERCENTAGE) return null;
  return numberOf(discount.value) > 0 ? discount : null;
}

/** `own`: the uuid of what the line has already; it keeps its name there whatever became of it. */
export const discountsToChoose = (discounts: ShopLists['discounts'], own: string | null): readonly DiscountRecord[] =>
  [...discounts.values()].filter((discount) => isGiven(discount) || discount.uuid === own);
