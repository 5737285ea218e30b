// The data worker has one event loop, and a bill being paid arrives on it like any message. Background jobs therefore run in
// short steps, and each step first takes its turn here: one step in one round of the loop, after that round's messages, so a
// bill waits behind one short step at most. A gate can also hold its steps while the cashier works. A job must never yield by
// a timer or callback of its own; that would go past the gate.

import { noteLoss } from '../../quietly.ts';

export interface GateOptions {
  /** Runs a callback after the loop has handled its pending input; one queued from there runs in the next round. */
  readonly defer?: (fn: () => void) => void;
  readonly later?: (fn: () => void, ms: number) => void;
  /** Monotonic ms. */
  readonly now?: () => number;

  /** While true the next step waits, but at most `maxHoldMs`. */
  readonly busy?: () => boolean;
  readonly maxHoldMs?: number;
  /** While true no step goes, without a limit and without an escape. */
  readonly hardBusy?: () => boolean;
  /** While true every step waits; only when holding has gone on too long may one slip through. */
  readonly closed?: () => boolean;
  /** After being closed for so long, the gate is starving; without it no step ever slips through. */
  readonly starveMs?: number;
  /** At most one step slips through in this time. */
  readonly starveEveryMs?: number;
  /** Whether now is a gap in which a step may slip through. */
  readonly starveOk?: () => boolean;

  /** The least pause between two steps. */
  readonly gapMs?: number;
  /** The pause as a multiple of the time that the last step took: a slow disk then slows the jobs, not the next bill. */
  readonly duty?: number;
  readonly dutyMaxMs?: number;
}

export interface BackgroundGate {
  /** Settles when the caller's step may run, in the order of the calls; never fails. */
  turn(): Promise<void>;
  /** Whether a step could go now, for callers that don't queue one. */
  isOpen(): boolean;
  readonly starving: boolean;
  /** Whether the last step slipped through. */
  readonly lastReleaseStarved: boolean;
  /** Steps that slipped through so far. */
  readonly starved: number;
  readonly lastStepMs: number;
  readonly waiting: number;
  /** How often a step was looked at and held. */
  readonly held: number;
}

export const SALE_QUIET_MS = 40; // a read step lets the answer of a bill get out first
export const MAX_HOLD_MS = 2_000;
const HOLD_RECHECK_MS = 5;
export const BACKGROUND_GAP_MS = 10; // the disk's queue drains between two commits
const CLOSED_RECHECK_MS = 10;
const DUTY_MAX_MS = 1_000;
/** The gate counts as closed without a break only while steps wait for it; after a longer gap the time counts anew. */
const HELD_WATCH_GAP_MS = 2_500;

const NEVER = Number.NEGATIVE_INFINITY;

interface Waiter {
  readonly askedAt: number;
  readonly release: () => void;
}

/** A predicate that throws counts as false: otherwise it would hold the jobs for ever. */
function holds(predicate: (() => boolean) | undefined): boolean {
  try {
    return predicate?.() === true;
  } catch (error) {
    noteLoss(error);
    return false;
  }
}

const atLeastZero = (value: number | undefined, whenMissing: number) => Math.max(0, value ?? whenMissing) || 0;
const isTime = (value: number | undefined): value is number => value !== undefined && Number.isFinite(value) && value > 0;

export function createBackgroundGate(options: GateOptions = {}): BackgroundGate {
  const { defer = setImmediate, later = setTimeout, now = () => performance.now() } = options;
  const { busy, hardBusy, closed, starveOk, maxHoldMs = MAX_HOLD_MS } = options;
  const starveMs = isTime(options.starveMs) ? options.starveMs : Number.POSITIVE_INFINITY;
  const starveEveryMs = isTime(options.starveEveryMs) ? options.starveEveryMs : starveMs;
  const gapMs = atLeastZero(options.gapMs, 0);
  const duty = atLeastZero(options.duty, 0);
  const dutyMaxMs = atLeastZero(options.dutyMaxMs, DUTY_MAX_MS);

  const queue: Waiter[] = []; // the first one is being decided
  let held = 0;
  let starved = 0;
  let lastStarveAt = NEVER;
  let heldSince = Number.POSITIVE_INFINITY; // infinity = not holding
  let lastHeldCheckAt = NEVER;
  let lastStepMs = 0;
  let lastStepEndAt = NEVER;
  let lastReleaseStarved = false;

  /** Never decides in the event loop's timer phase, where a request's reply may be next in line. */
  const decideAgain = (waiter: Waiter, headSince: number, ms: number) => later(() => defer(() => decide(waiter, headSince)), ms);

  function serveNext(): void {
    const [waiter] = queue;
    if (!waiter) return;
    const headSince = now();
    defer(() => decide(waiter, headSince));
  }

  /** Whether the closed gate lets this one step through. */
  function maySlipThrough(headSince: number): boolean {
    const at = now();
    if (heldSince === Number.POSITIVE_INFINITY || at - lastHeldCheckAt > HELD_WATCH_GAP_MS) heldSince = Math.min(headSince, at);
    lastHeldCheckAt = at;
    return at - heldSince >= starveMs && at - lastStarveAt >= starveEveryMs && holds(starveOk);
  }

  function decide(waiter: Waiter, headSince: number): void {
    const isHard = holds(hardBusy);
    const isEscape = !isHard && holds(closed);
    if (isEscape) {
      if (!maySlipThrough(headSince)) {
        held += 1;
        decideAgain(waiter, headSince, CLOSED_RECHECK_MS);
        return;
      }
    } else if (isHard || (now() - headSince < maxHoldMs && holds(busy))) {
      held += 1;
      decideAgain(waiter, headSince, HOLD_RECHECK_MS);
      return;
    }
    const pause = Math.max(gapMs, Math.min(dutyMaxMs, duty * lastStepMs));
    const wait = pause - (now() - Math.max(waiter.askedAt, lastStepEndAt));
    if (wait > 0) decideAgain(waiter, headSince, Math.max(1, Math.ceil(wait)));
    else release(waiter, isEscape);
  }

  function release(waiter: Waiter, isEscape: boolean): void {
    const releasedAt = now();
    if (isEscape) {
      lastStarveAt = releasedAt;
      starved += 1;
    } else {
      heldSince = Number.POSITIVE_INFINITY;
    }
    lastReleaseStarved = isEscape;
    lastStepEndAt = releasedAt;
    queue.shift();
    waiter.release();
    // The step runs right after this callback. Its duration is measured in the next round, before the next waiter is decided.
    if (duty > 0 || gapMs > 0) {
      defer(() => {
        lastStepEndAt = now();
        lastStepMs = lastStepEndAt - releasedAt;
      });
    }
    serveNext();
  }

  return Object.freeze({
    turn: () =>
      new Promise<void>((resolve) => {
        queue.push({ askedAt: now(), release: resolve });
        if (queue.length === 1) serveNext();
      }),
    isOpen: () => !holds(hardBusy) && !holds(closed),
    get starving() {
      return now() - heldSince >= starveMs && (holds(hardBusy) || holds(closed));
    },
    get lastReleaseStarved() {
      return lastReleaseStarved;
    },
    get starved() {
      return starved;
    },
    get lastStepMs() {
      return lastStepMs;
    },
    get waiting() {
      return queue.length;
    },
    get held() {
      return held;
    },
  } satisfies BackgroundGate);
}
