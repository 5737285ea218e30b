// For the person who delivers the goods: the address, and what the customer has asked for.

import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { Words } from './Words.tsx';

export function DeliverTo({ address }: { readonly address: string }) {
  const { t } = useLanguage();
  return (
    <div className="receipt-deliver" data-testid="receipt-deliver-to">
      {t('receipt.deliverTo')}: <Words>{address}</Words>
    </div>
  );
}

export function OrderNote({ note }: { readonly note: string }) {
  const { t } = useLanguage();
  return (
    <div className="receipt-note">
      {t('receipt.note')}: <Words>{note}</Words>
    </div>
  );
}
