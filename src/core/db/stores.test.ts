import { afterEach, beforeEach, expect, test } from 'vitest';
import { createManualTime, type ManualTime } from '../../../test/support/manualTime.ts';
import { openTestDatabase, type TestDatabase } from '../../../test/support/openTestDatabase.ts';
import { LEASE_STALE_MS } from '../../contracts/entities.ts';
import { createDbLease, makeLeaseOwner, type TakeOver } from './dbLease.ts';
import { createRepositories, type Repositories } from './repositories.ts';

let database: TestDatabase;
let repositories: Repositories;
let time: ManualTime;

beforeEach(async () => {
  time = createManualTime();
  database = await openTestDatabase();
  repositories = createRepositories(database.driver, { clock: time.clock });
});
afterEach(() => database.close());

test('the keys of the page are found by their exact prefix', () => {
  const { kv } = repositories;
  kv.setMany([
    ['ls:b', '2'],
    ['ls:a', '1'],
    ['LS:c', 'x'],
    ['clock', 'x'],
  ]);
  const pageKeys = [
    { key: 'ls:a', value: '1' },
    { key: 'ls:b', value: '2' },
  ];
  expect(kv.entries('ls:')).toEqual(pageKeys);
  expect(kv.clear('ls:')).toBe(2);
  expect(kv.entries().map(({ key }) => key)).toEqual(['LS:c', 'clock']);
  expect(kv.clear()).toBe(2);
});

test('many keys are written together with one time stamp, or not at all', () => {
  const { kv } = repositories;
  kv.set('old', 'x');
  kv.setMany([
    ['old', null],
    ['new', 'y'],
    ['more', 'z'],
  ]);
  expect([kv.get('old'), kv.get('new')]).toEqual([undefined, 'y']);
  const times = database.driver.all('SELECT DISTINCT updatedAt FROM kv');
  expect(times).toEqual([{ updatedAt: time.clock.now() }]);

  function* breaksOff(): Generator<[string, string | null]> {
    yield ['new', null];
    throw new Error('gone');
  }
  expect(() => kv.setMany(breaksOff())).toThrow('gone');
  expect(kv.get('new')).toBe('y');
});

test('the cache keeps a reply with its time, and can be cleared for one business', () => {
  const { cache } = repositories;
  cache.put('7|GET /v1/a||', { code: '0', items: [1] }, 100);
  cache.put('77|GET /v1/a||', undefined, 200);
  expect(cache.get('7|GET /v1/a||')).toEqual({ reply: { code: '0', items: [1] }, at: 100 });
  expect(cache.get('77|GET /v1/a||')).toEqual({ reply: null, at: 200 });
  expect(() => cache.put('x', {}, Number.NaN)).toThrow('cache put: at must be epoch ms');
  expect(cache.clear('7|')).toBe(1);
  expect([cache.get('7|GET /v1/a||'), cache.get('x')]).toEqual([null, null]);
});

test('the audit log keeps what was done, newest first and without secrets', () => {
  const { audit } = repositories;
  audit.append('outbox.retry', null, 5);
  const id = audit.append('outbox.discard', { rows: [{ PIN: 1, pinCode: 2 }], password: 'x', by: 'Ann' });
  const detail = { rows: [{ PIN: '[removed]', pinCode: 2 }], password: '[removed]', by: 'Ann' };
  expect(audit.list()).toEqual([
    { id, at: time.clock.now(), action: 'outbox.discard', detail },
    { id: id - 1, at: 5, action: 'outbox.retry', detail: null },
  ]);
  expect(audit.list({ sinceMs: 6 })).toHaveLength(1);
  expect(audit.list({ action: 'outbox.retry' })).toMatchObject([{ at: 5 }]);
  expect(audit.list({ limit: 0 })).toMatchObject([{ id }]);
  expect(() => audit.append(' ')).toThrow('audit action required');
});

test.each([
  ['a live one is kept', LEASE_STALE_MS, false],
  ['one without a sign of life passes on', LEASE_STALE_MS + 1, true],
  ['one from the future passes on, after the clock went back', -61_000, true],
])('a lease held by another process: %s', (_case, later, taken) => {
  const takeOvers: TakeOver[] = [];
  const lease = createDbLease(database.driver, { onTakeOver: (takeOver) => takeOvers.push(takeOver) });
  const at = 1_000_000;
  expect(lease.acquire('a', at)).toBe(true);
  expect(lease.acquire('b', at + later)).toBe(taken);
  expect(takeOvers).toEqual(taken ? [{ from: 'a', to: 'b', heartbeatAt: at, now: at + later }] : []);
  expect(lease.heartbeat('a', at + later)).toBe(!taken);
  expect(lease.current()).toEqual({ owner: taken ? 'b' : 'a', heartbeatAt: at + later });
});

test('a lease is renewed by its owner and freed by nobody else', () => {
  const { lease } = repositories;
  expect(lease.current()).toEqual({ owner: null, heartbeatAt: null });
  lease.acquire('a', 1);
  expect(lease.acquire('a', 2)).toBe(true);
  lease.release('b');
  expect(lease.current()).toEqual({ owner: 'a', heartbeatAt: 2 });
  lease.release('a');
  expect(lease.acquire('b', 3)).toBe(true);
  expect(() => lease.acquire('', 4)).toThrow('lease owner required');
  expect(makeLeaseOwner()).toMatch(new RegExp(`^${process.pid}:[0-9a-f]{16}$`));
});
