import { describe, expect, test } from 'vitest';
import { createManualTime } from '../../../../test/support/manualTime.ts';
import { memoryPageStore } from '../../../../test/support/memoryPageStore.ts';
import { checkPin } from './checkPin.ts';
import { createPinHasher } from './pinHash.ts';
import { clearAllPins, readPinRecord, setPin, setPinLockout } from './pinStore.ts';

async function tillOf(userId: number, pin: string) {
  const time = createManualTime();
  const hasher = createPinHasher(crypto);
  if (!hasher) throw new Error('No cryptography here');
  const store = memoryPageStore();
  setPin(store, userId, await hasher.createPinHash(pin));
  const check = (typed: string, user: number | null = userId) =>
    checkPin({ store, clock: time.clock, verifyPin: hasher.verifyPin }, user, typed);
  return { store, time, check };
}

test('a PIN is accepted in the digits of other scripts, but only for its own user', async () => {
  const { check } = await tillOf(4, '1234');
  expect(await check('१२३४')).toBe('ok');
  expect(await check(' １２３４ ')).toBe('ok');
  expect(await check('12345')).toBe('invalid');
  expect(await check('1234', 5)).toBe('noPin');
  expect(await check('1234', null)).toBe('noPin');
});

test('three wrong PINs lock the keypad for half a minute, even for the right one', async () => {
  const { check, time, store } = await tillOf(4, '1234');
  expect([await check('0000'), await check('1'), await check('0000'), await check('0000')]).toEqual([
    { wrong: 2 },
    'invalid',
    { wrong: 1 },
    { locked: 30_000 },
  ]);
  await time.advance(10_000);
  expect(await check('1234')).toEqual({ locked: 20_000 });
  await time.advance(20_000);
  expect(await check('1234')).toBe('ok');
  expect(readPinRecord(store).lockout).toEqual({ failedAttempts: 0, lockedAt: null });
});

test('after the clock was set back, a lockout lasts half a minute, not longer', async () => {
  const { check, time, store } = await tillOf(4, '1234');
  setPinLockout(store, { failedAttempts: 3, lockedAt: time.clock.now() + 3_600_000 });
  expect(await check('1234')).toEqual({ locked: 30_000 });
  await time.advance(30_000);
  expect(await check('1234')).toBe('ok');
});

describe('a stored hash', () => {
  test.each([
    ['pbkdf2-sha256$0$AAAA$AAAA'],
    ['pbkdf2-sha256$1000001$AAAA$AAAA'],
    ['pbkdf2-sha256$1$$AAAA'],
    ['pbkdf2-sha256$1$AAAA'],
    ['pbkdf2-sha256$1$AAAA$AAAA'], // a short key, with which the hash of any PIN might begin
    ['1234'],
  ])('%s opens nothing', async (hash) => {
    expect(await createPinHasher(crypto)?.verifyPin('1234', hash)).toBe(false);
  });
});

test('invalid parts of the stored PIN record are replaced by defaults', () => {
  const read = (stored: string) => readPinRecord(memoryPageStore({ pos_pin_lock_v1: stored }));
  const usual = { pins: {}, lockout: { failedAttempts: 0, lockedAt: null }, idleMinutes: 5 };
  expect(read('{')).toEqual(usual);
  expect(read('{"pins":[1],"lockout":7,"idleMinutes":-1}')).toEqual(usual);
  expect(read('{"idleMinutes":0}').idleMinutes).toBe(0);
});

test('forgetting the PINs keeps the idle time, and creates no record where there was none', () => {
  const store = memoryPageStore({ pos_pin_lock_v1: '{"pins":{"4":"x"},"idleMinutes":15}' });
  clearAllPins(store);
  expect(readPinRecord(store)).toMatchObject({ pins: {}, idleMinutes: 15 });
  const empty = memoryPageStore();
  clearAllPins(empty);
  expect(empty.keys()).toEqual([]);
});
