import { expect, test } from 'vitest';
import { createServerBackoff } from './serverBackoff.ts';

const SECOND = 1000;
const MINUTE = 60 * SECOND;

function setUp({ random = 0, reachedAt }: { random?: number; reachedAt?: () => number | null } = {}) {
  let now = 100 * MINUTE;
  const backoff = createServerBackoff({ clock: { elapsed: () => now }, random: () => random, reachedAt });
  return {
    backoff,
    now: () => now,
    pass(ms: number) {
      now += ms;
    },
  };
}

const NOT_ANSWERED = { serverAnswered: false };

test('the server is left alone for longer after each failure, until an upload is answered', () => {
  const { backoff, pass } = setUp();
  const waits = Array.from({ length: 5 }, () => backoff.onUnavailable() / SECOND);
  expect(waits).toEqual([30, 60, 120, 300, 300]);
  expect([backoff.tryEnter(), backoff.isActive(), backoff.remainingMs()]).toEqual([false, true, 5 * MINUTE]);
  backoff.onReadAnswer();
  expect(backoff.tryEnter()).toBe(false);
  pass(5 * MINUTE - 1);
  expect(backoff.tryEnter()).toBe(false);
  pass(1);
  expect([backoff.tryEnter(), backoff.remainingMs()]).toEqual([true, 0]);
  backoff.onWriteAnswer();
  expect(backoff.onUnavailable()).toBe(30 * SECOND);
  backoff.reset();
  expect([backoff.tryEnter(), backoff.onUnavailable()]).toEqual([true, 30 * SECOND]);
});

test.each([
  [0.5, undefined, 33_000],
  [1, null, 35_999],
  [Number.NaN, null, 30_000],
  [-1, null, 30_000],
  [0, 600_000, 600_000],
  [0, 2_000_000, 900_000],
  [0, -5, 30_000],
  [0, Number.POSITIVE_INFINITY, 30_000],
])('with random %d and Retry-After %s the first wait is %d ms', (random, retryAfterMs, expected) => {
  expect(setUp({ random }).backoff.onUnavailable(retryAfterMs)).toBe(expected);
});

test('"Sync now" allows one try, and its failure lengthens the wait', () => {
  const { backoff } = setUp();
  for (let failure = 0; failure < 3; failure += 1) backoff.onUnavailable();
  backoff.allowOneAttempt();
  expect(backoff.tryEnter()).toBe(true);
  expect(backoff.onUnavailable()).toBe(5 * MINUTE);
});

test('a network change ends the wait after an unanswered request, at most once a minute', () => {
  const { backoff, pass } = setUp();
  expect(backoff.onNetworkChange()).toBe(false);
  backoff.onUnavailable(null, { serverAnswered: true });
  expect(backoff.onNetworkChange()).toBe(false);
  backoff.onUnavailable(null, NOT_ANSWERED);
  expect([backoff.onNetworkChange(), backoff.tryEnter()]).toEqual([true, true]);
  backoff.onUnavailable(null, NOT_ANSWERED);
  pass(30 * SECOND);
  expect(backoff.onNetworkChange()).toBe(false);
  pass(30 * SECOND);
  expect(backoff.onNetworkChange()).toBe(true);
});

test('a later successful probe ends the wait after an unanswered request, but not the wait for a busy server', () => {
  let reached: number | null = null;
  const { backoff, now, pass } = setUp({ reachedAt: () => reached });
  backoff.onUnavailable(null, NOT_ANSWERED);
  reached = now();
  expect([backoff.isActive(), backoff.onServerReached(now())]).toEqual([true, false]);
  pass(1);
  reached = now();
  expect(backoff.isActive()).toBe(false);

  backoff.onUnavailable(null, NOT_ANSWERED);
  expect([backoff.onServerReached(now() + 1), backoff.tryEnter()]).toEqual([true, true]);

  backoff.onUnavailable();
  reached = now() + 1;
  expect([backoff.onServerReached(now() + 1), backoff.tryEnter()]).toEqual([false, false]);
});
