// Makes backups of one open account's database, in case the disk or an update fails. They don't delay sales: a daily copy begins
// only after minutes of quiet, on the maintenance thread, and pauses at the first tap. No operation here throws; a copy that was
// given up because of a sale is made later.

import { join } from 'node:path';
import type { Log } from '../../../contracts/log.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { moveFile } from '../../../files/moveFile.ts';
import { errorCodeOf, errorTextOf } from '../../errorCode.ts';
import { lost, noteLoss } from '../../quietly.ts';
import { MEMORY_DB } from '../../storage/connection.ts';
import { schemaVersion } from '../../storage/migrations.ts';
import type { Checkpointer } from '../checkpointer.ts';
import type { MaintenanceThread } from '../maintenanceThread.ts';
import type { BackupOptions } from '../messages.ts';
import {
  type BackupEntry,
  type BackupFs,
  BackupKind,
  backupDirOf,
  backupName,
  listBackups,
  pruneBackupsAsync,
  stampTime,
  TMP_END,
} from './backupFiles.ts';
import { copyHere } from './copyHere.ts';
import { BACKUP_DUE_MS, DAILY_BACKUP_MS, dailyAgeMs, quietNeededMs } from './dailyRule.ts';

export interface BackupResult {
  /** True when a new backup exists. */
  readonly ok: boolean;
  readonly file?: string;
  /** Why nothing was copied. */
  readonly skipped?: string;
  readonly error?: string;
  /** The older backups that were deleted after the copy. */
  readonly removed?: readonly string[];
}

export interface BackupServiceDeps {
  /** The data worker's connection to the database. */
  readonly driver: StorageDriver;
  readonly file: string;
  readonly fs: BackupFs;
  readonly now?: () => number;
  /** Free bytes on the folder's disk; null when unknown. */
  readonly freeBytes?: (dir: string) => Promise<number | null>;
  readonly minFreeAfterBytes?: number;
  /** A last check of a finished copy before it gets its name. */
  readonly verify?: (copy: string) => boolean | Promise<boolean>;
  readonly log?: Log;
  /** Whether a bill is being handled; only for a copy on the data worker's connection. */
  readonly busy?: () => boolean;
  readonly checkpointer?: Pick<Checkpointer, 'hold' | 'release'>;
  readonly thread?: Pick<MaintenanceThread, 'backup' | 'hurry' | 'abort'> | null;
  /** Milliseconds since the last bill or tap. */
  readonly idleFor?: () => number;
  /** No daily copy is made while this is true: a copy of a damaged database would push out the last good one. */
  readonly isDamaged?: () => boolean;
}

export interface BackupService {
  readonly dir: string;
  /** Makes a daily copy when the newest is a day old. */
  runIfDue(): Promise<BackupResult>;
  /** Makes a daily copy only when it is due and the till has been quiet for long enough. */
  runWhenIdle(): Promise<BackupResult>;
  /** The next copy then needs less quiet time, because the day is over. */
  onShiftClosed(): void;
  /** For the end of the program: a running copy goes on at full speed; if there is none, a due copy is made. */
  beforeExit(deadlineMs?: number): Promise<BackupResult>;
  beforeUpdate(version: string): Promise<BackupResult>;
  list(kind?: BackupKind): Pick<BackupEntry, 'name' | 'kind' | 'stamp'>[];
  whenIdle(): Promise<void>;
  close(): Promise<void>;
  abort(): void;
  readonly busy: boolean;
}

export const BACKUP_EXIT_DEADLINE_MS = 20_000;
const MIB = 1024 * 1024;
const MIN_FREE_AFTER_BYTES = 500 * MIB; // a copy never uses the last free space: bills must still save

const IDLE_WINDOW: BackupOptions = { waitMs: 5_000, startIdleMs: 2_000, maxPauseMs: 30_000 };
const MANUAL: BackupOptions = { waitMs: 60_000, startIdleMs: 2_000, maxPauseMs: 120_000 };
/** Without a speed limit, because nobody is selling any more. */
const EXIT: BackupOptions = { waitMs: 1_000, startIdleMs: 0, resumeIdleMs: 500, maxPauseMs: 2_000, gapMs: 0, rateMBps: 0 };

/** The log fields of a finished copy, or why there is none. */
type Copied = { readonly skipped: string } | { readonly done: Readonly<Record<string, string | number>> };

const skipped = (reason: string): BackupResult => ({ ok: false, skipped: reason });

export function createBackupService(deps: BackupServiceDeps): BackupService {
  const { driver, file, fs, thread = null, freeBytes, verify, log = () => {}, now = Date.now } = deps;
  if (!driver || !file || !fs) throw new TypeError('createBackupService: driver, file and fs are required');
  const { minFreeAfterBytes = MIN_FREE_AFTER_BYTES, idleFor = () => Number.POSITIVE_INFINITY, isDamaged = () => false } = deps;
  const dir = backupDirOf(file);

  let running: Promise<BackupResult> | null = null; // one copy at a time; further calls get its result
  let shiftClosed = false;
  let closed = false;

  const sizeOf = (path: string) => fs.promises.stat(path).then((stats) => stats.size, lost(0, 'ENOENT'));

  const discard = (path: string) => fs.promises.rm(path, { force: true }).catch(noteLoss); // the next pruning tries again

  async function lacksRoom(): Promise<boolean> {
    const free = freeBytes ? await freeBytes(dir) : null;
    if (free === null) return false;
    const estimate = (await sizeOf(file)) + (await sizeOf(`${file}-wal`));
    return free < estimate + minFreeAfterBytes;
  }

  async function copyOnThread(
    client: NonNullable<typeof thread>,
    kind: BackupKind,
    tmp: string,
    options: BackupOptions,
  ): Promise<Copied> {
    const answer = await client.backup(tmp, options);
    if (!answer.ran) {
      const { reason, pauses, copied } = answer;
      log('backup.deferred', { kind, reason, pauses, copiedMB: Math.round(copied / MIB) });
      return { skipped: reason };
    }
    const size = await sizeOf(tmp);
    if (size === 0 || size !== answer.bytes) throw new Error(`incomplete copy (${size} bytes)`);
    if (schemaVersion(driver) !== answer.userVersion) throw new Error('backup schema version differs');
    return { done: { bytes: answer.bytes, ms: Math.round(answer.ms), how: answer.how, pauses: answer.pauses } };
  }

  async function copyTo(name: string, kind: BackupKind, options: BackupOptions): Promise<BackupResult> {
    const copy = join(dir, name);
    const tmp = copy + TMP_END;
    try {
      await fs.promises.mkdir(dir, { recursive: true });
      if (await lacksRoom()) {
        log('backup.skipped', { kind, reason: 'low-disk' });
        return skipped('low-disk');
      }
      if (closed) return skipped('closed'); // closed during the checks above, when the thread had no copy to stop yet
      const copied: Copied = thread
        ? await copyOnThread(thread, kind, tmp, options)
        : { done: { bytes: await copyHere(deps, tmp) } };
      if ('skipped' in copied) {
        await discard(tmp);
        return skipped(copied.skipped);
      }
      if (verify && !(await verify(tmp))) throw new Error('backup check failed');
      await moveFile(fs.promises, tmp, copy);
      const removed = await pruneBackupsAsync(fs, dir, kind, { justMade: name });
      log('backup.done', { kind, name, ...copied.done, removed: removed.length });
      return { ok: true, file: copy, removed };
    } catch (error) {
      await discard(tmp);
      const message = errorTextOf(error);
      log('backup.failed', { kind, error: (errorCodeOf(error) ?? message).slice(0, 120) });
      return { ok: false, error: message };
    }
  }

  function copyNow(kind: BackupKind, options: BackupOptions, tag?: string): Promise<BackupResult> {
    if (running) return running;
    if (file === MEMORY_DB) return Promise.resolve(skipped('memory'));
    if (closed) return Promise.resolve(skipped('closed'));
    if (kind === BackupKind.Daily && isDamaged()) return Promise.resolve(skipped('damaged'));
    running = copyTo(backupName(kind, now(), tag), kind, options).finally(() => {
      running = null;
    });
    return running;
  }

  function dailyAge(): number {
    try {
      const times = listBackups(fs, dir, BackupKind.Daily).map((entry) => stampTime(entry.stamp));
      return dailyAgeMs(times, now());
    } catch (error) {
      noteLoss(error, 'ENOENT');
      return Number.POSITIVE_INFINITY; // the copy itself then tells what is wrong with the folder
    }
  }

  async function copyWhenOlderThan(ageMs: number, options: BackupOptions): Promise<BackupResult> {
    return dailyAge() < ageMs ? skipped('not-due') : copyNow(BackupKind.Daily, options);
  }

  return Object.freeze({
    dir,
    runIfDue: () => copyWhenOlderThan(DAILY_BACKUP_MS, MANUAL),
    async runWhenIdle(): Promise<BackupResult> {
      const neededMs = quietNeededMs(dailyAge(), shiftClosed);
      if (neededMs === null) return skipped('not-due');
      if (idleFor() < neededMs) return skipped('not-idle');
      const joined = running !== null;
      const result = await copyNow(BackupKind.Daily, IDLE_WINDOW);
      if (result.ok && !joined) shiftClosed = false;
      return result;
    },
    onShiftClosed(): void {
      shiftClosed = true;
    },
    async beforeExit(deadlineMs: number = BACKUP_EXIT_DEADLINE_MS): Promise<BackupResult> {
      thread?.hurry();
      return running ?? copyWhenOlderThan(BACKUP_DUE_MS, { ...EXIT, deadlineMs });
    },
    beforeUpdate: (version: string) => copyNow(BackupKind.PreUpdate, MANUAL, `v${version}`),
    list: (kind?: BackupKind) => listBackups(fs, dir, kind).map(({ name, kind: group, stamp }) => ({ name, kind: group, stamp })),
    async whenIdle(): Promise<void> {
      await running;
    },
    async close(): Promise<void> {
      closed = true;
      thread?.abort();
      await running;
    },
    abort(): void {
      thread?.abort();
    },
    get busy() {
      return running !== null;
    },
  });
}
