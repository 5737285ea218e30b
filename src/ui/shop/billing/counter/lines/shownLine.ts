// What the list shows of a line, as plain values: 300 lines are priced anew at every scan, and only those that come out differently are drawn.

import { roundQuantity } from '../../../../../rules/rounding.ts';
import type { GstLine } from '../../../../../rules/shop/billing/linePricing.ts';
import type { Product } from '../../../../../rules/shop/products/productRecord.ts';
import type { CartItem } from '../../cart/cartItem.ts';

export interface ShownLine {
  readonly id: number;
  readonly name: string;
  readonly code: string;
  readonly barCode: string;
  readonly skuCode: string;
  /** The product's present price in the shop. */
  readonly mrp: number;
  readonly price: number;
  readonly quantity: number;
  readonly unit: string;
  readonly discount: number;
  readonly tax: number;
  readonly amount: number;
  readonly soldBy: number;
}

export const shownLineOf = (item: CartItem, priced: GstLine | undefined, product: Product | undefined): ShownLine => ({
  id: item.id,
  name: item.name,
  code: item.skuCode || item.barCode,
  barCode: item.barCode,
  skuCode: item.skuCode,
  mrp: product?.sellingPrice ?? item.sellingPrice,
  price: item.sellingPrice,
  quantity: roundQuantity(item.quantity),
  unit: item.unitName,
  discount: item.totalDiscount,
  tax: priced?.lineTax ?? item.taxAmount,
  amount: item.lineTotal,
  soldBy: item.soldBy,
});

export function isSameLine(one: ShownLine, other: ShownLine): boolean {
  return Object.entries(one).every(([name, value]) => other[name as keyof ShownLine] === value);
}
