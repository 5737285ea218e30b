// A customer's account as one line of time. The server tells only what he owes now: what he owed after each entry is worked out backwards from
// there, so it is right for the newest entry whatever the list leaves out.

import type { CustomerRecord, LedgerRecord } from '../../../contracts/records.ts';
import { cleanSum } from '../../rounding.ts';
import { numberOf } from '../../values.ts';
import { ledgerBillInvoiceState } from '../billing/awaitingInvoice.ts';
import { entryAmount, isMoneyIn, refundNumberOf } from './ledgerEntries.ts';
import { withoutHash } from './settlementBreakdown.ts';

export interface LedgerTimelineRow {
  readonly key: string;
  readonly entry: LedgerRecord;
  /** "bill": bought on credit; "out": money or credit given by hand. */
  readonly kind: 'in' | 'out' | 'bill';
  /** Never negative. */
  readonly amount: number;
  /** The shop's day, "2024-03-05"; empty when unknown. */
  readonly dayKey: string;
  readonly sortDate: string;
  readonly serverId: number;
  /** Of a bill; empty when unknown. */
  readonly receiptNumber: string;
  readonly invoiceNo: string | null;
  /** The bill gets its invoice number when it is paid in full. */
  readonly awaitingInvoice: boolean;
  readonly index: number;
  /** What he owes right after it; below 0 the shop holds his advance. */
  readonly balanceAfter: number;
}

export interface TimelineShop {
  /** The shop's day of a date. */
  toDateKey(value: unknown): string | null;
  readonly decimals: number;
}

export interface LedgerDay<Row> {
  readonly dayKey: string;
  readonly rows: readonly Row[];
}

const PLAIN_NUMBER = /^[\p{L}\p{N}-]+$/u; // a comment that is one, and not a sentence

const isBillEntry = (entry: LedgerRecord) =>
  !isMoneyIn(entry) && (entry.dueReceiptNumber != null || entry.dueSalesOrderId != null);

function kindOf(entry: LedgerRecord): LedgerTimelineRow['kind'] {
  if (isMoneyIn(entry)) return 'in';
  return isBillEntry(entry) ? 'bill' : 'out';
}

function billNumberOf(entry: LedgerRecord): string {
  const named = withoutHash(entry.dueReceiptNumber ?? entry.comment);
  return PLAIN_NUMBER.test(named) ? named : String(entry.dueSalesOrderId ?? '');
}

const compareText = (a: string, b: string) => (a < b ? -1 : Number(a > b));

/** Newest first. `totalBalance`: as the customer's record has it, below 0 when he owes. */
export function buildLedgerTimeline(
  entries: readonly LedgerRecord[],
  totalBalance: CustomerRecord['totalBalance'],
  { toDateKey, decimals }: TimelineShop,
): LedgerTimelineRow[] {
  let owes = -numberOf(totalBalance);
  return entries
    .map((entry, index) => {
      const kind = kindOf(entry);
      return {
        key: String(entry.serverId ?? entry.id ?? entry.uuid ?? `row-${index}`),
        entry,
        kind,
        amount: entryAmount(entry),
        dayKey: toDateKey(entry.paymentDate) ?? toDateKey(entry.createdDate) ?? '',
        sortDate: String(entry.createdDate ?? entry.paymentDate ?? ''),
        serverId: numberOf(entry.serverId ?? entry.id),
        receiptNumber: kind === 'bill' ? billNumberOf(entry) : '',
        invoiceNo: String(entry.billInvoiceNo ?? '').trim() || null,
        awaitingInvoice: kind === 'bill' && ledgerBillInvoiceState(entry),
        index,
      };
    })
    .sort(
      (a, b) =>
        compareText(b.dayKey, a.dayKey) || compareText(b.sortDate, a.sortDate) || b.serverId - a.serverId || a.index - b.index,
    )
    .map((row) => {
      const balanceAfter = cleanSum(owes + Number.EPSILON, decimals);
      owes += row.kind === 'in' ? row.amount : -row.amount;
      return { ...row, balanceAfter };
    });
}

export type TimelineFilter = 'all' | 'bills' | 'payments';

export function filterTimelineRows(rows: readonly LedgerTimelineRow[], filter: TimelineFilter): readonly LedgerTimelineRow[] {
  if (filter === 'all') return rows;
  return rows.filter(({ kind }) => (kind === 'bill') === (filter === 'bills'));
}

/** Neighbours of one day together, in the order they come. */
export function groupByDay<Row extends Pick<LedgerTimelineRow, 'dayKey'>>(rows: readonly Row[]): LedgerDay<Row>[] {
  const days: { dayKey: string; rows: Row[] }[] = [];
  for (const row of rows) {
    const last = days.at(-1);
    if (last?.dayKey === row.dayKey) last.rows.push(row);
    else days.push({ dayKey: row.dayKey, rows: [row] });
  }
  return days;
}

/** It belongs to a bill, and changes only with that bill's payment or refund. */
export function isEntryLocked(entry: LedgerRecord): boolean {
  if (typeof entry.canDelete === 'boolean') return !entry.canDelete;
  return isBillEntry(entry) || refundNumberOf(entry) !== null;
}

/** As the refusal of a locked entry names its bill. */
export const entryReceiptNumber = (entry: LedgerRecord): string =>
  withoutHash(entry.billReceiptNumber ?? entry.dueReceiptNumber ?? entry.comment);
