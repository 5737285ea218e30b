// Sharing one bill between guests: which lines may be divided, and how much of a line is on whose bill. Bill 0 is the one that stays.

import type { CartLine } from '../../../../../rules/shop/billing/billTotals.ts';
import { sumOf } from '../../../../../rules/shop/billing/linePricing.ts';
import { numberOf } from '../../../../../rules/values.ts';

/** For each line, what goes to the bills 1, 2 and so on. */
export type SplitMoves = ReadonlyMap<number, ReadonlyMap<number, number>>;

type Line = Pick<CartLine, 'quantity' | 'soldBy'>;
export type SplitLine = Line & { readonly id: number };

const SOLD_BY_WEIGHT = 1;

export function quantityOnSplitBill(line: SplitLine, allocation: SplitMoves, bill: number): number {
  const shares = allocation.get(line.id);
  return bill === 0 ? numberOf(line.quantity) - sumOf([...(shares?.values() ?? [])]) : (shares?.get(bill) ?? 0);
}

/** A fish goes whole: what was weighed has one price tag. */
export const isQuantitySplittable = ({ soldBy, quantity }: Line): boolean =>
  Number(soldBy) !== SOLD_BY_WEIGHT && numberOf(quantity) >= 2;

export const canSplitBill = (lines: readonly Line[]): boolean => lines.length > 1 || lines.some(isQuantitySplittable);
