// Compares today with yesterday, and this month with the last.

import { roundMoney } from '../../../../../rules/rounding.ts';
import type { DashboardSummary, DayTotals } from '../../../../../rules/shop/reports/dashboard/summaryRecord.ts';

export interface ComparisonBase {
  readonly values: DayTotals;
  /** True when the values are yesterday's up to this time of day, a fair comparison in the morning. */
  readonly sameTime: boolean;
}

export type ChangeTone = 'success' | 'danger' | 'muted';

export interface ChangeBadge {
  /** The word "New" is translated before it is shown. */
  readonly text: string;
  readonly tone: ChangeTone;
}

export const NEW = 'New';
const NO_CHANGE: ChangeBadge = Object.freeze({ text: '—', tone: 'muted' });

export const comparisonBase = ({ yesterday, yesterdaySameTime }: DashboardSummary): ComparisonBase => ({
  values: yesterdaySameTime ?? yesterday,
  sameTime: yesterdaySameTime !== null,
});

const DAY_MS = 86_400_000;

/** When the server worked the figures out, in epoch ms; null when unknown. Without a network they may be another day's. */
export function workedOutAt({ keptAt, yesterdaySameTime }: DashboardSummary): number | null {
  const upTo = yesterdaySameTime?.upTo ?? null;
  return keptAt || (upTo === null ? null : upTo + DAY_MS);
}

/** `isInverted`: a decrease is good, as with refunds. */
export function changeBadge(now: number, before: number, isInverted = false): ChangeBadge {
  if (before === 0) return now > 0 ? { text: NEW, tone: 'success' } : NO_CHANGE;
  const change = (((now - before) / Math.abs(before)) * 100).toFixed(1);
  const isRising = Number(change) >= 0;
  const text = isRising ? `+${change.replace('-', '')}%` : `${change}%`;
  return { text, tone: isRising === isInverted ? 'danger' : 'success' };
}

export const monthBarPercent = (current: number, previous: number): number =>
  Math.min(100, Math.max(0, (current / Math.max(current, previous, 1)) * 100));

export const netOf = (sales: number, refunds: number, decimals: number): number => roundMoney(sales - refunds, decimals);
