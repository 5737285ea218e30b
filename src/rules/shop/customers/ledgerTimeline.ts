// A customer's account as one line of time. The server tells only what he owes now: what he owed after each entry is worked out backwards from
// there, so it is right for the newest entry whatever the list leaves out.

import { cleanSum } from '../../rounding.ts';
import { recordKeyOf } from '../recordKey.ts';
import type { LedgerEntry } from './ledgerRecord.ts';

export interface LedgerTimelineRow extends LedgerEntry {
  readonly key: string;
  readonly entry: LedgerEntry;
  /** The shop's day, "2024-03-05"; empty when unknown. */
  readonly dayKey: string;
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

const compareText = (a: string, b: string) => (a < b ? -1 : Number(a > b));

/** Newest first. `totalBalance`: as the customer's record has it, below 0 when he owes. */
export function buildLedgerTimeline(
  entries: readonly LedgerEntry[],
  totalBalance: number,
  { toDateKey, decimals }: TimelineShop,
): LedgerTimelineRow[] {
  let owes = -totalBalance;
  const sortDate = ({ createdDate, paymentDate }: LedgerEntry) => createdDate ?? paymentDate ?? '';
  return entries
    .map((entry) => ({ entry, dayKey: toDateKey(entry.paymentDate) ?? toDateKey(entry.createdDate) ?? '' }))
    .sort(
      (a, b) =>
        compareText(b.dayKey, a.dayKey) ||
        compareText(sortDate(b.entry), sortDate(a.entry)) ||
        (b.entry.serverId ?? 0) - (a.entry.serverId ?? 0),
    )
    .map(({ entry, dayKey }) => {
      const balanceAfter = cleanSum(owes + Number.EPSILON, decimals);
      owes += entry.balanceEffect;
      return { ...entry, key: recordKeyOf(entry), entry, dayKey, balanceAfter };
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
