import { afterEach, beforeEach, expect, test } from 'vitest';
import { createManualTime, type ManualTime } from '../../../../test/support/manualTime.ts';
import { openTestDatabase, type TestDatabase } from '../../../../test/support/openTestDatabase.ts';
import { createDbLease } from '../../db/dbLease.ts';
import type { DrainReport } from '../../sync/drain/syncEngine.ts';
import { createSyncScheduler, type SchedulerDeps } from './syncScheduler.ts';

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const REPORT: DrainReport = { result: 'Completed', delivered: 0, conflicts: 0 };

let database: TestDatabase;
let time: ManualTime;
beforeEach(async () => {
  database = await openTestDatabase();
  time = createManualTime();
});
afterEach(() => database.close());

/** A core whose drains are only noted, with the time since its making; each takes `drainMs`. */
function coreOf(owner: string, { drainMs = 0, ...deps }: Partial<SchedulerDeps> & { drainMs?: number } = {}) {
  const madeAt = time.clock.now();
  const drains: number[] = [];
  const logged: string[] = [];
  const engine = {
    retryAt: null as number | null,
    takesReruns: false,
    reruns: 0,
    async drain() {
      drains.push(time.clock.now() - madeAt);
      if (drainMs > 0) await new Promise<void>((resolve) => time.timers.setTimeout(resolve, drainMs));
      return REPORT;
    },
    offerRerun() {
      if (engine.takesReruns) engine.reruns += 1;
      return engine.takesReruns;
    },
    status: () => ({ nextRetryAt: engine.retryAt }),
  };
  const lease = createDbLease(database.driver);
  let leaseWrites = 0;
  const counted = <A extends unknown[]>(write: (...args: A) => boolean) => {
    return (...args: A) => {
      const isWritten = write(...args);
      if (isWritten) leaseWrites += 1;
      return isWritten;
    };
  };
  const scheduler = createSyncScheduler({
    engine,
    lease: { ...lease, acquire: counted(lease.acquire), heartbeat: counted(lease.heartbeat) },
    leaseOwner: owner,
    clock: time.clock,
    timers: time.timers,
    log: (event) => logged.push(event),
    ...deps,
  });
  return { scheduler, engine, drains, logged, lease, leaseWrites: () => leaseWrites };
}

test('a drain runs every minute, and also when the wait of a row is over', async () => {
  const { scheduler, engine, drains } = coreOf('a');
  scheduler.start();
  await time.advance(2 * MINUTE);
  expect(drains.splice(0)).toEqual([0, MINUTE, 2 * MINUTE]);
  const now = time.clock.now();
  engine.retryAt = now + MINUTE + 20 * SECOND;
  await time.advance(MINUTE); // the usual delay still runs
  await time.advance(20 * SECOND);
  engine.retryAt = now; // in the past
  expect(drains.splice(0)).toEqual([3 * MINUTE, 3 * MINUTE + 20 * SECOND]);
  await time.advance(3 * SECOND);
  expect(drains).toHaveLength(3);
  engine.retryAt = time.clock.now() + 10 * MINUTE;
  await time.advance(SECOND);
  drains.splice(0);
  await time.advance(MINUTE);
  expect(drains).toHaveLength(1);
});

test('bills in quick succession start one drain a second after the first, or join the one that runs', async () => {
  const { scheduler, engine, drains } = coreOf('a', { idleMs: 10 * MINUTE, drainMs: 5 * SECOND });
  scheduler.start();
  await time.advance(6 * SECOND);
  drains.splice(0);
  for (let n = 0; n < 10; n += 1) {
    scheduler.nudge();
    await time.advance(100);
  }
  await time.advance(SECOND);
  expect(drains).toEqual([7 * SECOND]);

  engine.takesReruns = true;
  scheduler.nudge();
  await time.advance(2 * SECOND);
  expect([drains.length, engine.reruns]).toEqual([1, 1]);
  engine.takesReruns = false; // it has decided to stop: the bill needs a drain of its own
  scheduler.nudge();
  await time.advance(3 * SECOND);
  expect(drains).toEqual([7 * SECOND, 13 * SECOND]);
});

test('an automatic drain waits for the cashier, one that the user asks for doesn’t', async () => {
  let letGo = () => {};
  const { scheduler, drains } = coreOf('a', { waitTurn: () => new Promise<void>((resolve) => (letGo = resolve)) });
  expect(await scheduler.runNow({ urgent: true })).toEqual(REPORT);
  expect(time.waiting).toBe(0);
  scheduler.start();
  await time.advance(5 * MINUTE);
  expect(drains).toHaveLength(1);
  letGo();
  await time.advance(0);
  expect(drains).toHaveLength(2);
});

test('of two copies of the program one uploads; the other takes over a minute after the first has died', async () => {
  const first = coreOf('a', { idleMs: 59 * SECOND }); // so that no drain falls on a heartbeat of the lease
  const second = coreOf('b');
  first.scheduler.start();
  second.scheduler.start();
  await time.advance(5 * MINUTE);
  expect([first.scheduler.holdsLease, second.scheduler.holdsLease, second.drains]).toEqual([true, false, []]);
  expect(await second.scheduler.runNow()).toBeUndefined();
  expect(second.logged).toContain('lease-busy');
  expect(first.leaseWrites()).toBe(1 + 15); // one each 20 s, none for the drains

  const third = coreOf('c', { leaseWriteOk: () => false, idleMs: 60 * MINUTE }); // stands for a process that hangs
  await first.scheduler.stop();
  expect(first.lease.current().owner).toBeNull();
  await time.advance(0);
  third.scheduler.start();
  expect(third.scheduler.holdsLease).toBe(true);
  await time.advance(MINUTE);
  expect(second.scheduler.holdsLease).toBe(false);
  await time.advance(21 * SECOND);
  expect(second.scheduler.holdsLease).toBe(true);
  expect(second.drains).toHaveLength(1); // at once: bills may wait that the first one had sold
});

test('the heartbeat of the lease waits for a pause at the till, checking every two seconds', async () => {
  const ages: number[] = [];
  const { scheduler, leaseWrites } = coreOf('a', {
    leaseWriteOk(age) {
      ages.push(age / SECOND);
      return age >= 26 * SECOND;
    },
  });
  scheduler.start();
  await time.advance(27 * SECOND);
  expect([ages, leaseWrites()]).toEqual([[20, 22, 24, 26], 2]);
});

test('the server is probed only while it is out of reach, at growing intervals', async () => {
  let probes = 0;
  let reachable = true;
  const { scheduler } = coreOf('a', {
    isServerReachable: () => reachable,
    probe: async () => {
      probes += 1;
      throw new Error('no answer');
    },
  });
  scheduler.start();
  await time.advance(2 * MINUTE);
  expect(probes).toBe(0);
  reachable = false;
  await time.advance(MINUTE);
  expect(probes).toBe(5); // after 2, 6, 14, 30 and 60 seconds
});

test('stopping waits for the running drain, then gives the lease back for good', async () => {
  const { scheduler, drains, lease } = coreOf('a', { drainMs: 5 * SECOND });
  scheduler.start();
  await time.advance(SECOND);
  let stopped = false;
  const stop = scheduler.stop().then(() => {
    stopped = true;
  });
  await time.advance(3 * SECOND);
  expect([stopped, lease.current().owner]).toEqual([false, 'a']);
  await time.advance(SECOND);
  await stop;
  expect([lease.current().owner, time.waiting]).toEqual([null, 0]);
  scheduler.start();
  scheduler.nudge();
  expect([await scheduler.runNow(), time.waiting, drains]).toEqual([undefined, 0, [0]]);
});
