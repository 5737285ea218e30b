import { useCallback } from 'react';
import { isNonZeroBalance } from '../../../../rules/shop/customers/customerRecord.ts';
import type { LedgerEntry } from '../../../../rules/shop/customers/ledgerRecord.ts';
import { useDates } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import type { ToastRecord } from '../../../kit/over/Toast.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { useShiftGuard } from '../../shifts/ShiftGate.tsx';
import { DeleteDialog } from '../DeleteDialog.tsx';
import { LedgerChat, type StatementAsk } from '../ledger/LedgerChat.tsx';
import { useStatementPrinter } from '../ledger/statement/useStatementPrinter.tsx';
import { LedgerPaymentPanel } from '../payments/LedgerPaymentPanel.tsx';
import { useVoucherPrinter } from '../payments/useVoucherPrinter.tsx';
import { AccountDays } from './AccountDays.tsx';
import { isOfDays } from './entryDays.ts';
import type { ProfileDesk, ProfileView } from './profileDesk.ts';
import type { ProfileShop } from './profileShop.ts';

export interface AccountTabProps {
  readonly view: ProfileView;
  readonly desk: ProfileDesk;
  readonly known: ProfileShop;
  /** How many entries the chosen days have. */
  readonly shown: number;
  readonly onNavigate: OnNavigate;
  readonly onToast: (toast: ToastRecord) => void;
}

/** The payments and bills between the customer and the shop, with the buttons to receive or pay money. */
export function AccountTab({ view, desk, known, shown, onNavigate, onToast }: AccountTabProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const { isDateKeyInRange } = useDates();
  const requireShift = useShiftGuard();
  const { printPaymentVoucher } = useVoucherPrinter();
  const { printLedgerStatement } = useStatementPrinter();
  const { business, paymentTypes } = known;
  const { customer, isFresh, entries, ledger, range, payment, asksDelete, isDeleting } = view;
  const balance = customer.totalBalance;

  const mayAdd = hasPermission('ACCESS_CUSTOMER_LEDGER_CREATE');
  const move = (kind: 'in' | 'out') => () =>
    requireShift(() => desk.openPayment(kind), {
      messageKey: 'shift.startShiftForMoney',
      returnTo: { screen: ScreenId.CUSTOMER_LIST, data: { customer } },
    });
  const edit = (entry: LedgerEntry) => desk.openPayment(entry.kind === 'in' ? 'in' : 'out', entry);
  const fail = (message: string) => onToast({ type: 'error', message });
  const collection = { onSaved: desk.collectionSet, onError: fail };
  const isShown = useCallback((entry: LedgerEntry) => isOfDays(entry, range, isDateKeyInRange), [range, isDateKeyInRange]);

  const printEntryVoucher = (entry: LedgerEntry) => {
    const isOpen = printPaymentVoucher({ entry, customer, business, balance: desk.balanceAround(entry) });
    if (!isOpen) fail(t('customers.popupBlocked'));
  };
  const printCustomerStatement = async ({ filter, describe }: StatementAsk) => {
    const isOpen = await printLedgerStatement({
      customer,
      business,
      shown: { entries, totalBalance: balance },
      load: desk.readAccount,
      fromKey: range.from,
      toKey: range.to,
      filter,
      describe,
    });
    if (!isOpen) fail(t('customers.popupBlocked'));
  };

  return (
    <>
      <LedgerChat
        customer={customer}
        totalBalance={balance}
        entries={entries}
        isLoading={ledger === 'loading'}
        problem={ledger === 'failed' ? { text: t('customers.failedLoadLedger'), onRetry: () => void desk.loadLedger() } : null}
        emptyText={t('customers.noPaymentsYet')}
        rowFilter={isShown}
        toolbar={<AccountDays range={range} onChange={desk.setRange} shown={shown} total={entries.length} />}
        collection={isFresh && hasPermission('ACCESS_CUSTOMER_EDIT') ? collection : undefined}
        onPay={mayAdd ? move('out') : undefined}
        onReceive={mayAdd && isNonZeroBalance(balance) ? move('in') : undefined}
        onStatement={(_, ask) => void printCustomerStatement(ask)}
        onEditEntry={hasPermission('ACCESS_CUSTOMER_LEDGER_EDIT') ? edit : undefined}
        onDeleteEntry={hasPermission('ACCESS_CUSTOMER_LEDGER_DELETE') ? desk.askDelete : undefined}
        onReceipt={printEntryVoucher}
        onViewBill={(orderId) => onNavigate(ScreenId.ORDER_DETAIL, { orderId })}
      />
      <LedgerPaymentPanel
        show={payment !== null}
        moneyType={payment?.kind ?? 'in'}
        customer={customer}
        currentBalance={balance}
        editingEntry={payment?.entry ?? null}
        paymentTypes={paymentTypes}
        onClose={desk.closePayment}
        onSaved={desk.paid}
      />
      <DeleteDialog open={asksDelete !== null} title={t('customers.deleteEntry')} busy={isDeleting} desk={desk}>
        {t('customers.deleteEntryConfirm')}
      </DeleteDialog>
    </>
  );
}
