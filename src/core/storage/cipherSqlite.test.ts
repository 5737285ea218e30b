import { copyFileSync, existsSync, mkdirSync, mkdtempSync, readFileSync, rmdirSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import IndependentCipher from '@signalapp/sqlcipher';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { isTransientOpenError, loadCipherPackage, openCipherSqlite } from './cipherSqlite.ts';
import { migrate } from './migrations.ts';

const KEY = new Uint8Array(32).fill(7);
const OTHER_KEY = new Uint8Array(32).fill(8);
const CAN_NOT_OPEN = expect.stringMatching(/^SQLITE_CANTOPEN/); // Windows says more exactly why

let dir: string;
beforeEach(() => {
  dir = mkdtempSync(join(tmpdir(), 'cipher-'));
});
afterEach(() => rmSync(dir, { recursive: true, force: true }));

function virtualTime() {
  let at = 0;
  const waits: number[] = [];
  return {
    waits,
    now: () => at,
    sleep: async (ms: number) => {
      waits.push(ms);
      at += ms;
    },
  };
}

describe('opening an encrypted database', () => {
  it.each([31, 33])('refuses a key of %i bytes and creates no file', async (length) => {
    const file = join(dir, 'account.db');
    await expect(openCipherSqlite(file, new Uint8Array(length))).rejects.toBeInstanceOf(TypeError);
    expect(existsSync(file)).toBe(false);
  });

  it('refuses a wrong key at once and leaves file and log as they were, even after a crash', async () => {
    const source = await openCipherSqlite(join(dir, 'live.db'), KEY);
    source.exec('CREATE TABLE bill (uuid TEXT)');
    source.exec('PRAGMA wal_checkpoint(TRUNCATE)');
    for (let n = 0; n < 50; n += 1) source.run('INSERT INTO bill VALUES (?)', [`bill ${n}`]);
    // what a killed process leaves behind: the newest bills are in the log only
    const file = join(dir, 'crashed.db');
    for (const end of ['', '-wal']) copyFileSync(join(dir, `live.db${end}`), file + end);
    source.close();
    const before = ['', '-wal'].map((end) => readFileSync(file + end));

    const time = virtualTime();
    await expect(openCipherSqlite(file, OTHER_KEY, time)).rejects.toMatchObject({ code: 'DB_KEY_REJECTED' });
    expect(time.waits).toEqual([]);
    expect(['', '-wal'].map((end) => readFileSync(file + end))).toEqual(before);

    const driver = await openCipherSqlite(file, KEY);
    expect(driver.get('SELECT count(*) AS n FROM bill')).toEqual({ n: 50 });
    driver.close();
  });

  it('refuses a file that is no database and keeps it', async () => {
    const file = join(dir, 'notes.txt');
    writeFileSync(file, 'not a database'.repeat(1000));
    await expect(openCipherSqlite(file, KEY)).rejects.toMatchObject({ code: 'DB_KEY_REJECTED' });
    expect(readFileSync(file, 'utf8')).toBe('not a database'.repeat(1000));
  });

  it('opens a file once another process lets go of it', async () => {
    const file = join(dir, 'account.db');
    mkdirSync(file); // SQLite answers the same as for a file that a dying process still holds
    const time = virtualTime();
    const events: unknown[] = [];
    const driver = await openCipherSqlite(file, KEY, {
      ...time,
      sleep: async (ms) => {
        await time.sleep(ms);
        if (time.waits.length === 2) rmdirSync(file);
      },
      log: (event, data) => events.push([event, data]),
    });
    driver.close();
    expect(time.waits).toEqual([150, 300]);
    expect(events).toEqual([['db-open-retried', { attempts: 3, ms: 450 }]]);
  });

  it('waits just as long when the computer clock is changed meanwhile', async () => {
    const file = join(dir, 'account.db');
    mkdirSync(file);
    vi.useFakeTimers({ toFake: ['Date'] });
    let waits = 0;
    const sleep = async () => {
      waits += 1;
      vi.setSystemTime(Date.now() + 3_600_000);
      if (waits === 2) rmdirSync(file);
    };
    const driver = await openCipherSqlite(file, KEY, { sleep }).finally(vi.useRealTimers);
    driver.close();
  });

  it('gives up after exactly ten seconds on a file that another process holds', async () => {
    const file = join(dir, 'account.db');
    mkdirSync(file);
    const time = virtualTime();
    const events: unknown[] = [];
    const opening = openCipherSqlite(file, KEY, { ...time, log: (event, data) => events.push([event, data]) });
    await expect(opening).rejects.toMatchObject({ code: 'DB_BUSY', cause: { code: CAN_NOT_OPEN } });
    expect(time.waits.slice(0, 5)).toEqual([150, 300, 600, 1000, 1000]);
    expect(time.now()).toBe(10_000);
    expect(events).toEqual([['db-open-busy', { attempts: time.waits.length + 1, ms: 10_000, code: CAN_NOT_OPEN }]]);
  });

  it('writes a format that an independent tool opens with the raw key alone', async () => {
    const source = await openCipherSqlite(join(dir, 'live.db'), KEY);
    migrate(source);
    const bill = { receiptNumber: 'A-17', netPrice: 23.5 };
    source.transaction(() => {
      source.run('INSERT INTO entity_sales_order (uuid, deleted, localOnly, json) VALUES (?, 0, 1, ?)', [
        'u-17',
        JSON.stringify(bill),
      ]);
      source.run(
        `INSERT INTO outbox (entityType, entityUuid, op, dependsOnUuids, status, priority, createdAt, updatedAt, payloadJson)
         VALUES ('Order', 'u-17', 'Create', '', 'Pending', 2, 1, 1, ?)`,
        [JSON.stringify(bill)],
      );
    });
    const copy = join(dir, 'copy.db');
    for (const end of ['', '-wal']) copyFileSync(join(dir, `live.db${end}`), copy + end);
    source.close();

    const independent = new IndependentCipher(copy);
    independent.pragma(`key = "x'${Buffer.from(KEY).toString('hex')}'"`);
    const stored = independent
      .prepare('SELECT b.json, o.payloadJson, o.status FROM entity_sales_order b JOIN outbox o ON o.entityUuid = b.uuid')
      .all();
    independent.close();
    expect(stored).toEqual([{ json: JSON.stringify(bill), payloadJson: JSON.stringify(bill), status: 'Pending' }]);
    expect(readFileSync(copy).includes('SQLite format 3')).toBe(false);
  });
});

describe('the encrypted library', () => {
  it.each([
    ['is not there', () => createRequire(import.meta.url)('no-such-library-at-all')],
    ['lacks its database', () => ({})],
  ])('is reported as missing when it %s', (_, load) => {
    expect(() => loadCipherPackage(load)).toThrow(expect.objectContaining({ code: 'CIPHER_DRIVER_NOT_INSTALLED' }));
  });

  it('passes on any other loading error unchanged', () => {
    const broken = new Error('wrong binary');
    const load = () => {
      throw broken;
    };
    expect(() => loadCipherPackage(load)).toThrow(broken);
  });
});

describe('an error that means "held by another process"', () => {
  const coded = (code: string, message = '', cause?: unknown) => Object.assign(new Error(message, { cause }), { code });
  it.each([
    [true, coded('SQLITE_BUSY_SNAPSHOT')],
    [true, coded('SQLITE_IOERR_LOCK')],
    [true, coded('', 'database is locked')],
    [true, coded('', 'EBUSY: resource busy')],
    [true, coded('', 'cannot open', coded('SQLITE_BUSY'))],
    [false, coded('SQLITE_NOTADB', 'database is locked')],
    [false, coded('DB_KEY_REJECTED', 'locked', coded('SQLITE_BUSY'))],
    [false, coded('', 'file is not a database', coded('SQLITE_BUSY'))],
    [false, coded('SQLITE_BUSYBODY')],
    [false, coded('', 'EPERMANENT')],
    [false, undefined],
  ])('is recognised (%s): %s', (transient, error) => {
    expect(isTransientOpenError(error)).toBe(transient);
  });
});
