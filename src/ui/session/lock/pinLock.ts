// Covers the till when nobody is at it, and asks who is back. While it can't tell yet whose PIN to ask for, it stays covered: a bill must
// not be read for the moment that takes.

import { isValidPin, normalizePin } from '../../../rules/session/pin.ts';
import { createView, type Desk } from '../../base/desk.ts';
import type { Shop } from '../../base/shop.ts';
import type { PageLife } from '../life/pageLife.ts';
import { checkPin, type PinAnswer, pinLockoutStatus } from '../pin/checkPin.ts';
import type { PinHasher } from '../pin/pinHash.ts';
import { pinHashOf, readPinRecord, removePin, setPin, writeIdleMinutes } from '../pin/pinStore.ts';
import { createIdleTimer } from './idleTimer.ts';
import { needsUnlock, readUnlockMarker, UNLOCK_MARKER, writeUnlockMarker } from './unlockMarker.ts';

export interface PinLockDeps {
  readonly shop: Pick<Shop, 'store' | 'session' | 'calls' | 'clock' | 'timers'>;
  readonly life: Pick<PageLife, 'onActivity' | 'onReturn'>;
  /** Null where no PIN can be kept: then nothing ever locks. */
  readonly hasher: PinHasher | null;
}

export interface AtTill {
  /** Stands for the sign-in. */
  readonly token: string;
  readonly businessId: number | null;
}

export const LockStage = Object.freeze({
  Open: 'open',
  /** Covered; whose PIN counts isn't known yet. */
  Preparing: 'preparing',
  Locked: 'locked',
  /** The PIN was right, and he is greeted. */
  Welcome: 'welcome',
});
export type LockStage = (typeof LockStage)[keyof typeof LockStage];

export interface PinLockView {
  readonly stage: LockStage;
  readonly supported: boolean;
  readonly hasPin: boolean;
  readonly idleMinutes: number;
  /** Empty when nobody knows it. */
  readonly userName: string;
}

export interface PinLockActions {
  lock(): void;
  setIdleMinutes(minutes: number): void;
  /** While the dialog of this name works, the till doesn't lock by itself. */
  holdIdleLock(id: string, on: boolean): void;
  turnOn(pin: string): Promise<'ok' | 'alreadySet' | 'invalid'>;
  turnOff(pin: string): Promise<PinAnswer>;
  checkCurrent(pin: string): Promise<PinAnswer>;
  changePin(currentPin: string, newPin: string): Promise<PinAnswer>;
}

export interface PinLockDesk extends Desk<PinLockView>, PinLockActions {
  /** Who is signed in, and in which shop, whenever either changes; null when nobody is. */
  follow(atTill: AtTill | null): Promise<void>;
  unlock(pin: string): Promise<PinAnswer>;
  /** How long no PIN is taken, also after a restart. */
  lockedForMs(): number;
}

const UNLOCK_GREETING_MS = 900;
const MARK_EVERY_MS = 5_000;

export function createPinLock({ shop, life, hasher }: PinLockDeps, signedIn: boolean): PinLockDesk {
  const { store, session, calls, clock, timers } = shop;
  const pinsStored = () => Object.keys(readPinRecord(store).pins);
  const { view, subscribe, change } = createView<PinLockView>({
    stage: signedIn && hasher && pinsStored().length > 0 ? LockStage.Preparing : LockStage.Open,
    supported: false,
    hasPin: false,
    idleMinutes: readPinRecord(store).idleMinutes,
    userName: '',
  });

  let atTill: AtTill | null = null;
  let userId: string | null = null; // null until somebody can tell whose PIN counts
  let decidedFor: string | null = null; // user and shop that the lock was last decided for; null when nobody was signed in since
  let markedAt = -Infinity;
  let greeting: unknown = null;
  const holders = new Set<string>();

  const idle = createIdleTimer({
    minutes: view().idleMinutes,
    isActive: () => view().hasPin && view().stage === LockStage.Open && holders.size === 0,
    onIdle: lock,
    clock,
    timers,
  });

  const place = () => ({ userId: userId ?? '', businessId: String(atTill?.businessId ?? '') });
  function mark(): void {
    markedAt = clock.now();
    writeUnlockMarker(session, { ...place(), lastActive: markedAt });
  }
  function show(stage: LockStage): void {
    timers.clearTimeout(greeting);
    change({ stage });
    idle.touch();
  }
  function lock(): void {
    if (!view().hasPin) return;
    session.remove(UNLOCK_MARKER);
    show(LockStage.Locked);
  }
  function letIn(): void {
    mark();
    show(LockStage.Open);
  }

  function decide(): void {
    const { userId: user, businessId } = place();
    const now = `${user}|${businessId}`;
    const hasPin = pinHashOf(store, userId) !== null;
    change({ hasPin, supported: true });
    if (now === decidedFor) return;
    const justLoaded = decidedFor === null;
    decidedFor = now;
    const marker = readUnlockMarker(session);
    if (hasPin && (!justLoaded || needsUnlock(marker, place(), view().idleMinutes, clock.now()))) lock();
    else letIn();
  }

  async function follow(next: AtTill | null): Promise<void> {
    const signedInAnew = next?.token !== atTill?.token;
    atTill = next;
    if (!next || !hasher) {
      [userId, decidedFor] = [null, null];
      change({ hasPin: false, supported: false, userName: '' });
      return show(LockStage.Open);
    }
    const stored = pinsStored();
    if (signedInAnew) userId = stored.length === 1 ? (stored[0] ?? null) : null; // a till has one PIN, as a rule: its user's
    if (userId !== null) decide();
    else if (stored.length > 0) show(LockStage.Preparing);
    if (!signedInAnew) return;
    const profile = await calls.account.getProfile();
    if (atTill?.token !== next.token || !profile?.userId) return;
    userId = String(profile.userId);
    change({ userName: profile.userName });
    decide();
  }

  const check = (pin: string): Promise<PinAnswer> =>
    hasher && userId !== null ? checkPin({ store, clock, verifyPin: hasher.verifyPin }, userId, pin) : Promise.resolve('invalid');
  const isPassed = (answer: PinAnswer) => answer === 'ok' || answer === 'noPin';

  async function keep(pin: string): Promise<'ok' | 'invalid'> {
    const digits = normalizePin(pin);
    if (!hasher || userId === null || !isValidPin(digits)) return 'invalid';
    setPin(store, userId, await hasher.createPinHash(digits));
    change({ hasPin: true });
    mark();
    idle.touch();
    return 'ok';
  }

  function noticeActivity(): void {
    if (!view().hasPin || view().stage !== LockStage.Open) return;
    idle.touch();
    if (clock.now() - markedAt >= MARK_EVERY_MS) mark();
  }

  return Object.freeze<PinLockDesk>({
    view,
    subscribe,
    open() {
      const ends = [life.onActivity(noticeActivity), life.onReturn(idle.checkNow), idle.cancel];
      return () => {
        atTill = null; // a profile that is still on its way changes nothing
        timers.clearTimeout(greeting);
        for (const end of ends) end();
      };
    },
    follow,
    lock,
    lockedForMs: () => pinLockoutStatus(readPinRecord(store).lockout, clock.now()).remainingMs,

    async unlock(pin) {
      const answer = await check(pin);
      if (answer === 'noPin') {
        change({ hasPin: false });
        letIn();
      } else if (answer === 'ok') {
        mark();
        show(LockStage.Welcome);
        greeting = timers.setTimeout(letIn, UNLOCK_GREETING_MS);
      }
      return answer;
    },

    setIdleMinutes(minutes) {
      writeIdleMinutes(store, minutes);
      const { idleMinutes } = readPinRecord(store);
      change({ idleMinutes });
      idle.setMinutes(idleMinutes);
    },
    holdIdleLock(id, on) {
      if (on) holders.add(id);
      else if (holders.delete(id)) idle.touch();
    },

    turnOn: async (pin) => (pinHashOf(store, userId) === null ? keep(pin) : 'alreadySet'),
    async turnOff(pin) {
      const answer = await check(pin);
      if (!isPassed(answer) || userId === null) return answer;
      removePin(store, userId);
      change({ hasPin: false });
      return 'ok';
    },
    checkCurrent: check,
    async changePin(currentPin, newPin) {
      if (!isValidPin(normalizePin(newPin))) return 'invalid';
      const answer = await check(currentPin);
      return isPassed(answer) ? keep(newPin) : answer;
    },
  });
}
