// Covers the till while nobody is there, and asks for the user's PIN. The till also stays covered until it is known whose PIN to ask for,
// so that nobody can read a bill meanwhile.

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
  /** Null when the page can't store PINs; the till then never locks. */
  readonly hasher: PinHasher | null;
}

export interface AtTill {
  /** Identifies the sign-in. */
  readonly token: string;
  readonly businessId: number | null;
}

export const LockStage = Object.freeze({
  Open: 'open',
  /** The till is covered, but it isn't known yet whose PIN unlocks it. */
  Preparing: 'preparing',
  Locked: 'locked',
  /** The PIN was right, and the user is greeted. */
  Welcome: 'welcome',
});
export type LockStage = (typeof LockStage)[keyof typeof LockStage];

export interface PinLockView {
  readonly stage: LockStage;
  readonly supported: boolean;
  readonly hasPin: boolean;
  readonly idleMinutes: number;
  /** Empty when the name isn't known. */
  readonly userName: string;
}

export interface PinLockActions {
  lock(): void;
  setIdleMinutes(minutes: number): void;
  /** The till doesn't lock by itself while `on` is true for any `id`; each dialog uses its own. */
  holdIdleLock(id: string, on: boolean): void;
  turnOn(pin: string): Promise<'ok' | 'alreadySet' | 'invalid'>;
  turnOff(pin: string): Promise<PinAnswer>;
  checkCurrent(pin: string): Promise<PinAnswer>;
  changePin(currentPin: string, newPin: string): Promise<PinAnswer>;
}

export interface PinLockDesk extends Desk<PinLockView>, PinLockActions {
  /** Called whenever the signed-in user or the shop changes; null when nobody is signed in. */
  follow(atTill: AtTill | null): Promise<void>;
  unlock(pin: string): Promise<PinAnswer>;
  /** How long no PIN is accepted, also after a restart. */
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
  let userId: string | null = null; // null until it is known whose PIN unlocks the till
  let decidedFor: string | null = null; // the user and shop for which the lock was last decided; null after a sign-out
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
    if (signedInAnew) userId = stored.length === 1 ? (stored[0] ?? null) : null; // most tills have only one PIN, that of their user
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
        atTill = null; // makes `follow` ignore a profile that arrives later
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
