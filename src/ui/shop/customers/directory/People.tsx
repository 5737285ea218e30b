import { ArrowDownLeft, ArrowUpRight } from 'lucide-react';
import { useMemo } from 'react';
import { useMoney } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { ListFrame } from '../../../frame/pages/ListFrame.tsx';
import { RetryButton } from '../../../frame/pages/RetryButton.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { ControlledToast } from '../../../kit/over/ControlledToast.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { CustomerFormPanel } from '../CustomerFormPanel.tsx';
import { DeleteDialog } from '../DeleteDialog.tsx';
import { CustomerProfileDialog } from '../profile/CustomerProfileDialog.tsx';
import { AddCustomer } from './AddCustomer.tsx';
import { CustomerTable } from './CustomerTable.tsx';
import type { DirectoryDesk, DirectoryView } from './directoryDesk.ts';
import { ListTools } from './ListTools.tsx';
import { useWayBack } from './useWayBack.tsx';
import './directory.css';

export interface PeopleProps {
  readonly desk: DirectoryDesk;
  readonly onNavigate: OnNavigate;
}

/** The list, and the dialogs that open over it. */
export function People({ desk: made, onNavigate }: PeopleProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const { formatMoneyGrouped } = useMoney();
  const [desk, view] = useDesk(() => made);
  const { list, notePress, back } = useWayBack();
  const { summary, problem, opened, form, asksDelete, isDeleting, done } = view;
  const say = useSaid();
  const toast = useMemo(() => done && { type: done.type, message: say(done.message) }, [done, say]);
  const amount = (known: number | undefined) => (known === undefined ? null : formatMoneyGrouped(known));

  const over = (
    <>
      <CustomerFormPanel
        show={form !== null}
        editing={form?.editing ?? null}
        customers={form?.customers ?? []}
        onClose={desk.closeForm}
        onSaved={desk.saved}
      />
      <DeleteDialog open={asksDelete !== null} title={t('customers.deleteCustomer')} busy={isDeleting} desk={desk}>
        {asksDelete && t('customers.deleteConfirm', { name: asksDelete.displayName })}
      </DeleteDialog>
    </>
  );

  return (
    <>
      <div className="directory" ref={list} onClickCapture={notePress}>
        <ListFrame
          figures={
            <KeyFigures
              label={t('customers.title')}
              figures={[
                { label: t('payment.toReceive'), icon: <ArrowDownLeft />, figure: amount(summary?.toReceive), tone: 'owed' },
                { label: t('payment.toPay'), icon: <ArrowUpRight />, figure: amount(summary?.toPay) },
              ]}
            />
          }
          tools={<ListTools view={view} desk={desk} />}
          problem={problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>}
        >
          <CustomerTable
            view={view}
            desk={desk}
            empty={<Nobody view={view} onRetry={desk.load} onAdd={() => desk.openForm(null)} />}
          />
        </ListFrame>
      </div>
      <CustomerProfileDialog
        show={opened !== null}
        customer={opened}
        finalFocus={back}
        onClose={desk.closeProfile}
        onEdit={desk.openForm}
        onDelete={(customer) => hasPermission('ACCESS_CUSTOMER_DELETE') && void desk.askDelete(customer)}
        onNavigate={onNavigate}
        onToast={({ type, message }) => desk.tell(type, { words: message })}
        onCustomerUpdated={desk.updated}
      >
        {over}
      </CustomerProfileDialog>
      <ControlledToast toast={toast} onClose={desk.forgetDone} />
    </>
  );
}

interface NobodyProps {
  readonly view: DirectoryView;
  readonly onRetry: () => void;
  readonly onAdd: () => void;
}

/** Says why the table has no rows. */
function Nobody({ view: { rows, search, filter }, onRetry, onAdd }: NobodyProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  if (rows === null) {
    return (
      <EmptyState title={t('customers.failedLoad')}>
        <RetryButton kind="outline" onRetry={onRetry} />
      </EmptyState>
    );
  }
  if (search !== '' || filter !== 'all') return <EmptyState title={t('customers.noCustomersMatch')} />;
  return (
    <EmptyState title={t('customers.noCustomersYet')} hint={t('customers.emptyHint')}>
      {hasPermission('ACCESS_CUSTOMER_CREATE') && <AddCustomer isNextStep onAdd={onAdd} />}
    </EmptyState>
  );
}
