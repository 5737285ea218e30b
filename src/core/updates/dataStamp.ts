// Two guards against losing shop data across versions. A stamp names the newest version that has opened the data, so that an
// older one refuses to open it. And when a new version fails to migrate a database, the copy made just before is put back, and
// the failed file is kept beside it.

import type * as nodeFs from 'node:fs';
import { join } from 'node:path';
import type { Log } from '../../contracts/log.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { moveFileNow } from '../../files/moveFile.ts';
import { compareVersions, parseVersion } from '../../rules/updates/version.ts';
import { parseRecord } from '../../rules/values.ts';
import { errorCodeOf } from '../errorCode.ts';
import { flushFile } from '../flushFile.ts';
import { noteLoss } from '../quietly.ts';

export type StampFs = Pick<typeof nodeFs, 'readFileSync' | 'writeFileSync' | 'renameSync'>;
export type RestoreFs = Pick<
  typeof nodeFs,
  'existsSync' | 'renameSync' | 'copyFileSync' | 'rmSync' | 'openSync' | 'fsyncSync' | 'closeSync'
>;

export type StampCheck =
  | { readonly ok: true; readonly dataVersion: string | null }
  | { readonly ok: false; readonly reason: 'newer-data'; readonly dataVersion: string; readonly message: string };

export type OpenDatabase = (file: string, key: Uint8Array) => Promise<StorageDriver>;

/** Opens and migrates; tells `onBackup` which copy was made before the first change. Nothing is left open when it fails. */
export type OpenAndMigrate = (
  file: string,
  key: Uint8Array,
  onBackup: (copy: { readonly file: string }) => void,
) => Promise<StorageDriver>;

export interface MigrationGuardDeps {
  readonly fs: RestoreFs;
  readonly now?: () => number;
  readonly log?: Log;
}

export const DATA_STAMP_FILE = 'data-version.json';

/** Errors after which no copy is put back: the file is intact, or the copy would fail in the same way. */
const PASSED_ON: ReadonlySet<string | null> = new Set([
  'DB_NEWER_THAN_APP',
  'CIPHER_DRIVER_NOT_INSTALLED',
  'DB_KEY_REJECTED',
  'DB_NOT_DURABLE',
  'SQLITE_NOTADB',
  'ENOSPC',
]);
const COMPANIONS = ['-wal', '-shm'];
const CAUSE_MAX = 60;

export class UpdateMigrationFailed extends Error {
  override readonly name = 'UpdateMigrationFailed';
  readonly code = 'UPDATE_MIGRATION_FAILED';
  readonly restored: boolean;
  /** The failed file, when it stands beside the restored one. */
  readonly kept: string | null;
  readonly causeCode: string;

  constructor(restored: boolean, kept: string | null, cause: unknown) {
    const outcome = restored ? 'The data from before the update was put back - nothing was lost.' : 'Nothing was deleted.';
    super(`This version could not upgrade the shop data. ${outcome} Please contact Zelmar support.`, { cause });
    this.restored = restored;
    this.kept = kept;
    this.causeCode = (errorCodeOf(cause) ?? (cause instanceof Error ? cause.name : '')).slice(0, CAUSE_MAX);
  }
}

/** The newest version that ever opened this folder, or null. */
export function readStamp(fs: Pick<StampFs, 'readFileSync'>, userDataDir: string): string | null {
  try {
    const { appVersion } = parseRecord(fs.readFileSync(join(userDataDir, DATA_STAMP_FILE), 'utf8'));
    return typeof appVersion === 'string' && parseVersion(appVersion) ? appVersion : null;
  } catch (error) {
    noteLoss(error, 'ENOENT');
    return null;
  }
}

export function checkStamp(fs: Pick<StampFs, 'readFileSync'>, userDataDir: string, appVersion: string): StampCheck {
  const dataVersion = readStamp(fs, userDataDir);
  if (dataVersion === null || compareVersions(dataVersion, appVersion) !== 1) return { ok: true, dataVersion };
  const message =
    `The shop data on this computer was opened by Zelmar POS ${dataVersion}. This is an older version (${appVersion}). ` +
    `Install version ${dataVersion} or newer. Nothing was changed.`;
  return { ok: false, reason: 'newer-data', dataVersion, message };
}

/** Never lowers the stamp, and never throws: a missing stamp blocks nothing. */
export function writeStamp(fs: StampFs, userDataDir: string, appVersion: string, now: () => number = Date.now): void {
  const before = readStamp(fs, userDataDir);
  if (!parseVersion(appVersion) || (before !== null && compareVersions(appVersion, before) !== 1)) return;
  const file = join(userDataDir, DATA_STAMP_FILE);
  try {
    fs.writeFileSync(`${file}.tmp`, JSON.stringify({ appVersion, at: new Date(now()).toISOString() }), { flush: true });
    moveFileNow(fs, `${file}.tmp`, file);
  } catch (error) {
    noteLoss(error);
  }
}

export function guardMigration(open: OpenAndMigrate, { fs, now = Date.now, log }: MigrationGuardDeps): OpenDatabase {
  return async (file, key) => {
    let copy: string | null = null;
    try {
      return await open(file, key, (made) => {
        copy = made.file;
      });
    } catch (error) {
      if (PASSED_ON.has(errorCodeOf(error)) || copy === null || !fs.existsSync(copy)) throw error;
      throw putBack(file, copy, error);
    }
  };

  function putBack(file: string, copy: string, cause: unknown): UpdateMigrationFailed {
    const stamp = new Date(now()).toISOString().replace(/[-:]|\.\d+/g, '');
    const kept = `${file}.failed-${stamp}`;
    const unfinished = `${file}.restore.tmp`;
    const code = errorCodeOf(cause);
    try {
      moveDatabase(file, kept);
      fs.copyFileSync(copy, unfinished);
      flushFile(fs, unfinished);
      moveFileNow(fs, unfinished, file);
      log?.('update.migration-restored', { code });
      return new UpdateMigrationFailed(true, kept, cause);
    } catch (error) {
      log?.('update.migration-restore-failed', { code, restoreCode: errorCodeOf(error) });
      return new UpdateMigrationFailed(false, moveBack(file, kept, unfinished) ? null : kept, cause);
    }
  }

  /** Puts the failed file back: the migration was rolled back, so it still holds every bill. */
  function moveBack(file: string, kept: string, unfinished: string): boolean {
    try {
      fs.rmSync(unfinished, { force: true });
      if (!fs.existsSync(file)) moveDatabase(kept, file);
      return true;
    } catch (error) {
      log?.('update.migration-restore-failed', { restoreCode: errorCodeOf(error) });
      return false;
    }
  }

  function moveDatabase(from: string, to: string): void {
    moveFileNow(fs, from, to);
    for (const companion of COMPANIONS) {
      if (fs.existsSync(from + companion)) moveFileNow(fs, from + companion, to + companion);
    }
  }
}
