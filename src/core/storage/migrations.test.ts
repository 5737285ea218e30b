import { copyFileSync, existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { openCipherSqlite } from './cipherSqlite.ts';
import { MEMORY_DB } from './connection.ts';
import { type BackupInfo, backupBeforeMigrate, listMigrations, migrate, SCHEMA_DIR, schemaVersion } from './migrations.ts';
import { openPlainSqlite } from './plainSqlite.ts';

const KEY = new Uint8Array(32).fill(7);

let dir: string;
const opened: StorageDriver[] = [];

beforeEach(() => {
  dir = mkdtempSync(join(tmpdir(), 'migrate-'));
});
afterEach(() => {
  for (const driver of opened.splice(0)) driver.close();
  rmSync(dir, { recursive: true, force: true });
});

async function open(name = 'account.db'): Promise<StorageDriver> {
  const driver = await openCipherSqlite(join(dir, name), KEY);
  opened.push(driver);
  return driver;
}

/** A schema folder with the shipped files up to `upTo`, and the given ones beside them. */
function schemaWith(upTo: number, files: Record<string, string> = {}): string {
  const folder = mkdtempSync(join(dir, 'schema-'));
  for (const { version, name, file } of listMigrations(SCHEMA_DIR)) if (version <= upTo) copyFileSync(file, join(folder, name));
  for (const [name, sql] of Object.entries(files)) writeFileSync(join(folder, name), sql);
  return folder;
}

function queueBill(driver: StorageDriver, uuid: string, status = 'Pending'): void {
  driver.transaction(() => {
    driver.run("INSERT INTO entity_sales_order (uuid, deleted, localOnly, json) VALUES (?, 0, 1, '{}')", [uuid]);
    driver.run(
      `INSERT INTO outbox (entityType, entityUuid, op, payloadJson, dependsOnUuids, status, priority, createdAt, updatedAt)
       VALUES ('Order', ?, 'Create', '{"netPrice":12.5}', '', ?, 2, 1, 1)`,
      [uuid, status],
    );
  });
}

const contentOf = (driver: StorageDriver) =>
  ['entity_sales_order', 'outbox', 'kv', 'id_map', 'id_alias'].map((table) => driver.all(`SELECT * FROM ${table} ORDER BY 1`));

describe('migrating a database', () => {
  it('creates the tables of a new one, after a backup, and does nothing the second time', async () => {
    const driver = await open();
    const copies: BackupInfo[] = [];
    const options = { backupBeforeMigrate: (info: BackupInfo) => copies.push(info) };
    expect(migrate(driver, options)).toEqual({ from: 0, to: 2, applied: [1, 2], backedUp: true });
    expect(migrate(driver, options)).toEqual({ from: 2, to: 2, applied: [], backedUp: false });
    expect(copies).toEqual([{ file: driver.file, fromVersion: 0, toVersion: 2 }]);
  });

  it('keeps every unsent bill of the first version, also in the backup', async () => {
    const driver = await open();
    migrate(driver, schemaWith(1));
    for (const uuid of ['a', 'b', 'c']) queueBill(driver, uuid);
    driver.run("INSERT INTO kv VALUES ('ls:cart', '[]', 1)");
    const before = contentOf(driver);

    const copy = join(dir, 'copy.db');
    const result = migrate(driver, { backupBeforeMigrate: ({ file }) => copyFileSync(file, copy) });
    expect(result).toEqual({ from: 1, to: 2, applied: [2], backedUp: true });
    expect(contentOf(driver)).toEqual(before);
    expect(driver.get("SELECT name FROM sqlite_master WHERE name = 'ix_outbox_status_updated'")).toBeDefined();

    const copied = await open('copy.db');
    expect(schemaVersion(copied)).toBe(1);
    expect(contentOf(copied)).toEqual(before);
  });

  it('refuses a database of a newer build and leaves its file alone', async () => {
    const driver = await open();
    migrate(driver, schemaWith(2, { '003-newer.sql': 'CREATE TABLE newer (x);' }));
    driver.close();
    const before = readFileSync(driver.file);
    const again = await open();
    expect(() => migrate(again)).toThrow(expect.objectContaining({ code: 'DB_NEWER_THAN_APP', dbVersion: 3, appVersion: 2 }));
    again.close();
    expect(readFileSync(driver.file)).toEqual(before);
  });

  it('makes no backup that would lack the newest bills', async () => {
    const driver = await open();
    migrate(driver, schemaWith(1));
    queueBill(driver, 'a');
    const reader = await open();
    reader.exec('BEGIN');
    reader.get('SELECT count(*) FROM outbox');
    queueBill(driver, 'newest');
    driver.exec('PRAGMA busy_timeout = 0');
    let copies = 0;
    const backup = () => {
      copies += 1;
    };
    expect(() => migrate(driver, { backupBeforeMigrate: backup })).toThrow(expect.objectContaining({ code: 'DB_BUSY' }));
    expect([copies, schemaVersion(driver)]).toEqual([0, 1]);
    reader.exec('COMMIT');
    expect(migrate(driver, { backupBeforeMigrate: backup }).to).toBe(2);
  });

  it('changes nothing when the backup fails', async () => {
    const driver = await open();
    const backup = () => {
      throw new Error('no room');
    };
    expect(() => migrate(driver, { backupBeforeMigrate: backup })).toThrow('no room');
    expect(schemaVersion(driver)).toBe(0);
  });

  it('makes no backup of a database in memory', () => {
    const driver = openPlainSqlite(MEMORY_DB);
    opened.push(driver);
    expect(migrate(driver, { backupBeforeMigrate: () => expect.unreachable() }).backedUp).toBe(false);
  });
});

it('the id of a deleted outbox row is never used again', async () => {
  const driver = await open();
  migrate(driver);
  queueBill(driver, 'dropped');
  driver.run('DELETE FROM outbox');
  queueBill(driver, 'next');
  expect(driver.get('SELECT id FROM outbox')).toEqual({ id: 2 });
});

describe('a migration step', () => {
  it.each([
    ['drops an unsent row', "DELETE FROM outbox WHERE entityUuid = 'b'", 'openOutbox 3 -> 2'],
    ['calls an unsent row sent', "UPDATE outbox SET status = 'Done' WHERE id = 1", 'openOutbox 3 -> 2'],
    ['renumbers the unsent rows', 'UPDATE outbox SET id = id + 100', 'unsent upload order changed'],
    ['drops a stored key', 'DELETE FROM kv', 'kv 1 -> 0'],
    ['drops an id mapping', 'DROP TABLE id_map', 'idMap 1 -> 0'],
  ])('is rolled back completely when it %s', async (_, sql, detail) => {
    const driver = await open();
    migrate(driver);
    for (const uuid of ['a', 'b', 'c']) queueBill(driver, uuid);
    queueBill(driver, 'sent', 'Done');
    driver.run("INSERT INTO kv VALUES ('ls:cart', '[]', 1)");
    driver.run("INSERT INTO id_map VALUES ('customer', 'u', 5)");
    const before = contentOf(driver);
    const dir3 = schemaWith(2, { '003-careless.sql': `CREATE TABLE extra (x); ${sql};` });
    expect(() => migrate(driver, dir3)).toThrow(expect.objectContaining({ code: 'MIGRATION_DATA_LOSS', detail }));
    expect(contentOf(driver)).toEqual(before);
    expect(schemaVersion(driver)).toBe(2);
    expect(driver.get("SELECT name FROM sqlite_master WHERE name = 'extra'")).toBeUndefined();
  });

  it('is rolled back together with the steps before it when it fails', async () => {
    const driver = await open();
    migrate(driver, schemaWith(1));
    queueBill(driver, 'a');
    expect(() => migrate(driver, schemaWith(2, { '003-broken.sql': 'CREATE TABLE ok (x); SELECT nonsense;' }))).toThrow();
    expect(schemaVersion(driver)).toBe(1);
    expect(driver.all("SELECT name FROM sqlite_master WHERE name IN ('ok', 'ix_outbox_status_updated')")).toEqual([]);
    expect(migrate(driver).to).toBe(2);
  });

  it('may add rows and keys, but cannot set the schema version itself', async () => {
    const driver = await open();
    migrate(driver);
    queueBill(driver, 'a');
    const sql = `INSERT INTO kv VALUES ('new', '1', 1); PRAGMA user_version = 7;
      INSERT INTO outbox (entityType, entityUuid, op, payloadJson, dependsOnUuids, status, priority, createdAt, updatedAt)
      VALUES ('Order', 'b', 'Create', '{}', '', 'Pending', 2, 1, 1);`;
    expect(migrate(driver, schemaWith(2, { '003-more.sql': sql })).to).toBe(3);
    expect(schemaVersion(driver)).toBe(3);
  });
});

describe('the set of schema files', () => {
  it.each([
    [['001-a.sql', '003-c.sql'], 'Migration gap: expected 002-*.sql, found 003-c.sql'],
    [['002-b.sql'], 'Migration gap: expected 001-*.sql, found 002-b.sql'],
    [['000-zero.sql', '001-a.sql'], 'Migration gap: expected 001-*.sql, found 000-zero.sql'],
    [['001-a.sql', '002-z.sql', '002-b.sql'], 'Duplicate migration number 2: 002-b.sql, 002-z.sql'],
  ])('%j is refused', (files, message) => {
    const folder = join(dir, 'set');
    mkdirSync(folder);
    for (const name of files) writeFileSync(join(folder, name), '');
    expect(() => listMigrations(folder)).toThrow(expect.objectContaining({ code: 'MIGRATION_SET_INVALID', message }));
  });

  it('ignores whatever else lies in the folder', () => {
    const folder = schemaWith(1, { 'README.md': '', '1-short.sql': '', '002-b.sql.bak': '', '002-ümlaut.sql': '' });
    expect(listMigrations(folder).map((migration) => migration.version)).toEqual([1]);
  });
});

it('the simple backup hook copies the database into the same folder', () => {
  const file = join(dir, 'till.db');
  writeFileSync(file, 'pages');
  backupBeforeMigrate(copyFileSync, { now: () => 1700 })({ file, fromVersion: 1, toVersion: 2 });
  expect(existsSync(join(dir, 'till.db.v1-1700.bak')), readdirSync(dir).join()).toBe(true);
});
