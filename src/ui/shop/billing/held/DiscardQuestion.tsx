import type { HeldLink } from '../../../base/bills/storedBills.ts';
import { ConfirmDialog } from '../../../kit/over/ConfirmDialog.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { tableBillNameOf } from './tableBills.ts';

export interface DiscardQuestionProps {
  /** Null while nothing is asked. */
  readonly bill: Pick<HeldLink, 'holdId' | 'title' | 'billLetter'> | null;
  readonly onDiscard: () => void;
  readonly onClose: () => void;
}

/** Asks before a held bill is lost, which may be what a whole table owes. */
export function DiscardQuestion({ bill, onDiscard, onClose }: DiscardQuestionProps) {
  const { t } = useLanguage();
  const name = bill && (tableBillNameOf(bill.title, bill.billLetter) || String(bill.holdId));
  return (
    <ConfirmDialog
      open={bill !== null}
      title={t('orders.discard')}
      confirm={t('orders.discard')}
      cancel={t('common.cancel')}
      onConfirm={onDiscard}
      onClose={onClose}
    >
      {t('orders.discardConfirm', { id: name ?? '' })}
    </ConfirmDialog>
  );
}
