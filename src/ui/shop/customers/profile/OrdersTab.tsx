import { useMemo } from 'react';
import { PaymentStatus } from '../../../../rules/shop/billing/billBody.ts';
import { billKeyOf } from '../../../../rules/shop/receipts/billRecord.ts';
import { netPaidSales, netSales } from '../../../../rules/shop/receipts/orderStats.ts';
import { useInvoiceTexts } from '../../../base/receipt/useInvoiceTexts.tsx';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { EmptyList } from '../../../frame/pages/EmptyList.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import { DatePicker } from '../../../kit/choices/DatePicker.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { MoneyText } from '../../../kit/data/MoneyText.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { withOneSuffix } from '../../../locales/fillText.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { SourceBadge } from '../collect/SourceBadge.tsx';
import type { ProfileDesk, ProfileView } from './profileDesk.ts';
import { filteredOrders, isOrderFiltered, NO_ORDER_FILTERS, type OrderFilters, type ProfileOrder } from './profileOrders.ts';

export interface OrdersTabProps {
  readonly view: ProfileView;
  readonly desk: ProfileDesk;
  readonly onOpen: (order: ProfileOrder) => void;
}

const DASH = '—';
const KINDS: readonly (readonly [OrderFilters['status'], TextKey])[] = [
  ['1', 'customers.sales'],
  ['2', 'customers.refund'],
];
const PAYMENTS: readonly (readonly [OrderFilters['paymentStatus'], TextKey])[] = [
  ['10', 'customers.pending'],
  ['11', 'customers.paid'],
  ['12', 'customers.partial'],
  ['13', 'customers.failed'],
];
const ANY = 'any'; // a choice with an empty value never looks selected

/** The customer's bills, and how much of them he has paid. */
export function OrdersTab({ view: { orders, ordersState, orderFilters }, desk, onOpen }: OrdersTabProps) {
  const { t } = useLanguage();
  const { isDateKeyInRange, todayKey } = useDates();
  const columns = useColumns();
  const open = useMemo(() => ({ head: t('columns.action'), text: t('customers.view'), onOpen }), [t, onOpen]);
  const shown = useMemo(() => filteredOrders(orders, orderFilters, isDateKeyInRange), [orders, orderFilters, isDateKeyInRange]);
  const { status, paymentStatus, from, to } = orderFilters;
  const isFiltered = isOrderFiltered(orderFilters);

  const pills = <Value extends string>(
    all: TextKey,
    value: Value | '',
    choices: readonly (readonly [Value, TextKey])[],
    choose: (value: Value | '') => void,
  ) => (
    <SegmentedChoice<Value | typeof ANY>
      label={t(all)}
      value={value || ANY}
      onChange={(chosen) => choose(chosen === ANY ? '' : chosen)}
      options={[{ value: ANY, text: t(all) }, ...choices.map(([one, key]) => ({ value: one, text: t(key) }))]}
    />
  );

  return (
    <div className="pane">
      <div className="toolbar">
        {pills('customers.allOrders', status, KINDS, (next) => desk.filterOrders({ status: next }))}
        {pills('customers.allPayments', paymentStatus, PAYMENTS, (next) => desk.filterOrders({ paymentStatus: next }))}
      </div>
      <div className="toolbar">
        <div className="day">
          <DatePicker
            label={t('customers.fromDate')}
            placeholder={t('customers.fromDate')}
            clearLabel={t('customers.clear')}
            max={to || todayKey()}
            value={from}
            onChange={(day) => desk.filterOrders({ from: day })}
          />
        </div>
        <span>{t('customers.to')}</span>
        <div className="day">
          <DatePicker
            label={t('customers.toDate')}
            placeholder={t('customers.toDate')}
            clearLabel={t('customers.clear')}
            min={from || undefined}
            max={todayKey()}
            value={to}
            onChange={(day) => desk.filterOrders({ to: day })}
          />
        </div>
        {isFiltered && (
          <Button kind="link" onClick={() => desk.filterOrders(NO_ORDER_FILTERS)}>
            {t('customers.clearAll')}
          </Button>
        )}
        <span className="grow" />
        <span className="muted" role="status">
          {t('customers.ofOrders', { shown: shown.length, total: orders.length })}
        </span>
      </div>
      <DataTable
        label={t('columns.orders')}
        columns={columns}
        rows={ordersState === 'loading' && orders.length === 0 ? null : shown}
        keyOf={billKeyOf}
        open={open}
        empty={
          <EmptyList
            compact
            none={t(orders.length > 0 ? 'customers.noOrdersMatch' : 'customers.noOrdersYet')}
            failed={ordersState === 'failed' && t('orders.failedLoadOrders')}
            onRetry={() => void desk.loadOrders()}
          />
        }
        pager={<Totals orders={shown} />}
      />
    </div>
  );
}

function Totals({ orders }: { readonly orders: readonly ProfileOrder[] }) {
  const { t } = useLanguage();
  const { formatMoney, getMoneyDecimals } = useMoney();
  const sales = formatMoney(netSales(orders, getMoneyDecimals()));
  const pending = orders.reduce((sum, { pendingAmount }) => sum + (pendingAmount ?? 0), 0);
  const total = t(withOneSuffix('customers.totalOrdersSummary', orders.length), { count: orders.length, amount: sales });
  return (
    <p className="sums">
      <b>
        <MoneyText text={total} amount={sales} />
      </b>
      <span>
        {t('customers.paid')}: <Money amount={formatMoney(netPaidSales(orders, getMoneyDecimals()))} /> · {t('customers.pending')}
        : <Money className={pending > 0 ? 'bad' : ''} amount={formatMoney(pending)} />
      </span>
    </p>
  );
}

function useColumns(): readonly Column<ProfileOrder>[] {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatDateTime } = useDates();
  const { invoiceDisplayOf, invoiceLabel } = useInvoiceTexts();
  return useMemo(() => {
    const amount = (value: number | null, className?: string) =>
      value === null ? DASH : <Money amount={formatMoney(value)} {...(className && { className })} />;
    return [
      {
        id: 'order',
        head: t('customers.orderNo'),
        cell: (order) => (
          <>
            <b className="num">#{order.receiptNumber || order.salesOrderId}</b> <SourceBadge row={order} onlineOnly />
            {invoiceDisplayOf(order) && <small>{invoiceLabel(order)}</small>}
          </>
        ),
      },
      {
        id: 'date',
        head: t('columns.date'),
        cell: ({ orderedDate }) => <span className="num">{formatDateTime(orderedDate)}</span>,
      },
      {
        id: 'amount',
        head: t('customers.amount'),
        end: true,
        bold: true,
        cell: ({ netPrice }) => amount(netPrice),
      },
      { id: 'paid', head: t('customers.paid'), end: true, cell: ({ paidAmount }) => amount(paidAmount) },
      {
        id: 'pending',
        head: t('customers.pending'),
        end: true,
        cell: ({ pendingAmount }) => amount(pendingAmount, (pendingAmount ?? 0) > 0 ? 'bad' : 'rec'),
      },
      { id: 'payment', head: t('customers.payment'), cell: (order) => <PaymentBadge order={order} /> },
    ];
  }, [t, formatMoney, formatDateTime, invoiceDisplayOf, invoiceLabel]);
}

function PaymentBadge({ order: { paymentStatus } }: { readonly order: ProfileOrder }) {
  const { t } = useLanguage();
  switch (paymentStatus) {
    case PaymentStatus.Paid:
      return <Badge kind="success">{t('customers.paid')}</Badge>;
    case PaymentStatus.PartiallyPaid:
      return <Badge kind="warning">{t('customers.partial')}</Badge>;
    case PaymentStatus.Pending:
      return <Badge kind="danger">{t('customers.pending')}</Badge>;
    default:
      return <Badge kind="danger">{t('customers.na')}</Badge>;
  }
}
