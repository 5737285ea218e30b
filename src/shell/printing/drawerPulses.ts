// The drawer of a cash sale opens with its receipt: the cashier tears off the paper and has the change at hand. So the pulse is held back until
// the receipt comes by, but not for long, since the customer waits for his change.

import type { TimerHandle, Timers } from '../../contracts/clock.ts';
import { JobKind } from '../../contracts/printing.ts';
import type { PrintQueue } from '../../core/printing/printQueue.ts';
import type { SaleContext } from '../../core/printing/saleRules.ts';
import type { Payload } from './printJob.ts';

export interface DrawerPulsesDeps {
  readonly waitMs: number;
  readonly queue: Pick<PrintQueue<Payload>, 'enqueue'>;
  readonly timers: Timers;
}

export interface DrawerPulses {
  /** Without paper, behind whatever prints already. */
  openDrawer(): void;
  holdKickForReceipt(sale: SaleContext): void;
  /** Takes the pulse of that sale, or the oldest one; true when there was one. */
  takeKick(sale: SaleContext | null): boolean;
  /** None opens the drawer any more. */
  forgetAll(): void;
}

export const KICK_WITH_RECEIPT_WAIT_MS = 10_000;

export function createDrawerPulses({ waitMs, queue, timers }: DrawerPulsesDeps): DrawerPulses {
  const pendingKicks = new Map<SaleContext, TimerHandle>(); // in the order of holding

  const openDrawer = () => void queue.enqueue(JobKind.Drawer, { type: 'drawer' }, { auto: true });

  function takeKick(sale: SaleContext | null): boolean {
    const held = sale ?? pendingKicks.keys().next().value;
    if (!held || !pendingKicks.has(held)) return false;
    timers.clearTimeout(pendingKicks.get(held));
    return pendingKicks.delete(held);
  }

  return Object.freeze<DrawerPulses>({
    openDrawer,
    holdKickForReceipt(sale) {
      const alone = () => {
        if (pendingKicks.delete(sale)) openDrawer();
      };
      pendingKicks.set(sale, timers.setTimeout(alone, waitMs));
    },
    takeKick,
    forgetAll() {
      while (takeKick(null));
    },
  });
}
