// Today beside yesterday, this month beside the last.

import { roundMoney } from '../../../../../rules/rounding.ts';
import { isRecord, type JsonRecord, numberOf, parseRecord, text, utcMsOf } from '../../../../../rules/values.ts';

/** As the server sends it: a field that is missing counts as 0, and some say by being there what the server can tell. */
export type DashboardSummary = Readonly<JsonRecord>;

export interface ComparisonBase {
  readonly values: Readonly<JsonRecord>;
  /** Yesterday up to this time of day, which is fair in the morning; old servers know the whole day only. */
  readonly sameTime: boolean;
  readonly upTo: string | null;
}

export type ChangeTone = 'success' | 'danger' | 'muted';

export interface ChangeBadge {
  /** "New" is a word for the reader, and shown in his language. */
  readonly text: string;
  readonly tone: ChangeTone;
}

export const NEW = 'New';
const NO_CHANGE: ChangeBadge = Object.freeze({ text: '—', tone: 'muted' });

export function comparisonBase({ yesterday, yesterdaySameTime }: DashboardSummary): ComparisonBase {
  if (!isRecord(yesterdaySameTime)) return { values: parseRecord(yesterday), sameTime: false, upTo: null };
  return { values: yesterdaySameTime, sameTime: true, upTo: text(yesterdaySameTime.upTo) };
}

const DAY_MS = 86_400_000;

/** When the server worked the figures out, in epoch ms; null when it doesn't tell. Without a network they may be of another day. */
export function workedOutAt(summary: DashboardSummary): number | null {
  const sameTimeYesterday = utcMsOf(comparisonBase(summary).upTo);
  return sameTimeYesterday > 0 ? sameTimeYesterday + DAY_MS : null;
}

/** `isInverted`: less of it is good, as with refunds. */
export function changeBadge(current: unknown, previous: unknown, isInverted = false): ChangeBadge {
  const [now, before] = [numberOf(current), numberOf(previous)];
  if (before === 0) return now > 0 ? { text: NEW, tone: 'success' } : NO_CHANGE;
  const change = (((now - before) / before) * 100).toFixed(1);
  const isRising = Number(change) >= 0;
  const text = isRising ? `+${change.replace('-', '')}%` : `${change}%`;
  return { text, tone: isRising === isInverted ? 'danger' : 'success' };
}

export function monthBarPercent(current: unknown, previous: unknown): number {
  const base = Math.max(numberOf(current), numberOf(previous), 1);
  return Math.min(100, Math.max(0, (numberOf(current) / base) * 100));
}

export const netOf = (sales: unknown, refunds: unknown, decimals: number): number =>
  roundMoney(numberOf(sales) - numberOf(refunds), decimals);
