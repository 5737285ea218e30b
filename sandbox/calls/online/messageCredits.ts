// The credits with which a shop pays for WhatsApp messages, and how it buys more.

import { utcStamp } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { CreditPayment } from '../../state/records.ts';
import { PACKS, packOf, startPayment } from '../../trade/messageCredits.ts';
import { idOf } from '../../values.ts';
import type { Endpoint } from '../endpoint.ts';
import { notFound, refuse, success } from '../replies.ts';

const BUY = ['ACCESS_BACK_OFFICE'] as const;
/** A bank's page needs https, which the sandbox doesn't offer: payments are completed through the control port instead. */
const BANK = 'https://pay.zelmar.example/session';
const STATUS: Readonly<Record<CreditPayment['state'], number>> = { pending: 1, failed: 3, paid: 4 };
const priceText = (amount: number) => `₹${amount}`;

export const messageCreditCalls = (cloud: Cloud): Endpoint[] => [
  {
    method: 'GET',
    pattern: '/v1/WhatsApp/Balance',
    needs: BUY,
    run: ({ business }) => success({ balance: business.whatsApp.credits }),
  },
  {
    method: 'GET',
    pattern: '/v1/WhatsApp/Packs',
    needs: BUY,
    run: () => success({ data: PACKS.map((pack) => ({ ...pack, amountDisplay: priceText(pack.amount) })) }),
  },
  {
    method: 'GET',
    pattern: '/v1/WhatsApp/History',
    needs: BUY,
    run({ business }) {
      const paid = (business.whatsApp.payments ?? []).filter(({ state }) => state === 'paid').reverse();
      const rows = paid.flatMap((payment) => {
        const pack = packOf(payment);
        if (!pack) return [];
        const { title: packTitle, messageCount, amount } = pack;
        const date = utcStamp(payment.startedAt);
        return [{ id: payment.paymentId, packTitle, messageCount, date, amountDisplay: priceText(amount) }];
      });
      return success({ data: rows });
    },
  },
  {
    method: 'POST',
    pattern: '/v1/Pay/WhatsAppRecharge',
    needs: BUY,
    run({ business, body, at }) {
      const whatsAppPackageId = idOf(body.packageId);
      if (!packOf({ whatsAppPackageId })) return refuse('This pack is no longer sold.');
      const paymentId = cloud.nextId('creditPayment');
      startPayment(business, { paymentId, whatsAppPackageId, startedAt: at });
      return success({ paymentId, paymentUrl: `${BANK}/${paymentId}` });
    },
  },
  {
    method: 'GET',
    pattern: '/v1/Pay/Status/:id',
    needs: BUY,
    run({ business, params }) {
      const payment = business.whatsApp.payments?.find(({ paymentId }) => paymentId === idOf(params.id));
      if (!payment) return notFound();
      const { paymentId, state } = payment;
      return success({ paymentId, status: STATUS[state], amount: packOf(payment)?.amount ?? 0 });
    },
  },
];
