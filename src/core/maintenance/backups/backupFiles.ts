// The backup files beside an account's database: their names, listing and deletion. A copy is written under a temporary name and
// renamed once it is complete, flushed and checked, so a file with a backup's name is always a whole one. Only files with exactly
// such a name are ever listed or deleted.

import { dirname, join } from 'node:path';
import { noteLoss } from '../../quietly.ts';

export const BackupKind = Object.freeze({
  /** Made before the database is migrated to a newer schema. */
  PreMigrate: 'pre-migrate',
  /** Made before an update of the program is installed. */
  PreUpdate: 'pre-update',
  Daily: 'daily',
});
export type BackupKind = (typeof BackupKind)[keyof typeof BackupKind];

/** How many of each group are kept. */
export const BACKUP_KEEP: Readonly<Record<BackupKind, number>> = Object.freeze({
  [BackupKind.PreMigrate]: 3,
  [BackupKind.PreUpdate]: 3,
  [BackupKind.Daily]: 7,
});

export const BACKUP_DIR_NAME = 'backups';

export interface BackupEntry {
  readonly name: string;
  readonly file: string;
  readonly kind: BackupKind;
  /** UTC time at which the copy was begun; sorts in time order. */
  readonly stamp: string;
}

/** The part of `node:fs` that backups use. */
export type BackupFs = Pick<
  typeof import('node:fs'),
  | 'closeSync'
  | 'copyFileSync'
  | 'existsSync'
  | 'fsyncSync'
  | 'mkdirSync'
  | 'openSync'
  | 'readdirSync'
  | 'renameSync'
  | 'rmSync'
  | 'statSync'
> & {
  readonly promises: Pick<typeof import('node:fs').promises, 'copyFile' | 'mkdir' | 'open' | 'rename' | 'rm' | 'stat'>;
};

export interface PruneOptions {
  readonly keep?: number;
  /** The copy just made, which stays even when a clock set back makes it look the oldest. */
  readonly justMade?: string;
}

const BACKUP_NAME = /^(pre-migrate|pre-update|daily)-(\d{8}T\d{9}Z)(?:-[A-Za-z0-9._-]+)?\.db$/;
const STAMP = /^(\d{4})(\d\d)(\d\d)T(\d\d)(\d\d)(\d\d)(\d{3})Z$/;
const TAG_MAX = 40;
export const TMP_END = '.tmp';

const KINDS: ReadonlySet<string> = new Set(Object.values(BackupKind));

/** For example 20261206T101500123Z. */
export function backupStamp(epochMs: number): string {
  return new Date(epochMs).toISOString().replace(/[-:.]/g, '');
}

export function stampTime(stamp: string): number {
  return Date.parse(stamp.replace(STAMP, '$1-$2-$3T$4:$5:$6.$7Z'));
}

export function backupDirOf(databaseFile: string): string {
  return join(dirname(databaseFile), BACKUP_DIR_NAME);
}

export function backupName(kind: BackupKind, epochMs: number, tag = ''): string {
  if (!KINDS.has(kind)) throw new TypeError(`unknown backup kind ${String(kind)}`);
  const safeTag = tag.replace(/[^A-Za-z0-9._-]/g, '_').slice(0, TAG_MAX);
  return `${kind}-${backupStamp(epochMs)}${safeTag && `-${safeTag}`}.db`;
}

function parse(name: string): Pick<BackupEntry, 'kind' | 'stamp'> | null {
  const [, word, stamp] = BACKUP_NAME.exec(name) ?? [];
  const kind = Object.values(BackupKind).find((known) => known === word);
  return kind && stamp ? { kind, stamp } : null;
}

function namesIn(fs: Pick<BackupFs, 'existsSync' | 'readdirSync'>, dir: string): string[] {
  return fs.existsSync(dir) ? fs.readdirSync(dir) : [];
}

/** Newest first. */
export function listBackups(fs: Pick<BackupFs, 'existsSync' | 'readdirSync'>, dir: string, kind?: BackupKind): BackupEntry[] {
  const found: BackupEntry[] = [];
  for (const name of namesIn(fs, dir)) {
    const parts = parse(name);
    if (parts && (!kind || parts.kind === kind)) found.push({ name, file: join(dir, name), ...parts });
  }
  const newestFirst = (a: string, b: string) => (a < b ? 1 : a > b ? -1 : 0);
  return found.sort((a, b) => newestFirst(a.stamp, b.stamp) || newestFirst(a.name, b.name));
}

/** The unfinished copies that a crash left, and all backups of this kind but the newest ones. */
function prunable(fs: BackupFs, dir: string, kind: BackupKind, { keep = BACKUP_KEEP[kind], justMade }: PruneOptions): string[] {
  const stale = namesIn(fs, dir).filter((name) => name.endsWith(TMP_END) && parse(name.slice(0, -TMP_END.length))?.kind === kind);
  const old = listBackups(fs, dir, kind).slice(Math.max(1, keep));
  return [...stale, ...old.map((entry) => entry.name).filter((name) => name !== justMade)];
}

/** Returns the deleted names; a file that can't be deleted now is tried again at the next pruning. */
export function pruneBackups(fs: BackupFs, dir: string, kind: BackupKind, options: PruneOptions = {}): string[] {
  return prunable(fs, dir, kind, options).filter((name) => {
    try {
      fs.rmSync(join(dir, name));
      return true;
    } catch (error) {
      noteLoss(error);
      return false;
    }
  });
}

/** `pruneBackups` without blocking the thread: deleting some hundred megabytes takes a noticeable time. */
export async function pruneBackupsAsync(
  fs: BackupFs,
  dir: string,
  kind: BackupKind,
  options: PruneOptions = {},
): Promise<string[]> {
  const removed: string[] = [];
  for (const name of prunable(fs, dir, kind, options)) {
    try {
      await fs.promises.rm(join(dir, name));
      removed.push(name);
    } catch (error) {
      noteLoss(error); // the next pruning tries again
    }
  }
  return removed;
}
