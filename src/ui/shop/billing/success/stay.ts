// How long the screen after a payment stays. It leads back to billing by itself after a few seconds, unless somebody wants a receipt sent.
// A shop that doesn't want to see it gets its receipts all the same: then it stays just as long as the receipt takes to reach the printer.

import type { Clock, TimerHandle, Timers } from '../../../../contracts/clock.ts';
import { createView, type Desk } from '../../../base/desk.ts';

export interface StayDeps {
  /** 0 stays until somebody leads on. */
  readonly seconds: number;
  /** Nobody sees it. */
  readonly isHidden: boolean;
  /** A receipt comes by itself. */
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
  /** The next customer; once, whoever asks. A press right after the screen has come was still meant for the payment. */
  leave(): void;
  /** Something of his was scanned already: it goes along. */
  scan(code: string): void;
  /** The same, while a receipt is still being sent. */
  keep(code: string): void;
  /** For good. */
  pause(): void;
  /** All that the receipt says is known, or can't be. */
  receiptReady(): void;
  receiptPrinted(): void;
}

const SECOND_PRESS_MS = 500; // of a button that was pressed twice
const HIDDEN_MS = 250; // in which the receipt is handed over
const RECEIPT_PATIENCE_MS = 3000; // for what it says of the shop

export function createStay({ seconds, isHidden, isPrinting, timers, elapsed, onNewOrder }: StayDeps): Stay {
  const { change, view, subscribe } = createView<StayView>({ secondsLeft: !isHidden && seconds > 0 ? seconds : 0 });
  let isOpen = false;
  let openedAt = 0;
  const scanned: string[] = [];
  let lacksReceipt = isPrinting; // gone with the screen, it would never be printed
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

  /** Leads on as soon as the receipt is on its way to the printer. */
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
