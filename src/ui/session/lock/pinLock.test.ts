import { expect, test } from 'vitest';
import { accepted, openPageShop } from '../../../../test/support/pageShop.ts';
import type { PinHasher } from '../pin/pinHash.ts';
import { createPinLock } from './pinLock.ts';

const MINUTE = 60_000;
const PINS = JSON.stringify({ pins: { 4: '1234' }, idleMinutes: 5 });
const RAVI = accepted({ user: { userId: 4, userName: 'Ravi' } });
const plain: PinHasher = { createPinHash: async (pin) => pin, verifyPin: async (pin, hash) => pin === hash };

function openTill(stored: Readonly<Record<string, string>> = { pos_pin_lock_v1: PINS }) {
  const { shop, time } = openPageShop({ stored: { authToken: 't', ...stored }, answer: () => RAVI });
  let touch = () => {};
  let comeBack = () => {};
  const life = {
    onActivity(listener: () => void) {
      touch = listener;
      return () => undefined;
    },
    onReturn(listener: () => void) {
      comeBack = listener;
      return () => undefined;
    },
  };
  const load = () => {
    const lock = createPinLock({ shop, life, hasher: plain }, true);
    lock.open?.();
    return lock;
  };
  return { load, shop, time, touch: () => touch(), comeBack: () => comeBack() };
}
const at = (businessId: number) => ({ token: 't', businessId });

test('the lock covers the screen from the start, and the right PIN opens it with a greeting', async () => {
  const { load, time } = openTill();
  const lock = load();
  expect(lock.view().stage).toBe('preparing');
  await lock.follow(at(7));
  expect(lock.view()).toMatchObject({ stage: 'locked', userName: 'Ravi' });
  expect(await lock.unlock('0000')).toEqual({ wrong: 2 });
  expect(lock.view().stage).toBe('locked');
  expect(await lock.unlock('1234')).toBe('ok');
  expect(lock.view().stage).toBe('welcome');
  await time.advance(900);
  expect(lock.view().stage).toBe('open');
});

test('a page that is loaded again asks for the PIN only after the idle time or in another shop', async () => {
  const { load, time } = openTill();
  const first = load();
  await first.follow(at(7));
  await first.unlock('1234');
  await time.advance(4 * MINUTE);
  const again = load();
  await again.follow(at(7));
  expect(again.view().stage).toBe('open');
  await again.follow(at(9));
  expect(again.view().stage).toBe('locked');
  await again.unlock('1234');
  await time.advance(6 * MINUTE);
  const late = load();
  await late.follow(at(9));
  expect(late.view().stage).toBe('locked');
});

test('the till locks after the idle time, but not while a dialog is working', async () => {
  const { load, time, touch } = openTill();
  const lock = load();
  await lock.follow(at(7));
  await lock.unlock('1234');
  await time.advance(4 * MINUTE);
  touch();
  await time.advance(4 * MINUTE);
  lock.holdIdleLock('import', true);
  await time.advance(30 * MINUTE);
  expect(lock.view().stage).toBe('open');
  lock.holdIdleLock('import', false);
  await time.advance(5 * MINUTE - 1);
  expect(lock.view().stage).toBe('open');
  await time.advance(1);
  expect(lock.view().stage).toBe('locked');
});

test('a computer that slept locks when it wakes', async () => {
  const { load, time, comeBack } = openTill();
  const lock = load();
  await lock.follow(at(7));
  await lock.unlock('1234');
  await time.advance(1000);
  time.setWall(time.clock.now() + 60 * MINUTE); // no timer has run, as while the computer sleeps
  comeBack();
  expect(lock.view().stage).toBe('locked');
});

test('with the idle lock switched off, the till never locks by itself', async () => {
  const { load, time } = openTill();
  const lock = load();
  await lock.follow(at(7));
  await lock.unlock('1234');
  lock.setIdleMinutes(0);
  await time.advance(600 * MINUTE);
  expect(lock.view()).toMatchObject({ stage: 'open', idleMinutes: 0 });
  const again = load();
  await again.follow(at(7));
  expect(again.view().stage).toBe('open');
});

test('a PIN is changed and removed only with the current one', async () => {
  const { load } = openTill({});
  const lock = load();
  expect(lock.view().stage).toBe('open');
  await lock.follow(at(7));
  expect([await lock.turnOn('12a4'), await lock.turnOn('१२३४'), await lock.turnOn('9999')]).toEqual([
    'invalid',
    'ok',
    'alreadySet',
  ]);
  expect(lock.view()).toMatchObject({ stage: 'open', hasPin: true });
  expect(await lock.changePin('0000', '5678')).toEqual({ wrong: 2 });
  expect(await lock.changePin('1234', '56')).toBe('invalid');
  expect(await lock.changePin('1234', '5678')).toBe('ok');
  expect(await lock.turnOff('1234')).toEqual({ wrong: 2 });
  expect(await lock.turnOff('5678')).toBe('ok');
  lock.lock();
  expect(lock.view()).toMatchObject({ stage: 'open', hasPin: false });
});

test('nothing is locked after a sign-out', async () => {
  const { load } = openTill();
  const lock = load();
  await lock.follow(at(7));
  await lock.follow(null);
  expect(lock.view()).toMatchObject({ stage: 'open', supported: false, hasPin: false });
});
