// Checks a user's PIN. Three wrong ones in a row lock the keypad for half a minute, also after a restart and for other users; otherwise
// four digits could be guessed in an evening.

import type { Clock } from '../../../contracts/clock.ts';
import { isValidPin, normalizePin, PIN_LOCKOUT_MS, PIN_MAX_ATTEMPTS } from '../../../rules/session/pin.ts';
import type { PageStore } from '../../base/pageStore.ts';
import { FRESH_LOCKOUT, type Lockout, pinHashOf, readPinRecord, setPinLockout } from './pinStore.ts';

export type PinAnswer =
  | 'ok'
  /** This user has no PIN. */
  | 'noPin'
  /** Not four digits; counts as no try. */
  | 'invalid'
  /** Tries that are left. */
  | { readonly wrong: number }
  /** Milliseconds until the next try. */
  | { readonly locked: number };

export interface PinCheckDeps {
  readonly store: PageStore;
  readonly clock: Pick<Clock, 'now'>;
  readonly verifyPin: (pin: string, hash: string) => Promise<boolean>;
}

export interface LockoutStatus {
  /** The value to store now. */
  readonly lockout: Lockout;
  /** 0: a PIN may be tried. */
  readonly remainingMs: number;
}

export function pinLockoutStatus({ failedAttempts, lockedAt }: Lockout, now: number): LockoutStatus {
  if (lockedAt === null) return { lockout: { failedAttempts, lockedAt }, remainingMs: 0 };
  const since = lockedAt <= now ? lockedAt : now; // the clock was set back, or the stored time can't be read
  const remainingMs = PIN_LOCKOUT_MS - (now - since);
  if (remainingMs <= 0) return { lockout: FRESH_LOCKOUT, remainingMs: 0 };
  return { lockout: { failedAttempts, lockedAt: since }, remainingMs };
}

export async function checkPin(
  { store, clock, verifyPin }: PinCheckDeps,
  userId: number | string | null,
  typed: string,
): Promise<PinAnswer> {
  const hash = pinHashOf(store, userId);
  if (hash === null) return 'noPin';
  const pin = normalizePin(typed);
  if (!isValidPin(pin)) return 'invalid';

  const status = pinLockoutStatus(readPinRecord(store).lockout, clock.now());
  if (status.remainingMs > 0) {
    setPinLockout(store, status.lockout);
    return { locked: status.remainingMs };
  }
  if (await verifyPin(pin, hash)) {
    setPinLockout(store, FRESH_LOCKOUT);
    return 'ok';
  }
  const failedAttempts = status.lockout.failedAttempts + 1;
  const isOut = failedAttempts >= PIN_MAX_ATTEMPTS;
  setPinLockout(store, { failedAttempts, lockedAt: isOut ? clock.now() : null });
  return isOut ? { locked: PIN_LOCKOUT_MS } : { wrong: PIN_MAX_ATTEMPTS - failedAttempts };
}
