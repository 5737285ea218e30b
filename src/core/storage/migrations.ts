// Migrates an account's database to the schema of this build. All pending steps run in one transaction, and what the shop must
// never lose (unsent work, id mappings, stored keys) is counted before and after: a migration that would lose any of it leaves
// the database exactly as it was, and the old build still opens it.

import { readdirSync, readFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { MEMORY_DB } from './connection.ts';
import { DbBusy, DbNewerThanApp, MigrationDataLoss, MigrationSetError } from './storageErrors.ts';

export interface Migration {
  readonly version: number;
  readonly name: string;
  readonly file: string;
}

export interface BackupInfo {
  readonly file: string;
  readonly fromVersion: number;
  readonly toVersion: number;
}

export type BackupHook = (info: BackupInfo) => void;

export interface MigrateOptions {
  readonly dir?: string;
  /** Called once before the first pending step of a database in a file; nothing migrates when it fails. */
  readonly backupBeforeMigrate?: BackupHook;
  /** The database file, for a driver that doesn't tell it. */
  readonly file?: string;
}

export interface MigrateResult {
  readonly from: number;
  readonly to: number;
  readonly applied: readonly number[];
  readonly backedUp: boolean;
}

export interface ProtectedSnapshot {
  readonly openOutbox: number;
  readonly openConflicts: number;
  readonly idMap: number;
  readonly idAlias: number;
  readonly kv: number;
  /** The open outbox rows ordered by id, as one text. */
  readonly openOrder: string;
}

export const SCHEMA_DIR = join(dirname(fileURLToPath(import.meta.url)), 'schema');

const MIGRATION_NAME = /^(\d{3})-[A-Za-z0-9._-]+\.sql$/;

const OPEN_ROWS = "status IN ('Held', 'Pending', 'InFlight', 'Conflict')";

/** In the order in which a loss is reported. */
const PROTECTED_COUNTS = [
  { name: 'openOutbox', table: 'outbox', where: OPEN_ROWS },
  { name: 'openConflicts', table: 'sync_conflict', where: 'resolvedAt IS NULL' },
  { name: 'idMap', table: 'id_map', where: '1' },
  { name: 'idAlias', table: 'id_alias', where: '1' },
  { name: 'kv', table: 'kv', where: '1' },
] as const;

export function listMigrations(dir: string): Migration[] {
  const found: Migration[] = [];
  for (const name of readdirSync(dir)) {
    const digits = MIGRATION_NAME.exec(name)?.[1];
    if (digits) found.push({ version: Number(digits), name, file: join(dir, name) });
  }
  found.sort((a, b) => a.version - b.version || (a.name < b.name ? -1 : 1));
  let previous: Migration | null = null;
  for (const [index, migration] of found.entries()) {
    const expected = index + 1;
    if (migration.version !== expected) {
      throw new MigrationSetError(
        previous?.version === migration.version
          ? `Duplicate migration number ${migration.version}: ${previous.name}, ${migration.name}`
          : `Migration gap: expected ${String(expected).padStart(3, '0')}-*.sql, found ${migration.name}`,
      );
    }
    previous = migration;
  }
  return found;
}

export function schemaVersion(driver: Pick<StorageDriver, 'get'>): number {
  return driver.get<{ user_version?: number }>('PRAGMA user_version')?.user_version ?? 0;
}

export function protectedSnapshot(driver: Pick<StorageDriver, 'get' | 'all'>): ProtectedSnapshot {
  const tables = new Set(
    driver.all<{ name: string }>("SELECT name FROM sqlite_master WHERE type = 'table'").map((table) => table.name),
  );
  const counts = { openOutbox: 0, openConflicts: 0, idMap: 0, idAlias: 0, kv: 0 };
  for (const { name, table, where } of PROTECTED_COUNTS) {
    if (tables.has(table)) counts[name] = driver.get<{ n: number }>(`SELECT count(*) AS n FROM ${table} WHERE ${where}`)?.n ?? 0;
  }
  const openRows = tables.has('outbox')
    ? driver.all<{ id: number; entityType: string; entityUuid: string; op: string }>(
        `SELECT id, entityType, entityUuid, op FROM outbox WHERE ${OPEN_ROWS} ORDER BY id`,
      )
    : [];
  const openOrder = openRows.map((row) => [row.id, row.entityType, row.entityUuid, row.op].join(':')).join('|');
  return { ...counts, openOrder };
}

function assertNothingLost(before: ProtectedSnapshot, after: ProtectedSnapshot): void {
  for (const { name } of PROTECTED_COUNTS) {
    if (after[name] < before[name]) throw new MigrationDataLoss(`${name} ${before[name]} -> ${after[name]}`);
  }
  const keptOrder = `${after.openOrder}|`.startsWith(`${before.openOrder}|`); // new rows may only follow the old ones
  if (before.openOutbox > 0 && !keptOrder) throw new MigrationDataLoss('unsent upload order changed');
}

/** Moves every committed page into the main file, so that a plain copy of it is a full backup. */
function completeMainFile(driver: StorageDriver): void {
  const row = driver.get<{ busy: number }>('PRAGMA wal_checkpoint(TRUNCATE)');
  if (row && row.busy > 0) throw new DbBusy(); // another connection still reads: the copy would lack the newest bills
}

export function migrate(driver: StorageDriver, options: string | MigrateOptions = {}): MigrateResult {
  const settings: MigrateOptions = typeof options === 'string' ? { dir: options } : options;
  const migrations = listMigrations(settings.dir ?? SCHEMA_DIR);
  const highest = migrations.at(-1)?.version ?? 0;
  const from = schemaVersion(driver);
  if (from > highest) throw new DbNewerThanApp(from, highest);
  const pending = migrations.filter((migration) => migration.version > from);
  if (pending.length === 0) return { from, to: from, applied: [], backedUp: false };

  const file = settings.file ?? driver.file;
  const hook = settings.backupBeforeMigrate;
  const backedUp = hook !== undefined && Boolean(file) && file !== MEMORY_DB;
  if (backedUp) {
    completeMainFile(driver);
    hook({ file, fromVersion: from, toVersion: highest });
  }

  const steps = pending.map(({ version, file: path }) => ({ version, sql: readFileSync(path, 'utf8') }));
  driver.transaction(() => {
    const before = from > 0 ? protectedSnapshot(driver) : null;
    for (const { version, sql } of steps) {
      driver.exec(sql);
      driver.exec(`PRAGMA user_version = ${version}`);
    }
    if (before) assertNothingLost(before, protectedSnapshot(driver));
  });
  return { from, to: highest, applied: steps.map((step) => step.version), backedUp };
}

/** A simple backup hook: copies the database file beside itself. */
export function backupBeforeMigrate(
  fileCopyFn: (from: string, to: string) => void,
  { now = Date.now }: { readonly now?: () => number } = {},
): BackupHook {
  if (typeof fileCopyFn !== 'function') {
    throw new TypeError('backupBeforeMigrate(fileCopyFn): fileCopyFn must be a function');
  }
  return ({ file, fromVersion }) => {
    fileCopyFn(file, join(dirname(file), `${basename(file)}.v${fromVersion}-${now()}.bak`));
  };
}
