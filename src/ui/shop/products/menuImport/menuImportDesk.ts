// Imports a whole menu: a file is read, the user checks its rows, and those that are ticked are added. Nothing is sent until every ticked row
// can be saved, and after an interruption the remaining rows are found here again.

import type { AddedMenu } from '../../../../rules/shop/products/addedMenu.ts';
import type { ApiFile } from '../../../base/api/uploadFile.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { saidBy } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { codeRulesOf } from '../form/productProblems.ts';
import { FileKind, fileKindOf, isTooLarge, OCR_MAX_MB } from '../reading/fileKinds.ts';
import { isCancelled, type OcrJobStatus } from '../reading/readerAnswer.ts';
import { clearImportRunning, createImportKeeper, isImportRunning, markImportRunning, type ShownRow } from './keptImport.ts';
import { createMenuReader, type ImportProblem, type MenuRead, type MenuReaderDeps, type PagesRead } from './menuReader.ts';
import { EMPTY_CELLS, type MenuCells, validateMenuRows } from './rows/menuRows.ts';
import { ROW_FAULTS } from './rows/rowIssues.ts';
import { saveMenuRows } from './rows/saveMenuRows.ts';

export interface MenuFile extends ApiFile {
  readonly size: number;
}

export interface ImportRow extends ShownRow {
  readonly id: number;
}

export interface MenuImportView {
  readonly step: 'file' | 'reading' | 'rows' | 'saving' | 'done';
  readonly fileName: string;
  /** How far the reading of a photo is; null while the photo is being sent. */
  readonly status: OcrJobStatus | null;
  readonly rows: readonly ImportRow[];
  /** Set when the menu has more pages than were read. */
  readonly firstPages: PagesRead | null;
  /** The cell that has to be corrected first. */
  readonly faulty: { readonly id: number; readonly cell: keyof MenuCells } | null;
  readonly problem: ImportProblem | null;
  readonly saved: { readonly done: number; readonly total: number };
  readonly result: AddedMenu | null;
}

export interface MenuImportDesk extends Desk<MenuImportView> {
  /** `prepare` makes a photo small enough to be sent. */
  read(file: MenuFile, prepare?: () => Promise<MenuFile>): Promise<void>;
  cancel(): void;
  correct(id: number, cells: Partial<MenuCells>): void;
  choose(id: number, chosen: boolean): void;
  chooseAll(chosen: boolean): void;
  addRow(): void;
  removeRow(id: number): void;
  save(): Promise<void>;
  /** Discards these rows, so that another file can be read. */
  startAnew(): void;
  forgetProblem(): void;
}

export type MenuImportDeps = MenuReaderDeps & Pick<Shop, 'calls' | 'store' | 'businessKeys' | 'settings' | 'log'>;

const TYPING_PAUSE_MS = 1500;

const START: MenuImportView = Object.freeze({
  step: 'file',
  fileName: '',
  status: null,
  rows: [],
  firstPages: null,
  faulty: null,
  problem: null,
  saved: { done: 0, total: 0 },
  result: null,
});

export function createMenuImportDesk(deps: MenuImportDeps): MenuImportDesk {
  const { calls, store, businessKeys, settings, clock, timers, log } = deps;
  const reader = createMenuReader(deps);
  const keeper = createImportKeeper(store, businessKeys);
  const { view, subscribe, change } = createView<MenuImportView>(START);
  let reading = new AbortController();
  let isShown = true;
  let ids = 0;
  let added = 0; // how many items of this file were added, also before an interruption
  let keeping: unknown = null;

  function withId(row: ShownRow): ImportRow {
    ids += 1;
    return { ...row, id: ids };
  }

  function keepRows(): void {
    timers.clearTimeout(keeping);
    const { fileName, firstPages, rows } = view();
    keeper.keep({ fileName, firstPages, added, jobId: null, rows: rows.map(({ id: _id, ...row }) => row) });
  }

  function forget(): void {
    timers.clearTimeout(keeping);
    keeper.drop();
    clearImportRunning(store);
    added = 0;
  }

  function changeRows(rows: readonly ImportRow[]): void {
    change({ rows, faulty: null, problem: null });
    timers.clearTimeout(keeping);
    keeping = timers.setTimeout(keepRows, TYPING_PAUSE_MS);
  }
  const changeRow = (id: number, part: (row: ImportRow) => Partial<ImportRow>) =>
    changeRows(view().rows.map((row) => (row.id === id ? { ...row, ...part(row) } : row)));

  const onStatus = (status: OcrJobStatus) => {
    markImportRunning(store, clock.now());
    change({ status });
  };

  function show(read: MenuRead): void {
    if (read === null) return;
    forget();
    if ('problem' in read) {
      log('menuImport.notRead');
      change({ ...START, problem: read.problem });
      return;
    }
    const rows = read.rows.map((row) => withId({ ...row, chosen: row.issues.length === 0 }));
    change({ step: 'rows', status: null, rows, firstPages: read.firstPages });
    keepRows();
  }

  function findKept(): void {
    const kept = keeper.find();
    const isBrokenOff = isImportRunning(store, clock.now());
    if (kept === null) return;
    const { fileName, firstPages, jobId, rows } = kept;
    if (jobId === null) {
      added = kept.added;
      const told: ImportProblem = { key: 'catalog.importStopped', values: { added }, reason: { words: `"${fileName}".` } };
      change({ step: 'rows', fileName, firstPages, rows: rows.map(withId), problem: isBrokenOff ? told : null });
      clearImportRunning(store);
    } else if (isBrokenOff) {
      change({ step: 'reading', fileName });
      void reader.follow(jobId, { signal: reading.signal, onStatus }).then(show);
    }
  }

  return Object.freeze<MenuImportDesk>({
    view,
    subscribe,
    open() {
      isShown = true;
      findKept();
      return () => {
        isShown = false;
        if (view().step === 'rows') keepRows();
        reading.abort(); // the server goes on reading a photo, and is asked for the result when the user returns
        reading = new AbortController();
      };
    },
    async read(file, prepare = async () => file) {
      if (view().step !== 'file') return;
      const kind = fileKindOf(file.name, file.type);
      if (kind === null) return change({ problem: { refusal: { reason: 'wrongType' } } });
      const fileName = file.name;
      change({ ...START, step: 'reading', fileName });
      const { signal } = reading;
      const onJob = (jobId: string) => keeper.keep({ fileName, firstPages: null, rows: [], added: 0, jobId });
      try {
        const ready = await prepare();
        if (signal.aborted) return;
        const tooLarge: MenuRead = { problem: { key: 'menuImport.fileTooLarge', values: { max: OCR_MAX_MB } } };
        show(isTooLarge(ready.size) ? tooLarge : await reader.send(ready, kind !== FileKind.SHEET, { signal, onStatus, onJob }));
      } catch (error) {
        if (isCancelled(error) || signal.aborted) return;
        log('menuImport.notSent', { error: String(error) });
        show({ problem: { key: 'menuImport.readFailed' } });
      }
    },
    cancel() {
      if (view().step !== 'reading') return;
      reading.abort();
      reading = new AbortController();
      forget();
      change(START);
    },
    correct: (id, cells) => changeRow(id, (row) => ({ cells: { ...row.cells, ...cells } })),
    choose: (id, chosen) => changeRow(id, () => ({ chosen })),
    chooseAll: (chosen) => changeRows(view().rows.map((row) => ({ ...row, chosen }))),
    addRow: () => changeRows([...view().rows, withId({ cells: EMPTY_CELLS, issues: [], accuracy: null, chosen: true })]),
    removeRow: (id) => changeRows(view().rows.filter((row) => row.id !== id)),
    async save() {
      if (view().step !== 'rows') return;
      const chosen = view().rows.filter((row) => row.chosen);
      const cells = chosen.map((row) => row.cells);
      const checked = validateMenuRows(cells, codeRulesOf(null, settings));
      if ('fault' in checked) {
        const { fault, name, at } = checked;
        const [key, cell] = ROW_FAULTS[fault];
        const row = chosen[at];
        return change({ faulty: row ? { id: row.id, cell } : null, problem: { key, values: { name } } });
      }
      change({ step: 'saving', faulty: null, problem: null });
      const { result, error } = await saveMenuRows(checked.rows, {
        async send(rows) {
          if (!isShown) throw new Error('The page was left');
          markImportRunning(store, clock.now());
          const batch = await calls.catalog.addMenu(rows);
          added += batch.added;
          return batch;
        },
        onProgress(done, total) {
          const sent = new Set(chosen.slice(0, done));
          change({ saved: { done, total }, rows: view().rows.filter((row) => !sent.has(row)) });
          keepRows();
        },
      });
      if (error === null) {
        change({ step: 'done', result: { ...result, added } });
        forget();
        return;
      }
      log('menuImport.notSaved', { error: String(error) });
      if (!isShown) return; // a user who comes back is told then
      clearImportRunning(store);
      const reason = saidBy(error, 'menuImport.addFailed');
      change({ step: 'rows', problem: { key: 'catalog.importStopped', values: { added }, reason } });
    },
    startAnew() {
      forget();
      change(START);
    },
    forgetProblem: () => change({ problem: null, faulty: null }),
  });
}
