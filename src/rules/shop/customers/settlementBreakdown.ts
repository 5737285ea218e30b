// Splits a payment in a customer's account into the bills that it paid and the rest, which stayed as his advance. There is room
// for three lines.

import { minorUnitsOf, wholeMinor } from '../../rounding.ts';
import { sumOf } from '../billing/linePricing.ts';
import { withoutHash } from './ledgerEntries.ts';
import type { SettledBill } from './ledgerRecord.ts';

export interface SettledBillLine extends SettledBill {
  readonly kind: 'bill';
  readonly shortNumber: string;
}

export interface AdvanceLine {
  readonly kind: 'advance';
  readonly amount: number;
}

export interface SettlementBreakdown {
  readonly all: readonly (SettledBillLine | AdvanceLine)[];
  readonly shown: readonly (SettledBillLine | AdvanceLine)[];
  readonly shownBills: readonly SettledBillLine[];
  readonly advance: AdvanceLine | null;
  /** How many bills are not shown. */
  readonly moreBills: number;
  /** The only bill, when all of the payment went to it. */
  readonly inlineBill: SettledBillLine | null;
}

const LINE_LIMIT = 3;
const LONGEST_WHOLE = 6;
const SHOWN_END = 4;

/** Numbers of up to six characters stay whole; of longer ones only the end is shown: "…0231". */
export function shortBillNumber(number: unknown): string {
  const whole = withoutHash(number);
  return whole.length > LONGEST_WHOLE ? `…${whole.slice(-SHOWN_END)}` : whole;
}

/** Null when the payment settled no bill. */
export function settlementBreakdownLines(
  amount: number,
  settlements: readonly SettledBill[],
  decimals: number,
  lineLimit = LINE_LIMIT,
): SettlementBreakdown | null {
  const units = minorUnitsOf(decimals);
  const minorOf = (value: number) => wholeMinor(value * units);
  const bills = settlements
    .filter((bill) => minorOf(bill.amount) > 0)
    .map(
      (bill): SettledBillLine => ({
        ...bill,
        kind: 'bill',
        shortNumber: shortBillNumber(bill.receiptNumber),
        amount: minorOf(bill.amount) / units,
      }),
    );
  const [first] = bills;
  if (!first) return null;

  const rest = minorOf(amount) - sumOf(bills.map((bill) => minorOf(bill.amount)));
  const advance: AdvanceLine | null = rest > 0 ? { kind: 'advance', amount: rest / units } : null;
  if (!advance && bills.length === 1) {
    return { all: [first], shown: [], shownBills: [], advance: null, moreBills: 0, inlineBill: first };
  }
  const ofAdvance = advance ? [advance] : [];
  const all = [...bills, ...ofAdvance];
  const room = all.length <= lineLimit ? bills.length : Math.max(1, lineLimit - ofAdvance.length);
  const shownBills = bills.slice(0, room);
  return {
    all,
    shown: [...shownBills, ...ofAdvance],
    shownBills,
    advance,
    moreBills: bills.length - shownBills.length,
    inlineBill: null,
  };
}
