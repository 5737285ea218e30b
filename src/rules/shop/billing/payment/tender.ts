// How a bill is paid: the lines of money on the counter against its total. Everything is compared in whole minor units, since 0.1 + 0.2 of a
// card and a voucher must settle a bill of 0.3. Only cash gives change.

import { minorUnitsOf, moneyInMinor, wholeMinor } from '../../../rounding.ts';
import { PAYMENT_TYPE_ID_CASH, PAYMENT_TYPE_ID_CREDIT } from '../billBody.ts';
import type { Payment } from '../billTotals.ts';
import { sumOf } from '../linePricing.ts';

export interface PaymentLine {
  readonly id: number;
  /** As the bill names it. */
  readonly method: string;
  /** Null: a part of a split bill that nobody has chosen a payment type for. */
  readonly methodId: number | null;
  readonly label: string;
  readonly amount: number;
  readonly note: string;
}

/** What the sums need of a line. */
export type PaidPart = Pick<PaymentLine, 'methodId' | 'amount'> & { readonly method?: string };

export const MIN_SPLIT_PARTS = 2;
export const MAX_SPLIT_PARTS = 8;
const CREDIT_METHOD = 'credit'; // bills that the counter screen left open name it so

const isCashLine = ({ methodId }: PaidPart): boolean => methodId === PAYMENT_TYPE_ID_CASH;
export const isCreditLine = ({ methodId, method }: PaidPart): boolean =>
  methodId === PAYMENT_TYPE_ID_CREDIT || method === CREDIT_METHOD;

const minorOf = (lines: readonly PaidPart[], decimals: unknown) =>
  sumOf(lines.map(({ amount }) => moneyInMinor(amount, decimals)));

const isNotCash = (line: PaidPart) => !isCashLine(line);

/** What is still to pay; never below 0. */
export function remainingToPay(lines: readonly PaidPart[], total: number, decimals: unknown): number {
  return Math.max(0, moneyInMinor(total, decimals) - minorOf(lines, decimals)) / minorUnitsOf(decimals);
}

/** What a line would take to settle the bill with the others as they are. */
export function remainingForLine(lines: readonly PaidPart[], index: number | null, total: number, decimals: unknown): number {
  return remainingToPay(
    lines.filter((_, at) => at !== index),
    total,
    decimals,
  );
}

export function nonCashExceedsTotal(lines: readonly PaidPart[], total: number, decimals: unknown): boolean {
  return minorOf(lines.filter(isNotCash), decimals) > Math.max(0, moneyInMinor(total, decimals));
}

/** A bill of nothing is saved without a payment. */
export function nothingToPay(lines: readonly PaidPart[], total: number, decimals: unknown): boolean {
  return lines.length === 0 && moneyInMinor(total, decimals) <= 0;
}

export function changeFromCash(lines: readonly PaidPart[], total: number, decimals: unknown): number {
  const over = minorOf(lines, decimals) - moneyInMinor(total, decimals);
  return Math.max(0, Math.min(over, minorOf(lines.filter(isCashLine), decimals))) / minorUnitsOf(decimals);
}

export function receivedAndCredit(lines: readonly PaidPart[], decimals: unknown) {
  const units = minorUnitsOf(decimals);
  const credit = minorOf(lines.filter(isCreditLine), decimals);
  return { received: Math.max(0, minorOf(lines, decimals) - credit) / units, credit: Math.max(0, credit) / units };
}

/** Shares that add up to the amount to the last minor unit: the last one takes what the others leave. */
export function equalSplit(amount: number, parts: number, decimals: unknown): readonly number[] {
  const units = minorUnitsOf(decimals);
  const count = Math.max(1, Math.trunc(parts) || 1);
  const whole = Math.max(0, moneyInMinor(amount, decimals));
  const rounded = wholeMinor(whole / count);
  const share = rounded * (count - 1) > whole ? Math.floor(whole / (count - 1)) : rounded;
  return Array.from({ length: count }, (_, at) => (at < count - 1 ? share : whole - share * (count - 1)) / units);
}

/** The first lines keep their payment type; new ones, numbered from `firstId`, wait for theirs under the given label. */
export function splitIntoLines(
  lines: readonly PaymentLine[],
  total: number,
  parts: number,
  { label, firstId }: { readonly label: string; readonly firstId: number },
  decimals: unknown,
): readonly PaymentLine[] {
  const count = Math.min(MAX_SPLIT_PARTS, Math.max(MIN_SPLIT_PARTS, Math.trunc(parts)));
  return equalSplit(total, count, decimals).map((amount, at) => {
    const line = lines[at] ?? { id: firstId + at, method: label, methodId: null, label, note: '' };
    return { ...line, amount };
  });
}

/** As the bill keeps them. The change comes out of the biggest heap of cash first, so that no payment falls below 0 and all add up to the bill. */
export function paymentsToSave(lines: readonly PaidPart[], change: number, decimals: unknown): readonly Required<Payment>[] {
  const units = minorUnitsOf(decimals);
  let left = moneyInMinor(change, decimals);
  const changes = new Map<PaidPart, number>();
  for (const line of lines.filter(isCashLine).toSorted((one, other) => other.amount - one.amount)) {
    const taken = Math.min(left, moneyInMinor(line.amount, decimals));
    changes.set(line, taken / units);
    left -= taken;
  }
  return lines.map((line) => ({
    paymentTypeId: line.methodId,
    paymentAmountTendered: line.amount,
    paymentChange: changes.get(line) ?? 0,
  }));
}
