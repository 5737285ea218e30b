// For whoever carries the goods: where to, and what the customer has asked for.

import { printableOrderNote, splitDeliverTo } from '../../../../../rules/shop/online/orderNotes.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { ReceiptTemplateProps } from '../receiptTemplate.ts';
import { Words } from './Words.tsx';

/** Both empty when there is nothing to print. */
export function printedNotesOf({ orderData, settings }: Pick<ReceiptTemplateProps, 'orderData' | 'settings'>) {
  const split = splitDeliverTo(orderData);
  return { deliverTo: split.deliverTo, note: printableOrderNote(settings, split) };
}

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
