// While the bill of an online order is open on this counter, the counter holds the order, so that no other one can bill it too. The server
// drops a hold that is not renewed in time: it is renewed as often as the server asks, and released as soon as the bill is left.

import type { TimerHandle, Timers } from '../../../contracts/clock.ts';
import type { Log } from '../../../contracts/log.ts';
import type { OnlineOrderCalls } from '../../base/api/onlineOrders.ts';
import { createView, type Desk } from '../../base/desk.ts';
import type { OrderPage } from './orderPage.ts';

export interface BillLockDeps {
  readonly calls: Pick<OnlineOrderCalls, 'renewBillLock' | 'keepBillLock' | 'releaseBillLock' | 'releaseBillLockOnLeave'>;
  readonly page: Pick<OrderPage, 'isOnline' | 'onLeave' | 'onBack'>;
  readonly timers: Timers;
  readonly log: Log;
}

export interface BillLock extends Desk<{ readonly held: number | null }> {
  /** Null when the bill on the screen belongs to no online order. */
  hold(onlineOrderId: number | null): void;
  /** To be called once the bill is saved. The order stays held, as the upload may take a while; the server ends the hold by itself. */
  billed(onlineOrderId: number): void;
}

const USUAL_SECONDS = 300;
const [SHORTEST_SECONDS, LONGEST_SECONDS] = [30, 900];

/** `asked`: the interval in seconds that the server wants; null when it did not answer. */
export const billLockRenewMs = (asked: number | null): number =>
  Math.min(LONGEST_SECONDS, Math.max(SHORTEST_SECONDS, asked ?? USUAL_SECONDS)) * 1000;

export function createBillLock({ calls, page, timers, log }: BillLockDeps): BillLock {
  const { view, subscribe, change } = createView<{ readonly held: number | null }>({ held: null });
  let timer: TimerHandle = null;
  let round = 0; // counts the renewals: an answer that comes after the bill was left starts no further one

  async function renew(): Promise<void> {
    timers.clearTimeout(timer);
    round += 1;
    const mine = round;
    const { held } = view();
    if (held === null) return;
    let asked: number | null = null;
    try {
      if (page.isOnline()) asked = await calls.renewBillLock(held);
    } catch (error) {
      log('onlineOrder.lockNotRenewed', { id: held, error: String(error) }); // saving the bill asks again, and tells the cashier
    }
    if (mine === round) timer = timers.setTimeout(renew, billLockRenewMs(asked));
  }

  function hold(onlineOrderId: number | null): void {
    const { held } = view();
    if (held === onlineOrderId) return;
    if (held !== null && page.isOnline()) void calls.releaseBillLock(held);
    change({ held: onlineOrderId });
    void renew();
  }

  return Object.freeze<BillLock>({
    view,
    subscribe,
    hold,
    billed(onlineOrderId) {
      calls.keepBillLock(onlineOrderId);
      if (view().held !== onlineOrderId) return;
      change({ held: null });
      void renew();
    },
    open() {
      const ends = [
        page.onLeave(() => {
          const { held } = view();
          if (held !== null && page.isOnline()) calls.releaseBillLockOnLeave(held);
        }),
        page.onBack(() => void renew()),
      ];
      return () => {
        hold(null);
        for (const end of ends) end();
      };
    },
  });
}
