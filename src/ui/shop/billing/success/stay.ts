// How long the screen after a payment stays. It goes back to billing after a few seconds, unless somebody wants a receipt sent. Where the shop has
// switched the screen off, it is hidden, and stays only until the receipt has reached the printer.

import type { Clock, TimerHandle, Timers } from '../../../../contracts/clock.ts';
import { createView, type Desk } from '../../../base/desk.ts';

export interface StayDeps {
  /** 0 when the screen stays until somebody leaves it. */
  readonly seconds: number;
  /** The shop has switched the screen off. */
  readonly isHidden: boolean;
  /** A receipt is printed by itself. */
  readonly isPrinting: boolean;
  readonly timers: Timers;
  readonly elapsed: Clock['elapsed'];
  /** `scanned`: the codes of the next customer's first items. */
  readonly onNewOrder: (scanned: readonly string[]) => void;
}

export interface StayView {
  /** 0 when the screen stays. */
  readonly secondsLeft: number;
}

export interface Stay extends Desk<StayView> {
  /** Goes on to the next customer, only once. A press right after the screen has opened is ignored: it was still meant for the payment. */
  leave(): void;
  /** Goes on to the next customer, taking along the code that was scanned for him. */
  scan(code: string): void;
  /** Keeps a scanned code for the next customer and stays, because a receipt is still being sent. */
  keep(code: string): void;
  /** Stops the countdown for good. */
  pause(): void;
  /** Called when the receipt is drawn, with everything that could be read for it. */
  receiptReady(): void;
  receiptPrinted(): void;
}

const SECOND_PRESS_MS = 500; // a press within this time is the second one of a double click
const HIDDEN_MS = 250; // for handing the receipt over
const RECEIPT_PATIENCE_MS = 3000; // for reading the shop's details

export function createStay({ seconds, isHidden, isPrinting, timers, elapsed, onNewOrder }: StayDeps): Stay {
  const { change, view, subscribe } = createView<StayView>({ secondsLeft: !isHidden && seconds > 0 ? seconds : 0 });
  let isOpen = false;
  let openedAt = 0;
  const scanned: string[] = [];
  let lacksReceipt = isPrinting; // if the screen went now, the receipt would never be printed
  let mayGo = false;
  let timer: TimerHandle = null;

  function after(ms: number, then: () => void): void {
    timers.clearTimeout(timer);
    if (isOpen) timer = timers.setTimeout(then, ms);
  }

  function leave(): void {
    if (!isOpen) return;
    isOpen = false;
    timers.clearTimeout(timer);
    onNewOrder(scanned);
  }

  /** Leaves the screen as soon as the receipt is on its way to the printer. */
  function leadOn(): void {
    if (!lacksReceipt) leave();
    else if (!mayGo) {
      mayGo = true;
      after(RECEIPT_PATIENCE_MS, leave);
    }
  }

  function countDown(): void {
    after(1000, () => {
      change({ secondsLeft: Math.max(0, view().secondsLeft - 1) });
      if (view().secondsLeft > 0) countDown();
      else leadOn();
    });
  }

  return Object.freeze<Stay>({
    view,
    subscribe,
    open() {
      isOpen = true;
      openedAt = elapsed();
      if (isHidden && !isPrinting) leave();
      else if (isHidden) after(RECEIPT_PATIENCE_MS, leave);
      else if (view().secondsLeft > 0) countDown();
      return () => {
        isOpen = false;
        timers.clearTimeout(timer);
      };
    },
    leave() {
      if (!isHidden && elapsed() - openedAt >= SECOND_PRESS_MS) leadOn();
    },
    scan(code) {
      scanned.push(code);
      if (!isHidden) leadOn();
    },
    keep: (code) => void scanned.push(code),
    pause() {
      mayGo = false;
      timers.clearTimeout(timer);
      change({ secondsLeft: 0 });
    },
    receiptReady() {
      lacksReceipt = false;
      if (isHidden) after(HIDDEN_MS, leave);
      else if (mayGo) leave();
    },
    receiptPrinted() {
      if (isHidden) leave();
    },
  });
}
