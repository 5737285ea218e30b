import { RotateCw } from 'lucide-react';
import { useCallback, useMemo, useRef, useState } from 'react';
import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import { BILL_SOURCE_FILTER_OPTIONS } from '../../../base/bills/billSource.ts';
import { StatePills } from '../../../base/choices/StatePills.tsx';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { ListFrame } from '../../../frame/pages/ListFrame.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Toolbar } from '../../../kit/data/Toolbar.tsx';
import { SearchInput } from '../../../kit/fields/SearchInput.tsx';
import { ControlledToast } from '../../../kit/over/ControlledToast.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { useShiftGuard } from '../../shifts/ShiftGate.tsx';
import { CollectPaymentModal } from '../collect/CollectPaymentModal.tsx';
import { CreditDueTable } from './CreditDueTable.tsx';
import { createCreditDueDesk } from './creditDueDesk.ts';
import { dueBills, openAmountOf, totalToCollect } from './creditDueRows.ts';
import './dues.css';

export interface DueScreenProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

const PAYMENTS = [
  ['10', 'orders.pending'],
  ['12', 'orders.partial'],
] as const;
const SOURCES = BILL_SOURCE_FILTER_OPTIONS.flatMap(({ value, labelKey }) => (value === '' ? [] : [[value, labelKey] as const]));

/** The bills on which money is still to collect. */
export default function CreditDue({ onNavigate, onLogout }: DueScreenProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const shop = useShop();
  const { formatMoneyGrouped, getMoneyDecimals } = shop.money;
  const { hasPermission } = useAuth();
  const requireShift = useShiftGuard();
  const seesAccounts = hasPermission('ACCESS_CUSTOMER_LEDGER_VIEW');
  const [desk, view] = useDesk(() => createCreditDueDesk({ ...shop, seesAccounts }));
  const [collecting, setCollecting] = useState<BillHead | null>(null);
  const [paid, setPaid] = useState<string | null>(null);
  const list = useRef<HTMLDivElement>(null);
  const rows = useRef<HTMLElement>(null); // gets the focus after a payment, which may have removed the row and its button
  const { bills, open, filters, isLoading, problem } = view;
  const shown = useMemo(() => dueBills(bills ?? [], open, filters), [bills, open, filters]);
  const sum = seesAccounts ? totalToCollect(shown, open, getMoneyDecimals()) : null;
  const total = sum === null ? '—' : formatMoneyGrouped(sum);
  const toast = useMemo(() => (paid === null ? null : { type: 'success' as const, message: paid }), [paid]);
  const openBill = useCallback(
    ({ salesOrderId }: BillHead) => onNavigate(ScreenId.ORDER_DETAIL, { orderId: salesOrderId }),
    [onNavigate],
  );
  const collect = useCallback(
    (bill: BillHead) => {
      rows.current = null;
      requireShift(() => setCollecting(bill), { messageKey: 'shift.startShiftForMoney' });
    },
    [requireShift],
  );

  return (
    <AdminLayout currentScreen={ScreenId.CREDIT_DUE} title={t('orders.creditDue')} onNavigate={onNavigate} onLogout={onLogout}>
      <ListFrame
        figures={
          <KeyFigures
            label={t('orders.creditDue')}
            figures={[
              { label: t('orders.creditDueBills'), figure: isLoading || !bills ? null : String(shown.length), tone: 'waits' },
              { label: t('orders.creditDueTotal'), figure: isLoading || !bills ? null : total, tone: 'owed' },
            ]}
          />
        }
        tools={
          <>
            <p className="dueHelp">{t('orders.creditDueHelp')}</p>
            <Toolbar
              end={
                <Button kind="outline" size="form" disabled={isLoading} onClick={desk.load}>
                  <RotateCw />
                  {t('orders.refresh')}
                </Button>
              }
            >
              <StatePills
                label={t('orders.payment')}
                all="orders.allPayments"
                states={PAYMENTS}
                state={filters.paymentStatus}
                onChange={(paymentStatus) => desk.filter({ paymentStatus })}
              />
              <StatePills
                label={t('orders.source')}
                all="orders.sourceAll"
                states={SOURCES}
                state={filters.source}
                onChange={(source) => desk.filter({ source })}
              />
              <SearchInput
                className="dueSearch"
                label={t('orders.creditDueSearch')}
                placeholder={t('orders.creditDueSearch')}
                value={filters.typed}
                onChange={(typed) => desk.filter({ typed })}
              />
            </Toolbar>
          </>
        }
        problem={problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>}
      >
        <div className="dueTable" ref={list}>
          <CreditDueTable
            view={view}
            desk={desk}
            shown={shown}
            onOpen={openBill}
            onCollect={hasPermission('ACCESS_CUSTOMER_LEDGER_CREATE') ? collect : null}
          />
        </div>
      </ListFrame>
      <CollectPaymentModal
        show={collecting !== null}
        order={collecting}
        outstanding={(collecting && openAmountOf(open, collecting)) ?? 0}
        finalFocus={rows}
        onClose={() => setCollecting(null)}
        onSaved={(message, settled) => {
          rows.current = list.current?.querySelector<HTMLElement>('.body') ?? null;
          setCollecting(null);
          setPaid(message);
          if (collecting) desk.collected(collecting, settled);
        }}
      />
      <ControlledToast toast={toast} onClose={() => setPaid(null)} />
    </AdminLayout>
  );
}
