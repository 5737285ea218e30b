// The current time that a shop can't move back by setting the computer's clock back. It starts from the server's own time, goes
// on with the monotonic clock, is never below the computer's clock and never goes backwards within a run. Only the server-derived
// time is stored, so that a clock set forward and back again has no effect after a restart.

import { type Clock, systemClock } from '../../contracts/clock.ts';
import type { ApiAnswer } from '../../contracts/transport.ts';
import { parseRecord } from '../../rules/values.ts';
import { noteLoss } from '../quietly.ts';

export interface TrustedClockStore {
  get(key: string): string | undefined;
  /** Must not block: a stamp is taken while a customer waits. */
  set(key: string, value: string): void;
}

export interface TrustedClockDeps {
  readonly clock?: Clock;
  readonly store?: TrustedClockStore;
  readonly key?: string;
}

export interface TrustedClock {
  /** Epoch ms UTC. */
  trustedNow(): number;
  /** False when the time is nonsense and was ignored. */
  recordServerTime(serverMs: number): boolean;
  /** Server-derived time only; null before any is known. */
  serverNow(): number | null;
  /** Above 0, the computer's clock is ahead; null until the server answered in this run. */
  clockSkewMs(): number | null;
  isClockWrong(): boolean;
  hasServerTime(): boolean;
  persist(): void;
  onAnswer(answer: Pick<ApiAnswer, 'serverDateMs'>): void;
}

interface Anchor {
  readonly serverMs: number;
  readonly takenAt: number;
  /** The computer's time when a restored anchor was saved: the time since then is added. Null for an anchor of this run. */
  readonly savedAtWall: number | null;
  /** False for an anchor of an earlier run. */
  readonly live: boolean;
}

export const TRUSTED_CLOCK_KEY = 'clock.trusted';
export const CLOCK_WRONG_MS = 5 * 60_000;
export const PERSIST_EVERY_MS = 60_000;
const MIN_SANE_MS = Date.UTC(2020, 0, 1); // a server or a file that tells an earlier time is wrong itself

const isSane = (ms: unknown): ms is number => typeof ms === 'number' && Number.isFinite(ms) && ms >= MIN_SANE_MS;

export function createTrustedClock(deps: TrustedClockDeps = {}): TrustedClock {
  const { clock = systemClock, store, key = TRUSTED_CLOCK_KEY } = deps;
  let anchor: Anchor | null = restored();
  let highest = Number.NEGATIVE_INFINITY;
  let persistedAt: number | null = null;

  function restored(): Anchor | null {
    try {
      const { serverAnchorMs, savedAtWallMs } = parseRecord(store?.get(key));
      if (!isSane(serverAnchorMs)) return null;
      const savedAtWall = isSane(savedAtWallMs) ? savedAtWallMs : null;
      return { serverMs: serverAnchorMs, takenAt: clock.elapsed(), savedAtWall, live: false };
    } catch (error) {
      noteLoss(error);
      return null; // the next answer of the server brings the time back
    }
  }

  function serverNow(): number | null {
    // Whole milliseconds, as every stamp is stored; the monotonic clock counts fractions.
    return anchor === null ? null : Math.floor(anchor.serverMs + Math.max(0, clock.elapsed() - anchor.takenAt));
  }

  function trustedNow(): number {
    const wall = clock.now();
    const whileOff =
      anchor === null || anchor.savedAtWall === null ? wall : anchor.serverMs + Math.max(0, wall - anchor.savedAtWall);
    highest = Math.max(highest, wall, serverNow() ?? wall, whileOff);
    return highest;
  }

  function persist(): void {
    const serverAnchorMs = serverNow();
    if (!store || serverAnchorMs === null) return;
    try {
      store.set(key, JSON.stringify({ serverAnchorMs, savedAtWallMs: clock.now() }));
      persistedAt = clock.elapsed();
    } catch (error) {
      noteLoss(error); // the next answer tries again
    }
  }

  function recordServerTime(serverMs: number): boolean {
    if (!isSane(serverMs)) return false;
    anchor = { serverMs, takenAt: clock.elapsed(), savedAtWall: null, live: true };
    if (persistedAt === null || clock.elapsed() - persistedAt >= PERSIST_EVERY_MS) persist();
    return true;
  }

  function clockSkewMs(): number | null {
    const server = anchor?.live ? serverNow() : null;
    return server === null ? null : clock.now() - server;
  }

  return Object.freeze({
    trustedNow,
    recordServerTime,
    serverNow,
    clockSkewMs,
    isClockWrong: () => Math.abs(clockSkewMs() ?? 0) > CLOCK_WRONG_MS,
    hasServerTime: () => anchor !== null,
    persist,
    onAnswer({ serverDateMs }) {
      if (typeof serverDateMs === 'number') recordServerTime(serverDateMs);
    },
  } satisfies TrustedClock);
}
