import { beforeEach, describe, expect, it } from 'vitest';
import type { KvStore } from '../../contracts/entities.ts';
import { createRepositories } from '../db/repositories.ts';
import { migrate } from '../storage/migrations.ts';
import { openPlainSqlite } from '../storage/plainSqlite.ts';
import { createPinGuard, hashPin, LOCKOUT_KV_KEY, verifyPinHash, WEB_PIN_STORE_KEY } from './pinGuard.ts';

const SALT = new Uint8Array(16).fill(3);
const HASH = await hashPin('4711', SALT, 10);
const START = Date.UTC(2026, 2, 5);

let kv: KvStore;
let userId: number | null;
let wall: number;
let mono: number;

beforeEach(() => {
  const driver = openPlainSqlite(':memory:');
  migrate(driver);
  kv = createRepositories(driver).kv;
  kv.set(WEB_PIN_STORE_KEY, JSON.stringify({ pins: { 7: HASH }, idleMinutes: 5 }));
  userId = 7;
  wall = START;
  mono = 1_000;
});

/** A new guard is a restarted worker. */
const guard = () => createPinGuard({ getKv: () => kv, getUserId: () => userId, clock: { now: () => wall, elapsed: () => mono } });

function pass(ms: number): void {
  wall += ms;
  mono += ms;
}

describe('the lock', () => {
  it('stays on until the right PIN is typed, in the digits of any script', async () => {
    const pin = guard();
    expect([pin.isLocked(), pin.lock(), pin.isLocked()]).toEqual([false, { locked: true }, true]);
    expect(await pin.unlock('471')).toBe('invalid');
    expect(await pin.unlock('47a1')).toBe('invalid');
    expect(pin.isLocked()).toBe(true);
    expect(await pin.unlock(' ٤٧١١ ')).toBe('ok');
    expect(pin.status()).toEqual({ enabled: true, locked: false, lockedOut: false, remainingMs: 0 });
  });

  it('is off without a PIN, a user or an account', async () => {
    const pin = guard();
    pin.lock();
    userId = 8;
    expect(pin.isLocked()).toBe(false);
    expect([pin.lock(), await pin.unlock('4711')]).toEqual([{ locked: false }, 'noPin']);
    const closed = createPinGuard({ getKv: () => null, getUserId: () => null, clock: { now: () => 0, elapsed: () => 0 } });
    expect(closed.status()).toEqual({ enabled: false, locked: false, lockedOut: false, remainingMs: 0 });
  });
});

describe('wrong PINs', () => {
  it('lock the user out for half a minute after the third, even when all three come at once', async () => {
    const pin = guard();
    expect(await Promise.all(['0000', '1111', '2222'].map(pin.unlock))).toEqual([{ wrong: 2 }, { wrong: 1 }, { locked: 30_000 }]);
    pass(10_000);
    expect(await pin.unlock('4711'), 'not even looked at').toEqual({ locked: 20_000 });
    wall += 86_400_000;
    expect(pin.status(), 'setting the clock forward helps nobody').toMatchObject({ lockedOut: true, remainingMs: 20_000 });
    pass(20_000);
    expect(await pin.unlock('0000'), 'counted from the start again').toEqual({ wrong: 2 });
    expect(await pin.unlock('4711')).toBe('ok');
  });

  it('keep the user locked out after a restart and when the clock is set back', async () => {
    const pin = guard();
    for (const wrong of ['0000', '1111', '2222']) await pin.unlock(wrong);
    pass(10_000);
    mono = 0;
    const restarted = guard();
    expect(restarted.status().remainingMs).toBe(20_000);
    wall -= 86_400_000;
    expect(restarted.status().remainingMs).toBe(20_000);
    expect(guard().status().remainingMs, 'locked in the future: starts again in full').toBe(30_000);
    expect(JSON.parse(kv.get(LOCKOUT_KV_KEY) ?? '')).toEqual({ failedAttempts: 3, lockedAt: wall, highWater: START + 10_000 });
  });

  it('are forgotten at a sign-in', async () => {
    const pin = guard();
    pin.lock();
    for (const wrong of ['0000', '1111', '2222']) await pin.unlock(wrong);
    pin.reset();
    expect(pin.isLocked()).toBe(false);
    expect(await pin.unlock('4711')).toBe('ok');
  });

  it('are answered even when their count can be neither read nor stored', async () => {
    const broken = (): never => {
      throw new Error('disk');
    };
    const pins = kv.get(WEB_PIN_STORE_KEY);
    kv = { get: (key) => (key === WEB_PIN_STORE_KEY ? pins : broken()), set: broken, del: broken, entries: broken };
    expect(await guard().unlock('0000')).toEqual({ wrong: 2 });
  });
});

it('accepts only PIN hashes of the known format, whatever their length', async () => {
  const [name, count, salt, key] = HASH.split('$');
  expect(await verifyPinHash('4711', HASH)).toBe(true);
  expect(await verifyPinHash('4712', HASH)).toBe(false);
  // PBKDF2's first bytes don't depend on how many are asked for.
  const short = Buffer.from(key ?? '', 'base64')
    .subarray(0, 16)
    .toString('base64');
  expect(await verifyPinHash('4711', [name, count, salt, short].join('$'))).toBe(true);
  const unusable = [
    [name, '0', salt, key],
    [name, '1000001', salt, key],
    [name, 'ten', salt, key],
    [name, count, '', key],
    [name, count, salt, ''],
    [name, count, salt],
    [name, count, salt, key, ''],
    ['pbkdf2-sha1', count, salt, key],
  ];
  for (const fields of unusable) expect(await verifyPinHash('4711', fields.join('$')), fields.join('$')).toBe(false);
});
