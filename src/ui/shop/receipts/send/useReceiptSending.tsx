// The two ways to send a bill's receipt, for the screen after a payment and for the bill's own page. Returns the props of both dialogs.

import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { Said } from '../../../base/said.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import type { SentBill } from './cloudBill.ts';
import type { EmailReceiptModalProps } from './EmailReceiptModal.tsx';
import { createEmailReceipt } from './emailReceipt.ts';
import type { WhatsAppReceiptSendProps } from './WhatsAppReceiptSend.tsx';
import { createWhatsAppReceipt } from './whatsAppReceipt.ts';

export interface ReceiptSending {
  readonly email: EmailReceiptModalProps;
  readonly whatsApp: WhatsAppReceiptSendProps;
  readonly askEmail: () => void;
  readonly askWhatsApp: () => void;
}

export function useReceiptSending(bill: SentBill, customer: Customer | null): ReceiptSending {
  const { calls, settings, status, timers, log } = useShop();
  const deps = { orders: calls.orders, uploadNow: status.syncNow, timers, log };
  const say = useSaid();
  const [email, emailView] = useDesk(() => createEmailReceipt(deps));
  const [whatsApp, whatsAppView] = useDesk(() => createWhatsAppReceipt({ ...deps, shopPhoneCode: settings.getCountryPhoneCode }));
  const wordsOf = (problem: Said | null) => (problem === null ? '' : say(problem));

  return {
    email: {
      ...emailView,
      emailError: wordsOf(emailView.problem),
      onClose: email.close,
      setEmailAddress: email.type,
      onSend: () => void email.send(bill),
      customer,
    },
    whatsApp: {
      ...whatsAppView,
      error: wordsOf(whatsAppView.problem),
      onClose: whatsApp.close,
      setCountryCode: (countryCode) => whatsApp.type({ countryCode }),
      setMobileNumber: (mobileNumber) => whatsApp.type({ mobileNumber }),
      onSend: () => void whatsApp.send(bill, customer),
      customer,
    },
    askEmail: () => email.ask(customer),
    askWhatsApp: () => whatsApp.ask(customer),
  };
}
