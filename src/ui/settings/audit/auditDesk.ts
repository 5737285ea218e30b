// The log page. Changed filters apply from the next load on, whatever causes it. Only the answer to the last request is shown; otherwise
// page 3 might show the rows of page 2.

import type { ListInfo } from '../../base/api/answer.ts';
import type { AuditDetail, AuditEntry, AuditModule } from '../../base/api/audit.ts';
import { createView } from '../../base/desk.ts';
import { type Said, saidBy } from '../../base/said.ts';
import type { Shop } from '../../base/shop.ts';
import type { TextKey } from '../../locales/english/dictionary.ts';

export interface AuditFilters {
  /** Codes; empty for all. */
  readonly module: string;
  readonly action: string;
  /** Days; empty for no bound. */
  readonly from: string;
  readonly to: string;
}

export interface ShownEntry {
  readonly entry: AuditEntry;
  /** Null while the details are loading, and when loading has failed. */
  readonly detail: AuditDetail | null;
  readonly problem: Said | null;
}

export interface AuditView {
  /** Null until the first ones have come. */
  readonly entries: readonly AuditEntry[] | null;
  readonly isLoading: boolean;
  readonly problem: Said | null;
  /** From 1. */
  readonly page: number;
  readonly pageSize: number;
  readonly info: ListInfo;
  readonly filters: AuditFilters;
  readonly filterProblem: TextKey | null;
  /** Opens the calendar of the last day by itself once the first day was picked. */
  readonly isToOpen: boolean;
  readonly modules: readonly AuditModule[];
  readonly shown: ShownEntry | null;
}

export type AuditDesk = ReturnType<typeof createAuditDesk>;

export const AUDIT_PAGE_SIZES = Object.freeze([10, 25, 50]);
const NO_FILTERS: AuditFilters = Object.freeze({ module: '', action: '', from: '', to: '' });
const NEXT_PICKER_MS = 200; // enough for the first calendar to close

export function createAuditDesk({ calls: { audit }, timers, log }: Pick<Shop, 'calls' | 'timers' | 'log'>) {
  const { change, ...shown } = createView<AuditView>({
    entries: null,
    isLoading: true,
    problem: null,
    page: 1,
    pageSize: AUDIT_PAGE_SIZES[0] ?? 10,
    info: { totalRecords: 0, totalPages: 1 },
    filters: NO_FILTERS,
    filterProblem: null,
    isToOpen: false,
    modules: [],
    shown: null,
  });
  let asked = 0;
  let loaded = { page: 1, pageSize: shown.view().pageSize }; // the page that the shown rows belong to
  let nextPicker: unknown = null;

  async function load(wanted: Partial<Pick<AuditView, 'page' | 'pageSize'>> = {}): Promise<void> {
    asked += 1;
    const question = asked;
    change({ ...wanted, isLoading: true, problem: null, filterProblem: null });
    const { page, pageSize, filters } = shown.view();
    const { module, action, from, to } = filters;
    try {
      const { entries, info } = await audit.listAuditEntries({
        page,
        pageSize,
        objectType: module === '' ? null : Number(module),
        actionType: action === '' ? null : Number(action),
        fromDate: from || null,
        toDate: to || null,
      });
      if (question !== asked) return;
      // Other filters may have left fewer pages.
      if (entries.length === 0 && info && page > info.totalPages) return await load({ page: info.totalPages });
      loaded = { page, pageSize };
      change({ entries, isLoading: false, ...(info && { info }) });
    } catch (error) {
      if (question !== asked) return;
      const { entries } = shown.view();
      const known = entries?.length ? entries : null; // an empty result was true for the old filters only
      change({ ...loaded, entries: known, isLoading: false, problem: saidBy(error, 'settings.failedLoadAudit') });
    }
  }

  async function show(entry: AuditEntry): Promise<void> {
    const opened: ShownEntry = { entry, detail: null, problem: null };
    const tell = (part: Partial<ShownEntry>) => shown.view().shown === opened && change({ shown: { ...opened, ...part } });
    change({ shown: opened });
    try {
      tell({ detail: await audit.getAuditDetail(entry.id) });
    } catch (error) {
      log('audit.noDetail', { error: String(error) });
      tell({ problem: saidBy(error, 'settings.failedLoadAudit') });
    }
  }

  const filter = (part: Partial<AuditFilters>) =>
    change({ filters: { ...shown.view().filters, ...part }, ...(('from' in part || 'to' in part) && { filterProblem: null }) });
  const openTo = (isToOpen: boolean) => change({ isToOpen });

  return Object.freeze({
    ...shown,
    open() {
      void load();
      audit.listAuditTypes().then(
        (modules) => change({ modules }),
        (error: unknown) => log('audit.noModules', { error: String(error) }),
      );
      return () => timers.clearTimeout(nextPicker);
    },
    load,
    filter,
    pickFrom(from: string): void {
      filter({ from });
      if (from !== '') nextPicker = timers.setTimeout(() => openTo(true), NEXT_PICKER_MS);
    },
    openTo,
    async search(): Promise<void> {
      const { from, to } = shown.view().filters;
      if (from !== '' && to === '') change({ filterProblem: 'settings.selectToDate' });
      else if (to !== '' && from === '') change({ filterProblem: 'settings.selectFromDate' });
      else await load({ page: 1 });
    },
    async reset(): Promise<void> {
      change({ filters: NO_FILTERS });
      await load({ page: 1 });
    },
    forgetProblem: () => change({ problem: null }),
    forgetFilterProblem: () => change({ filterProblem: null }),
    show,
    close: () => change({ shown: null }),
  });
}
