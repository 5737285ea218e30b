// Notices that nobody has used the till for a while. A timer alone isn't enough, because it stops while the computer sleeps.

import type { Clock, Timers } from '../../../contracts/clock.ts';

export interface IdleTimerDeps {
  readonly minutes: number;
  /** False while the time doesn't count. */
  readonly isActive: () => boolean;
  readonly onIdle: () => void;
  readonly clock: Pick<Clock, 'now'>;
  readonly timers: Timers;
}

export interface IdleTimer {
  touch(): void;
  /** For the moment in which a sleeping computer wakes up. */
  checkNow(): void;
  /** 0 switches the timer off. The time starts anew. */
  setMinutes(minutes: number): void;
  cancel(): void;
}

const MINUTE_MS = 60_000;

export function createIdleTimer({ minutes, isActive, onIdle, clock, timers }: IdleTimerDeps): IdleTimer {
  let idleMs = minutes * MINUTE_MS;
  let lastTouch = clock.now();
  let timer: unknown = null;

  function cancel(): void {
    timers.clearTimeout(timer);
    timer = null;
  }
  function checkIn(ms: number): void {
    cancel();
    if (idleMs > 0 && isActive()) timer = timers.setTimeout(checkNow, ms);
  }
  function checkNow(): void {
    const now = clock.now();
    lastTouch = Math.min(lastTouch, now); // a clock that was set back must not add to the wait
    const left = lastTouch + idleMs - now;
    if (left > 0 || idleMs === 0 || !isActive()) {
      checkIn(left);
    } else {
      cancel();
      onIdle();
    }
  }
  function touch(): void {
    lastTouch = clock.now();
    checkIn(idleMs);
  }

  return Object.freeze<IdleTimer>({
    touch,
    checkNow,
    cancel,
    setMinutes(next) {
      idleMs = next * MINUTE_MS;
      touch();
    },
  });
}
