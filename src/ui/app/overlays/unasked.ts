// A dialog that nobody has asked for comes while hands are at work: "New Order" is about to be pressed, or the next customer's goods are being
// typed. It waits until they rest, and what was on its way when it came is no answer to it.

import type { Clock, TimerHandle, Timers } from '../../../contracts/clock.ts';
import { createView, type Shown } from '../../base/desk.ts';

export interface Unasked extends Shown<{ readonly isOpen: boolean }> {
  want(isWanted: boolean): void;
  /** With every press of a key or a finger. `isAnswer`: it may press a button, or lead to one. */
  noteWork(isAnswer: boolean): void;
  /** Whoever presses a button now has seen what it says. */
  isRead(): boolean;
}

const REST_MS = 1_000;
const READ_MS = 700; // the fastest reader takes longer

export function createUnasked({ timers, elapsed }: { readonly timers: Timers; readonly elapsed: Clock['elapsed'] }): Unasked {
  const { change, view, subscribe } = createView({ isOpen: false });
  let isWanted = false;
  let timer: TimerHandle = null;
  let workedAt = 0; // when it came, or when somebody typed over it

  function wait(): void {
    timers.clearTimeout(timer);
    timer = timers.setTimeout(() => {
      workedAt = elapsed();
      change({ isOpen: true });
    }, REST_MS);
  }

  return Object.freeze<Unasked>({
    view,
    subscribe,
    want(wanted) {
      if (wanted === isWanted) return;
      isWanted = wanted;
      if (wanted) return wait();
      timers.clearTimeout(timer);
      change({ isOpen: false });
    },
    noteWork(isAnswer) {
      if (isWanted && !view().isOpen) wait();
      else if (!isAnswer) workedAt = elapsed();
    },
    isRead: () => elapsed() - workedAt >= READ_MS,
  });
}
