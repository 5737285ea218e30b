// How one entry of a customer's ledger moves the balance. Entries come from screens, from pulls and from older versions,
// so direction and amount are each told by more than one field.

import type { JsonRecord } from './values.ts';

export function isMoneyIn(entry: JsonRecord): boolean {
  return Number(entry.type) === 1 || entry.type === 'Credit' || Number(entry.credit) > 0;
}

/** Never negative: the direction is `isMoneyIn`. */
export function entryAmount(entry: JsonRecord): number {
  const amount = Math.abs(Number(entry.amount || entry.credit || entry.debit));
  return Number.isFinite(amount) ? amount : 0;
}

/** In the server's sign: below 0, the customer owes more. */
export function balanceEffectOf(entry: JsonRecord): number {
  return isMoneyIn(entry) ? entryAmount(entry) : -entryAmount(entry);
}
