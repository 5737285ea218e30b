// Stores the PINs of this counter, as one hash per user, and the failed tries. No PIN can be read from it.

import { numberOf, recordOf } from '../../../rules/values.ts';
import { type PageStore, readStoredJson } from '../../base/pageStore.ts';

export interface Lockout {
  /** The number of wrong tries in a row, by any user. */
  readonly failedAttempts: number;
  /** The time since which no PIN is accepted; null when PINs are accepted. */
  readonly lockedAt: number | null;
}

export interface PinRecord {
  /** Hash texts by user id. */
  readonly pins: Readonly<Record<string, string>>;
  readonly lockout: Lockout;
  /** 0 when the till never locks by itself. */
  readonly idleMinutes: number;
}

export const PIN_STORE = 'pos_pin_lock_v1';
export const DEFAULT_IDLE_MINUTES = 5;
export const PIN_IDLE_CHOICES = Object.freeze([0, 1, 2, 5, 10, 15, 30]);
export const FRESH_LOCKOUT: Lockout = Object.freeze({ failedAttempts: 0, lockedAt: null });

export function readPinRecord(store: PageStore): PinRecord {
  const { pins, lockout, idleMinutes } = recordOf(readStoredJson(store, PIN_STORE));
  const { failedAttempts, lockedAt } = recordOf(lockout);
  const minutes = Math.floor(numberOf(idleMinutes, -1));
  return {
    pins: Object.fromEntries(
      Object.entries(recordOf(pins)).filter((entry): entry is [string, string] => typeof entry[1] === 'string'),
    ),
    // A time that can't be read counts as now, so that the lockout stays: see `pinLockoutStatus`.
    lockout: { failedAttempts: numberOf(failedAttempts), lockedAt: lockedAt == null ? null : Number(lockedAt) },
    idleMinutes: minutes >= 0 ? minutes : DEFAULT_IDLE_MINUTES,
  };
}

function updatePinRecord(store: PageStore, part: (record: PinRecord) => Partial<PinRecord>): void {
  const record = readPinRecord(store);
  store.set(PIN_STORE, JSON.stringify({ ...record, ...part(record) }));
}

export const pinHashOf = (store: PageStore, userId: number | string | null): string | null =>
  (userId !== null && readPinRecord(store).pins[userId]) || null;

export const setPin = (store: PageStore, userId: number | string, hash: string): void =>
  updatePinRecord(store, ({ pins }) => ({ pins: { ...pins, [userId]: hash }, lockout: FRESH_LOCKOUT }));

export const removePin = (store: PageStore, userId: number | string): void =>
  updatePinRecord(store, ({ pins: { [userId]: _gone, ...pins } }) => ({ pins }));

/** Leaves no record where there was none. */
export function clearAllPins(store: PageStore): void {
  if (store.get(PIN_STORE) !== null) updatePinRecord(store, () => ({ pins: {} }));
}

export const setPinLockout = (store: PageStore, lockout: Lockout): void => updatePinRecord(store, () => ({ lockout }));

export const writeIdleMinutes = (store: PageStore, minutes: number): void =>
  updatePinRecord(store, () => ({ idleMinutes: Math.max(0, Math.floor(numberOf(minutes))) }));
