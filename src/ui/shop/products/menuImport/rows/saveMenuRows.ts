// A menu goes to the cloud a hundred items at a time. When one batch is refused, those before it are saved, and the result says how far it got.

import { isRecord, type JsonRecord, numberOf, recordsOf } from '../../../../../rules/values.ts';
import type { MenuImportRow } from './menuRows.ts';

export interface RefusedRow {
  readonly name: string;
  readonly reason: 'barcodeRequired' | 'skuRequired';
}

export interface MenuImportSaveResult {
  readonly added: number;
  readonly categoriesAdded: number;
  /** Already in the menu, or faulty. */
  readonly skipped: number;
  /** In the server's words: `"Tea": Already in your menu`. */
  readonly errors: readonly string[];
  /** The shop asks every item for a code that these don't have. */
  readonly codeRefused: readonly RefusedRow[];
}

export interface SavedMenu {
  readonly result: MenuImportSaveResult;
  /** What stopped it; null when everything was sent. */
  readonly error: unknown;
  /** How many rows were sent in batches that arrived. */
  readonly done: number;
}

export const MENU_SAVE_BATCH = 100;

const NOTHING_SAVED: MenuImportSaveResult = Object.freeze({
  added: 0,
  categoriesAdded: 0,
  skipped: 0,
  errors: [],
  codeRefused: [],
});

const isCodeReason = (reason: unknown): reason is RefusedRow['reason'] =>
  reason === 'barcodeRequired' || reason === 'skuRequired';

export function mergeImportResult(before: MenuImportSaveResult, answer: unknown): MenuImportSaveResult {
  const { added, categoriesAdded, skipped, errors, codeRefused }: JsonRecord = isRecord(answer) ? answer : {};
  const refused = recordsOf(codeRefused).flatMap(({ name, reason }) =>
    isCodeReason(reason) ? [{ name: String(name ?? ''), reason }] : [],
  );
  const isToldAlready = (error: string) => /required/i.test(error) && refused.some(({ name }) => error.startsWith(`"${name}":`)); // one item, one line
  const others = (Array.isArray(errors) ? errors : []).map(String).filter((error) => !isToldAlready(error));
  return {
    added: before.added + numberOf(added),
    categoriesAdded: before.categoriesAdded + numberOf(categoriesAdded),
    skipped: before.skipped + numberOf(skipped),
    errors: [...before.errors, ...others],
    codeRefused: [...before.codeRefused, ...refused],
  };
}

export interface SaveMenuDeps {
  readonly send: (rows: readonly MenuImportRow[]) => Promise<JsonRecord>;
  readonly onProgress?: (done: number, total: number) => void;
}

/** Never fails. */
export async function saveMenuRows(
  rows: readonly MenuImportRow[],
  { send, onProgress = () => undefined }: SaveMenuDeps,
): Promise<SavedMenu> {
  let result = NOTHING_SAVED;
  let done = 0;
  onProgress(done, rows.length);
  while (done < rows.length) {
    const batch = rows.slice(done, done + MENU_SAVE_BATCH);
    try {
      result = mergeImportResult(result, (await send(batch)).data);
    } catch (error) {
      return { result, error, done };
    }
    done += batch.length;
    onProgress(done, rows.length);
  }
  return { result, error: null, done };
}
