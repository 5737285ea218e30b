import { PaymentStatus, STATUS_REFUND, STATUS_SALE } from '../../../../rules/shop/billing/billBody.ts';
import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import { billKeyOf } from '../../../../rules/shop/receipts/billRecord.ts';
import { useInvoiceTexts } from '../../../base/receipt/useInvoiceTexts.tsx';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { placeColumn } from '../../../kit/data/placeColumn.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { SourceBadge } from '../collect/SourceBadge.tsx';
import type { Listed } from './detailDesk.ts';

export interface BillsTableProps extends Listed<BillHead> {
  readonly onOpen: (bill: BillHead) => void;
}

interface State {
  readonly kind: 'success' | 'warning' | 'danger' | 'info';
  readonly key: TextKey;
}

function kindOf({ status }: BillHead): State {
  if (status === STATUS_SALE) return { kind: 'success', key: 'customers.sale' };
  if (status === STATUS_REFUND) return { kind: 'danger', key: 'customers.refund' };
  return { kind: 'warning', key: 'customers.pending' };
}

function paymentOf({ paymentStatus }: BillHead): State {
  switch (paymentStatus) {
    case PaymentStatus.Paid:
      return { kind: 'success', key: 'customers.paid' };
    case PaymentStatus.Pending:
      return { kind: 'warning', key: 'customers.pending' };
    case PaymentStatus.PartiallyPaid:
      return { kind: 'info', key: 'customers.partial' };
    default:
      return { kind: 'info', key: 'customers.na' };
  }
}

export function BillsTable({ rows, hasFailed, onOpen }: BillsTableProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatDateTime } = useDates();
  const { invoiceDisplayOf, invoiceLabel } = useInvoiceTexts();
  const badge = ({ kind, key }: State) => <Badge kind={kind}>{t(key)}</Badge>;
  const columns: readonly Column<BillHead>[] = [
    placeColumn(),
    {
      id: 'receipt',
      head: t('customers.receiptNo'),
      cell: (bill) => (
        <>
          <b className="num">{bill.receiptNumber || '—'}</b> <SourceBadge row={bill} onlineOnly />
          {invoiceDisplayOf(bill) && <small>{invoiceLabel(bill)}</small>}
        </>
      ),
    },
    {
      id: 'date',
      head: t('columns.date'),
      cell: ({ orderedDate }) => <span className="num">{formatDateTime(orderedDate)}</span>,
    },
    {
      id: 'net',
      head: t('customers.netPrice'),
      end: true,
      bold: true,
      cell: ({ netPrice }) => <Money amount={formatMoney(netPrice)} />,
    },
    { id: 'status', head: t('columns.status'), cell: (bill) => badge(kindOf(bill)) },
    { id: 'payment', head: t('customers.payment'), cell: (bill) => badge(paymentOf(bill)) },
  ];
  return (
    <DataTable
      label={t('customers.salesOrders')}
      columns={columns}
      rows={rows}
      keyOf={billKeyOf}
      open={{ head: t('columns.action'), text: t('customers.view'), onOpen }}
      empty={<EmptyState compact title={t(hasFailed ? 'orders.failedLoadOrders' : 'customers.noOrdersFound')} />}
    />
  );
}
