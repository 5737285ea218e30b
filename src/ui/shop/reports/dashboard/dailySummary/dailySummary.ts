// "Yesterday at a glance": lines that the server writes each morning. The last ones are stored on this computer, so that the card works
// without a network too; it then tells their date.

import type { Log } from '../../../../../contracts/log.ts';
import {
  type DailySummary,
  readDailySummary,
  type SummaryLine,
} from '../../../../../rules/shop/reports/dashboard/dailySummaryRecord.ts';
import { numberOf, recordOf } from '../../../../../rules/values.ts';
import { isNetworkError } from '../../../../base/api/apiError.ts';
import type { DashboardCalls } from '../../../../base/api/dashboard.ts';
import { type PageStore, readStoredJson } from '../../../../base/pageStore.ts';
import { ScreenId } from '../../../../base/screenId.ts';

export interface StoredSummary {
  readonly data: DailySummary;
  /** Epoch ms. */
  readonly savedAtMs: number;
}

export type Failure = 'error' | 'offline';

export interface DailySummaryInput {
  readonly mayView: boolean;
  readonly loading: boolean;
  readonly reply: DailySummary | null;
  readonly failed: Failure | null;
  readonly stored: StoredSummary | null;
}

export type DailySummaryView =
  | { readonly kind: 'hidden' | 'loading' }
  | { readonly kind: 'firstDay' | 'noSales' | 'ready'; readonly lines: readonly SummaryLine[]; readonly dateLocal: string }
  | {
      readonly kind: 'cached';
      readonly lines: readonly SummaryLine[];
      readonly dateLocal: string;
      readonly savedAtMs: number;
      readonly offline: boolean;
    }
  | { readonly kind: 'error'; readonly offline: boolean };

const SCREEN_OF_LINK: Readonly<Record<string, ScreenId>> = Object.freeze({
  'reports/fastSelling': ScreenId.REPORT_FAST_SELLING,
  'dashboard/hours': ScreenId.REPORT_HOURLY,
  'reports/lowStock': ScreenId.REPORT_STOCK_ALERT,
  'reports/outstanding': ScreenId.REPORT_OUTSTANDING_CREDIT,
  'reports/refunds': ScreenId.ORDER_HISTORY,
  onlineOrders: ScreenId.ONLINE_ORDERS,
});

/** Null when the line has no screen to open. */
export const screenOfLine = ({ link }: SummaryLine): ScreenId | null =>
  link !== null && Object.hasOwn(SCREEN_OF_LINK, link) ? (SCREEN_OF_LINK[link] ?? null) : null;

export const withoutOnlineOrderLinks = (lines: readonly SummaryLine[], seesOnlineOrders: boolean): readonly SummaryLine[] =>
  lines.filter(({ link, icon }) => seesOnlineOrders || (link !== 'onlineOrders' && icon !== 'online'));

const nameOf = (businessId: number | null) => String(businessId ?? 'none');
const summaryKey = (businessId: number | null) => `zelmar:dailySummary:${nameOf(businessId)}`;
const closedKey = (businessId: number | null) => `summary_closed_${nameOf(businessId)}`;

export function storedSummary(store: Pick<PageStore, 'get'>, businessId: number | null): StoredSummary | null {
  const { data, savedAtMs } = recordOf(readStoredJson(store, summaryKey(businessId)));
  const summary = readDailySummary(data);
  return summary && { data: summary, savedAtMs: numberOf(savedAtMs) };
}

/** The day on which the card was closed. */
export const closedDay = (store: Pick<PageStore, 'get'>, businessId: number | null): string | null =>
  store.get(closedKey(businessId));

export const closeFor = (store: Pick<PageStore, 'set'>, businessId: number | null, today: string): boolean =>
  store.set(closedKey(businessId), today);

export interface FetchDeps {
  readonly getDailySummary: DashboardCalls['getDailySummary'];
  readonly store: Pick<PageStore, 'set'>;
  readonly now: () => number;
  readonly isOnline: () => boolean;
  readonly log: Log;
}

export interface Fetched {
  readonly reply: DailySummary | null;
  readonly failed: Failure | null;
}

export async function fetchDailySummary(deps: FetchDeps, businessId: number | null, lang: string): Promise<Fetched> {
  const { getDailySummary, store, now, isOnline, log } = deps;
  try {
    const reply = await getDailySummary(lang);
    if (!reply) {
      log('dashboard.summaryWithoutLines', { businessId });
      return { reply: null, failed: 'error' };
    }
    store.set(summaryKey(businessId), JSON.stringify({ data: reply.record, savedAtMs: now() }));
    return { reply, failed: null };
  } catch (error) {
    log('dashboard.notRead', { card: 'dailySummary', error: String(error) });
    return { reply: null, failed: isNetworkError(error) || !isOnline() ? 'offline' : 'error' };
  }
}

export function dailySummaryView({ mayView, loading, reply, failed, stored }: DailySummaryInput): DailySummaryView {
  if (!mayView) return { kind: 'hidden' };
  if (reply) {
    const { state, lines, dateLocal } = reply;
    if (state === 'firstDay') return { kind: state, lines: [], dateLocal };
    return { kind: state === 'noSales' ? state : 'ready', lines, dateLocal };
  }
  const offline = failed === 'offline';
  if (stored) {
    const { data, savedAtMs } = stored;
    return { kind: 'cached', lines: data.lines, dateLocal: data.dateLocal, savedAtMs, offline };
  }
  return loading ? { kind: 'loading' } : { kind: 'error', offline };
}
