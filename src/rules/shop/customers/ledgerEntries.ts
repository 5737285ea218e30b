// Reads from an entry of a customer's ledger how it changes the balance and whether it may be changed by hand. Screens, pulls and
// older versions write direction, amount and owning bill into different fields.

import type { LedgerRecord } from '../../../contracts/records.ts';
import { trimmedTextOf } from '../../values.ts';

export interface OwningBill {
  /** Empty when the entry doesn't name the bill. */
  readonly receiptNumber: string;
  readonly isRefund: boolean;
}

export const ALREADY_DELETED = 'This entry was already deleted. Refresh the list to see the current balance.';

/** The server's form of refund numbers. */
const REFUND_NUMBER_RE = /^R-\S+$/;

export const withoutHash = (number: unknown): string => trimmedTextOf(number).replace(/^#/, '');

export function isMoneyIn(entry: LedgerRecord): boolean {
  return Number(entry.type) === 1 || entry.type === 'Credit' || Number(entry.credit) > 0;
}

/** Never negative: the direction is `isMoneyIn`. */
export function entryAmount(entry: LedgerRecord): number {
  const amount = Math.abs(Number(entry.amount || entry.credit || entry.debit));
  return Number.isFinite(amount) ? amount : 0;
}

/** The change of the balance, with the server's sign: below 0 when the customer owes more. */
export function balanceEffectOf(entry: LedgerRecord): number {
  return isMoneyIn(entry) ? entryAmount(entry) : -entryAmount(entry);
}

/** The number of the refund that gave the money back, taken from the server's comment; null for any other entry. */
export function refundNumberOf(entry: LedgerRecord): string | null {
  const comment = withoutHash(entry.comment);
  return isMoneyIn(entry) && REFUND_NUMBER_RE.test(comment) ? comment : null;
}

/** The sale or refund that made the entry and alone may undo it; null for an entry made by hand. */
export function owningBillOf(entry: LedgerRecord): OwningBill | null {
  if (entry.canDelete === true) return null;
  const named = [entry.billReceiptNumber, entry.dueReceiptNumber, entry.comment].map(trimmedTextOf);
  const number = withoutHash(named.find((value) => value !== ''));
  const isRefund = isMoneyIn(entry) && REFUND_NUMBER_RE.test(number);
  const isDue = !isMoneyIn(entry) && (entry.dueReceiptNumber != null || entry.dueSalesOrderId != null);
  if (entry.canDelete !== false && !isRefund && !isDue) return null;
  return { receiptNumber: number || String(entry.dueSalesOrderId ?? ''), isRefund };
}

const refundEntryMessage = (receiptNumber: string) =>
  `This entry belongs to refund #${receiptNumber} and can't be deleted or changed here.`;

export function owningBillMessage({ receiptNumber, isRefund }: OwningBill): string {
  if (isRefund) return refundEntryMessage(receiptNumber);
  return `This entry belongs to bill #${receiptNumber} and can't be deleted. Refund the bill instead.`;
}

export function owningBillEditMessage({ receiptNumber, isRefund }: OwningBill): string {
  if (isRefund) return refundEntryMessage(receiptNumber);
  return `This entry belongs to bill #${receiptNumber} and can't be changed.`;
}
