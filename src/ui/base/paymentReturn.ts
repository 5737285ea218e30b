// A recharge is paid on the bank's page, which leads back to this program with the payment's number in the address. The number is kept until
// the cashier has read how it went, also over a reload.

import { isRecord } from '../../rules/values.ts';
import { type PageStore, readStoredJson } from './pageStore.ts';
import { ScreenId } from './screenId.ts';

export interface PaymentReturn {
  readonly paymentId: string;
  readonly product: 'whatsapp';
}

export interface PaymentReturns {
  /** `fromUrl` is true while the address still contains the payment, which the caller then removes. */
  parsePaymentReturn(address: {
    readonly hash: string;
    readonly search: string;
  }): (PaymentReturn & { readonly fromUrl: boolean }) | null;
  /** Called once the result was seen. */
  clearPaymentReturn(): void;
}

/** Added to the page's address that the bank returns to. */
export const PAYMENT_RETURN_HASH = '#whatsapp-payment-result';

/** How often, and how many times, the state of a running payment is requested. */
export const PAYMENT_POLL_MS = 3000;
export const PAYMENT_POLL_MAX = 20;

const PAYMENT_RESULT_KEY = 'pos.paymentResult';
const PAYMENT_ID = /^\d{1,12}$/;

function paymentIdIn(query: string): string | null {
  const params = new URLSearchParams(query);
  const id = params.get('paymentID') ?? params.get('paymentId') ?? '';
  return PAYMENT_ID.test(id) ? id : null;
}

export function createPaymentReturns(session: PageStore): PaymentReturns {
  return Object.freeze<PaymentReturns>({
    parsePaymentReturn({ hash, search }) {
      const [screen = '', query = ''] = hash.split('?');
      if (screen === PAYMENT_RETURN_HASH) {
        const paymentId = paymentIdIn(search) ?? paymentIdIn(query);
        if (paymentId === null) return null;
        const payment: PaymentReturn = { paymentId, product: 'whatsapp' };
        session.set(PAYMENT_RESULT_KEY, JSON.stringify(payment));
        return { ...payment, fromUrl: true };
      }
      const kept = screen === `#${ScreenId.PAYMENT_RESULT}` ? readStoredJson(session, PAYMENT_RESULT_KEY) : null;
      if (!isRecord(kept) || !PAYMENT_ID.test(String(kept.paymentId))) return null;
      return { paymentId: String(kept.paymentId), product: 'whatsapp', fromUrl: false };
    },
    clearPaymentReturn: () => session.remove(PAYMENT_RESULT_KEY),
  });
}
