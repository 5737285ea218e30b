// A customer's account in order of time. The server tells only what the customer owes now, so the balance after each entry is
// computed backwards from there: the newest entries are right even when the list leaves some out.

import { cleanSum } from '../../rounding.ts';
import { recordKeyOf } from '../recordKey.ts';
import type { LedgerEntry } from './ledgerRecord.ts';

export interface LedgerTimelineRow extends LedgerEntry {
  readonly key: string;
  readonly entry: LedgerEntry;
  /** The day in the shop's time zone, as a key such as "2024-03-05"; empty when unknown. */
  readonly dayKey: string;
  /** What the customer owes right after this entry; below 0 when the shop holds his advance. */
  readonly balanceAfter: number;
}

export interface TimelineShop {
  /** The key of the day in the shop's time zone. */
  toDateKey(value: unknown): string | null;
  readonly decimals: number;
}

export interface LedgerDay<Row> {
  readonly dayKey: string;
  readonly rows: readonly Row[];
}

const compareText = (a: string, b: string) => (a < b ? -1 : Number(a > b));

/** Newest first. `totalBalance` is taken from the customer's record: below 0 when he owes. */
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

/** Groups neighbouring rows of the same day and keeps their order. */
export function groupByDay<Row extends Pick<LedgerTimelineRow, 'dayKey'>>(rows: readonly Row[]): LedgerDay<Row>[] {
  const days: { dayKey: string; rows: Row[] }[] = [];
  for (const row of rows) {
    const last = days.at(-1);
    if (last?.dayKey === row.dayKey) last.rows.push(row);
    else days.push({ dayKey: row.dayKey, rows: [row] });
  }
  return days;
}
