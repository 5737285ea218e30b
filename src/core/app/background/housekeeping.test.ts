import { afterEach, beforeEach, expect, test } from 'vitest';
import { openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { PULL_STARTED_KEY } from '../../db/syncStateStore.ts';
import { createHousekeeping, type HousekeepingDeps } from './housekeeping.ts';

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

let shop: TestShop;
beforeEach(async () => {
  shop = await openTestShop();
});
afterEach(() => shop.close());

function housekeepingOf(deps: Partial<HousekeepingDeps> = {}) {
  const { repositories, time } = shop;
  const { outbox, syncState } = repositories;
  const checkpoint = async () => {};
  return createHousekeeping({ outbox, syncState, checkpoint, clock: time.clock, timers: time.timers, ...deps });
}

const now = () => shop.time.clock.now();
const pullStartedAt = (ms: number) => shop.repositories.syncState.set(PULL_STARTED_KEY, String(ms));
const isThere = (uuid: string) => shop.repositories.outbox.rowsOfEntity(uuid).length === 1;

function sellAndDeliver(count: number): string[] {
  return shop.database.driver.transaction(() =>
    Array.from({ length: count }, () => {
      const uuid = shop.sell();
      shop.deliver(uuid);
      return uuid;
    }),
  );
}

test('a delivered row is deleted after a week, once a later full pull has run, unless it has an open problem', async () => {
  const housekeeping = housekeepingOf();
  const [old, problem] = sellAndDeliver(2);
  const waiting = shop.sell();
  const { driver } = shop.database;
  driver.run(
    'INSERT INTO sync_conflict (outboxId, entityType, entityUuid, kind, message, amountDifference, createdAt) ' +
      "SELECT id, entityType, entityUuid, 'RefundVariance', '', 1, 0 FROM outbox WHERE entityUuid = ?",
    [problem!],
  );
  await shop.time.advance(DAY);
  pullStartedAt(now());
  await shop.time.advance(HOUR);
  const [afterPull] = sellAndDeliver(1);
  await shop.time.advance(8 * DAY);
  expect(await housekeeping.cleanDone()).toEqual({ deleted: 1, batches: 1 });
  expect([old, problem, waiting, afterPull].map((uuid) => isThere(uuid!))).toEqual([false, true, true, true]);
});

test('nothing is deleted before the first full pull', async () => {
  sellAndDeliver(1);
  await shop.time.advance(30 * DAY);
  const housekeeping = housekeepingOf();
  expect([housekeeping.cutoffNow(), await housekeeping.cleanDone()]).toEqual([null, { deleted: 0, batches: 0 }]);
  pullStartedAt(now());
  expect(housekeeping.cutoffNow()).toBe(now() - 7 * DAY);
});

test('rows are deleted in batches of 500, with a checkpoint after each batch that deleted something', async () => {
  sellAndDeliver(1000);
  const limits: unknown[] = [];
  let checkpoints = 0;
  const { outbox } = shop.repositories;
  const housekeeping = housekeepingOf({
    outbox: {
      deleteDoneOlderThan(cutoffMs, options) {
        limits.push(options?.limit);
        return outbox.deleteDoneOlderThan(cutoffMs, options);
      },
    },
    checkpoint: async () => {
      checkpoints += 1;
    },
  });
  const [run, same] = [housekeeping.cleanDone({ cutoffMs: now() + 1 }), housekeeping.cleanDone({ cutoffMs: 5 })];
  expect(housekeeping.running).toBe(true);
  expect(await run).toEqual({ deleted: 1000, batches: 3 });
  expect([await same, limits, checkpoints, housekeeping.running]).toEqual([await run, [500, 500, 500], 2, false]);
});

test('on the maintenance thread, batches start small, shrink on a slow disk and are tried again when the till is busy', async () => {
  const asked: number[] = [];
  const answers = [5, 5, 60, 60, 10, 'busy', 'locked', 'error'] as const;
  const housekeeping = housekeepingOf({
    pause: async () => {},
    async deleteBatch({ limit = 0 }) {
      const answer = answers[asked.length];
      asked.push(limit);
      if (typeof answer === 'number') return { ran: true, deleted: limit, ms: answer };
      return { ran: false, reason: answer ?? 'error', deleted: 0 };
    },
  });
  sellAndDeliver(3);
  const run = housekeeping.cleanDone({ cutoffMs: now() + 1 });
  await shop.time.advance(249);
  expect(asked).toEqual([50, 100, 200, 100, 50, 50]);
  await shop.time.advance(251);
  expect(asked).toHaveLength(8);
  expect(await run).toEqual({ deleted: 500 + 3, batches: 6 }); // the last batch ran on this connection
});

test('the clean-up waits while a bill is being paid, ends when stopped, and logs a failure', async () => {
  sellAndDeliver(1);
  let paying = true;
  const logged: unknown[] = [];
  const housekeeping = housekeepingOf({ busy: () => paying, log: (event) => logged.push(event) });
  const run = housekeeping.cleanDone({ cutoffMs: now() + 1 });
  await shop.time.advance(SECOND);
  expect(housekeeping.running).toBe(true);
  const stop = housekeeping.stop();
  await shop.time.advance(25);
  await stop;
  expect(await run).toEqual({ deleted: 0, batches: 0 });

  paying = false;
  const broken = housekeepingOf({
    log: (event) => logged.push(event),
    outbox: {
      deleteDoneOlderThan() {
        throw new Error('disk I/O error');
      },
    },
  });
  expect(await broken.cleanDone({ cutoffMs: now() })).toEqual({ deleted: 0, batches: 0 });
  expect(logged).toEqual(['outbox-cleanup-failed']);
});

test('the clean-up runs a minute after the start, then at most once an hour, even when the clock is changed', async () => {
  const runs: number[] = [];
  const { elapsed } = shop.time.clock;
  const startedAt = elapsed();
  const housekeeping = housekeepingOf({
    syncState: {
      get() {
        runs.push((elapsed() - startedAt) / MINUTE);
        return undefined;
      },
    },
  });
  housekeeping.start();
  await shop.time.advance(HOUR);
  shop.time.setWall(now() - 30 * DAY);
  await shop.time.advance(3 * HOUR);
  expect(runs).toEqual([1, 120, 180, 240]);
  await housekeeping.stop();
  expect([housekeeping.maybeRun(), shop.time.waiting]).toEqual([undefined, 0]);
});
