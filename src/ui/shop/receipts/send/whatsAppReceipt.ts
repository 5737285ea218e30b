import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import { isOptedOutNumber, whatsAppNumberOf } from '../../../../rules/shop/customers/whatsAppNumber.ts';
import { digitsOf } from '../../../../rules/values.ts';
import { createView, type Shown } from '../../../base/desk.ts';
import type { Said } from '../../../base/said.ts';
import type { SentBill } from './cloudBill.ts';
import { type SendingDeps, sendReceipt } from './sending.ts';

export interface WhatsAppReceiptView {
  readonly show: boolean;
  /** Digits, without a "+". */
  readonly countryCode: string;
  readonly mobileNumber: string;
  readonly isSending: boolean;
  readonly sent: boolean;
  /** Messages that the shop has left; null when the server did not say. */
  readonly remainingBalance: number | null;
  readonly problem: Said | null;
}

export interface WhatsAppReceiptDeps extends SendingDeps {
  /** The country code for a customer whose own is not known. */
  readonly shopPhoneCode: () => string;
}

export interface WhatsAppReceipt extends Shown<WhatsAppReceiptView> {
  /** Opens the dialog, filled in with the customer's own number. */
  ask(customer: Customer | null): void;
  close(): void;
  type(part: Partial<Pick<WhatsAppReceiptView, 'countryCode' | 'mobileNumber'>>): void;
  send(bill: SentBill, customer: Customer | null): Promise<void>;
}

export function createWhatsAppReceipt(deps: WhatsAppReceiptDeps): WhatsAppReceipt {
  const { change, view, subscribe } = createView<WhatsAppReceiptView>({
    show: false,
    countryCode: '',
    mobileNumber: '',
    isSending: false,
    sent: false,
    remainingBalance: null,
    problem: null,
  });

  function problemOf(customer: Customer | null): Said | null {
    const { countryCode, mobileNumber } = view();
    if (mobileNumber === '') return 'payment.mobileRequired';
    if (whatsAppNumberOf(countryCode, mobileNumber) === '') return 'payment.invalidMobile';
    return isOptedOutNumber(customer, countryCode, mobileNumber) ? 'customers.whatsappOptedOut' : null;
  }

  return Object.freeze<WhatsAppReceipt>({
    view,
    subscribe,
    ask: (customer) =>
      change({
        show: true,
        countryCode: customer?.mobileNumberCountryCode || deps.shopPhoneCode(),
        mobileNumber: digitsOf(customer?.mobileNumber),
        sent: false,
        problem: customer?.whatsappOptOut ? 'customers.whatsappOptedOut' : null,
      }),
    close: () => change({ show: false }),
    type: (part) => change({ ...part, problem: null }),
    async send(bill, customer) {
      if (view().isSending) return;
      const problem = problemOf(customer);
      change({ problem });
      if (problem) return;
      const { countryCode, mobileNumber } = view();
      change({ isSending: true });
      const send = (salesOrderId: number) => deps.orders.sendWhatsAppReceipt({ salesOrderId, countryCode, mobileNumber });
      const outcome = await sendReceipt(deps, { bill, send, failed: 'payment.whatsappFailed' });
      change({ isSending: false });
      if ('problem' in outcome) return change(outcome);
      change({ sent: true, countryCode, mobileNumber, remainingBalance: outcome.reply });
    },
  });
}
