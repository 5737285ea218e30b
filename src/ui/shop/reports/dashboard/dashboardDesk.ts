// The dashboard's figures come in eight answers, one for each card, in any order. A card takes only the answer to its latest request: an
// owner who switches to his other shop must never see the first one's sales there, however late they arrive.

import { type CollectionsSummary, collectionsDueSummary } from '../../../../rules/shop/customers/collectionsDue.ts';
import type {
  Payments,
  RecentBillRow,
  SalesSeries,
  StockAlerts,
  TopItemRow,
} from '../../../../rules/shop/reports/dashboard/cardRecords.ts';
import type { DashboardSummary } from '../../../../rules/shop/reports/dashboard/summaryRecord.ts';
import { createView } from '../../../base/desk.ts';
import type { Shop } from '../../../base/shop.ts';
import { onCatalogChange } from '../../../base/status/catalogChange.ts';
import type { PageLife } from '../../../session/life/pageLife.ts';
import { clearDashboardBusinessChoices, readSummaryCache, writeSummaryCache } from './figures/summaryCache.ts';

export type Loaded<Data> =
  { readonly state: 'loading' } | { readonly state: 'failed' } | { readonly state: 'ready'; readonly data: Data };

export interface DashboardView {
  readonly summary: Loaded<DashboardSummary>;
  readonly stock: Loaded<StockAlerts>;
  readonly bills: Loaded<readonly RecentBillRow[]>;
  readonly payments: Loaded<Payments>;
  readonly months: Loaded<SalesSeries>;
  readonly products: Loaded<readonly TopItemRow[]>;
  readonly categories: Loaded<readonly TopItemRow[]>;
  readonly toCollect: Loaded<CollectionsSummary>;
}

type DataOf<Card extends keyof DashboardView> = Extract<DashboardView[Card], { state: 'ready' }>['data'];

/** Whose figures are shown, and whether this user may see them. */
export interface Audience {
  readonly businessId: number | null;
  /** A user who may not see the figures gets none, not even those stored on this computer. */
  readonly mayAnalyse: boolean;
}

export interface DashboardDeps extends Pick<Shop, 'calls' | 'status' | 'store' | 'session' | 'dates' | 'clock' | 'log'> {
  readonly life: Pick<PageLife, 'onActivity' | 'onReturn'>;
}

/** A user who returns to the page after this time gets new figures, not those of the morning or of yesterday. */
const HOLDS_MS = 5 * 60_000;
const LOADING = Object.freeze({ state: 'loading' });
const FAILED = Object.freeze({ state: 'failed' });
const ALL_LOADING: DashboardView = Object.freeze({
  summary: LOADING,
  stock: LOADING,
  bills: LOADING,
  payments: LOADING,
  months: LOADING,
  products: LOADING,
  categories: LOADING,
  toCollect: LOADING,
});

export function createDashboardDesk({ calls, status, store, session, dates, clock, log, life }: DashboardDeps, first: Audience) {
  const { dashboard, customers } = calls;
  let readAt = clock.elapsed();
  let audience = first;
  const asked = new Map<keyof DashboardView, object>(); // the latest request of each card: only its answer is used

  const cacheKey = () => ({ businessId: audience.businessId, day: dates.todayKey() });
  const kept = first.mayAnalyse ? readSummaryCache(session, cacheKey(), clock.now()) : null;
  const { change, ...shown } = createView<DashboardView>({
    ...ALL_LOADING,
    ...(kept && { summary: { state: 'ready', data: kept } }),
  });

  /** Returns what was read; null when that failed, or when the card waits for a newer answer by now. */
  async function fill<Card extends keyof DashboardView>(
    card: Card,
    read: () => Promise<DataOf<Card>>,
  ): Promise<DataOf<Card> | null> {
    const own = {};
    asked.set(card, own);
    let loaded: Loaded<DataOf<Card>> = FAILED;
    try {
      loaded = { state: 'ready', data: await read() };
    } catch (error) {
      log('dashboard.notRead', { card, error: String(error) });
    }
    if (asked.get(card) !== own) return null;
    change({ [card]: loaded });
    return loaded.state === 'ready' ? loaded.data : null;
  }

  async function readSummary(): Promise<void> {
    const key = cacheKey();
    const summary = await fill('summary', dashboard.getDashboardSummary);
    if (summary) writeSummaryCache(session, key, clock.now(), summary);
  }

  function readCustomers(): void {
    const today = dates.todayKey();
    void fill('toCollect', async () => collectionsDueSummary(await customers.listCustomers(), today));
  }

  function read(): void {
    readAt = clock.elapsed();
    asked.clear();
    if (!audience.mayAnalyse) return;
    void readSummary();
    void fill('stock', dashboard.getStockAlerts);
    void fill('bills', dashboard.getRecentOrders);
    void fill('payments', dashboard.getPaymentBreakdown);
    void fill('months', dashboard.getSalesSummary);
    void fill('products', dashboard.getTopProducts);
    void fill('categories', dashboard.getTopCategories);
    readCustomers();
  }

  function readAgain(): void {
    change(ALL_LOADING);
    read();
  }

  function noteSomebody(): void {
    if (clock.elapsed() - readAt >= HOLDS_MS) read();
  }

  return Object.freeze({
    ...shown,
    open() {
      clearDashboardBusinessChoices(store);
      read();
      let waited = status.getSnapshot().unsent > 0;
      const ends = [
        status.watchOnline(() => {
          if (status.isOnline()) read(); // until now, the figures were those stored on this computer
        }),
        status.subscribe(({ unsent }) => {
          const isThrough = waited && unsent === 0;
          waited = unsent > 0;
          if (isThrough) read(); // until now the figures lacked the last bills
        }),
        onCatalogChange(status, () => {
          if (audience.mayAnalyse) readCustomers(); // right after a sign-in, this computer has no customers yet
        }),
        life.onActivity(noteSomebody),
        life.onReturn(noteSomebody),
      ];
      return () => {
        for (const end of ends) end();
        asked.clear();
      };
    },
    /** Switches to another business or to other rights. */
    turnTo(next: Audience) {
      if (next.businessId === audience.businessId && next.mayAnalyse === audience.mayAnalyse) return;
      audience = next;
      readAgain();
    },
    retry: readAgain,
  });
}
