import { useMemo } from 'react';
import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import { isInvoicePending } from '../../../../rules/shop/receipts/invoiceNumber.ts';
import { useInvoiceTexts } from '../../../base/receipt/useInvoiceTexts.tsx';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { useSyncStatus } from '../../../base/useSyncStatus.tsx';
import { BillPages } from '../../../frame/lists/BillPages.tsx';
import { classNames } from '../../../kit/base/classNames.ts';
import type { Column } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { placeColumn } from '../../../kit/data/placeColumn.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReceiptChip } from '../ReceiptChip.tsx';
import { listedPaymentOf, listedTypeOf } from './billWords.ts';
import { type HistoryDesk, type HistoryView, isNarrowed, type Person } from './historyDesk.ts';
import { StateBadge } from './StateBadge.tsx';

export interface BillTableProps {
  readonly view: HistoryView;
  readonly desk: HistoryDesk;
  /** Must stay the same function between renders, or all rows render again. */
  readonly onOpen: (bill: BillHead) => void;
}

const DASH = '—';
const NONE: readonly BillHead[] = [];

const createdByText = ({ createdBy, createdByUserId }: BillHead, employees: readonly Person[]): string =>
  createdBy ?? (employees.find(({ value }) => Number(value) === createdByUserId)?.name || DASH);

export function BillTable({ view, desk, onOpen }: BillTableProps) {
  const { t } = useLanguage();
  const { rows, before, totalRecords, page, totalPages, isLoading, employees } = view;
  return (
    <BillPages
      label={t('columns.orders')}
      columns={useColumns(rows ?? NONE, before, employees)}
      rows={rows}
      loading={isLoading}
      before={before}
      total={totalRecords}
      page={page}
      pages={totalPages}
      noneKey={isNarrowed(view) ? 'orders.noOrdersMatch' : 'orders.noOrdersYet'}
      onPage={desk.turnTo}
      onRetry={desk.loadBillPage}
      onOpen={onOpen}
    />
  );
}

/** The column of invoice numbers is left out when no bill on the page has one or waits for one. */
function useColumns(rows: readonly BillHead[], before: number, employees: readonly Person[]): readonly Column<BillHead>[] {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatDateTime } = useDates();
  const { invoiceDisplayOf, invoiceLabel } = useInvoiceTexts();
  const uploads = useSyncStatus();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the text of an awaited invoice number changes with the uploads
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
        cell: (bill) => (
          <div className="billNumber">
            <span className="num">{bill.receiptNumber || DASH}</span> <ReceiptChip bill={bill} />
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
