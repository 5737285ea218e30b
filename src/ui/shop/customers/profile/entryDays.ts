import type { LedgerEntry } from '../../../../rules/shop/customers/ledgerRecord.ts';

export interface DayRange {
  /** Date keys, "2024-03-05"; an empty one leaves that end open. */
  readonly from: string;
  readonly to: string;
}

export const ALL_DAYS: DayRange = Object.freeze({ from: '', to: '' });

type InRange = (value: unknown, from: string, to: string) => boolean;

/** An entry without any date is shown for every range of days. */
export function isOfDays({ paymentDate, createdDate }: LedgerEntry, { from, to }: DayRange, isInRange: InRange): boolean {
  const day = paymentDate ?? createdDate;
  return !day || (from === '' && to === '') || isInRange(day, from, to);
}
