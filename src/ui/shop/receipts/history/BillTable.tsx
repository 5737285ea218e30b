import { useMemo } from 'react';
import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import { isInvoicePending } from '../../../../rules/shop/receipts/invoiceNumber.ts';
import { useInvoiceTexts } from '../../../base/receipt/useInvoiceTexts.tsx';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { useSyncStatus } from '../../../base/useSyncStatus.tsx';
import { classNames } from '../../../kit/base/classNames.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Pager } from '../../../kit/data/Pager.tsx';
import { placeColumn } from '../../../kit/data/placeColumn.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReceiptChip } from '../ReceiptChip.tsx';
import { listedPaymentOf, listedTypeOf } from './billWords.ts';
import { type HistoryDesk, type HistoryView, isNarrowed, type Person } from './historyDesk.ts';
import { StateBadge } from './StateBadge.tsx';

export interface BillTableProps {
  readonly view: HistoryView;
  readonly desk: HistoryDesk;
  /** The same function while nothing changes. */
  readonly onOpen: (bill: BillHead) => void;
}

const DASH = '—';
const NONE: readonly BillHead[] = [];

const createdByText = ({ createdBy, createdByUserId }: BillHead, employees: readonly Person[]): string =>
  createdBy ?? (employees.find(({ value }) => Number(value) === createdByUserId)?.name || DASH);

export function BillTable({ view, desk, onOpen }: BillTableProps) {
  const { t } = useLanguage();
  const { rows, before, totalRecords, page, totalPages, isLoading, employees } = view;
  const columns = useColumns(rows ?? NONE, before, employees);
  const open = useMemo(() => ({ head: t('columns.action'), text: t('orders.view'), onOpen }), [t, onOpen]);
  const hasFailed = rows === null && !isLoading;
  const last = Math.min(before + (rows?.length ?? 0), totalRecords);
  return (
    <DataTable
      label={t('columns.orders')}
      columns={columns}
      rows={hasFailed ? NONE : rows}
      keyOf={({ uuid, salesOrderId }) => String(uuid ?? salesOrderId)}
      loading={isLoading}
      open={open}
      empty={
        hasFailed ? (
          <EmptyState title={t('orders.failedLoadOrders')}>
            <Button kind="outline" onClick={desk.loadBillPage}>
              {t('dashboard.retry')}
            </Button>
          </EmptyState>
        ) : (
          <EmptyState title={t(isNarrowed(view) ? 'orders.noOrdersMatch' : 'orders.noOrdersYet')} />
        )
      }
      pager={
        <Pager
          page={page}
          pages={totalPages}
          onPage={desk.turnTo}
          text={t('orders.showingOrders', { from: totalRecords === 0 ? 0 : before + 1, to: last, total: totalRecords })}
          previous={t('orders.previous')}
          next={t('orders.next')}
        />
      }
    />
  );
}

/** A column of invoice numbers stands only where a bill has one or waits for it. */
function useColumns(rows: readonly BillHead[], before: number, employees: readonly Person[]): readonly Column<BillHead>[] {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatDateTime } = useDates();
  const { invoiceDisplayOf, invoiceLabel } = useInvoiceTexts();
  const uploads = useSyncStatus();
  // biome-ignore lint/correctness/useExhaustiveDependencies: what an invoice number waits for changes with the uploads
  return useMemo(() => {
    const invoice: Column<BillHead> = {
      id: 'invoice',
      head: t('orders.invoiceNo'),
      cell: (bill) => (
        <span className={classNames('invoiceNumber', isInvoicePending(invoiceDisplayOf(bill)) && 'muted')}>
          {invoiceLabel(bill)}
        </span>
      ),
    };
    return [
      placeColumn(before),
      {
        id: 'receipt',
        head: t('orders.receiptNo'),
        bold: true,
        cell: ({ receiptNumber }) => (
          <div className="billNumber">
            <span className="num">{receiptNumber || DASH}</span> <ReceiptChip receiptNumber={receiptNumber} />
          </div>
        ),
      },
      ...(rows.some((bill) => invoiceDisplayOf(bill) !== null) ? [invoice] : []),
      {
        id: 'amount',
        head: t('orders.amount'),
        end: true,
        bold: true,
        cell: ({ netPrice }) => <Money amount={formatMoney(netPrice)} />,
      },
      { id: 'type', head: t('orders.orderType'), cell: (bill) => <StateBadge state={listedTypeOf(bill)} /> },
      { id: 'payment', head: t('orders.payment'), cell: (bill) => <StateBadge state={listedPaymentOf(bill)} /> },
      {
        id: 'date',
        head: t('columns.date'),
        cell: ({ orderedDate }) => <span className="num">{formatDateTime(orderedDate)}</span>,
      },
      { id: 'by', head: t('orders.createdBy'), cell: (bill) => createdByText(bill, employees) },
    ];
  }, [t, formatMoney, formatDateTime, invoiceDisplayOf, invoiceLabel, uploads, rows, before, employees]);
}
