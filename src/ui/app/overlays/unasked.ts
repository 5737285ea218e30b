// A dialog that opens by itself may appear just when somebody is about to press "New Order" or types the next customer's products. So it
// waits for a pause, and keys pressed right after it has opened don't answer it.

import type { Clock, TimerHandle, Timers } from '../../../contracts/clock.ts';
import { createView, type Shown } from '../../base/desk.ts';

export interface Unasked extends Shown<{ readonly isOpen: boolean }> {
  want(isWanted: boolean): void;
  /** Called for every key or click. `isAnswer`: the key can press a button, or move to one. */
  noteWork(isAnswer: boolean): void;
  /** True when the dialog has been open long enough to be read. */
  isRead(): boolean;
}

const REST_MS = 1_000;
const READ_MS = 700; // shorter than the fastest reader needs

export function createUnasked({ timers, elapsed }: { readonly timers: Timers; readonly elapsed: Clock['elapsed'] }): Unasked {
  const { change, view, subscribe } = createView({ isOpen: false });
  let isWanted = false;
  let timer: TimerHandle = null;
  let workedAt = 0; // when the dialog opened, or when somebody last typed over it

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
