import { describe, expect, test } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import { CLOCK_WRONG_MS, createTrustedClock, TRUSTED_CLOCK_KEY } from './trustedClock.ts';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const MORNING = Date.UTC(2026, 0, 5, 9);

function memoryStore(saved?: unknown) {
  const values = new Map<string, string>(saved === undefined ? [] : [[TRUSTED_CLOCK_KEY, JSON.stringify(saved)]]);
  let writes = 0;
  return {
    get: (key: string) => values.get(key),
    set(key: string, value: string) {
      writes += 1;
      values.set(key, value);
    },
    saved: () => JSON.parse(values.get(TRUSTED_CLOCK_KEY) ?? 'null'),
    writes: () => writes,
  };
}

describe('without a server', () => {
  test('the trusted time follows the computer clock forward, but never back', async () => {
    const time = createManualTime(MORNING);
    const clock = createTrustedClock({ clock: time.clock });
    expect([clock.trustedNow(), clock.serverNow(), clock.clockSkewMs(), clock.isClockWrong()]).toEqual([
      MORNING,
      null,
      null,
      false,
    ]);
    time.setWall(MORNING - HOUR);
    await time.advance(MINUTE);
    expect(clock.trustedNow()).toBe(MORNING);
    time.setWall(MORNING + HOUR);
    expect(clock.trustedNow()).toBe(MORNING + HOUR);
  });
});

describe('with the server time of this run', () => {
  test('setting the computer clock back does not move the trusted time back, and the clock is reported as wrong', async () => {
    const time = createManualTime(MORNING);
    const clock = createTrustedClock({ clock: time.clock });
    clock.onAnswer({ serverDateMs: MORNING });
    time.setWall(MORNING - HOUR);
    await time.advance(10 * MINUTE);
    expect(clock.trustedNow()).toBe(MORNING + 10 * MINUTE);
    expect(clock.clockSkewMs()).toBe(-HOUR);
    expect(clock.isClockWrong()).toBe(true);
  });

  test.each([
    [CLOCK_WRONG_MS, false],
    [CLOCK_WRONG_MS + 1, true],
    [-CLOCK_WRONG_MS - 1, true],
  ])('a computer clock that is %d ms off counts as wrong: %s', (skew, wrong) => {
    const time = createManualTime(MORNING);
    const clock = createTrustedClock({ clock: time.clock });
    clock.recordServerTime(MORNING - skew);
    expect(clock.isClockWrong()).toBe(wrong);
  });

  test('an earlier answer moves the server time back, but not the trusted time', () => {
    const clock = createTrustedClock({ clock: createManualTime(MORNING).clock });
    clock.recordServerTime(MORNING + 900);
    expect(clock.trustedNow()).toBe(MORNING + 900);
    clock.recordServerTime(MORNING + 300);
    expect([clock.serverNow(), clock.trustedNow()]).toEqual([MORNING + 300, MORNING + 900]);
  });

  test('the trusted time is in whole milliseconds, as time stamps are stored', () => {
    let elapsed = 0.4;
    const clock = createTrustedClock({ clock: { now: () => MORNING, elapsed: () => elapsed } });
    clock.recordServerTime(MORNING + 5_000);
    elapsed += 1.5;
    expect(clock.trustedNow()).toBe(MORNING + 5_001);
  });

  test.each([Number.NaN, Number.POSITIVE_INFINITY, Date.UTC(2019, 11, 31)])('the server time %d is ignored', (nonsense) => {
    const clock = createTrustedClock({ clock: createManualTime(MORNING).clock });
    expect([clock.recordServerTime(nonsense), clock.hasServerTime()]).toEqual([false, false]);
  });
});

describe('across restarts', () => {
  test('the server time is saved at the first answer and then once a minute, whatever the computer clock says', async () => {
    const time = createManualTime(MORNING);
    const store = memoryStore();
    const clock = createTrustedClock({ clock: time.clock, store });
    clock.recordServerTime(MORNING);
    time.setWall(MORNING + 30 * DAY);
    await time.advance(30_000);
    clock.recordServerTime(MORNING + 30_000);
    expect(store.writes()).toBe(1);
    await time.advance(30_000);
    clock.recordServerTime(MORNING + MINUTE);
    expect(store.saved()).toEqual({ serverAnchorMs: MORNING + MINUTE, savedAtWallMs: MORNING + 30 * DAY + MINUTE });
  });

  test.each([
    ['a day later with an honest clock', { serverAnchorMs: MORNING, savedAtWallMs: MORNING }, MORNING + DAY, MORNING + DAY],
    ['with a clock an hour slow all along', { serverAnchorMs: MORNING, savedAtWallMs: MORNING - HOUR }, MORNING, MORNING + HOUR],
    ['with the clock set back meanwhile', { serverAnchorMs: MORNING, savedAtWallMs: MORNING }, MORNING - DAY, MORNING],
    ['without the time of the save', { serverAnchorMs: MORNING }, MORNING - DAY, MORNING],
    ['from a nonsense time', { serverAnchorMs: 12, savedAtWallMs: MORNING }, MORNING - DAY, MORNING - DAY],
    ['from no record at all', 'garbage', MORNING, MORNING],
  ])('the trusted time starts %s', async (_case, saved, wall, expected) => {
    const time = createManualTime(wall);
    const clock = createTrustedClock({ clock: time.clock, store: memoryStore(saved) });
    expect(clock.trustedNow()).toBe(expected);
    expect([clock.clockSkewMs(), clock.isClockWrong()]).toEqual([null, false]);
    await time.advance(MINUTE);
    expect(clock.trustedNow()).toBe(expected + MINUTE);
  });

  test('when the time cannot be saved, the clock goes on and the next answer saves it', () => {
    let broken = true;
    const store = memoryStore();
    const clock = createTrustedClock({
      clock: createManualTime(MORNING).clock,
      store: {
        get() {
          throw new Error('locked');
        },
        set(key, value) {
          if (broken) throw new Error('full');
          store.set(key, value);
        },
      },
    });
    expect(clock.recordServerTime(MORNING)).toBe(true);
    broken = false;
    clock.recordServerTime(MORNING + 1);
    expect(store.saved()).toMatchObject({ serverAnchorMs: MORNING + 1 });
  });
});
