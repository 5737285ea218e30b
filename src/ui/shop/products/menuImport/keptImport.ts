// An import takes a while, and tills are closed in the evening. So its rows, with all corrections, stay on this computer until they are saved
// or given up. A second entry marks that something is running: a user who returns soon is told that it was interrupted.

import { isRecord } from '../../../../rules/values.ts';
import type { BusinessKeys } from '../../../base/bills/businessKeys.ts';
import { type PageStore, readStoredJson } from '../../../base/pageStore.ts';
import { firstPagesOf, type PagesRead } from './menuReader.ts';
import { CELLS, EMPTY_CELLS, type ReadRow } from './rows/menuRows.ts';

export interface ShownRow extends ReadRow {
  /** True when the row is to be added. */
  readonly chosen: boolean;
}

export interface KeptImport {
  readonly fileName: string;
  readonly rows: readonly ShownRow[];
  readonly firstPages: PagesRead | null;
  /** How many items of this file were added before the interruption. */
  readonly added: number;
  /** The job that reads a photo; null when the rows are here. */
  readonly jobId: string | null;
}

const RUNNING_IMPORT_KEY = 'zelmar.menuImport.running';
const RUNNING_IMPORT_MS = 15 * 60_000;
const KEPT_IMPORT_KEY = 'zelmar.menuImport.rows';

export const markImportRunning = (store: PageStore, now: number): void => void store.set(RUNNING_IMPORT_KEY, String(now));

export const clearImportRunning = (store: PageStore): void => store.remove(RUNNING_IMPORT_KEY);

export function isImportRunning(store: PageStore, now: number): boolean {
  const since = Number(store.get(RUNNING_IMPORT_KEY));
  return since > 0 && now - since < RUNNING_IMPORT_MS;
}

/** Stored without the names of the fields, because five thousand rows have to fit into one value. */
const packed = ({ chosen, accuracy, issues, cells }: ShownRow): readonly unknown[] => [
  chosen,
  accuracy,
  issues,
  ...CELLS.map((cell) => cells[cell]),
];

function unpacked(row: unknown): readonly ShownRow[] {
  if (!Array.isArray(row)) return [];
  const [chosen, accuracy, issues, ...texts] = row;
  return [
    {
      chosen: chosen === true,
      accuracy: typeof accuracy === 'number' ? accuracy : null,
      issues: Array.isArray(issues) ? issues.map(String) : [],
      cells: { ...EMPTY_CELLS, ...Object.fromEntries(CELLS.map((cell, at) => [cell, String(texts[at] ?? '')])) },
    },
  ];
}

export function createImportKeeper(store: PageStore, businessKeys: BusinessKeys) {
  const key = businessKeys.scopedKey(KEPT_IMPORT_KEY); // each business has a menu of its own
  return Object.freeze({
    keep(kept: KeptImport): void {
      if (key !== null) store.set(key, JSON.stringify({ ...kept, rows: kept.rows.map(packed) }));
    },
    drop(): void {
      if (key !== null) store.remove(key);
    },
    find(): KeptImport | null {
      const kept = key === null ? null : readStoredJson(store, key);
      if (!isRecord(kept)) return null;
      const rows = Array.isArray(kept.rows) ? kept.rows.flatMap(unpacked) : [];
      const jobId = typeof kept.jobId === 'string' ? kept.jobId : null;
      if (rows.length === 0 && jobId === null) return null;
      const firstPages = firstPagesOf({ ocr: kept.firstPages });
      return { fileName: String(kept.fileName ?? ''), firstPages, rows, added: Number(kept.added) || 0, jobId };
    },
  });
}
