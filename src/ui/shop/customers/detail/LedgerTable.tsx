import type { LedgerEntry } from '../../../../rules/shop/customers/ledgerRecord.ts';
import { recordKeyOf } from '../../../../rules/shop/recordKey.ts';
import { dayAloneOf } from '../../../base/days/serverDate.ts';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { placeColumn } from '../../../kit/data/placeColumn.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { Listed } from './detailDesk.ts';

export function LedgerTable({ rows, hasFailed }: Listed<LedgerEntry>) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatDate, formatDateTime } = useDates();
  /** Most entries have a day without a time. */
  const moment = (value: string | null) => (dayAloneOf(value) === null ? formatDateTime(value) : formatDate(value));
  const columns: readonly Column<LedgerEntry>[] = [
    placeColumn(),
    {
      id: 'date',
      head: t('columns.date'),
      cell: ({ paymentDate, createdDate }) => <span className="num">{moment(paymentDate ?? createdDate)}</span>,
    },
    {
      id: 'type',
      head: t('columns.type'),
      cell: ({ kind }) =>
        kind === 'in' ? (
          <Badge kind="success">{t('customers.credit')}</Badge>
        ) : (
          <Badge kind="danger">{t('customers.debit')}</Badge>
        ),
    },
    {
      id: 'amount',
      head: t('customers.amount'),
      end: true,
      bold: true,
      cell: ({ amount }) => <Money amount={formatMoney(amount)} />,
    },
    { id: 'comment', head: t('customers.comment'), cell: ({ comment }) => <span dir="auto">{comment || '—'}</span> },
    { id: 'payment', head: t('customers.paymentType'), cell: ({ paymentTypeName }) => paymentTypeName || '—' },
  ];
  return (
    <DataTable
      label={t('customers.customerLedger')}
      columns={columns}
      rows={rows}
      keyOf={recordKeyOf}
      empty={<EmptyState compact title={t(hasFailed ? 'customers.failedLoadLedger' : 'customers.noLedgerEntries')} />}
    />
  );
}
