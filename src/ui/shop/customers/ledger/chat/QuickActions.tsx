import { FileText, MessageCircle, Phone } from 'lucide-react';
import { type ReactElement, useCallback, useState } from 'react';
import { balanceStateOf, type Customer } from '../../../../../rules/shop/customers/customerRecord.ts';
import { whatsAppDialNumber } from '../../../../../rules/shop/customers/whatsAppNumber.ts';
import { whatsAppNumberLink } from '../../../../base/links/chatLink.ts';
import { whatsAppDateText } from '../../../../base/links/whatsAppDateText.ts';
import { createBidiIsolate } from '../../../../base/numbers/bidi.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { useCloseAfter } from '../../../../kit/over/useCloseAfter.tsx';
import { ErrorAlert } from '../../../../kit/says/ErrorAlert.tsx';
import type { TextKey } from '../../../../locales/english/dictionary.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../../session/auth/AuthProvider.tsx';
import { reminderPage } from '../../reminders/browser/reminderPage.ts';
import { DueReminderModal } from '../../reminders/DueReminderModal.tsx';
import { dueReminderLedgerText, payByDateOf } from '../../reminders/reminderTexts.ts';

export interface QuickActionsProps {
  readonly customer: Customer;
  readonly totalBalance: number;
  readonly onStatement: () => void;
}

const NOTICE_MS = 6000;

export function QuickActions({ customer, totalBalance, onStatement }: QuickActionsProps) {
  const { t, lang, dir } = useLanguage();
  const { selectedBusiness } = useAuth();
  const { money, dates, settings, calls, bridge } = useShop();
  const [notice, setNotice] = useState<TextKey | null>(null);
  const [isReminding, setReminding] = useState(false);
  useCloseAfter(
    notice,
    useCallback(() => setNotice(null), []),
    NOTICE_MS,
  );
  const shopPhoneCode = settings.getCountryPhoneCode();
  const { dial, valid } = whatsAppDialNumber(customer, shopPhoneCode);
  const owes = balanceStateOf(totalBalance, money.getMoneyDecimals()) === 'receive';
  const customerId = customer.serverId;

  const remind = () => {
    const problem = customer.whatsappOptOut ? 'customers.whatsappOptedOut' : !valid && 'dueReminder.invalidMobile';
    setNotice(problem || null);
    setReminding(!problem);
  };
  const chat = () => {
    setNotice(valid ? null : 'dueReminder.invalidMobile');
    if (valid) reminderPage.openLink(whatsAppNumberLink(dial));
  };
  const buildText = (withPdf: boolean) =>
    dueReminderLedgerText(t, {
      business: selectedBusiness?.businessName ?? '',
      customerName: customer.displayName,
      shopPhoneCode,
      balance: createBidiIsolate(() => dir === 'rtl')(money.formatMoneyGrouped(Math.abs(totalBalance))),
      asOfText: whatsAppDateText(dates.todayKey(), lang),
      payByText: whatsAppDateText(payByDateOf(customer.nextCollectionDate, dates.todayKey()), lang),
      withPdf,
    });

  return (
    <>
      <nav className="quickacts" aria-label={customer.displayName}>
        {dial !== '' && owes && <Action icon={<MessageCircle />} text={t('customers.actionRemind')} onClick={remind} />}
        <Action icon={<FileText />} text={t('customers.actionStatement')} onClick={onStatement} />
        {dial !== '' &&
          !bridge() && ( // the till program can't start a phone call
            <a href={`tel:+${dial}`}>
              <Phone />
              {t('customers.actionCall')}
            </a>
          )}
        {dial !== '' && <Action icon={<MessageCircle />} text={t('customers.actionWhatsApp')} onClick={chat} />}
      </nav>
      {notice && <ErrorAlert kind="warning">{t(notice)}</ErrorAlert>}
      <DueReminderModal
        show={isReminding}
        onClose={() => setReminding(false)}
        customerName={customer.displayName}
        dial={dial}
        buildText={buildText}
        loadPdf={customerId === null ? undefined : () => calls.customers.downloadLedgerStatement(customerId)}
      />
    </>
  );
}

interface ActionProps {
  readonly icon: ReactElement;
  readonly text: string;
  readonly onClick: () => void;
}

const Action = ({ icon, text, onClick }: ActionProps) => (
  <button type="button" onClick={onClick}>
    {icon}
    {text}
  </button>
);
