// On a cash sale, the drawer opens together with the receipt, so that the cashier has the change at hand when he tears off the
// paper. The pulse that opens the drawer is held back until the receipt is printed, but not for long, because the customer waits
// for his change.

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
  /** Opens the drawer without printing, after the jobs that are queued already. */
  openDrawer(): void;
  holdKickForReceipt(sale: SaleContext): void;
  /** Removes the held pulse of this sale, or the oldest one when `sale` is null; true when there was one. */
  takeKick(sale: SaleContext | null): boolean;
  /** Drops all held pulses, so that none opens the drawer any more. */
  forgetAll(): void;
}

export const KICK_WITH_RECEIPT_WAIT_MS = 10_000;

export function createDrawerPulses({ waitMs, queue, timers }: DrawerPulsesDeps): DrawerPulses {
  const pendingKicks = new Map<SaleContext, TimerHandle>(); // the oldest first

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
