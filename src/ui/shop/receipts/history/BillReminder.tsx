import { Bell } from 'lucide-react';
import { useState } from 'react';
import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import { whatsAppDialNumber } from '../../../../rules/shop/customers/whatsAppNumber.ts';
import { type Bill, billNumberOf } from '../../../../rules/shop/receipts/billRecord.ts';
import { whatsAppDateText } from '../../../base/links/whatsAppDateText.ts';
import { createBidiIsolate } from '../../../base/numbers/bidi.ts';
import { useInvoiceTexts } from '../../../base/receipt/useInvoiceTexts.tsx';
import { useShop } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { DueReminderModal } from '../../customers/reminders/DueReminderModal.tsx';
import { dueReminderBillText } from '../../customers/reminders/reminderTexts.ts';
import { receiptFileOf } from './billDesk.ts';

export interface BillReminderProps {
  readonly bill: Bill;
  readonly customer: Customer;
  readonly outstanding: number;
  /** Used when the signed-in user has no business selected. */
  readonly shopName: string;
}

/** The button that reminds a customer of one unpaid bill; left out for a customer who wants no messages. */
export function BillReminder({ bill, customer, outstanding, shopName }: BillReminderProps) {
  const { t, lang, dir } = useLanguage();
  const { money, dates, settings, status, calls, timers, log } = useShop();
  const { selectedBusiness, hasPermission } = useAuth();
  const { showToast } = useToast();
  const { invoiceDisplayOf } = useInvoiceTexts();
  const [isOpen, setOpen] = useState(false);
  if (customer.whatsappOptOut) return null;

  const shopPhoneCode = settings.getCountryPhoneCode();
  const { dial, valid } = whatsAppDialNumber(customer, shopPhoneCode);
  const customerName = bill.customerName ?? '';
  const invoice = invoiceDisplayOf(bill);
  const isolate = createBidiIsolate(() => dir === 'rtl');
  const amountText = (amount: number) => isolate(money.formatMoneyGrouped(amount));
  const buildText = (withPdf: boolean) =>
    dueReminderBillText(t, {
      business: selectedBusiness?.businessName ?? shopName,
      customerName,
      shopPhoneCode,
      receiptNumber: billNumberOf(bill),
      invoiceNo: invoice?.kind === 'invoice' ? invoice.number : null,
      dateText: whatsAppDateText(dates.toDateKey(bill.orderedDate), lang),
      total: amountText(bill.netPrice),
      paid: amountText(Math.max(0, money.roundHalfUp(bill.netPrice - outstanding))),
      due: amountText(outstanding),
      withPdf,
    });
  const loadPdf = async () => {
    const made = await receiptFileOf(bill, { orders: calls.orders, uploadNow: status.syncNow, timers, log });
    return 'reply' in made ? made.reply : null;
  };

  return (
    <>
      <Button
        kind="outline"
        size="form"
        onClick={() => (valid ? setOpen(true) : showToast('error', t('dueReminder.invalidMobile')))}
      >
        <Bell />
        {t('dueReminder.sendReminder')}
      </Button>
      <DueReminderModal
        show={isOpen}
        onClose={() => setOpen(false)}
        customerName={customerName}
        dial={dial}
        buildText={buildText}
        loadPdf={hasPermission('ACCESS_BILL_REPRINT') ? loadPdf : undefined}
      />
    </>
  );
}
