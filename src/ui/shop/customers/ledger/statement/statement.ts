// The content of a customer's statement for a period: each entry with the balance after it, and what he owed before the first and after the
// last. A filter for bills or payments hides rows, but never changes the balances.

import { cleanSum } from '../../../../../rules/rounding.ts';
import {
  filterTimelineRows,
  type LedgerTimelineRow,
  type TimelineFilter,
} from '../../../../../rules/shop/customers/ledgerTimeline.ts';

export interface StatementPeriod {
  /** Date keys; an empty one leaves that end open. */
  readonly fromKey?: string | undefined;
  readonly toKey?: string | undefined;
  readonly filter?: TimelineFilter | undefined;
}

/** The balances are what the customer owes; below 0 they are his advance. */
export interface Statement {
  /** Newest first. */
  readonly rows: readonly LedgerTimelineRow[];
  readonly opening: number;
  readonly closing: number;
}

/** `timeline` is the whole ledger, newest first. `owed` is what the customer owes now. */
export function statementPeriod(
  timeline: readonly LedgerTimelineRow[],
  owed: number,
  decimals: number,
  { fromKey = '', toKey = '', filter = 'all' }: StatementPeriod,
): Statement {
  const oldest = timeline.at(-1);
  const start = oldest ? oldest.balanceAfter + (oldest.kind === 'in' ? oldest.amount : -oldest.amount) : owed;
  const balanceWhen = (isPast: (dayKey: string) => boolean) =>
    timeline.find(({ dayKey }) => dayKey !== '' && isPast(dayKey))?.balanceAfter ?? start;
  const opening = fromKey === '' ? start : balanceWhen((day) => day < fromKey);
  const closing = toKey === '' ? owed : balanceWhen((day) => day <= toKey);
  const rows = timeline.filter(({ dayKey }) => dayKey >= fromKey && (toKey === '' || dayKey <= toKey));
  return {
    rows: filterTimelineRows(rows, filter),
    opening: cleanSum(opening, decimals),
    closing: cleanSum(closing, decimals),
  };
}
