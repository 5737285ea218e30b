// Sends a menu to the cloud in batches of a hundred items. When one is refused, those before it are saved, and the result says how many.

import type { AddedMenu } from '../../../../../rules/shop/products/addedMenu.ts';
import type { MenuImportRow } from './menuRows.ts';

export interface SavedMenu {
  readonly result: AddedMenu;
  /** The error that stopped it; null when everything was sent. */
  readonly error: unknown;
  /** How many rows were in the batches that arrived. */
  readonly done: number;
}

export const MENU_SAVE_BATCH = 100;

const NOTHING_SAVED: AddedMenu = Object.freeze({
  added: 0,
  categoriesAdded: 0,
  skipped: 0,
  errors: [],
  codeRefused: [],
});

const withBatch = (before: AddedMenu, batch: AddedMenu): AddedMenu => ({
  added: before.added + batch.added,
  categoriesAdded: before.categoriesAdded + batch.categoriesAdded,
  skipped: before.skipped + batch.skipped,
  errors: [...before.errors, ...batch.errors],
  codeRefused: [...before.codeRefused, ...batch.codeRefused],
});

export interface SaveMenuDeps {
  readonly send: (rows: readonly MenuImportRow[]) => Promise<AddedMenu>;
  readonly onProgress?: (done: number, total: number) => void;
}

/** Never rejects: an error is part of the result. */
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
      result = withBatch(result, await send(batch));
    } catch (error) {
      return { result, error, done };
    }
    done += batch.length;
    onProgress(done, rows.length);
  }
  return { result, error: null, done };
}
