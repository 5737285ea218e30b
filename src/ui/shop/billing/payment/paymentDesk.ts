// The state of the payment screen: the payment lines, the removed one that can still be restored, and the customer's loyalty points. Only the server
// knows the points, since every counter may spend them; without its answer none are offered.

import type { Timers } from '../../../../contracts/clock.ts';
import type { Log } from '../../../../contracts/log.ts';
import { roundPoints } from '../../../../rules/shop/customers/loyaltyRedeem.ts';
import type { CustomerCalls } from '../../../base/api/customers.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { UNDO_WINDOW_MS } from '../cart/cartBill.ts';
import { forgetRemovedLine, type Tender, tenderWith } from './tenderPad.ts';

export interface PaymentView {
  readonly tender: Tender;
  /** Null as long as they are not known. */
  readonly points: number | null;
}

export interface PaymentDesk extends Desk<PaymentView> {
  /** What the cashier does to the payment lines; `tenderPad.ts` has the steps. */
  act(step: (tender: Tender) => Tender): void;
  /** Called when another customer was chosen, or the connection came or went; with null when no points could be spent. */
  readPoints(customerServerId: number | null): Promise<void>;
}

export interface PaymentDeskDeps {
  /** The lines that were paid before the cashier went back to the bill. */
  readonly taken?: Tender['lines'];
  readonly getCustomer: CustomerCalls['getCustomer'];
  readonly timers: Timers;
  readonly log: Log;
}

export function createPaymentDesk({ taken = [], getCustomer, timers, log }: PaymentDeskDeps): PaymentDesk {
  const { change, view, subscribe } = createView<PaymentView>({ tender: tenderWith(taken), points: null });
  let asked = 0; // counts the requests: the answer to an earlier one may be another customer's
  let undoTimer: unknown = null;

  function act(step: (tender: Tender) => Tender): void {
    const { removed } = view().tender;
    const tender = step(view().tender);
    change({ tender });
    if (tender.removed === removed) return;
    timers.clearTimeout(undoTimer);
    if (tender.removed) undoTimer = timers.setTimeout(() => act(forgetRemovedLine), UNDO_WINDOW_MS);
  }

  return Object.freeze<PaymentDesk>({
    view,
    subscribe,
    act,
    open: () => () => timers.clearTimeout(undoTimer),
    async readPoints(customerServerId) {
      const question = ++asked;
      change({ points: null });
      if (customerServerId === null) return;
      try {
        const customer = await getCustomer(customerServerId);
        if (question === asked) change({ points: roundPoints(customer?.loyaltyPoints ?? 0) });
      } catch (error) {
        log('payment.pointsNotRead', { error: String(error) });
      }
    },
  });
}
