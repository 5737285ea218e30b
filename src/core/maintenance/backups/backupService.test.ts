import * as fs from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { createManualTime } from '../../../../test/support/manualTime.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { openCipherSqlite } from '../../storage/cipherSqlite.ts';
import { migrate } from '../../storage/migrations.ts';
import { createMaintenanceThread } from '../maintenanceThread.ts';
import type { BackupAnswer, BackupOptions } from '../messages.ts';
import { createSaleFlag } from '../saleFlag.ts';
import { type BackupKind, backupDirOf, backupName, backupStamp, listBackups, pruneBackups } from './backupFiles.ts';
import { createBackupScheduler } from './backupScheduler.ts';
import { type BackupServiceDeps, createBackupService } from './backupService.ts';
import { preMigrationBackup } from './preMigrationBackup.ts';

const KEY = new Uint8Array(32).fill(7);
const HOUR = 3_600_000;
const MINUTE = 60_000;
const MIB = 1024 * 1024;
const PACED_MS = 5_000; // copying 48 MB takes longer than this at the pace used while selling
const NOON = Date.UTC(2026, 11, 6, 12);

let dir: string;
let driver: StorageDriver;

beforeEach(async () => {
  dir = fs.mkdtempSync(join(tmpdir(), 'backup-'));
  driver = await openCipherSqlite(join(dir, 'till.db'), KEY);
  migrate(driver);
});
afterEach(() => {
  driver.close();
  fs.rmSync(dir, { recursive: true, force: true });
});

const folder = () => backupDirOf(driver.file);
const files = () => (fs.existsSync(folder()) ? fs.readdirSync(folder()).sort() : []);

function putCopy(kind: BackupKind, madeAt: number, tag = '', end = ''): string {
  fs.mkdirSync(folder(), { recursive: true });
  const name = backupName(kind, madeAt, tag) + end;
  fs.writeFileSync(join(folder(), name), 'pages');
  return name;
}

/** A till whose maintenance thread copies at once; the test may change the thread's answer. */
function createTill(more: Partial<BackupServiceDeps> = {}) {
  const till = { now: NOON, idleMs: 0, asked: [] as BackupOptions[], answer: {} as Partial<BackupAnswer>, aborts: 0 };
  const events: unknown[][] = [];
  const service = createBackupService({
    driver,
    file: driver.file,
    fs,
    now: () => till.now,
    idleFor: () => till.idleMs,
    log: (event, data) => events.push([event, data]),
    thread: {
      async backup(tmp, options = {}) {
        till.asked.push(options);
        fs.copyFileSync(driver.file, tmp);
        const made = { ran: true, ms: 1, walBytes: 0, bytes: fs.statSync(tmp).size, userVersion: 2, pauses: 0, pausedMs: 0 };
        return { ...made, how: 'paced-copy', ...till.answer } as BackupAnswer;
      },
      hurry: () => {},
      abort() {
        till.aborts += 1;
      },
    },
    ...more,
  });
  return { till, service, events };
}

describe('the names of backups', () => {
  it('contain the kind, the time and a tag without special characters', () => {
    expect(backupStamp(Date.UTC(2026, 11, 6, 10, 15, 0, 123))).toBe('20261206T101500123Z');
    expect(backupName('daily', NOON)).toBe('daily-20261206T120000000Z.db');
    expect(backupName('pre-update', NOON, '2.0.5 beta/1')).toBe('pre-update-20261206T120000000Z-2.0.5_beta_1.db');
    expect(backupName('pre-update', NOON, 'x'.repeat(50))).toBe(`pre-update-20261206T120000000Z-${'x'.repeat(40)}.db`);
    expect(() => backupName('weekly' as BackupKind, NOON)).toThrow('unknown backup kind weekly');
  });

  it('decide which files are listed and deleted', () => {
    const foreign = ['daily-x.db', 'notes.txt', 'daily-20261206T1200Z.db', 'daily-20261206T120000000Z-ä.db', 'x.db.tmp'];
    const daily = [1, 2, 3].map((hour) => putCopy('daily', NOON + hour * HOUR));
    const update = putCopy('pre-update', NOON);
    const unfinishedUpdate = putCopy('pre-update', NOON, 'v2', '.tmp');
    for (const name of foreign) fs.writeFileSync(join(folder(), name), '');
    expect(listBackups(fs, folder()).map((entry) => entry.name)).toEqual([...daily.toReversed(), update]);
    expect(pruneBackups(fs, folder(), 'daily', { keep: 0 })).toEqual(daily.slice(0, 2).toReversed());
    expect(files()).toEqual([...foreign, daily[2], update, unfinishedUpdate].sort());
    expect(pruneBackups(fs, folder(), 'pre-update')).toEqual([unfinishedUpdate]);
  });
});

describe('a daily copy', () => {
  it.each([
    ['none was ever made', null, 1 * MINUTE, false],
    ['the last is 25 h old', 25 * HOUR, 1 * MINUTE, false],
    ['the last is 21 h old', 21 * HOUR, 3 * MINUTE, false],
    ['the last is 19 h old', 19 * HOUR, null, false],
    ['a shift was closed and the last is 7 h old', 7 * HOUR, 20_000, true],
    ['a shift was closed and the last is 5 h old', 5 * HOUR, null, true],
    ['the last seems to come from tomorrow', -1 * HOUR, 1 * MINUTE, false],
  ])('is made when it is due and the till has been quiet long enough: %s', async (_, ageMs, quietMs, shiftClosed) => {
    const { till, service } = createTill();
    if (ageMs !== null) putCopy('daily', NOON - ageMs);
    if (shiftClosed) service.onShiftClosed();
    till.idleMs = quietMs === null ? 10 * HOUR : quietMs - 1;
    expect(await service.runWhenIdle()).toEqual({ ok: false, skipped: quietMs === null ? 'not-due' : 'not-idle' });
    if (quietMs === null) return;
    till.idleMs = quietMs;
    expect(await service.runWhenIdle()).toMatchObject({ ok: true });
    expect(await service.runWhenIdle()).toEqual({ ok: false, skipped: 'not-due' });
  });

  it('is made once and kept after the clock was set back by a week', async () => {
    const week = [1, 2, 3, 4, 5, 6, 7].map((day) => putCopy('daily', NOON + day * 24 * HOUR));
    const { till, service } = createTill();
    till.idleMs = HOUR;
    const { file = '', removed } = await service.runWhenIdle();
    expect([fs.existsSync(file), removed]).toEqual([true, []]);
    for (let minute = 1; minute < 5; minute += 1) {
      till.now += MINUTE;
      expect(await service.runWhenIdle()).toEqual({ ok: false, skipped: 'not-due' });
    }
    expect(files()).toEqual([backupName('daily', NOON), ...week]);
  });

  it('before the exit is made without pacing, within its deadline', async () => {
    const { till, service } = createTill();
    putCopy('daily', NOON - 20 * HOUR);
    expect(await service.beforeExit(7000)).toMatchObject({ ok: true });
    expect(till.asked).toEqual([
      { waitMs: 1000, startIdleMs: 0, resumeIdleMs: 500, maxPauseMs: 2000, gapMs: 0, rateMBps: 0, deadlineMs: 7000 },
    ]);
    expect(await service.beforeExit()).toEqual({ ok: false, skipped: 'not-due' });
    till.now += 23 * HOUR;
    expect(await service.runIfDue()).toEqual({ ok: false, skipped: 'not-due' });
  });
});

describe('a copy', () => {
  it('is made on the real thread, opens with the same key and replaces the oldest', async () => {
    driver.run("INSERT INTO kv VALUES ('k', 'v', 1)");
    const old = [1, 2, 3].map((hour) => putCopy('pre-update', NOON - hour * HOUR));
    const spec = driver.maintenanceSpec();
    if (!spec) throw new Error('a file database has a spec');
    const thread = createMaintenanceThread({ spec, flag: createSaleFlag(0), quietMs: 0 });
    const { service } = createTill({ thread });
    const result = await service.beforeUpdate('2.1.0');
    await thread.close();
    expect(result).toMatchObject({ ok: true, removed: [old[2]] });
    const copy = await openCipherSqlite(result.file ?? '', KEY);
    expect(copy.get('SELECT value FROM kv')).toEqual({ value: 'v' });
    copy.close();
  });

  it('under way when the till is closed is completed at full speed before the exit', async () => {
    driver.run("INSERT INTO kv VALUES ('goods', hex(randomblob(?)), 1)", [24 * MIB]);
    const spec = driver.maintenanceSpec();
    if (!spec) throw new Error('a file database has a spec');
    const thread = createMaintenanceThread({ spec, flag: createSaleFlag(0), quietMs: 0 });
    const { till, service } = createTill({ thread });
    till.idleMs = HOUR;
    putCopy('daily', NOON - 7 * HOUR); // too recent for a copy when the program ends
    service.onShiftClosed();
    const copy = service.runWhenIdle();
    await expect.poll(() => files().some((name) => name.endsWith('.tmp'))).toBe(true);
    const began = performance.now();
    const result = await service.beforeExit();
    expect([result, await copy]).toEqual([{ ok: true, file: expect.any(String), removed: [] }, result]);
    expect(performance.now() - began).toBeLessThan(PACED_MS);
    await service.close();
    await thread.close();
    const whole = await openCipherSqlite(result.file ?? '', KEY);
    expect(whole.get('PRAGMA integrity_check')).toEqual({ integrity_check: 'ok' });
    whole.close();
  });

  it('without a thread holds back the checkpoints and restores their setting afterwards', async () => {
    const steps: string[] = [];
    const checkpointer = { hold: () => steps.push('hold'), release: () => steps.push('release') };
    const { service, events } = createTill({ thread: null, checkpointer });
    driver.run("INSERT INTO kv VALUES ('k', 'v', 1)");
    const result = await service.runIfDue();
    expect([steps, driver.get('PRAGMA wal_autocheckpoint')]).toEqual([['hold', 'release'], { wal_autocheckpoint: 1000 }]);
    const copy = await openCipherSqlite(result.file ?? '', KEY);
    expect(copy.get('SELECT value FROM kv')).toEqual({ value: 'v' });
    copy.close();
    expect(events.at(-1)).toEqual(['backup.done', expect.objectContaining({ kind: 'daily', removed: 0 })]);
  });

  it.each([
    [{ bytes: 5 }, /^incomplete copy \(\d+ bytes\)$/],
    [{ userVersion: 1 }, /^backup schema version differs$/],
  ])('that differs from the answer of the thread (%j) fails and leaves no file', async (answer, message) => {
    const { till, service, events } = createTill();
    till.answer = answer;
    expect(await service.runIfDue()).toEqual({ ok: false, error: expect.stringMatching(message) });
    expect([files(), events.at(-1)?.[0]]).toEqual([[], 'backup.failed']);
  });

  it('that gave way to a bill is reported as deferred and leaves no file', async () => {
    const { till, service, events } = createTill();
    till.answer = { ran: false, reason: 'billing', pauses: 3, copied: 2_600_000 };
    expect(await service.runIfDue()).toEqual({ ok: false, skipped: 'billing' });
    expect(events).toEqual([['backup.deferred', { kind: 'daily', reason: 'billing', pauses: 3, copiedMB: 2 }]]);
    expect(files()).toEqual([]);
  });

  it('of a damaged database is made only before an update, so that it replaces no good one', async () => {
    const { service } = createTill({ isDamaged: () => true });
    expect([await service.runIfDue(), await service.beforeExit()]).toEqual([1, 2].map(() => ({ ok: false, skipped: 'damaged' })));
    expect(await service.beforeUpdate('2.1.0')).toMatchObject({ ok: true });
  });

  it('is skipped when the disk is nearly full', async () => {
    const room = 500 * 1024 * 1024 + fs.statSync(driver.file).size + fs.statSync(`${driver.file}-wal`).size;
    const tight = createTill({ freeBytes: async () => room - 1 });
    expect(await tight.service.runIfDue()).toEqual({ ok: false, skipped: 'low-disk' });
    const unknown = createTill({ freeBytes: async () => null });
    expect(await unknown.service.runIfDue()).toMatchObject({ ok: true });
  });

  it('under way also serves later requests, and is aborted by close', async () => {
    let finish = (_: BackupAnswer) => {};
    const backup = vi.fn(() => new Promise<BackupAnswer>((resolve) => (finish = resolve)));
    const { service } = createTill({
      thread: {
        backup,
        hurry: () => {},
        abort: () => finish({ ran: false, ms: 1, walBytes: 0, reason: 'aborted', pauses: 0, copied: 0 }),
      },
    });
    const copies = [service.runIfDue(), service.beforeUpdate('2')];
    await expect.poll(() => backup.mock.calls.length).toBeGreaterThan(0);
    expect(service.busy).toBe(true);
    await service.close();
    expect(await Promise.all(copies)).toEqual([1, 2].map(() => ({ ok: false, skipped: 'aborted' })));
    expect(await service.beforeUpdate('2')).toEqual({ ok: false, skipped: 'closed' });
    expect(backup).toHaveBeenCalledOnce();
  });

  it('asked for right before close never reaches the thread', async () => {
    const { till, service } = createTill();
    const copy = service.runIfDue();
    await service.close();
    expect([await copy, till.asked]).toEqual([{ ok: false, skipped: 'closed' }, []]);
  });
});

describe('the copy before a migration', () => {
  const info = () => ({ file: driver.file, fromVersion: 3, toVersion: 5 });

  it('is complete under its final name before it is reported', () => {
    const onBackup = vi.fn(({ file }) => expect(fs.existsSync(file)).toBe(true));
    for (const minute of [1, 2, 3, 4]) preMigrationBackup(fs, { now: () => NOON + minute, onBackup })(info());
    expect(files()).toHaveLength(3);
    expect(onBackup).toHaveBeenLastCalledWith({
      file: join(folder(), 'pre-migrate-20261206T120000004Z-v3-to-v5.db'),
      fromVersion: 3,
      toVersion: 5,
    });
  });

  it('is kept even when a clock set back makes it look the oldest', () => {
    for (const hour of [1, 2, 3]) putCopy('pre-migrate', NOON + hour * HOUR);
    preMigrationBackup(fs, { now: () => NOON })(info());
    expect(files()).toContain('pre-migrate-20261206T120000000Z-v3-to-v5.db');
  });

  it('throws when it is incomplete, and leaves no file', () => {
    const cut: typeof fs = { ...fs, copyFileSync: (_, to) => fs.writeFileSync(to.toString(), 'half') };
    expect(() => preMigrationBackup(cut)(info())).toThrow('pre-migration backup is incomplete');
    expect(files()).toEqual([]);
  });
});

it('checks every minute whether a copy is due, and once more soon after a shift is closed', async () => {
  const time = createManualTime();
  const runWhenIdle = vi.fn(async () => ({ ok: false }));
  const scheduler = createBackupScheduler({ runWhenIdle }, time.timers);
  scheduler.soon(1000);
  scheduler.start();
  scheduler.start();
  await time.advance(MINUTE - 1);
  expect(runWhenIdle).toHaveBeenCalledTimes(0);
  await time.advance(1);
  scheduler.soon(25_000);
  await time.advance(25_000);
  expect(runWhenIdle).toHaveBeenCalledTimes(2);
  runWhenIdle.mockRejectedValueOnce(new Error('unreadable folder'));
  await time.advance(2 * MINUTE);
  expect(runWhenIdle).toHaveBeenCalledTimes(4);
  scheduler.stop();
  await time.advance(HOUR);
  expect([runWhenIdle.mock.calls.length, time.waiting]).toEqual([4, 0]);
});
