import { mkdtempSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { createManualTime, type ManualTime } from '../../../test/support/manualTime.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { MEMORY_DB } from '../storage/connection.ts';
import { openPlainSqlite } from '../storage/plainSqlite.ts';
import { type CheckpointerDeps, createCheckpointer } from './checkpointer.ts';
import type { CheckpointAnswer, CheckpointOptions } from './messages.ts';

const MIB = 1024 * 1024;

let dir: string;
let driver: StorageDriver;
let time: ManualTime;

beforeEach(() => {
  dir = mkdtempSync(join(tmpdir(), 'checkpoint-'));
  driver = openPlainSqlite(join(dir, 'till.db'));
  time = createManualTime();
});
afterEach(() => {
  driver.close();
  rmSync(dir, { recursive: true, force: true });
});

const ownTime = () => ({ clock: time.clock, timers: time.timers, turn: async () => {} });

/** A till with a maintenance thread that answers each step at once, unless the test answers for it. */
function createTill(more: Partial<CheckpointerDeps> = {}) {
  const till = { busy: false, gap: false, walBytes: 0, steps: [] as CheckpointOptions[] };
  const ran = (): CheckpointAnswer => ({
    ran: true,
    ms: 1,
    log: 1,
    checkpointed: 1,
    busy: 0,
    complete: true,
    truncated: false,
    walBytes: till.walBytes,
    passiveMs: 1,
    truncateDeferred: false,
  });
  const checkpointer = createCheckpointer({
    ...ownTime(),
    driver,
    busy: () => till.busy,
    capOk: () => till.gap,
    walBytes: () => till.walBytes,
    thread: {
      lastWalBytes: 0,
      async checkpoint(options = {}) {
        till.steps.push(options);
        return ran();
      },
    },
    ...more,
  });
  expect(checkpointer.init()).toBe(true);
  return { till, checkpointer, ran };
}

it('moves the log into the database file when asked, never at a commit', async () => {
  const checkpointer = createCheckpointer({ ...ownTime(), driver });
  expect(checkpointer.init()).toBe(true);
  driver.exec('CREATE TABLE filler (x)');
  for (let n = 0; n < 10; n += 1) driver.run('INSERT INTO filler VALUES (zeroblob(1000000))');
  expect(statSync(driver.file).size).toBeLessThan(MIB);
  expect(await checkpointer.request()).toBe(true);
  expect(statSync(driver.file).size).toBeGreaterThan(9 * MIB);
});

it('does nothing for a database without a write-ahead log', async () => {
  const memory = openPlainSqlite(MEMORY_DB);
  const checkpointer = createCheckpointer({ ...ownTime(), driver: memory });
  expect(checkpointer.init()).toBe(false);
  checkpointer.start();
  checkpointer.noteWrite();
  expect([await checkpointer.request(), time.waiting]).toEqual([false, 0]);
  memory.close();
});

describe('after a write', () => {
  it('requests a checkpoint at most once in five seconds', async () => {
    const { till, checkpointer } = createTill();
    await time.advance(4999);
    checkpointer.noteWrite();
    await time.advance(1);
    expect(till.steps).toEqual([]);
    checkpointer.noteWrite();
    checkpointer.noteWrite();
    expect(till.steps).toEqual([]); // never in the write's own turn
    await time.advance(0);
    checkpointer.noteWrite();
    await time.advance(0);
    expect(till.steps).toEqual([{ mode: 'PASSIVE' }]);
  });

  it('makes one short checkpoint in the next gap between bills when the log has grown too long', async () => {
    const { till, checkpointer } = createTill();
    Object.assign(till, { busy: true, walBytes: 9 * MIB });
    checkpointer.noteWrite();
    await time.advance(500);
    expect(till.steps).toEqual([]);
    till.gap = true;
    await time.advance(50);
    expect(till.steps).toEqual([{ mode: 'PASSIVE', quietMs: 100, waitMs: 2000 }]);
    checkpointer.noteWrite(); // the log keeps its length; only further growth counts
    await time.advance(50);
    expect([till.steps.length, checkpointer.capSteps]).toEqual([1, 1]);
  });
});

describe('after a background batch', () => {
  it('the next one may start at once while the log grows slowly', async () => {
    const { till, checkpointer } = createTill();
    till.walBytes = MIB;
    await time.advance(300);
    expect(await checkpointer.requestSoft()).toBe(true);
    expect(till.steps).toEqual([]);
    await time.advance(700);
    till.busy = true;
    expect(await checkpointer.requestSoft()).toBe(true); // asked for, not waited for
    till.busy = false;
    await time.advance(50);
    expect(till.steps).toHaveLength(1);
  });

  it.each([
    ['the log grew by more than 4 MiB', 5 * MIB, 0, { busy: false }, { mode: 'PASSIVE' }],
    ['sixteen batches came since the last checkpoint', 0, 16, { busy: false }, { mode: 'PASSIVE' }],
    ['bills come without a pause, but for a gap', 0, 16, { gap: true }, { mode: 'PASSIVE', quietMs: 100, waitMs: 2000 }],
  ])('the next one waits for a checkpoint when %s', async (_, walBytes, batchesBefore, chance, step) => {
    const { till, checkpointer } = createTill();
    for (let n = 0; n < batchesBefore; n += 1) await checkpointer.requestSoft();
    Object.assign(till, { busy: true, walBytes });
    let goesOn = false;
    checkpointer.requestSoft().then(() => {
      goesOn = true;
    });
    await time.advance(10_000);
    expect(goesOn).toBe(false);
    Object.assign(till, chance);
    await time.advance(50);
    expect([goesOn, till.steps]).toEqual([true, [step]]);
  });
});

describe('checkpoint requests that overlap', () => {
  it('share a run that has not begun yet, in its own mode', async () => {
    const { till, checkpointer } = createTill();
    checkpointer.hold();
    const first = checkpointer.request();
    checkpointer.start();
    await time.advance(5000);
    expect(till.steps).toEqual([]);
    checkpointer.release();
    await time.advance(50);
    expect([await first, till.steps]).toEqual([true, [{ mode: 'PASSIVE' }]]);
    await checkpointer.stop();
  });

  it('get a run of their own when the first has already begun', async () => {
    const answers: ((answer: CheckpointAnswer) => void)[] = [];
    const thread = { lastWalBytes: 0, checkpoint: () => new Promise<CheckpointAnswer>((resolve) => answers.push(resolve)) };
    const { checkpointer, ran } = createTill({ thread });
    checkpointer.request('TRUNCATE');
    await time.advance(0);
    const second = checkpointer.request();
    answers[0]?.(ran());
    expect(await second).toBe(true);
    await time.advance(0);
    expect(answers).toHaveLength(2);
  });
});

it('truncates the log every five idle seconds until it is stopped, even during a wait', async () => {
  const { till, checkpointer } = createTill();
  checkpointer.start();
  checkpointer.start();
  await time.advance(10_000);
  expect(till.steps).toEqual([{ mode: 'TRUNCATE' }, { mode: 'TRUNCATE' }]);
  till.busy = true;
  const waiting = checkpointer.request();
  await checkpointer.stop();
  expect(await waiting).toBe(false);
  await time.advance(60_000);
  expect(till.steps).toHaveLength(2);
});
