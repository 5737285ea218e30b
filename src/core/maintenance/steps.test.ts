import { mkdtempSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { createVirtualTill, type VirtualTill } from '../../../test/support/virtualTill.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { migrate } from '../storage/migrations.ts';
import { openPlainSqlite } from '../storage/plainSqlite.ts';
import { maintenanceBusy, noteActivity, saleEnd, saleStart } from './saleFlag.ts';
import { checkpointStep, cleanupStep, pullChunkStep, type StepDeps } from './steps.ts';

const never = () => false;

let dir: string;
let sale: StorageDriver;
let own: StorageDriver;
let till: VirtualTill;
let deps: StepDeps;

beforeEach(() => {
  dir = mkdtempSync(join(tmpdir(), 'steps-'));
  const file = join(dir, 'till.db');
  sale = openPlainSqlite(file);
  migrate(sale);
  sale.exec('PRAGMA wal_autocheckpoint = 0; CREATE TABLE filler (x)');
  own = openPlainSqlite(file);
  own.exec('PRAGMA busy_timeout = 0');
  till = createVirtualTill(2000);
  deps = { ...till, driver: own, walBytes: () => statSync(`${file}-wal`).size };
});
afterEach(() => {
  own.close();
  sale.close();
  rmSync(dir, { recursive: true, force: true });
});

const fillLog = () => sale.run('INSERT INTO filler VALUES (zeroblob(5000000))');

/** The thread's own connection, on a disk that needs this long for a checkpoint. */
const slowDisk = (ms: number): StorageDriver => ({
  ...own,
  get<T>(sql: string) {
    if (sql.includes('PASSIVE')) till.pass(ms);
    return own.get<T>(sql);
  },
});

describe('a checkpoint', () => {
  it('waits for a quiet till, and truncates a big log only after half a minute without activity', async () => {
    fillLog();
    till.at(1000, () => noteActivity(deps.flag, 1000));
    const first = await checkpointStep(deps, { mode: 'TRUNCATE', idleMs: 30_000 }, never);
    expect(till.clock.now()).toBe(3000);
    expect(first).toMatchObject({ ran: true, complete: true, truncated: false, truncateDeferred: false });
    till.pass(30_000);
    expect(await checkpointStep(deps, { mode: 'TRUNCATE', idleMs: 30_000 }, never)).toMatchObject({
      truncated: true,
      walBytes: 0,
    });
  });

  it.each([
    ['a log that is still small', { mode: 'TRUNCATE', minBytes: 10_000_000 }, 0, { truncated: false, truncateDeferred: false }],
    ['a gap between two bills', { mode: 'TRUNCATE', quietMs: 100 }, 0, { truncated: false, truncateDeferred: false }],
    ['a disk that was just busy', { mode: 'TRUNCATE' }, 31, { truncated: false, truncateDeferred: true }],
    ['a passive request', {}, 0, { truncated: false, truncateDeferred: false }],
  ] as const)('does not truncate the log with %s', async (_, options, diskMs, expected) => {
    fillLog();
    till.pass(60_000);
    expect(await checkpointStep({ ...deps, driver: slowDisk(diskMs) }, options, never)).toMatchObject({ ran: true, ...expected });
  });

  it('gives up when the cashier never stops, and when it is told to stop', async () => {
    for (let second = 1; second < 10; second += 1) till.at(second * 1000, () => noteActivity(deps.flag, second * 1000));
    expect(await checkpointStep(deps, { waitMs: 5000 }, never)).toMatchObject({ ran: false, reason: 'busy' });
    saleStart(deps.flag, 0);
    const until = till.clock.now() + 50;
    const stopped = () => till.clock.now() >= until;
    expect(await checkpointStep(deps, {}, stopped)).toMatchObject({ ran: false, reason: 'busy' });
    expect(till.clock.now()).toBe(until);
  });

  it.each([
    [5, 0],
    [600, 1200],
    [1500, 2000],
  ])('of %i ms keeps background writes away for %i ms more', async (diskMs, cooldownMs) => {
    till.pass(60_000);
    await checkpointStep({ ...deps, driver: slowDisk(diskMs) }, {}, never);
    const end = till.clock.now();
    expect(maintenanceBusy(deps.flag, end + cooldownMs)).toBe(false);
    if (cooldownMs > 0) expect(maintenanceBusy(deps.flag, end + cooldownMs - 1)).toBe(true);
  });
});

describe('a write of the maintenance thread', () => {
  const writeDone = (uuid: string) =>
    sale.run(
      `INSERT INTO outbox (entityType, entityUuid, op, payloadJson, dependsOnUuids, status, priority, createdAt, updatedAt)
       VALUES ('Order', ?, 'Create', '{}', '', 'Done', 2, 1, 1)`,
      [uuid],
    );
  const chunk = { op: 'upsert', entity: 'product', items: [] } as const;
  const writeChunk = () => {
    own.transaction(() => own.run("INSERT INTO kv VALUES ('chunk', '1', 1)"));
    return { rep: { written: 1, skipped: 0, deleted: 0, invalid: 0 }, keys: ['p'], protectedCount: 0 };
  };

  it('deletes old delivered rows in batches', async () => {
    for (const uuid of ['a', 'b', 'c']) writeDone(uuid);
    till.pass(2000);
    expect(await cleanupStep(deps, { cutoffMs: 100, limit: 2 }, never)).toMatchObject({ ran: true, deleted: 2 });
    expect(await cleanupStep(deps, { cutoffMs: 100, limit: 2 }, never)).toMatchObject({ ran: true, deleted: 1 });
    await expect(cleanupStep(deps, { cutoffMs: Number.NaN }, never)).rejects.toThrow('cleanupBatch: cutoffMs required');
  });

  it('is skipped at once while a bill holds the write lock', async () => {
    writeDone('a');
    till.pass(2000);
    sale.exec('BEGIN IMMEDIATE');
    expect(await cleanupStep(deps, { cutoffMs: 100 }, never)).toMatchObject({ ran: false, reason: 'locked', deleted: 0 });
    expect(await pullChunkStep(deps, chunk, never, writeChunk)).toMatchObject({ ran: false, reason: 'locked' });
    sale.exec('COMMIT');
    expect(maintenanceBusy(deps.flag, till.clock.now())).toBe(false);
    expect(await pullChunkStep(deps, chunk, never, writeChunk)).toMatchObject({ ran: true, keys: ['p'] });
  });

  it('needs no quiet time for the first catalog of a till, but waits for a bill', async () => {
    expect(await pullChunkStep(deps, { ...chunk, quietMs: 0 }, never, writeChunk)).toMatchObject({ ran: true });
    expect(till.clock.now()).toBe(0);
    saleStart(deps.flag, 0);
    expect(await pullChunkStep(deps, { ...chunk, quietMs: 0, waitMs: 100 }, never, writeChunk)).toEqual({
      ran: false,
      reason: 'busy',
    });
    saleEnd(deps.flag, till.clock.now());
  });

  it('passes on any other failure', async () => {
    till.pass(2000);
    const broken = () => {
      throw new TypeError('writeChunk: unknown entity x');
    };
    await expect(pullChunkStep(deps, chunk, never, broken)).rejects.toThrow('unknown entity');
    expect(maintenanceBusy(deps.flag, till.clock.now())).toBe(false);
  });
});
