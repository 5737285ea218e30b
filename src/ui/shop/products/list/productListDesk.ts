// The shop's catalog, which loads one more page each time its end is reached. Answers may overtake each other while somebody types and
// filters, so only the answer to the latest request is used.

import type { Timers } from '../../../../contracts/clock.ts';
import type { Log } from '../../../../contracts/log.ts';
import type { Category } from '../../../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import type { CatalogStats } from '../../../base/api/catalog.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { onCatalogChange } from '../../../base/status/catalogChange.ts';
import { PRODUCT_TYPING_PAUSE_MS, readProducts } from '../productPages.ts';

export interface ProductListView {
  /** Null until the first page has loaded. */
  readonly rows: readonly Product[] | null;
  readonly totalRecords: number;
  readonly hasMore: boolean;
  readonly isLoading: boolean;
  readonly isLoadingMore: boolean;
  readonly problem: Said | null;
  readonly typed: string;
  /** The text for which the rows were searched. */
  readonly sought: string;
  /** The server's id of the category; empty for all. */
  readonly categoryId: string;
  readonly categories: readonly Category[];
  /** Null until they have loaded. */
  readonly stats: CatalogStats | 'unknown' | null;
  /** The product that will be deleted if the user agrees. */
  readonly leaving: Product | null;
  readonly isDeleting: boolean;
  readonly deleteProblem: Said | null;
  /** The name of the product that was just deleted. */
  readonly deleted: { readonly name: string } | null;
}

export interface ProductListDeps {
  readonly calls: Pick<Shop['calls'], 'catalog'>;
  readonly dates: Pick<Shop['dates'], 'nowUtcStamp'>;
  readonly status: Shop['status'];
  readonly timers: Timers;
  readonly log: Log;
}

export interface ProductListDesk extends Desk<ProductListView> {
  /** Loads the list again from its first page. */
  load(): void;
  loadMore(): void;
  type(typed: string): void;
  pickCategory(categoryId: string): void;
  /** Undefined until the categories have loaded. */
  categoryOf(uuid: string | null): Category | undefined;
  askDelete(product: Product): void;
  keep(): void;
  remove(): Promise<void>;
  forgetProblem(): void;
  forgetDeleted(): void;
}

const PAGE_SIZE = 25;

export function createProductListDesk({ calls: { catalog }, dates, status, timers, log }: ProductListDeps): ProductListDesk {
  const { change, view, subscribe } = createView<ProductListView>({
    rows: null,
    totalRecords: 0,
    hasMore: true,
    isLoading: true,
    isLoadingMore: false,
    problem: null,
    typed: '',
    sought: '',
    categoryId: '',
    categories: [],
    stats: null,
    leaving: null,
    isDeleting: false,
    deleteProblem: null,
    deleted: null,
  });
  let pause: unknown = null;
  let asked = 0;
  let categoryByUuid: ReadonlyMap<string | null, Category> = new Map();
  let lastPage = 0; // the last page that was loaded for the present search

  async function loadPage(page: number): Promise<void> {
    asked += 1;
    const mine = asked;
    const { sought, categoryId } = view();
    try {
      const { rows, info } = await readProducts(catalog, { page, pageSize: PAGE_SIZE, categoryId, sought });
      if (mine !== asked) return;
      lastPage = page;
      change({
        rows: page === 1 ? rows : [...(view().rows ?? []), ...rows],
        isLoading: false,
        isLoadingMore: false,
        ...(info && { totalRecords: info.totalRecords, hasMore: page < info.totalPages }),
      });
    } catch (error) {
      log('products.notLoaded', { page, error: String(error) });
      if (mine !== asked) return;
      change({ isLoading: false, isLoadingMore: false, problem: saidBy(error, 'catalog.failedLoadProducts') });
    }
  }

  function load(part: Partial<ProductListView> = {}): void {
    lastPage = 0;
    change({ ...part, hasMore: true, isLoading: true, isLoadingMore: false, problem: null });
    void loadPage(1);
  }

  async function loadStats(): Promise<void> {
    try {
      change({ stats: await catalog.getProductStats() });
    } catch (error) {
      log('products.noStats', { error: String(error) });
      change({ stats: view().stats ?? 'unknown' });
    }
  }

  async function loadCategories(): Promise<void> {
    try {
      const categories = await catalog.listCategories();
      categoryByUuid = new Map(categories.map((category) => [category.uuid, category]));
      change({ categories });
    } catch (error) {
      log('products.noCategories', { error: String(error) });
    }
  }

  return Object.freeze<ProductListDesk>({
    view,
    subscribe,
    open() {
      load();
      void loadStats();
      void loadCategories();
      const stop = onCatalogChange(status, () => void loadCategories());
      return () => {
        stop();
        asked += 1;
        timers.clearTimeout(pause);
      };
    },
    load: () => load(),
    loadMore() {
      const { isLoading, isLoadingMore, hasMore } = view();
      if (isLoading || isLoadingMore || !hasMore || lastPage === 0) return;
      change({ isLoadingMore: true, problem: null });
      void loadPage(lastPage + 1);
    },
    type(typed) {
      change({ typed });
      timers.clearTimeout(pause);
      pause = timers.setTimeout(() => {
        if (typed.trim() !== view().sought) load({ sought: typed.trim() });
      }, PRODUCT_TYPING_PAUSE_MS);
    },
    pickCategory: (categoryId) => load({ categoryId }),
    categoryOf: (uuid) => categoryByUuid.get(uuid),
    askDelete: (leaving) => change({ leaving, deleteProblem: null }),
    keep: () => change({ leaving: null }),
    async remove() {
      const { leaving, isDeleting } = view();
      if (!leaving || isDeleting) return;
      change({ isDeleting: true, deleteProblem: null });
      try {
        await catalog.deleteProduct({ serverId: leaving.serverId, updatedDate: dates.nowUtcStamp() });
        change({ leaving: null, deleted: { name: leaving.title } });
        load();
        void loadStats();
      } catch (error) {
        log('products.notDeleted', { id: leaving.serverId, error: String(error) });
        change({ deleteProblem: saidBy(error, 'catalog.failedDeleteProduct') });
      } finally {
        change({ isDeleting: false });
      }
    },
    forgetProblem: () => change({ problem: null }),
    forgetDeleted: () => change({ deleted: null }),
  });
}
