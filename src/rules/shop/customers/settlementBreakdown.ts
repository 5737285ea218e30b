// How a payment is told in a customer's account: the bills that it paid, and what stayed as his advance. A bubble has room for three lines.

import type { Fields, Settlement } from '../../../contracts/records.ts';
import { minorUnitsOf, wholeMinor } from '../../rounding.ts';
import { numberOf, recordsOf, text } from '../../values.ts';
import { settlementBillInvoiceState } from '../billing/awaitingInvoice.ts';
import { sumOf } from '../billing/linePricing.ts';

export interface SettledBillLine {
  readonly kind: 'bill';
  /** Without a leading "#"; empty when unknown. */
  readonly receiptNumber: string;
  readonly shortNumber: string;
  readonly invoiceNo: string | null;
  /** Its invoice number comes when it is paid in full. */
  readonly awaitingInvoice: boolean;
  readonly salesOrderId: number | null;
  readonly orderUUId: string | null;
  readonly orderedDate: string | null;
  readonly netPrice: number | null;
  /** What this payment gave to it. */
  readonly amount: number;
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

/** "R-20231"; a longer one by its end: "…0231". */
export function shortBillNumber(number: unknown): string {
  const whole = withoutHash(number);
  return whole.length > LONGEST_WHOLE ? `…${whole.slice(-SHOWN_END)}` : whole;
}

export const withoutHash = (number: unknown): string =>
  String(number ?? '')
    .trim()
    .replace(/^#/, '');

const numberOrNull = (value: unknown) => (value == null ? null : numberOf(value));

function lineOf(bill: Settlement, amount: number): SettledBillLine {
  return {
    kind: 'bill',
    receiptNumber: withoutHash(bill.receiptNumber),
    shortNumber: shortBillNumber(bill.receiptNumber),
    invoiceNo: text(String(bill.invoiceNo ?? '')),
    awaitingInvoice: settlementBillInvoiceState(bill),
    salesOrderId: numberOrNull(bill.salesOrderId),
    orderUUId: text(bill.orderUUId),
    orderedDate: text(bill.orderedDate),
    netPrice: numberOrNull(bill.netPrice),
    amount,
  };
}

/** Null when the payment settled no bill. */
export function settlementBreakdownLines(
  amount: unknown,
  settlements: unknown,
  decimals: number,
  lineLimit = LINE_LIMIT,
): SettlementBreakdown | null {
  const units = minorUnitsOf(decimals);
  const minorOf = (value: unknown) => wholeMinor(numberOf(value) * units);
  const settled = recordsOf(settlements)
    .map((bill: Settlement & Fields<'settledAmount'>) => ({ bill, minor: minorOf(bill.amount ?? bill.settledAmount) }))
    .filter(({ minor }) => minor > 0);
  const bills = settled.map(({ bill, minor }) => lineOf(bill, minor / units));
  const [first] = bills;
  if (!first) return null;

  const rest = minorOf(amount) - sumOf(settled.map(({ minor }) => minor));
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
