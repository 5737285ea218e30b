import { expect, test } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import { createSyncLock, holdSyncLock } from './syncLock.ts';

const LIMITS = { waitMs: 3000, maxHoldMs: 6000 };

test('jobs run one after the other, and one that fails lets the next one go', async () => {
  const lock = createSyncLock();
  const told: string[] = [];
  const job =
    (name: string, fails = false) =>
    async () => {
      told.push(`${name} starts`);
      await new Promise((resolve) => setImmediate(resolve));
      told.push(`${name} ends`);
      if (fails) throw new Error(name);
      return name;
    };
  const runs = [lock.withLock(job('drain', true)), lock.withLock(job('pull')), lock.withLock(() => 'read')];
  expect(lock.isLocked()).toBe(true);
  expect(await Promise.allSettled(runs)).toMatchObject([{ reason: { message: 'drain' } }, { value: 'pull' }, { value: 'read' }]);
  expect(told).toEqual(['drain starts', 'drain ends', 'pull starts', 'pull ends']);
  expect(lock.isLocked()).toBe(false);
});

test('a read gives up waiting for the lock after three seconds, and the lock passes to the next job', async () => {
  const { timers, advance } = createManualTime();
  const lock = createSyncLock();
  const drain = lock.withLock(() => new Promise<void>((resolve) => timers.setTimeout(resolve, 5000)));
  const hold = holdSyncLock(lock, { ...LIMITS, timers });
  const pull = lock.withLock(() => 'pulled');
  await advance(3000);
  expect(await hold).toBeNull();
  await advance(2000);
  await drain;
  expect(await pull).toBe('pulled');
});

test('a read starts at once during a snapshot, and the uploads wait for both', async () => {
  const time = createManualTime();
  const { timers, advance } = time;
  const lock = createSyncLock();
  const told: string[] = [];
  const pull = lock.withSnapshot(() => new Promise<void>((resolve) => timers.setTimeout(resolve, 30_000)));
  const drain = lock.withLock(() => told.push('drain'));
  await advance(0);
  const [short, long] = await Promise.all([0, 0].map(() => holdSyncLock(lock, { ...LIMITS, maxHoldMs: 60_000, timers })));
  short?.();
  await advance(30_000);
  await pull;
  expect([told, lock.isLocked()]).toEqual([[], true]);
  long?.();
  await drain;
  expect([told, lock.isLocked(), time.waiting]).toEqual([['drain'], false, 0]);
});

test('a held lock keeps other jobs out until it is released, or until its time is up', async () => {
  const time = createManualTime();
  const lock = createSyncLock();
  const release = await holdSyncLock(lock, { ...LIMITS, timers: time.timers });
  let drained = false;
  const drain = lock.withLock(() => {
    drained = true;
  });
  await time.advance(5000);
  expect(drained).toBe(false);
  release?.();
  release?.();
  await drain;
  expect(time.waiting).toBe(0);

  expect(await holdSyncLock(lock, { ...LIMITS, timers: time.timers })).toBeTypeOf('function');
  await time.advance(5999);
  expect(lock.isLocked()).toBe(true);
  await time.advance(1);
  expect(lock.isLocked()).toBe(false);
});
