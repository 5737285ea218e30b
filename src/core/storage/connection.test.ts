import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { openCipherSqlite } from './cipherSqlite.ts';
import { MEMORY_DB } from './connection.ts';
import { assertDurable } from './durability.ts';
import { openPlainSqlite } from './plainSqlite.ts';

const KEY = new Uint8Array(32).fill(7);

let dir: string;
const opened: StorageDriver[] = [];
const keep = (driver: StorageDriver) => {
  opened.push(driver);
  return driver;
};

beforeEach(() => {
  dir = mkdtempSync(join(tmpdir(), 'storage-'));
});
afterEach(() => {
  for (const driver of opened.splice(0)) driver.close();
  rmSync(dir, { recursive: true, force: true });
});

const names = (driver: StorageDriver) =>
  driver.all<{ name: string }>('SELECT name FROM item ORDER BY name').map((row) => row.name);
const add = (driver: StorageDriver, name: string) => driver.run('INSERT INTO item (name) VALUES (?)', [name]);

async function itemStore(kind: 'encrypted' | 'plain'): Promise<StorageDriver> {
  const file = join(dir, `${kind}.db`);
  const driver = keep(kind === 'encrypted' ? await openCipherSqlite(file, KEY) : openPlainSqlite(file));
  driver.exec('CREATE TABLE item (id INTEGER PRIMARY KEY, name TEXT NOT NULL)');
  return driver;
}

describe.each(['encrypted', 'plain'] as const)('%s connection', (kind) => {
  it('binds parameters by position and by name, and returns plain numbers and separate row objects', async () => {
    const driver = await itemStore(kind);
    expect(add(driver, 'tea')).toEqual({ changes: 1, lastInsertRowid: 1 });
    for (const mark of [':', '@', '$']) driver.run(`INSERT INTO item (name) VALUES (${mark}name)`, { name: `by ${mark}` });
    expect(names(driver)).toEqual(['by $', 'by :', 'by @', 'tea']);
    const row = driver.get<{ name: string }>('SELECT name FROM item WHERE id = ?', [1]);
    if (row) row.name = 'changed by its owner';
    expect(driver.get('SELECT name FROM item WHERE id = ?', [1])).toEqual({ name: 'tea' });
    expect(driver.get('SELECT name FROM item WHERE id = ?', [99])).toBeUndefined();
  });

  it('keeps the outer work when an inner transaction fails and the caller goes on', async () => {
    const driver = await itemStore(kind);
    driver.transaction(() => {
      add(driver, 'outer');
      for (const name of ['first', 'second']) {
        const inner = () =>
          driver.transaction(() => {
            add(driver, name);
            throw new Error('refused');
          });
        expect(inner).toThrow('refused');
      }
      driver.transaction(() => add(driver, 'inner'));
    });
    expect(names(driver)).toEqual(['inner', 'outer']);
  });

  it('rolls back a transaction whose function is asynchronous, and stays usable', async () => {
    const driver = await itemStore(kind);
    const asynchronous = () =>
      driver.transaction(async () => {
        add(driver, 'half');
      });
    expect(asynchronous).toThrow(new TypeError('transaction(fn): fn must be synchronous'));
    expect(names(driver)).toEqual([]);
    driver.transaction(() => add(driver, 'whole'));
    expect(names(driver)).toEqual(['whole']);
  });

  it('rolls back when the commit itself fails, so that the next bill can begin', async () => {
    const driver = await itemStore(kind);
    driver.exec('CREATE TABLE part (item INTEGER REFERENCES item (id) DEFERRABLE INITIALLY DEFERRED)');
    expect(() => driver.transaction(() => driver.run('INSERT INTO part (item) VALUES (99)'))).toThrow('FOREIGN KEY');
    driver.transaction(() => add(driver, 'next bill'));
    expect(names(driver)).toEqual(['next bill']);
  });

  it('keeps nothing that is written after SQLite itself has rolled the transaction back', async () => {
    const driver = await itemStore(kind);
    driver.run('INSERT INTO item (id, name) VALUES (1, ?)', ['taken']);
    const save = () =>
      driver.transaction(() => {
        add(driver, 'before');
        // the same end as a full disk: the whole transaction is gone although the caller only sees one failed statement
        const fails = () => driver.run("INSERT OR ROLLBACK INTO item (id, name) VALUES (1, 'again')");
        expect(fails).toThrow('UNIQUE');
        add(driver, 'after');
      });
    expect(save).toThrow('UNIQUE');
    expect(names(driver)).toEqual(['taken']);
    driver.transaction(() => add(driver, 'later'));
    expect(names(driver)).toEqual(['later', 'taken']);
  });

  it('runs more different statements than it keeps prepared', async () => {
    const driver = await itemStore(kind);
    for (let n = 0; n < 300; n += 1) expect(driver.get(`SELECT ${n} AS n`)).toEqual({ n });
    expect(driver.get('SELECT 0 AS n')).toEqual({ n: 0 });
  });

  it('can be closed twice, and gives its maintenance spec only while open', async () => {
    const driver = await itemStore(kind);
    expect(driver.maintenanceSpec()).toMatchObject({ kind, file: driver.file });
    driver.close();
    driver.close();
    expect(driver.maintenanceSpec()).toBeUndefined();
    expect(() => driver.get('SELECT 1')).toThrow();
  });
});

describe('safe-write mode', () => {
  it('is on for files and for databases in memory from the start', async () => {
    const file = await itemStore('encrypted');
    const memory = keep(openPlainSqlite(MEMORY_DB));
    const memoryEncrypted = keep(await openCipherSqlite(MEMORY_DB, KEY));
    expect(assertDurable(file)).toEqual({ journalMode: 'wal', synchronous: 2 });
    expect(assertDurable(memory).synchronous).toBe(2);
    expect(assertDurable(memoryEncrypted).synchronous).toBe(2);
    expect([memory.maintenanceSpec(), memoryEncrypted.maintenanceSpec()]).toEqual([undefined, undefined]);
  });

  it.each([
    ['journal_mode=DELETE', 'journal_mode=delete'],
    ['synchronous=NORMAL', 'synchronous=1'],
  ])('is broken by %s, which is an error', async (pragma, detail) => {
    const driver = await itemStore('encrypted');
    driver.exec(`PRAGMA ${pragma}`);
    expect(() => assertDurable(driver)).toThrow(`Local database is not in safe-write mode (${detail}).`);
  });
});
