// Compares the payments entered for a bill with its total. All amounts are compared in whole minor units, because 0.1 by card and
// 0.2 by voucher must settle a bill of 0.3. Only cash gives change.

import { minorUnitsOf, moneyInMinor, wholeMinor } from '../../../rounding.ts';
import { PAYMENT_TYPE_ID_CASH, PAYMENT_TYPE_ID_CREDIT } from '../billBody.ts';
import type { Payment } from '../billTotals.ts';
import { sumOf } from '../linePricing.ts';

export interface PaymentLine {
  readonly id: number;
  /** The payment type's name in the bill. */
  readonly method: string;
  /** Null for a part of a split bill whose payment type is not chosen yet. */
  readonly methodId: number | null;
  readonly label: string;
  readonly amount: number;
  readonly note: string;
}

/** The fields of a payment line that the sums need. */
export type PaidPart = Pick<PaymentLine, 'methodId' | 'amount'> & { readonly method?: string };

export const MIN_SPLIT_PARTS = 2;
export const MAX_SPLIT_PARTS = 8;
const CREDIT_METHOD = 'credit'; // the name in bills that were left open on the counter screen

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

/** The amount with which this line would settle the bill, while the other lines stay as they are. */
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

/** True for a bill of 0, which is saved without a payment. */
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

/** Existing lines keep their payment type. New ones get the label and ids from `firstId` on; their type is chosen later. */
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

/**
 * The payments as the bill stores them. Change is taken from the largest cash payment first, so that no payment falls
 * below 0 and all add up to the bill.
 */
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
