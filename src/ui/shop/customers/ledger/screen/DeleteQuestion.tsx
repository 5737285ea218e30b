import { useMoney } from '../../../../base/ShopProvider.tsx';
import type { Said } from '../../../../base/said.ts';
import { ConfirmDialog } from '../../../../kit/over/ConfirmDialog.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { AccountDesk, AccountView } from './accountDesk.ts';

export interface DeleteQuestionProps {
  readonly view: AccountView;
  readonly desk: AccountDesk;
  readonly say: (words: Said) => string;
}

/** Before an entry, or the customer himself, is gone for good. */
export function DeleteQuestion({ view, desk, say }: DeleteQuestionProps) {
  const { t } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  const { asksDelete, customer, isDeleting, deleteProblem } = view;
  const entry = typeof asksDelete === 'object' ? asksDelete : null;
  return (
    <ConfirmDialog
      open={asksDelete !== null}
      title={t(entry ? 'customers.deleteEntry' : 'customers.deleteCustomer')}
      confirm={t('common.delete')}
      cancel={t('common.cancel')}
      busy={isDeleting}
      busyText={t('customers.deleting')}
      onConfirm={() => void desk.deleteAsked()}
      onClose={desk.keep}
    >
      {deleteProblem && (
        <b className="refused" role="alert">
          {say(deleteProblem)}
        </b>
      )}
      {entry ? t('customers.deleteEntryConfirm') : t('customers.deleteConfirm', { name: customer.displayName })}
      {entry && (
        <b className="asked">
          {t(entry.kind === 'in' ? 'customers.credit' : 'customers.debit')} · {formatMoneyGrouped(entry.amount)}
        </b>
      )}
    </ConfirmDialog>
  );
}
