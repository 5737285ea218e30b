// What a cashier types as the new quantity or price of a line.

import { roundQuantity } from '../../../../../rules/rounding.ts';
import { isSoldByWeight } from '../../../../../rules/shop/billing/billTotals.ts';
import type { CartItem } from '../../cart/cartItem.ts';

export type LinePart = 'quantity' | 'price';

/** Null when the line can't have this value. Products that are sold by the piece get whole numbers. */
export function typedValue(part: LinePart, typed: string, line: Pick<CartItem, 'soldBy'>): number | null {
  const value = typed.trim() === '' ? Number.NaN : Number(typed);
  if (!Number.isFinite(value)) return null;
  if (part === 'price') return value >= 0 ? value : null;
  const quantity = isSoldByWeight(line) ? roundQuantity(value) : Math.trunc(value);
  return quantity > 0 ? quantity : null;
}
