import { afterEach, beforeEach, expect, test } from 'vitest';
import { createManualTime, type ManualTime } from '../../../../test/support/manualTime.ts';
import { openTestDatabase, type TestDatabase } from '../../../../test/support/openTestDatabase.ts';
import { createKvStore, type KeyValueStore } from '../../db/kvStore.ts';
import { createDeferredKv } from './deferredKv.ts';

let database: TestDatabase;
let store: KeyValueStore;
let time: ManualTime;
beforeEach(async () => {
  database = await openTestDatabase();
  store = createKvStore(database.driver);
  time = createManualTime();
});
afterEach(() => database.close());

const transaction = (write: () => void) => database.driver.transaction(write);

test('values set within three seconds are written together, and can be read at once', async () => {
  const kv = createDeferredKv({ store, transaction, timers: time.timers });
  store.set('old', 'stored');
  kv.set('clock', 1);
  kv.set('clock', 2);
  kv.set('zone', 'Asia/Kolkata');
  expect([kv.get('clock'), kv.get('old'), kv.get('none'), store.get('clock')]).toEqual(['2', 'stored', undefined, undefined]);
  await time.advance(3000);
  expect([store.get('clock'), store.get('zone'), kv.pending, kv.flushes]).toEqual(['2', 'Asia/Kolkata', 0, 1]);
  expect([kv.flushNow(), kv.flushes, time.waiting]).toEqual([0, 1, 0]);
});

test('a write waits for the cashier, except when the program stops', async () => {
  let letGo = () => {};
  const turn = () => new Promise<void>((resolve) => (letGo = resolve));
  const kv = createDeferredKv({ store, transaction, turn, timers: time.timers });
  kv.set('a', '1');
  await time.advance(60_000);
  kv.set('b', '1');
  expect([store.get('a'), kv.pending]).toEqual([undefined, 2]);
  letGo();
  await time.advance(0);
  expect([store.get('a'), store.get('b'), kv.flushes]).toEqual(['1', '1', 1]);

  kv.set('a', '2');
  await time.advance(3000);
  await kv.stop();
  expect(store.get('a')).toBe('2');
  kv.set('a', '3');
  letGo();
  await time.advance(60_000);
  expect([store.get('a'), kv.get('a'), kv.flushNow(), store.get('a')]).toEqual(['2', '3', 1, '3']);
});

test('a write that fails is tried again, and never brings back an older value', async () => {
  const logged: unknown[] = [];
  let broken = true;
  const kv = createDeferredKv({
    store,
    timers: time.timers,
    transaction(write) {
      if (!broken) return transaction(write);
      kv.set('a', 'newer');
      throw new Error('x'.repeat(500));
    },
    log: (event, data) => logged.push([event, data]),
  });
  kv.set('a', 'older');
  kv.set('b', '1');
  await time.advance(3000);
  expect([kv.pending, kv.flushes, logged]).toEqual([2, 0, [['deferred-kv-failed', { message: 'x'.repeat(120) }]]]);
  broken = false;
  await time.advance(3000);
  expect([store.get('a'), store.get('b'), kv.flushes]).toEqual(['newer', '1', 1]);
});
