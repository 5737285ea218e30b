import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import { createView, type Shown } from '../../../base/desk.ts';
import { isEmailAddress } from '../../../base/emailAddress.ts';
import type { Said } from '../../../base/said.ts';
import type { SentBill } from './cloudBill.ts';
import { type SendingDeps, sendReceipt } from './sending.ts';

export interface EmailReceiptView {
  readonly show: boolean;
  readonly emailAddress: string;
  readonly isSending: boolean;
  readonly emailSent: boolean;
  readonly problem: Said | null;
}

export interface EmailReceipt extends Shown<EmailReceiptView> {
  /** Opens the dialog, filled in with the customer's own address. */
  ask(customer: Customer | null): void;
  /** The typed address stays until the dialog is opened again. */
  close(): void;
  type(emailAddress: string): void;
  send(bill: SentBill): Promise<void>;
}

export function createEmailReceipt(deps: SendingDeps): EmailReceipt {
  const { change, view, subscribe } = createView<EmailReceiptView>({
    show: false,
    emailAddress: '',
    isSending: false,
    emailSent: false,
    problem: null,
  });

  return Object.freeze<EmailReceipt>({
    view,
    subscribe,
    ask: (customer) => change({ show: true, emailAddress: customer?.email ?? '', emailSent: false, problem: null }),
    close: () => change({ show: false }),
    type: (emailAddress) => change({ emailAddress, problem: null }),
    async send(bill) {
      if (view().isSending) return;
      const email = view().emailAddress.trim();
      if (email === '') return change({ problem: 'payment.emailRequired' });
      if (!isEmailAddress(email)) return change({ problem: 'payment.invalidEmail' });
      change({ isSending: true, problem: null });
      const send = (salesOrderId: number) => deps.orders.sendReceiptEmail({ salesOrderId, email });
      const sent = await sendReceipt(deps, { bill, send, failed: 'payment.emailFailed' });
      change({ isSending: false, ...('reply' in sent ? { emailSent: true, emailAddress: email } : sent) });
    },
  });
}
