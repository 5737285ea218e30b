// Saves items that were not uploaded to a file that the user chooses. A discard deletes these rows right afterwards, so the
// function returns only once the file is on the disk and not merely in the system's memory.

import type { promises } from 'node:fs';
import { basename, join } from 'node:path';
import { ApiErrorType, type ErrorReply, makeApiErrorShape } from '../../contracts/requests.ts';
import { type WritesWhole, writeWhole } from '../../files/wholeFile.ts';
import type { Dialogs, PageWindow } from '../../platform/index.ts';

export interface SaveContext {
  readonly dialogs: Pick<Dialogs, 'save'>;
  /** The window that asked. */
  readonly window: PageWindow | null;
  readonly fs: Pick<typeof promises, 'mkdir'> & WritesWhole;
  /** The folder in which the box opens. */
  readonly exportDir: string;
}

export type SaveResult =
  | { readonly ok: true; readonly filePath: string; readonly fileName: string }
  | { readonly ok: false; readonly reply: ErrorReply };

export function failure(message: string, code: string): ErrorReply {
  return { ok: false, error: makeApiErrorShape(message, ApiErrorType.BUSINESS_ERROR, { code }) };
}

export function safeSavePath(path: unknown): string | null {
  if (typeof path !== 'string' || path.trim() === '' || /[\u0000-\u001f]/.test(path)) return null;
  return /\.json$/i.test(path) ? path : `${path}.json`;
}

export async function saveDoc(context: SaveContext, doc: unknown, name: string, title: string): Promise<SaveResult> {
  const { dialogs, window, fs, exportDir } = context;
  await fs.mkdir(exportDir, { recursive: true }).catch(() => {}); // the user may pick another folder
  const filters = [{ name: 'JSON', extensions: ['json'] }];
  try {
    const filePath = safeSavePath(await dialogs.save(window, { title, defaultPath: join(exportDir, name), filters }));
    if (filePath === null) return { ok: false, reply: failure('Not saved. Nothing was changed.', 'NOT_SAVED') };
    await writeWhole(fs, filePath, JSON.stringify(doc, null, 2));
    return { ok: true, filePath, fileName: basename(filePath) };
  } catch {
    return { ok: false, reply: failure('The file could not be saved. Nothing was changed.', 'SAVE_FAILED') };
  }
}
