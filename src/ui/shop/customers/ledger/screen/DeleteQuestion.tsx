import { useMoney } from '../../../../base/ShopProvider.tsx';
import type { Said } from '../../../../base/said.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { DeleteDialog } from '../../DeleteDialog.tsx';
import type { AccountDesk, AccountView } from './accountDesk.ts';

export interface DeleteQuestionProps {
  readonly view: AccountView;
  readonly desk: AccountDesk;
  readonly say: (words: Said) => string;
}

export function DeleteQuestion({ view, desk, say }: DeleteQuestionProps) {
  const { t } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  const { asksDelete, customer, isDeleting, deleteProblem } = view;
  const entry = typeof asksDelete === 'object' ? asksDelete : null;
  return (
    <DeleteDialog
      open={asksDelete !== null}
      title={t(entry ? 'customers.deleteEntry' : 'customers.deleteCustomer')}
      busy={isDeleting}
      desk={desk}
    >
      {deleteProblem && (
        <b className="entryRefused" role="alert">
          {say(deleteProblem)}
        </b>
      )}
      {entry ? t('customers.deleteEntryConfirm') : t('customers.deleteConfirm', { name: customer.displayName })}
      {entry && (
        <b className="entryAsked">
          {t(entry.kind === 'in' ? 'customers.credit' : 'customers.debit')} · {formatMoneyGrouped(entry.amount)}
        </b>
      )}
    </DeleteDialog>
  );
}
