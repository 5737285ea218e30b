import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { openCipherSqlite } from '../storage/cipherSqlite.ts';
import { listMigrations, migrate, SCHEMA_DIR } from '../storage/migrations.ts';
import { checkStamp, DATA_STAMP_FILE, guardMigration, type OpenAndMigrate, type RestoreFs, writeStamp } from './dataStamp.ts';

const KEY = new Uint8Array(32).fill(7);
const AT = Date.UTC(2026, 2, 5, 7, 8, 9);

let dir: string;
beforeEach(() => {
  dir = fs.mkdtempSync(join(tmpdir(), 'stamp-'));
});
afterEach(() => fs.rmSync(dir, { recursive: true, force: true }));

describe('the version stamp of the shop data', () => {
  it('keeps older program versions out, and is never lowered', () => {
    expect(checkStamp(fs, dir, '1.0.0')).toEqual({ ok: true, dataVersion: null });
    writeStamp(fs, dir, '2.0.5', () => AT);
    writeStamp(fs, dir, '2.0.5-beta.1', () => AT + 1);
    expect(fs.readFileSync(join(dir, DATA_STAMP_FILE), 'utf8')).toBe('{"appVersion":"2.0.5","at":"2026-03-05T07:08:09.000Z"}');
    expect(checkStamp(fs, dir, '2.0.5')).toEqual({ ok: true, dataVersion: '2.0.5' });
    expect(checkStamp(fs, dir, '2.0.4')).toEqual({
      ok: false,
      reason: 'newer-data',
      dataVersion: '2.0.5',
      message:
        'The shop data on this computer was opened by Zelmar POS 2.0.5. This is an older version (2.0.4). Install version 2.0.5 or newer. Nothing was changed.',
    });
  });

  it('blocks nobody when it can not be read or written', () => {
    for (const text of ['', '{"appVersion":"latest"}', '{"appVersion"']) {
      fs.writeFileSync(join(dir, DATA_STAMP_FILE), text);
      expect(checkStamp(fs, dir, '1.0.0')).toEqual({ ok: true, dataVersion: null });
    }
    expect(() => writeStamp(fs, join(dir, 'missing'), '1.0.0')).not.toThrow();
  });
});

describe('a database that a new version fails to migrate', () => {
  let file: string;
  let told: unknown[];

  beforeEach(async () => {
    told = [];
    file = join(dir, 'pos-local.db');
    const driver = await openCipherSqlite(file, KEY);
    migrate(driver);
    driver.run("INSERT INTO kv (key, value, updatedAt) VALUES ('ls:note', 'a day of bills', 1)");
    driver.close();
  });

  /** The real migrations, and one more that is wrong. */
  function brokenUpdate(error: object = {}): OpenAndMigrate {
    const schema = join(dir, 'schema');
    fs.mkdirSync(schema);
    for (const step of listMigrations(SCHEMA_DIR)) fs.copyFileSync(step.file, join(schema, step.name));
    fs.writeFileSync(join(schema, '003-broken.sql'), 'DELETE FROM kv;');
    return async (dbFile, key, onBackup) => {
      const driver = await openCipherSqlite(dbFile, key);
      try {
        const backupBeforeMigrate = () => {
          fs.copyFileSync(dbFile, `${dbFile}.copy`);
          onBackup({ file: `${dbFile}.copy` });
        };
        migrate(driver, { dir: schema, backupBeforeMigrate });
        return driver;
      } catch (cause) {
        throw Object.assign(cause instanceof Error ? cause : new Error('failed'), error);
      } finally {
        driver.close();
      }
    };
  }

  const guarded = (open: OpenAndMigrate, changes: Partial<RestoreFs> = {}) =>
    guardMigration(open, { fs: { ...fs, ...changes }, now: () => AT, log: (event) => told.push(event) })(file, KEY);

  async function noteIn(dbFile: string): Promise<unknown> {
    const driver = await openCipherSqlite(dbFile, KEY);
    const row = driver.get("SELECT value FROM kv WHERE key = 'ls:note'");
    driver.close();
    return row?.value;
  }

  it('is put back as it was, with the failed file beside it', async () => {
    const kept = `${file}.failed-20260305T070809Z`;
    const update = brokenUpdate();
    const killed: OpenAndMigrate = (...call) =>
      update(...call).finally(() => fs.writeFileSync(`${file}-wal`, 'of the failed file'));
    await expect(guarded(killed)).rejects.toMatchObject({
      name: 'UpdateMigrationFailed',
      code: 'UPDATE_MIGRATION_FAILED',
      restored: true,
      kept,
      causeCode: 'MIGRATION_DATA_LOSS',
      message:
        'This version could not upgrade the shop data. The data from before the update was put back - nothing was lost. Please contact Zelmar support.',
    });
    expect(fs.readdirSync(dir).filter((name) => name.endsWith('-wal'))).toEqual([`${basename(kept)}-wal`]);
    expect([await noteIn(file), await noteIn(kept)]).toEqual(['a day of bills', 'a day of bills']);
    expect(told).toEqual(['update.migration-restored']);
  });

  it.each<[string, Partial<RestoreFs>]>([
    [
      'copied',
      {
        copyFileSync: () => {
          throw Object.assign(new Error('full'), { code: 'ENOSPC' });
        },
      },
    ],
    [
      'moved',
      {
        renameSync: (from, to) => {
          if (String(from).endsWith('.restore.tmp')) throw Object.assign(new Error('held'), { code: 'EPERM' });
          fs.renameSync(from, to);
        },
      },
    ],
  ])('stays where it is when the copy can not be %s', async (_name, changes) => {
    await expect(guarded(brokenUpdate(), changes)).rejects.toMatchObject({
      restored: false,
      kept: null,
      message: 'This version could not upgrade the shop data. Nothing was deleted. Please contact Zelmar support.',
    });
    expect(await noteIn(file)).toBe('a day of bills');
    expect(fs.readdirSync(dir).filter((name) => /failed|restore/.test(name))).toEqual([]);
    expect(told).toEqual(['update.migration-restore-failed']);
  });

  it('is left alone when another error stopped the migration, or when no backup was made', async () => {
    const open = brokenUpdate({ code: 'ENOSPC' });
    await expect(guarded(open)).rejects.toMatchObject({ code: 'ENOSPC' });
    await expect(guarded(async () => Promise.reject(new Error('early')))).rejects.toThrow('early');
    expect(told).toEqual([]);
    expect(fs.readdirSync(dir).filter((name) => /failed|restore/.test(name))).toEqual([]);
  });
});
