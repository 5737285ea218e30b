// Splits a customer's payment for one bill into the part that pays the bill and the part that exceeds it.

import { minorUnitsOf, moneyInMinor } from '../../rounding.ts';

export interface SplitPayment {
  readonly amount: number;
  /** Goes to the bill. */
  readonly settle: number;
  /** Stays with the shop as the customer's advance. */
  readonly extra: number;
}

export function splitPayment(amount: unknown, outstanding: unknown, decimals: unknown): SplitPayment {
  const units = minorUnitsOf(decimals);
  const [paid, owed] = [amount, outstanding].map((value) => Math.max(0, moneyInMinor(value, decimals))) as [number, number];
  const settle = Math.min(paid, owed);
  return { amount: paid / units, settle: settle / units, extra: (paid - settle) / units };
}
