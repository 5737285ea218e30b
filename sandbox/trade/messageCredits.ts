// Credits for messages to customers are sold in packs and paid on the bank's page. The bank reports the result afterwards,
// sometimes twice: the credits are only added once.

import type { Cloud } from '../state/cloud.ts';
import type { Business, CreditPayment } from '../state/records.ts';

export interface CreditPack {
  readonly whatsAppPackageId: number;
  readonly title: string;
  readonly messageCount: number;
  /** In rupees. */
  readonly amount: number;
}

export const PACKS: readonly CreditPack[] = Object.freeze([
  { whatsAppPackageId: 1, title: 'Starter', messageCount: 200, amount: 99 },
  { whatsAppPackageId: 2, title: 'Popular', messageCount: 500, amount: 199 },
  { whatsAppPackageId: 3, title: 'Best Value', messageCount: 2000, amount: 699 },
]);

export const packOf = ({ whatsAppPackageId: wanted }: Pick<CreditPayment, 'whatsAppPackageId'>): CreditPack | undefined =>
  PACKS.find(({ whatsAppPackageId }) => whatsAppPackageId === wanted);

export function startPayment(business: Business, payment: Omit<CreditPayment, 'state'>): void {
  const { whatsApp } = business;
  business.whatsApp = { ...whatsApp, payments: [...(whatsApp.payments ?? []), { ...payment, state: 'pending' }] };
}

/** The bank reports how a payment ended; `paymentId` 0 means the first open one. Returns false when there is no such payment. */
export function endPayment(cloud: Cloud, paymentId: number, state: 'paid' | 'failed'): boolean {
  for (const business of cloud.businesses.values()) {
    const { payments = [], credits } = business.whatsApp;
    const payment = payments.find((one) => (paymentId === 0 ? one.state === 'pending' : one.paymentId === paymentId));
    if (!payment) continue;
    if (payment.state !== 'pending') return true;
    business.whatsApp = {
      ...business.whatsApp,
      credits: credits + (state === 'paid' ? (packOf(payment)?.messageCount ?? 0) : 0),
      payments: payments.map((one) => (one === payment ? { ...one, state } : one)),
    };
    return true;
  }
  return false;
}
