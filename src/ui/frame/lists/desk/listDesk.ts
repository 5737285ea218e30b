// One list that comes whole, so that searching, sorting and turning pages need no server.

import type { Log } from '../../../../contracts/log.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { isUnanswered } from '../../../base/api/refusal.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import { nextSort, type Sort, sortedRows } from '../../../base/sorting.ts';
import type { Told } from './reasons.ts';

/** The name is what is shown and searched; the ids of sorted columns are its fields. */
export type ListRow = Readonly<JsonRecord> & { readonly name: string };

export interface ListSource<Row extends ListRow> {
  readonly read: () => Promise<readonly Row[]>;
  readonly notLoaded: Told['key'];
  /** Fields that are searched beside the name. */
  readonly alsoSearched?: readonly (keyof Row & string)[];
  /** Absent: nothing of it goes. */
  readonly removal?: {
    readonly remove: (row: Row) => Promise<unknown>;
    /** It names what has gone. */
    readonly done: Told['key'];
    readonly failed: Told['key'];
  };
  /** Tells when rows may have changed elsewhere, and gives what ends it. */
  readonly watch?: (changed: () => void) => () => void;
}

export interface ListView<Row extends ListRow> {
  /** Null until the first ones have come. */
  readonly rows: readonly Row[] | null;
  readonly loading: boolean;
  /** Why they didn't come; those that were there stay. */
  readonly problem: Said | null;
  readonly search: string;
  readonly sort: Sort | null;
  /** From 1; it may lie past the end once rows have gone. */
  readonly page: number;
  readonly pageSize: number;
  /** Whether this one shall go. */
  readonly asked: Row | null;
  readonly deleting: boolean;
  /** Why it didn't go. */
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
  /** What was searched for, in the order that is shown. */
  found(): readonly Row[];
  /** Past the end, after rows have gone, it is the last page that has some. */
  shown(): ShownPage<Row>;
  ask(row: Row): void;
  /** Not while it is being deleted. */
  stopAsking(): void;
  remove(): Promise<void>;
  tell(done: Told): void;
  complain(problem: Said): void;
  /** And asks again when there are no rows at all: a list that failed is not an empty one. */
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
  let hasGone = false; // its page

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
    const wanted = search.toLowerCase(); // a blank at its end counts: who types "tea " looks for more than "teapot"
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
        if (isUnanswered(error)) void load(); // it may have gone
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
