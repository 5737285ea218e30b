// One list that comes whole, so that searching, sorting and turning pages need no server.

import type { Log } from '../../../../contracts/log.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { isUnanswered } from '../../../base/api/refusal.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import { nextSort, type Sort, sortedRows } from '../../../base/sorting.ts';
import type { Told } from './reasons.ts';

/** The name is shown and searched. Columns are sorted by the field with the column's id. */
export type ListRow = Readonly<JsonRecord> & { readonly name: string };

export interface ListSource<Row extends ListRow> {
  readonly read: () => Promise<readonly Row[]>;
  readonly notLoaded: Told['key'];
  /** Fields that are searched beside the name. */
  readonly alsoSearched?: readonly (keyof Row & string)[];
  /** Left out when rows can't be deleted. */
  readonly removal?: {
    readonly remove: (row: Row) => Promise<unknown>;
    /** A text that contains the name of the deleted row. */
    readonly done: Told['key'];
    readonly failed: Told['key'];
  };
  /** Calls `changed` when rows may have changed elsewhere. Returns a function that stops it. */
  readonly watch?: (changed: () => void) => () => void;
}

export interface ListView<Row extends ListRow> {
  /** Null until the rows have loaded. */
  readonly rows: readonly Row[] | null;
  readonly loading: boolean;
  /** Why loading has failed; rows that were loaded before stay. */
  readonly problem: Said | null;
  readonly search: string;
  readonly sort: Sort | null;
  /** Counted from 1; may be too high after rows were deleted. */
  readonly page: number;
  readonly pageSize: number;
  /** The row that the user is asked about before it is deleted. */
  readonly asked: Row | null;
  readonly deleting: boolean;
  /** Why the row was not deleted. */
  readonly refused: Said | null;
  readonly done: Told | null;
}

export interface ShownPage<Row> {
  readonly page: number;
  readonly pages: number;
  /** How many rows come before this page. */
  readonly before: number;
  readonly rows: readonly Row[];
  readonly total: number;
}

export interface ListDesk<Row extends ListRow> extends Desk<ListView<Row>> {
  load(): Promise<void>;
  find(search: string): void;
  sortBy(field: string): void;
  turnTo(page: number): void;
  setPageSize(size: number): void;
  /** The rows that match the search, in the order shown. */
  found(): readonly Row[];
  /** The current page; the last one with rows when the page number has become too high. */
  shown(): ShownPage<Row>;
  ask(row: Row): void;
  /** Does nothing while the row is being deleted. */
  stopAsking(): void;
  remove(): Promise<void>;
  tell(done: Told): void;
  complain(problem: Said): void;
  /** Also loads again when there are no rows at all, because a list that failed to load is not empty. */
  forgetProblem(): void;
}

export const PAGE_SIZES = Object.freeze([10, 25, 50]);

export function createListDesk<Row extends ListRow>(source: ListSource<Row>, log: Log): ListDesk<Row> {
  const { read, notLoaded, alsoSearched = [], removal, watch } = source;
  const searched = ['name', ...alsoSearched];
  const { view, subscribe, change } = createView<ListView<Row>>({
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
  let hasGone = false; // true while the page with this list is closed

  async function load(): Promise<void> {
    if (hasGone) return;
    loads += 1;
    const own = loads;
    change({ loading: true, problem: null });
    try {
      const rows = await read();
      if (own === loads) change({ rows, loading: false });
    } catch (error) {
      log('list.notLoaded', { list: notLoaded, error: String(error) });
      if (own !== loads) return;
      change({ loading: false, problem: saidBy(error, notLoaded) });
    }
  }

  function found(): readonly Row[] {
    const { rows, search, sort } = view();
    const wanted = search.toLowerCase(); // not trimmed: a space at the end counts, so that "tea " doesn't find "teapot"
    const all = (rows ?? []).filter((row) =>
      searched.some((field) =>
        String(row[field] ?? '')
          .toLowerCase()
          .includes(wanted),
      ),
    );
    return sort ? sortedRows(all, (row) => row[sort.by], sort.descending) : all;
  }

  return Object.freeze<ListDesk<Row>>({
    view,
    subscribe,
    open() {
      hasGone = false;
      void load();
      const stop = watch?.(() => void load());
      return () => {
        stop?.();
        hasGone = true;
        loads += 1;
      };
    },
    load,
    find: (search) => change({ search, page: 1 }),
    sortBy: (field) => change({ sort: nextSort(view().sort, field) }),
    turnTo: (page) => change({ page }),
    setPageSize: (pageSize) => change({ pageSize, page: 1 }),
    found,
    shown() {
      const { pageSize, page: wanted } = view();
      const all = found();
      const pages = Math.max(1, Math.ceil(all.length / pageSize));
      const page = Math.min(wanted, pages);
      const before = (page - 1) * pageSize;
      return { page, pages, before, rows: all.slice(before, before + pageSize), total: all.length };
    },
    ask: (asked) => change({ asked, refused: null }),
    stopAsking() {
      if (!view().deleting) change({ asked: null });
    },
    async remove() {
      const { asked, deleting } = view();
      if (!removal || !asked || deleting) return;
      change({ deleting: true, refused: null });
      try {
        await removal.remove(asked);
        change({ asked: null, done: { key: removal.done, values: { name: asked.name } } });
        void load();
      } catch (error) {
        log('list.notDeleted', { error: String(error) });
        change({ refused: saidBy(error, removal.failed) });
        if (isUnanswered(error)) void load(); // the row may have been deleted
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
