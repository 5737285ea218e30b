// Sharing one bill between guests: which lines may be divided, and how much of a line is on whose bill. Bill 0 is the one that stays.

import { isSoldByWeight } from '../../../../../rules/shop/billing/billTotals.ts';
import { sumOf } from '../../../../../rules/shop/billing/linePricing.ts';

/** For each line, what goes to the bills 1, 2 and so on. */
export type SplitMoves = ReadonlyMap<number, ReadonlyMap<number, number>>;

interface Line {
  readonly quantity: number;
  readonly soldBy?: number;
}
export type SplitLine = Line & { readonly id: number };

export function quantityOnSplitBill(line: SplitLine, allocation: SplitMoves, bill: number): number {
  const shares = allocation.get(line.id);
  return bill === 0 ? line.quantity - sumOf([...(shares?.values() ?? [])]) : (shares?.get(bill) ?? 0);
}

/** Only what is sold by the piece can be divided: a weighed product has one price tag. */
export const isQuantitySplittable = (line: Line): boolean => !isSoldByWeight(line) && line.quantity >= 2;

export const canSplitBill = (lines: readonly Line[]): boolean => lines.length > 1 || lines.some(isQuantitySplittable);
