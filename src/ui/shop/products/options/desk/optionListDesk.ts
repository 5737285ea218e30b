// One list of what a bill can carry. All of it comes at once, so that searching, sorting and turning pages need no server.

import { type JsonRecord, recordsOf, text } from '../../../../../rules/values.ts';
import { createView, type Desk } from '../../../../base/desk.ts';
import type { Shop } from '../../../../base/shop.ts';
import { nextSort, type Sort, sortedRows } from '../../../../base/sorting.ts';
import { onCatalogChange } from '../../../../base/status/catalogChange.ts';
import type { ListKind, Reason, Told } from '../kinds/optionKind.ts';

export interface OptionListView {
  /** Null until the first ones have come. */
  readonly rows: readonly JsonRecord[] | null;
  readonly loading: boolean;
  /** Why they didn't come; those that were there stay. */
  readonly problem: Reason | null;
  readonly search: string;
  readonly sort: Sort | null;
  /** From 1; it may lie past the end once rows have gone. */
  readonly page: number;
  readonly pageSize: number;
  /** Whether this one shall go. */
  readonly asked: JsonRecord | null;
  readonly deleting: boolean;
  /** Why it didn't go. */
  readonly refused: Reason | null;
  readonly done: Told | null;
}

export interface OptionListDesk extends Desk<OptionListView> {
  load(): Promise<void>;
  find(search: string): void;
  sortBy(field: string): void;
  turnTo(page: number): void;
  setPageSize(size: number): void;
  ask(row: JsonRecord): void;
  /** Not while it is being deleted. */
  stopAsking(): void;
  remove(): Promise<void>;
  tell(done: Told | null): void;
  complain(problem: Reason): void;
  /** And asks again when there are no rows at all: a list that failed is not an empty one. */
  forgetProblem(): void;
}

export const PAGE_SIZES = Object.freeze([10, 25, 50]);

const wordsOf = (error: unknown, otherwise: Told): Reason => (error instanceof Error && error.message) || otherwise;

export function createOptionListDesk(
  { list, removal, notLoaded }: ListKind,
  { calls: { catalog }, dates, status, log }: Pick<Shop, 'calls' | 'dates' | 'status' | 'log'>,
): OptionListDesk {
  const { view, subscribe, change } = createView<OptionListView>({
    rows: null,
    loading: true,
    problem: null,
    search: '',
    sort: null,
    page: 1,
    pageSize: PAGE_SIZES[0] ?? 10,
    asked: null,
    deleting: false,
    refused: null,
    done: null,
  });
  let loads = 0;

  async function load(): Promise<void> {
    loads += 1;
    const own = loads;
    change({ loading: true, problem: null });
    try {
      const reply = await list(catalog);
      if (own === loads) change({ rows: recordsOf(reply.data), loading: false });
    } catch (error) {
      log('options.notLoaded', { error: String(error) });
      if (own !== loads) return;
      change({ loading: false, problem: wordsOf(error, { key: notLoaded }) });
    }
  }

  return Object.freeze<OptionListDesk>({
    view,
    subscribe,
    open() {
      void load();
      const stop = onCatalogChange(status, () => void load());
      return () => {
        stop();
        loads += 1;
      };
    },
    load,
    find: (search) => change({ search, page: 1 }),
    sortBy: (field) => change({ sort: nextSort(view().sort, field) }),
    turnTo: (page) => change({ page }),
    setPageSize: (pageSize) => change({ pageSize, page: 1 }),
    ask: (asked) => change({ asked, refused: null }),
    stopAsking() {
      if (!view().deleting) change({ asked: null });
    },
    async remove() {
      const { asked, deleting } = view();
      if (!removal || !asked || deleting) return;
      change({ deleting: true, refused: null });
      const { serverId, name } = asked;
      try {
        await removal.remove(catalog)({ serverId, ...(removal.withName && { name }), updatedDate: dates.nowUtcStamp() });
        change({ asked: null, done: { key: removal.done, params: { name: text(name) ?? '' } } });
        void load();
      } catch (error) {
        log('options.notDeleted', { error: String(error) });
        change({ refused: wordsOf(error, { key: removal.failed }) });
      } finally {
        change({ deleting: false });
      }
    },
    tell: (done) => change({ done }),
    complain: (problem) => change({ problem }),
    forgetProblem() {
      change({ problem: null });
      if (view().rows === null) void load();
    },
  });
}

/** In the order that is shown. A blank at the end counts: who types "tea " looks for more than "teapot". */
export function foundRows({ rows, search, sort }: OptionListView): readonly JsonRecord[] {
  const wanted = search.toLowerCase();
  const found = (rows ?? []).filter(({ name }) =>
    String(name ?? '')
      .toLowerCase()
      .includes(wanted),
  );
  return sort ? sortedRows(found, (row) => row[sort.by], sort.descending) : found;
}

export interface ShownPage {
  readonly page: number;
  readonly pages: number;
  /** How many rows come before this page. */
  readonly before: number;
  readonly rows: readonly JsonRecord[];
  readonly total: number;
}

/** Past the end, after rows have gone, it is the last page that has some. */
export function shownPage(view: OptionListView): ShownPage {
  const found = foundRows(view);
  const pages = Math.max(1, Math.ceil(found.length / view.pageSize));
  const page = Math.min(view.page, pages);
  const before = (page - 1) * view.pageSize;
  return { page, pages, before, rows: found.slice(before, before + view.pageSize), total: found.length };
}
