// The data worker's side of the PIN lock: while it is on, a page that skipped its own lock screen still gets no data. Three wrong
// PINs lock the user out for half a minute. That time is measured by the monotonic clock and stored with the account, so that
// neither a restart nor setting the computer's clock back shortens it. A user who forgot the PIN signs in again; no data is lost.

import { pbkdf2, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import type { Clock } from '../../contracts/clock.ts';
import type { KvStore } from '../../contracts/entities.ts';
import {
  isValidPin,
  normalizePin,
  PIN_HASH_NAME,
  PIN_ITERATIONS,
  PIN_LOCKOUT_MS,
  PIN_MAX_ATTEMPTS,
  parsePinHash,
} from '../../rules/session/pin.ts';
import { isRecord, parseRecord } from '../../rules/values.ts';
import { quietly } from '../quietly.ts';
import { oneAtATime } from './oneAtATime.ts';

export interface PinGuardDeps {
  /** The open account's store. */
  readonly getKv: () => KvStore | null | undefined;
  readonly getUserId: () => number | null | undefined;
  readonly clock: Clock;
  readonly verify?: (pin: string, hash: string) => Promise<boolean>;
}

export interface PinStatus {
  readonly enabled: boolean;
  readonly locked: boolean;
  readonly lockedOut: boolean;
  readonly remainingMs: number;
}

/** `wrong`: tries left; `locked`: milliseconds left of a lockout. An "invalid" PIN isn't four digits and isn't counted. */
export type UnlockResult = 'ok' | 'noPin' | 'invalid' | { readonly wrong: number } | { readonly locked: number };

export interface PinGuard {
  enabled(): boolean;
  isLocked(): boolean;
  lock(): { readonly locked: boolean };
  status(): PinStatus;
  unlock(pin: unknown): Promise<UnlockResult>;
  /** Ends the lock and the lockout; called after an online sign-in and after a completed sign-out. */
  reset(): void;
}

/** The pages' own PIN store; only read here. */
export const WEB_PIN_STORE_KEY = 'ls:pos_pin_lock_v1';
export const LOCKOUT_KV_KEY = 'worker.pinLockout';
const HASH_BYTES = 32;

const derive = promisify(pbkdf2);

export interface LockoutRecord {
  /** Wrong PINs in a row. */
  readonly failedAttempts: number;
  /** Wall time at which the lockout began; null when there is none. Any other value, even a damaged one, counts as a lockout. */
  readonly lockedAt: unknown;
  /** The latest wall time seen. */
  readonly highWater: number;
}

export interface LockoutStatus {
  readonly locked: boolean;
  readonly remainingMs: number;
  readonly elapsedMs?: number;
  readonly rec: LockoutRecord;
}

export async function verifyPinHash(pin: string, encoded: string): Promise<boolean> {
  const hash = parsePinHash(encoded);
  if (!hash || !isValidPin(pin)) return false;
  return timingSafeEqual(await derive(pin, hash.salt, hash.iterations, hash.key.length, 'sha256'), hash.key);
}

export async function hashPin(pin: string, salt: Uint8Array, iterations: number = PIN_ITERATIONS): Promise<string> {
  const hash = await derive(pin, salt, iterations, HASH_BYTES, 'sha256');
  return [PIN_HASH_NAME, iterations, Buffer.from(salt).toString('base64'), hash.toString('base64')].join('$');
}

/** `startedAt`: monotonic time at which the lockout began; null while this run of the program doesn't know it. */
export function pinLockoutStatus(
  rec: LockoutRecord,
  run: { readonly startedAt: number | null },
  wallNow: number,
  monoNow: number,
): LockoutStatus {
  const highWater = Math.max(rec.highWater, wallNow);
  if (rec.lockedAt == null) return { locked: false, remainingMs: 0, rec: { ...rec, highWater } };
  // A lock time in the future: the clock was set back, so the lockout starts again.
  const known = typeof rec.lockedAt === 'number' && rec.lockedAt <= wallNow;
  const lockedAt = run.startedAt !== null || known ? rec.lockedAt : wallNow;
  const elapsedMs = run.startedAt !== null ? monoNow - run.startedAt : wallNow - Number(lockedAt);
  if (elapsedMs >= PIN_LOCKOUT_MS) return { locked: false, remainingMs: 0, elapsedMs, rec: cleared(highWater) };
  return { locked: true, remainingMs: PIN_LOCKOUT_MS - Math.max(elapsedMs, 0), elapsedMs, rec: { ...rec, lockedAt, highWater } };
}

export function createPinGuard({ getKv, getUserId, clock, verify = verifyPinHash }: PinGuardDeps): PinGuard {
  const inTurn = oneAtATime();
  let locked = false;
  let lockoutStartedAt: number | null = null;

  function hashOfUser(): string | null {
    const userId = getUserId();
    const { pins } = userId == null ? {} : readRecord(getKv(), WEB_PIN_STORE_KEY);
    const hash = isRecord(pins) ? pins[String(userId)] : null;
    return typeof hash === 'string' && hash !== '' ? hash : null;
  }

  function lockout(kv: KvStore | null | undefined): LockoutStatus {
    const now = clock.elapsed();
    const status = pinLockoutStatus(readLockout(kv), { startedAt: lockoutStartedAt }, clock.now(), now);
    if (!status.locked) lockoutStartedAt = null;
    else lockoutStartedAt ??= now - (status.elapsedMs ?? 0);
    writeLockout(kv, status.rec);
    return status;
  }

  function isLocked(): boolean {
    if (locked && hashOfUser() === null) locked = false;
    return locked;
  }

  function lock() {
    locked = hashOfUser() !== null;
    return { locked };
  }

  function status(): PinStatus {
    const { locked: lockedOut, remainingMs } = lockout(getKv());
    return { enabled: hashOfUser() !== null, locked: isLocked(), lockedOut, remainingMs };
  }

  async function unlock(raw: unknown): Promise<UnlockResult> {
    const hash = hashOfUser();
    if (hash === null) {
      locked = false;
      return 'noPin';
    }
    const pin = normalizePin(raw);
    if (!isValidPin(pin)) return 'invalid';
    // Another account may open while the PIN is being checked; the attempt is counted in the account in which it was made.
    const kv = getKv();
    const before = lockout(kv);
    if (before.locked) return { locked: before.remainingMs };
    const right = await verify(pin, hash);
    const { failedAttempts, highWater } = readLockout(kv);
    if (right) {
      writeLockout(kv, cleared(highWater));
      locked = false;
      return 'ok';
    }
    const attempts = failedAttempts + 1;
    if (attempts < PIN_MAX_ATTEMPTS) {
      writeLockout(kv, { failedAttempts: attempts, lockedAt: null, highWater });
      return { wrong: PIN_MAX_ATTEMPTS - attempts };
    }
    lockoutStartedAt = clock.elapsed();
    writeLockout(kv, { failedAttempts: attempts, lockedAt: clock.now(), highWater });
    return { locked: PIN_LOCKOUT_MS };
  }

  function reset(): void {
    const kv = getKv();
    locked = false;
    lockoutStartedAt = null;
    writeLockout(kv, cleared(Math.max(readLockout(kv).highWater, clock.now())));
  }

  return Object.freeze({
    enabled: () => hashOfUser() !== null,
    isLocked,
    lock,
    status,
    // One at a time, so that every wrong PIN is counted.
    unlock: (pin: unknown) => inTurn(() => unlock(pin)),
    reset,
  });
}

function cleared(highWater: number): LockoutRecord {
  return { failedAttempts: 0, lockedAt: null, highWater };
}

function readRecord(kv: KvStore | null | undefined, key: string): Record<string, unknown> {
  return parseRecord(quietly(() => kv?.get(key)));
}

function readLockout(kv: KvStore | null | undefined): LockoutRecord {
  const { failedAttempts, lockedAt, highWater } = readRecord(kv, LOCKOUT_KV_KEY);
  return { failedAttempts: numberOr0(failedAttempts), lockedAt: lockedAt ?? null, highWater: numberOr0(highWater) };
}

/** The lock screen gets its answer even when the record can't be written. */
function writeLockout(kv: KvStore | null | undefined, rec: LockoutRecord): void {
  quietly(() => kv?.set(LOCKOUT_KV_KEY, JSON.stringify(rec)));
}

function numberOr0(value: unknown): number {
  return typeof value === 'number' ? value : 0;
}
