import type { DailySummary } from '../../../../../rules/shop/reports/dashboard/dailySummaryRecord.ts';
import { createView } from '../../../../base/desk.ts';
import type { Shop } from '../../../../base/shop.ts';
import { closedDay, closeFor, type Failure, fetchDailySummary, type StoredSummary, storedSummary } from './dailySummary.ts';

export interface Reader {
  /** The language in which the server writes the lines. */
  readonly lang: string;
  readonly mayView: boolean;
}

export interface DailySummaryState {
  readonly loading: boolean;
  readonly reply: DailySummary | null;
  readonly failed: Failure | null;
  readonly stored: StoredSummary | null;
  readonly closedOn: string | null;
}

export interface DailySummaryDeps extends Pick<Shop, 'calls' | 'store' | 'dates' | 'clock' | 'timers' | 'log'> {
  readonly isOnline: () => boolean;
}

const START_AFTER_MS = 50; // ms, so that languages passed on the way to another are not asked for

/** Each business needs a desk of its own. */
export function createDailySummaryDesk(deps: DailySummaryDeps, businessId: number | null) {
  const { calls, store, dates, clock, timers, log, isOnline } = deps;
  const remembered = () => ({ stored: storedSummary(store, businessId), closedOn: closedDay(store, businessId) });
  const { change, ...shown } = createView<DailySummaryState>({ loading: true, reply: null, failed: null, ...remembered() });
  const road = { getDailySummary: calls.dashboard.getDailySummary, store, now: clock.now, isOnline, log };
  let read = 0; // counts the requests: only the answer to the latest one is used
  let start: unknown = null;

  async function load(lang: string): Promise<void> {
    read += 1;
    const own = read;
    change({ loading: true, failed: null });
    const { reply, failed } = await fetchDailySummary(road, businessId, lang);
    if (own === read) change({ reply, failed, loading: false, ...(reply && { stored: storedSummary(store, businessId) }) });
  }

  return Object.freeze({
    ...shown,
    /** Starts again for another language or other rights; returns the function that ends it. */
    readFor({ lang, mayView }: Reader) {
      change({ loading: mayView, reply: null, failed: null, ...remembered() });
      if (mayView) start = timers.setTimeout(() => void load(lang), START_AFTER_MS);
      return () => {
        timers.clearTimeout(start);
        read += 1;
      };
    },
    retry: load,
    /** Hides the card until tomorrow. */
    close() {
      const today = dates.todayKey();
      closeFor(store, businessId, today);
      change({ closedOn: today });
    },
  });
}
