// One wait, shared by all jobs that call the server, after it was out of reach or said that it is unavailable: a server that has
// just come back must not get the retries of every job and row of many tills at once. The wait is measured in monotonic time, so
// that setting the computer's clock neither lengthens nor ends it. There are no timers: jobs ask before they send.

import type { Clock } from '../../contracts/clock.ts';
import {
  NETWORK_CHANGE_DEBOUNCE_MS,
  RETRY_AFTER_MAX_MS,
  SERVER_BACKOFF_JITTER,
  SERVER_BACKOFF_STEPS_MS,
} from '../../contracts/outbox.ts';
import { noteLoss } from '../quietly.ts';

export interface ServerBackoffDeps {
  readonly clock: Pick<Clock, 'elapsed'>;
  /** Numbers from 0 to below 1. */
  readonly random?: () => number;
  /** Monotonic time at which a probe last reached the server. */
  readonly reachedAt?: () => number | null | undefined;
}

export interface ServerBackoffSnapshot {
  readonly failures: number;
  readonly blockedUntil: number;
  readonly lastServerAnswered: boolean;
  readonly blockedAt: number;
}

/** `now` is the monotonic time, read when it isn't given. */
export interface ServerBackoff {
  remainingMs(now?: number): number;
  /** Whether a drain that starts may call the server. */
  tryEnter(now?: number): boolean;
  isActive(now?: number): boolean;
  /** "Sync now": one try at once. When it fails too, the next step's wait begins. */
  allowOneAttempt(): void;
  /** Starts the next wait and gives its length. */
  onUnavailable(retryAfterMs?: number | null, options?: { readonly serverAnswered?: boolean }, now?: number): number;
  /** An upload got a proper answer, a refusal included. */
  onWriteAnswer(): void;
  /** Doesn't end the wait: a server may answer reads and probes while its database is down. */
  onReadAnswer(): void;
  /** True when the change of network ended the wait. */
  onNetworkChange(now?: number): boolean;
  /** True when the probe answered at that time ended the wait. */
  onServerReached(at: number): boolean;
  /** A sign-in was accepted. */
  reset(): void;
  snapshot(): ServerBackoffSnapshot;
}

const LARGEST_RANDOM = 0.999999;

export function delayFor(failure: number): number {
  const step = Math.min(SERVER_BACKOFF_STEPS_MS.length, Math.max(1, Math.trunc(failure)));
  return SERVER_BACKOFF_STEPS_MS[step - 1]!;
}

export function createServerBackoff({ clock, random = Math.random, reachedAt }: ServerBackoffDeps): ServerBackoff {
  if (typeof clock?.elapsed !== 'function') throw new TypeError('createServerBackoff needs a clock with elapsed()');
  let failures = 0;
  let blockedUntil = 0; // monotonic time at which the wait ends
  let lastServerAnswered = false;
  let blockedAt = Number.NEGATIVE_INFINITY;
  let lastNetworkResetAt = Number.NEGATIVE_INFINITY;

  function startAfresh(): void {
    failures = 0;
    blockedUntil = 0;
    lastServerAnswered = false;
  }

  /** Ends only a wait that began with a missing connection, never one after the server itself said that it is unavailable. */
  function endIfReached(at: number | null | undefined, now: number): boolean {
    const hasReached = typeof at === 'number' && Number.isFinite(at) && at > blockedAt;
    if (now >= blockedUntil || lastServerAnswered || !hasReached) return false;
    blockedUntil = 0;
    return true;
  }

  function askProbe(now: number): void {
    if (!reachedAt || lastServerAnswered || now >= blockedUntil) return;
    try {
      endIfReached(reachedAt(), now);
    } catch (error) {
      noteLoss(error); // no news of the server; the wait goes on
    }
  }

  function remainingMs(now = clock.elapsed()): number {
    askProbe(now);
    return Math.max(0, blockedUntil - now);
  }

  function jittered(wait: number): number {
    const drawn = random();
    const share = drawn >= 0 ? Math.min(drawn, LARGEST_RANDOM) : 0;
    return wait + Math.trunc(wait * share * SERVER_BACKOFF_JITTER);
  }

  return Object.freeze({
    remainingMs,
    tryEnter: (now) => remainingMs(now) === 0,
    isActive: (now) => remainingMs(now) > 0,
    allowOneAttempt() {
      blockedUntil = 0;
    },
    onUnavailable(retryAfterMs, { serverAnswered = true } = {}, now = clock.elapsed()) {
      failures += 1;
      lastServerAnswered = serverAnswered;
      const asked = typeof retryAfterMs === 'number' && Number.isFinite(retryAfterMs) ? retryAfterMs : 0;
      const wait = Math.max(jittered(delayFor(failures)), Math.min(RETRY_AFTER_MAX_MS, asked));
      blockedAt = now;
      blockedUntil = now + wait;
      return wait;
    },
    onWriteAnswer: startAfresh,
    onReadAnswer() {},
    onNetworkChange(now = clock.elapsed()) {
      const isFlapping = now - lastNetworkResetAt < NETWORK_CHANGE_DEBOUNCE_MS;
      if (now >= blockedUntil || lastServerAnswered || isFlapping) return false;
      lastNetworkResetAt = now;
      blockedUntil = 0;
      return true;
    },
    onServerReached: (at) => endIfReached(at, clock.elapsed()),
    reset: startAfresh,
    snapshot: () => ({ failures, blockedUntil, lastServerAnswered, blockedAt }),
  } satisfies ServerBackoff);
}
