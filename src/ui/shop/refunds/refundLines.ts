// The cashier's choice: which lines come back, and how many of each.

import { roundQuantity } from '../../../rules/rounding.ts';
import type { BillItem } from '../../../rules/shop/receipts/billRecord.ts';

/** One for each line of the sale, in its order. */
export interface RefundLineState {
  /** The sold quantity less what was refunded before. */
  readonly availableQty: number;
  readonly selected: boolean;
  readonly quantity: number;
  /** Sold by weight: comes back whole or not at all. */
  readonly isWeightBased: boolean;
}

export type RefundLines = readonly RefundLineState[];

export function refundLinesOf(sold: readonly BillItem[]): RefundLines {
  return sold.map(({ quantity, refundedQuantity, isWeighed }) => {
    const availableQty = Math.max(0, roundQuantity(quantity - refundedQuantity));
    return { availableQty, selected: false, quantity: availableQty, isWeightBased: isWeighed };
  });
}

export const isOpen = ({ availableQty }: RefundLineState): boolean => availableQty > 0;

const isWhole = ({ selected, quantity, availableQty }: RefundLineState) => selected && quantity === availableQty;

/** True when everything that can still be refunded is selected. */
export function isFullRefund(lines: RefundLines): boolean {
  const open = lines.filter(isOpen);
  return open.length > 0 && open.every(isWhole);
}

const changed = (lines: RefundLines, at: number, change: (line: RefundLineState) => RefundLineState): RefundLines =>
  lines.map((line, place) => (place === at && isOpen(line) ? change(line) : line));

export const withTicked = (lines: RefundLines, at: number): RefundLines =>
  changed(lines, at, (line) => ({ ...line, selected: !line.selected, quantity: line.availableQty }));

export const withMore = (lines: RefundLines, at: number, more: 1 | -1): RefundLines =>
  changed(lines, at, (line) =>
    line.selected && !line.isWeightBased
      ? { ...line, quantity: Math.min(line.availableQty, Math.max(1, line.quantity + more)) }
      : line,
  );

export function withAllTicked(lines: RefundLines): RefundLines {
  const selected = !lines.filter(isOpen).every((line) => line.selected);
  return lines.map((line) => (isOpen(line) ? { ...line, selected, quantity: line.availableQty } : line));
}

/** The selected lines in the form of the refund request. */
export function refundItemsOf(sold: readonly BillItem[], lines: RefundLines) {
  return sold.flatMap(({ uuid }, at) => {
    const { selected = false, quantity = 0 } = lines[at] ?? {};
    return selected && quantity > 0 ? [{ orderItemUUID: uuid, refundQuantity: quantity }] : [];
  });
}
