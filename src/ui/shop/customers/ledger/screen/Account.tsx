import { useState } from 'react';
import { type Customer, isNonZeroBalance } from '../../../../../rules/shop/customers/customerRecord.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../../base/screenId.ts';
import { useDesk } from '../../../../base/useDesk.tsx';
import { useSaid } from '../../../../base/useSaid.tsx';
import { useToast } from '../../../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../../session/auth/AuthProvider.tsx';
import { useShiftGuard } from '../../../shifts/ShiftGate.tsx';
import { CustomerFormPanel } from '../../CustomerFormPanel.tsx';
import { LedgerChat } from '../LedgerChat.tsx';
import { useStatementPrinter } from '../statement/useStatementPrinter.tsx';
import { createAccountDesk } from './accountDesk.ts';
import { DeleteQuestion } from './DeleteQuestion.tsx';
import { EntryForm } from './EntryForm.tsx';
import type { EntryWay } from './entryDesk.ts';
import { LedgerHeader } from './LedgerHeader.tsx';

export interface AccountProps {
  readonly customer: Customer;
  readonly onBack: () => void;
  readonly onViewBill: (salesOrderId: number) => void;
}

export function Account({ customer: found, onBack, onViewBill }: AccountProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const { showToast } = useToast();
  const { hasPermission } = useAuth();
  const requireShift = useShiftGuard();
  const { printLedgerStatement } = useStatementPrinter();
  const say = useSaid();
  const [desk, view] = useDesk(() =>
    createAccountDesk({
      ...shop,
      customer: found,
      tell: (type, message) => showToast(type, say(message)),
      onDeleted: onBack,
    }),
  );
  const [isEditing, setEditing] = useState(false);
  const { customer, isFresh, balance, entries, isLoading, problem, form } = view;

  const mayEdit = isFresh && hasPermission('ACCESS_CUSTOMER_EDIT');
  const mayAdd = hasPermission('ACCESS_CUSTOMER_LEDGER_CREATE');
  const add = (way: EntryWay) => () =>
    requireShift(() => desk.openForm(way), {
      messageKey: 'shift.startShiftForMoney',
      returnTo: { screen: ScreenId.CUSTOMER_LEDGER, data: { customer } },
    });
  const failed = (message: string) => showToast('error', message);

  return (
    <>
      <LedgerChat
        header={
          <LedgerHeader
            name={customer.displayName}
            mobile={customer.mobileNumber}
            onBack={onBack}
            onEdit={mayEdit ? () => setEditing(true) : undefined}
            onDelete={hasPermission('ACCESS_CUSTOMER_DELETE') ? desk.askDeleteCustomer : undefined}
          />
        }
        customer={customer}
        totalBalance={balance}
        entries={entries}
        isLoading={isLoading}
        problem={problem === null ? null : { text: say(problem), onRetry: () => void desk.load() }}
        collection={mayEdit ? { onSaved: desk.take, onError: failed } : undefined}
        onPay={mayAdd ? add('out') : undefined}
        onReceive={mayAdd && isNonZeroBalance(balance) ? add('in') : undefined}
        onStatement={async (_, ask) => {
          const shown = { entries, totalBalance: balance };
          const isOpen = await printLedgerStatement({ customer, shown, load: desk.read, ...ask });
          if (!isOpen) failed(t('customers.popupBlocked'));
        }}
        onEditEntry={hasPermission('ACCESS_CUSTOMER_LEDGER_EDIT') ? desk.openForm : undefined}
        onDeleteEntry={hasPermission('ACCESS_CUSTOMER_LEDGER_DELETE') ? desk.askDelete : undefined}
        onViewBill={onViewBill}
      />
      {form !== null && <EntryForm form={form} account={desk} balance={balance} />}
      <DeleteQuestion view={view} desk={desk} say={say} />
      <CustomerFormPanel
        show={isEditing}
        editing={customer}
        onClose={() => setEditing(false)}
        onSaved={(message, saved) => {
          setEditing(false);
          desk.take(saved, message);
        }}
      />
    </>
  );
}
