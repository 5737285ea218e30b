// One product of the catalog: what it is, how much of it is left, and what happened to it in the chosen days. The history comes from the
// server alone; an answer for days that are no longer chosen is ignored.

import type { Log } from '../../../../contracts/log.ts';
import { changedProduct, type Product } from '../../../../rules/shop/products/productRecord.ts';
import type { ItemTimelineEntry } from '../../../../rules/shop/products/timelineEntry.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { TIMELINE_MAX_PAGES, TIMELINE_PAGE_SIZE, TIMELINE_STEP, timelineOf } from '../itemTimeline.ts';
import { presetRange, rangeRequestDates, TimelineRange, type TimelineRangeValue } from '../timelineRange.ts';

export interface ItemTimeline {
  readonly status: 'loading' | 'loaded' | 'error';
  readonly entries: readonly ItemTimelineEntry[];
  /** How many of the entries are shown. */
  readonly shown: number;
}

export interface ItemView {
  readonly product: Product | null;
  readonly isLoading: boolean;
  readonly problem: Said | null;
  readonly range: TimelineRangeValue;
  readonly timeline: ItemTimeline;
  readonly asksDelete: boolean;
  readonly isDeleting: boolean;
  readonly deleteProblem: Said | null;
}

export interface ItemDeps {
  readonly calls: Pick<Shop['calls'], 'catalog'>;
  readonly dates: Pick<Shop['dates'], 'todayKey' | 'toDateKey' | 'nowUtcStamp'>;
  readonly log: Log;
  /** The row from which the page was opened. Only its id is sure to be right. */
  readonly opened: Product | null;
}

export interface ItemDesk extends Desk<ItemView> {
  /** The date key of the day on which the page was opened, in the shop's time zone. */
  readonly today: string;
  choose(range: TimelineRangeValue): void;
  loadAgain(): void;
  showMore(): void;
  /** Reads the stock again, because other tills sell too. Resolves to the reason when it can't be told now, else to null. */
  refresh(): Promise<Said | null>;
  /** Called when the stock was changed here. */
  moved(stockInHand: number): void;
  askDelete(): void;
  keep(): void;
  /** Resolves to true once the product is deleted. */
  remove(): Promise<boolean>;
  forgetProblem(): void;
}

export function createItemDesk({ calls: { catalog }, dates, log, opened }: ItemDeps): ItemDesk {
  const id = opened?.serverId ?? null;
  const today = dates.todayKey();
  const { change, view, subscribe } = createView<ItemView>({
    product: null,
    isLoading: true,
    problem: null,
    range: presetRange(TimelineRange.WEEK, today),
    timeline: { status: 'loading', entries: [], shown: TIMELINE_STEP },
    asksDelete: false,
    isDeleting: false,
    deleteProblem: null,
  });
  let asked = 0;
  const named = (product: Product): Product =>
    product.uuid === '' && opened ? changedProduct(product, { uuid: opened.uuid }) : product;

  async function load(): Promise<void> {
    if (id === null) return change({ isLoading: false, problem: 'catalog.noProductSelected' });
    try {
      const product = await catalog.getProduct(id);
      change(product ? { product: named(product) } : { problem: 'catalog.failedLoadProductDetails' });
    } catch (error) {
      log('item.notLoaded', { id, error: String(error) });
      change({ problem: saidBy(error, 'catalog.failedLoadProductDetails') });
    }
    change({ isLoading: false });
  }

  /** The server ends a day at its own midnight, so one more is asked for on both sides. Where it refuses that, the chosen days must do. */
  async function readEntries(productId: number, range: TimelineRangeValue): Promise<readonly ItemTimelineEntry[]> {
    const wide = rangeRequestDates(range);
    try {
      return await loadItemTimeline(catalog, productId, wide.fromDate, wide.toDate);
    } catch (error) {
      log('item.timelineAskedAgain', { productId, error: String(error) });
      return loadItemTimeline(catalog, productId, range.fromKey, range.toKey);
    }
  }

  async function loadTimeline(shown: number): Promise<void> {
    if (id === null) return;
    asked += 1;
    const mine = asked;
    const { range, timeline } = view();
    change({ timeline: { ...timeline, status: 'loading', shown } });
    try {
      const entries = await readEntries(id, range);
      if (mine === asked) change({ timeline: { status: 'loaded', entries: timelineOf(entries, range, dates.toDateKey), shown } });
    } catch (error) {
      log('item.timelineNotLoaded', { id, error: String(error) });
      if (mine === asked) change({ timeline: { status: 'error', entries: [], shown: TIMELINE_STEP } });
    }
  }

  const loadAgain = () => void loadTimeline(Math.max(view().timeline.shown, TIMELINE_STEP));

  return Object.freeze<ItemDesk>({
    view,
    subscribe,
    today,
    open() {
      void load();
      void loadTimeline(TIMELINE_STEP);
      return () => {
        asked += 1;
      };
    },
    choose(range) {
      change({ range });
      void loadTimeline(TIMELINE_STEP);
    },
    loadAgain,
    showMore() {
      const { timeline } = view();
      change({ timeline: { ...timeline, shown: timeline.shown + TIMELINE_STEP } });
    },
    async refresh() {
      if (id === null) return 'catalog.noProductSelected';
      try {
        const product = await catalog.getWholeProduct(id); // from the server alone, because this computer's stock may be hours old
        if (!product) return 'catalog.failedLoadProductDetails';
        change({ product: named(product) });
        return product.stockInDoubt === null ? null : { words: product.stockInDoubt };
      } catch (error) {
        log('item.notRefreshed', { id, error: String(error) });
        return saidBy(error, 'catalog.failedLoadProductDetails');
      }
    },
    moved(stockInHand) {
      const { product } = view();
      if (product) change({ product: changedProduct(product, { stockInHand }) });
      loadAgain();
    },
    askDelete: () => change({ asksDelete: true, deleteProblem: null }),
    keep: () => change({ asksDelete: false }),
    async remove() {
      if (view().isDeleting) return false;
      change({ isDeleting: true, deleteProblem: null });
      try {
        await catalog.deleteProduct({ serverId: id, updatedDate: dates.nowUtcStamp() });
        return true;
      } catch (error) {
        log('item.notDeleted', { id, error: String(error) });
        change({ deleteProblem: saidBy(error, 'catalog.failedDeleteProductRetry') });
        return false;
      } finally {
        change({ isDeleting: false });
      }
    },
    forgetProblem: () => change({ problem: null }),
  });
}

/** Reads page after page as long as there are rows, but never more than a few thousand. */
export async function loadItemTimeline(
  { fetchStockTimeline }: Pick<Shop['calls']['catalog'], 'fetchStockTimeline'>,
  productId: number,
  fromDate: string,
  toDate: string,
): Promise<readonly ItemTimelineEntry[]> {
  const all: ItemTimelineEntry[] = [];
  for (let page = 1; page <= TIMELINE_MAX_PAGES; page += 1) {
    const { entries, totalPages } = await fetchStockTimeline({ productId, page, pageSize: TIMELINE_PAGE_SIZE, fromDate, toDate });
    all.push(...entries);
    if (entries.length === 0 || page >= totalPages) break;
  }
  return all;
}
