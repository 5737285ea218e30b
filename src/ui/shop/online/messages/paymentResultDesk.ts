// How a payment ended. Only the server can tell: the bank's own page proves nothing. The bank may take a minute, and nobody should pay twice
// meanwhile, so a payment has failed only when the server says so. Without an answer it stays open.

import type { Timers } from '../../../../contracts/clock.ts';
import type { Log } from '../../../../contracts/log.ts';
import type { PaymentResult, PaymentState } from '../../../../rules/shop/online/messageCredits.ts';
import type { WhatsAppCalls } from '../../../base/api/whatsApp.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { PAYMENT_POLL_MAX, PAYMENT_POLL_MS } from '../../../base/paymentReturn.ts';

export interface PaymentResultView {
  readonly shows: 'checking' | 'error' | PaymentState;
  readonly isChecking: boolean;
  readonly problem: 'noPaymentId' | 'waVerifyFailed' | null;
  readonly result: PaymentResult | null;
}

export interface PaymentResultDeps {
  /** Null when the page's address has none. */
  readonly paymentId: string | null;
  readonly getPaymentStatus: WhatsAppCalls['getPaymentStatus'];
  readonly timers: Timers;
  readonly log: Log;
}

export interface PaymentResultDesk extends Desk<PaymentResultView> {
  check(): Promise<void>;
}

const NO_ID_MS = 1500; // ms; a page that fails at once looks broken

export function createPaymentResultDesk({ paymentId, getPaymentStatus, timers, log }: PaymentResultDeps): PaymentResultDesk {
  const { change, view, subscribe } = createView<PaymentResultView>({
    shows: 'checking',
    isChecking: true,
    problem: null,
    result: null,
  });
  let runs = 0; // counts the checks: only the latest one goes on
  const pause = (ms: number) => new Promise<void>((done) => void timers.setTimeout(done, ms));

  async function check(): Promise<void> {
    runs += 1;
    const run = runs;
    const isPending = () => view().shows === 'pending';
    change({ isChecking: true, problem: null, ...(!isPending() && { shows: 'checking' }) });
    if (paymentId === null) {
      await pause(NO_ID_MS);
      if (run === runs) change({ isChecking: false, shows: 'error', problem: 'noPaymentId' });
      return;
    }
    for (let tries = 1; tries <= PAYMENT_POLL_MAX; tries += 1) {
      if (tries > 1) await pause(PAYMENT_POLL_MS);
      if (run !== runs) return;
      const result = await getPaymentStatus(paymentId).catch((error: unknown) => {
        log('payment.notChecked', { error: String(error) });
        return null;
      });
      if (run !== runs) return;
      if (result) change({ shows: result.state, result });
      else if (!isPending()) change({ shows: 'error', problem: 'waVerifyFailed' });
      if (!result || !isPending()) break;
    }
    change({ isChecking: false });
  }

  return Object.freeze<PaymentResultDesk>({
    view,
    subscribe,
    open() {
      void check();
      return () => {
        runs += 1;
      };
    },
    check,
  });
}
