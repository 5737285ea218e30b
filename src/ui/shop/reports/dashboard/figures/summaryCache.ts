// Stores the summary that the owner saw last. He returns to the dashboard many times a day and sees it at once while the new figures load. It
// is used for the same business on the same day only.

import { type DashboardSummary, readDashboardSummary } from '../../../../../rules/shop/reports/dashboard/summaryRecord.ts';
import { isRecord, numberOf } from '../../../../../rules/values.ts';
import { type PageStore, readStoredJson } from '../../../../base/pageStore.ts';

export interface CacheKey {
  readonly businessId: number | null;
  /** Today's date key in the shop's time zone. */
  readonly day: string;
}

const MAX_AGE_MS = 6 * 60 * 60_000;

const keyOf = (businessId: number) => `dashSummary:${businessId}`;

/** `now` in epoch ms. */
export function readSummaryCache(
  store: Pick<PageStore, 'get'>,
  { businessId, day }: CacheKey,
  now: number,
): DashboardSummary | null {
  const kept = businessId && day ? readStoredJson(store, keyOf(businessId)) : null;
  if (!isRecord(kept) || !isRecord(kept.summary) || kept.day !== day) return null;
  const age = now - numberOf(kept.at, Number.NaN);
  return age >= 0 && age <= MAX_AGE_MS ? readDashboardSummary(kept.summary) : null;
}

export function writeSummaryCache(
  store: Pick<PageStore, 'set'>,
  { businessId, day }: CacheKey,
  now: number,
  summary: DashboardSummary,
): void {
  if (businessId && day) store.set(keyOf(businessId), JSON.stringify({ day, at: now, summary: summary.record }));
}

/** Removes stored choices of a business filter that the dashboard no longer has; returns how many there were. */
export function clearDashboardBusinessChoices(store: Pick<PageStore, 'keys' | 'remove'>): number {
  const stale = store.keys().filter((key) => key.startsWith('bizFilter:') && key.endsWith(':dashboard'));
  for (const key of stale) store.remove(key);
  return stale.length;
}
