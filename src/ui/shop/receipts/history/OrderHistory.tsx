import { Download, SlidersHorizontal } from 'lucide-react';
import { useCallback, useState } from 'react';
import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import { saveFile } from '../../../base/browser/saveFile.ts';
import { StatePills } from '../../../base/choices/StatePills.tsx';
import { useDone } from '../../../base/outcome/useDone.tsx';
import { useMoney, useShop } from '../../../base/ShopProvider.tsx';
import type { ScreenData } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useDesktopText } from '../../../base/useDesktopText.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import type { OfficeProps } from '../../../frame/lists/officeProps.ts';
import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { ListFrame } from '../../../frame/pages/ListFrame.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { Toolbar } from '../../../kit/data/Toolbar.tsx';
import { ControlledToast } from '../../../kit/over/ControlledToast.tsx';
import { Banner } from '../../../kit/says/Banner.tsx';
import { Count } from '../../../kit/says/Count.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { BillTable } from './BillTable.tsx';
import { HistoryFields } from './HistoryFields.tsx';
import { createHistoryDesk, isNarrowed, personOf } from './historyDesk.ts';
import { HISTORY_PAGE_SIZES, hiddenFilterCount } from './historyFilters.ts';
import './history.css';

const ORDER_TYPE_FILTERS = [
  ['1', 'orders.sales'],
  ['2', 'orders.refund'],
] as const;
const PAYMENT_STATUS_FILTERS = [
  ['10', 'orders.pending'],
  ['11', 'orders.paid'],
  ['12', 'orders.partial'],
  ['13', 'orders.failed'],
] as const;

export interface OrderHistoryProps extends OfficeProps {
  readonly screenData: ScreenData<'orderHistory'>;
}

/** The shop's bills, sales and refunds alike. */
export default function OrderHistory({ onNavigate, onLogout, screenData }: OrderHistoryProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const desktop = useDesktopText();
  const { formatMoney } = useMoney();
  const { customerId, customerName = '', customerMobile = '' } = screenData;
  const [desk, view] = useDesk(() =>
    createHistoryDesk({ ...shop, saveFile, customer: customerId ? personOf(customerId, customerName, customerMobile) : null }),
  );
  const [showsFields, setShowsFields] = useState(false);
  const say = useSaid();
  const toast = useDone(view.done);
  const openBill = useCallback(
    ({ salesOrderId }: BillHead) => onNavigate(ScreenId.ORDER_DETAIL, { orderId: salesOrderId }),
    [onNavigate],
  );
  const { filters, typed, summary, problem, isExporting } = view;

  const figure = (known: (of: NonNullable<typeof summary>) => string) => (summary ? known(summary) : null);

  return (
    <AdminLayout currentScreen={ScreenId.ORDER_HISTORY} title={t('columns.orders')} onNavigate={onNavigate} onLogout={onLogout}>
      <ListFrame
        figures={
          <KeyFigures
            label={t('columns.orders')}
            figures={[
              { label: t('orders.totalOrders'), figure: figure(({ total }) => String(total)) },
              { label: t('orders.totalSales'), figure: figure(({ totalSales }) => formatMoney(totalSales)), tone: 'earned' },
              { label: t('orders.pendingPayments'), figure: figure(({ pending }) => String(pending)), tone: 'waits' },
              { label: t('orders.refunds'), figure: figure(({ refunds }) => String(refunds)), tone: 'owed' },
            ]}
          />
        }
        tools={
          <Toolbar
            end={
              <div className="historyTools">
                <StatePills
                  label={t('orders.orderType')}
                  all="orders.allOrders"
                  states={ORDER_TYPE_FILTERS}
                  state={filters.status}
                  onChange={(status) => desk.filter({ status })}
                />
                <StatePills
                  label={t('orders.payment')}
                  all="orders.allPayments"
                  states={PAYMENT_STATUS_FILTERS}
                  state={filters.paymentStatus}
                  onChange={(paymentStatus) => desk.filter({ paymentStatus })}
                />
              </div>
            }
          >
            <div className="historyTools">
              <span>{t('orders.show')}</span>
              <Select
                label={t('orders.entries')}
                options={HISTORY_PAGE_SIZES.map((size) => ({ value: size, text: size }))}
                value={String(view.pageSize)}
                onChange={(size) => desk.setPageSize(Number(size))}
              />
              <span>{t('orders.entries')}</span>
            </div>
            <Button kind="outline" size="form" aria-expanded={showsFields} onClick={() => setShowsFields(!showsFields)}>
              <SlidersHorizontal />
              {t('orders.filters')}
              <Count count={hiddenFilterCount(filters, typed)} />
            </Button>
            <Button
              kind="outline"
              size="form"
              busy={isExporting}
              busyText={t('webParity.receiptsExporting')}
              onClick={() => void desk.exportReceipts()}
            >
              <Download />
              {t('webParity.receiptsExport')}
            </Button>
            {isNarrowed(view) && (
              <Button kind="link" onClick={desk.clearAll}>
                {t('orders.clearAll')}
              </Button>
            )}
          </Toolbar>
        }
        filters={showsFields && <HistoryFields view={view} desk={desk} />}
        problem={
          <>
            {view.isLocalOnly && <Banner>{desktop.say('desktop.savedOnThisComputer')}</Banner>}
            {problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>}
          </>
        }
      >
        <BillTable view={view} desk={desk} onOpen={openBill} />
      </ListFrame>
      <ControlledToast toast={toast} onClose={desk.forgetDone} />
    </AdminLayout>
  );
}
