import { HandCoins, ReceiptText } from 'lucide-react';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export function UsesCard() {
  const { t } = useLanguage();
  return (
    <Sheet title={t('subscription.whatUsesMessages')}>
      <ul className="uses">
        <li>
          <ReceiptText />
          <span>
            <b>{t('subscription.useReceipt')}</b>
            <small>{t('subscription.useReceiptDesc')}</small>
          </span>
        </li>
        <li>
          <HandCoins />
          <span>
            <b>{t('subscription.useReminder')}</b>
            <small>{t('subscription.useReminderDesc')}</small>
          </span>
        </li>
      </ul>
    </Sheet>
  );
}
