// "The rest in cash": parts that nobody has chosen a payment type for become cash, and what is still missing lands on the first cash line.

import { minorUnitsOf, moneyInMinor } from '../../../../rules/rounding.ts';
import { MAX_SPLIT_PARTS, type PaymentLine, remainingToPay } from '../../../../rules/shop/billing/payment/tender.ts';
import type { PaymentMethodOption } from './paymentMethods.ts';

export interface RestPlaced {
  readonly lines: readonly PaymentLine[];
  /** The index of the line that has the method now. */
  readonly index: number;
}

/** Null when there is nothing to place, or no room for one more line. `isOpen`: whether the rest may be put on this line. */
export function putRestOnMethod(
  paid: readonly PaymentLine[],
  total: number,
  { id, label }: Pick<PaymentMethodOption, 'id' | 'label'>,
  newId: number,
  decimals: unknown,
  isOpen: (line: PaymentLine) => boolean = () => true,
): RestPlaced | null {
  const rest = remainingToPay(paid, total, decimals);
  if (rest === 0 && paid.every(({ methodId }) => methodId !== null)) return null;
  const lines = paid.map((line) => (line.methodId === null ? { ...line, methodId: id, method: label, label } : line));
  const index = lines.findIndex((line) => line.methodId === id && isOpen(line));
  if (rest === 0) return { lines, index };
  const line = lines[index];
  if (!line) {
    const hasMethod = lines.some(({ methodId }) => methodId === id); // its earlier payments can't take the rest, so it may have one line more
    if (lines.length >= MAX_SPLIT_PARTS && !hasMethod) return null;
    return { lines: [...lines, { id: newId, methodId: id, method: label, label, amount: rest, note: '' }], index: lines.length };
  }
  const amount = (moneyInMinor(line.amount, decimals) + moneyInMinor(rest, decimals)) / minorUnitsOf(decimals);
  return { lines: lines.with(index, { ...line, amount }), index };
}
