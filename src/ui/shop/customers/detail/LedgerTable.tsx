import type { LedgerRecord } from '../../../../contracts/records.ts';
import { entryAmount, isMoneyIn } from '../../../../rules/shop/customers/ledgerEntries.ts';
import { text } from '../../../../rules/values.ts';
import { dayAloneOf } from '../../../base/days/serverDate.ts';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { placeColumn } from '../../../kit/data/placeColumn.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { Listed } from './detailDesk.ts';

export function LedgerTable({ rows, hasFailed }: Listed<LedgerRecord>) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatDate, formatDateTime } = useDates();
  /** Most entries name a day without a time. */
  const moment = (value: unknown) => (dayAloneOf(value) === null ? formatDateTime(value) : formatDate(value));
  const columns: readonly Column<LedgerRecord>[] = [
    placeColumn(),
    {
      id: 'date',
      head: t('columns.date'),
      cell: ({ paymentDate, createdDate }) => <span className="num">{moment(paymentDate || createdDate)}</span>,
    },
    {
      id: 'type',
      head: t('columns.type'),
      cell: (entry) =>
        isMoneyIn(entry) ? (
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
      cell: (entry) => <Money amount={formatMoney(entryAmount(entry))} />,
    },
    { id: 'comment', head: t('customers.comment'), cell: ({ comment }) => <span dir="auto">{text(comment) ?? '—'}</span> },
    { id: 'payment', head: t('customers.paymentType'), cell: ({ paymentTypeName }) => text(paymentTypeName) ?? '—' },
  ];
  return (
    <DataTable
      label={t('customers.customerLedger')}
      columns={columns}
      rows={rows}
      keyOf={({ serverId, id, uuid }) => String(serverId ?? id ?? uuid)}
      empty={<EmptyState compact title={t(hasFailed ? 'customers.failedLoadLedger' : 'customers.noLedgerEntries')} />}
    />
  );
}
