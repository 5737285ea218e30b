import { type ReactNode, useMemo } from 'react';
import { customerPhoneOf } from '../../../../rules/shop/customers/customerRecord.ts';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { Avatar } from '../../../kit/data/Avatar.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Pager } from '../../../kit/data/Pager.tsx';
import { placeColumn } from '../../../kit/data/placeColumn.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { avatarColourOf } from '../avatarColour.ts';
import { CollectionDueBadge } from '../collect/CollectionDueBadge.tsx';
import { BalanceCell } from './BalanceCell.tsx';
import type { CustomerRow, SortColumn } from './customerRows.ts';
import type { DirectoryDesk, DirectoryView } from './directoryDesk.ts';

export interface CustomerTableProps {
  readonly view: DirectoryView;
  readonly desk: DirectoryDesk;
  /** Shown in place of the rows when there are none. */
  readonly empty: ReactNode;
}

const DASH = '—';
const NONE: readonly CustomerRow[] = [];
const SORTED: ReadonlySet<string> = new Set<SortColumn>([
  'displayName',
  'totalBalance',
  'totalSpent',
  'totalOrders',
  'lastVisitDate',
]);
const isSortColumn = (column: string): column is SortColumn => SORTED.has(column);

export function CustomerTable({ view, desk, empty }: CustomerTableProps) {
  const { t } = useLanguage();
  const { rows, before, found, page, pageSize, order, isLoading } = view;
  const columns = useColumns(before);
  const open = useMemo(
    () => ({
      head: t('columns.action'),
      text: t('customers.view'),
      onOpen: ({ customer }: CustomerRow) => desk.openProfile(customer),
    }),
    [t, desk],
  );
  const hasFailed = rows === null && !isLoading;
  return (
    <DataTable
      label={t('customers.title')}
      columns={columns}
      rows={hasFailed ? NONE : rows}
      keyOf={({ key }) => key}
      loading={rows === null}
      {...(order && { sort: order })}
      onSort={(column) => isSortColumn(column) && desk.sortBy(column)}
      open={open}
      empty={empty}
      pager={
        <Pager
          page={page}
          pages={Math.max(1, Math.ceil(found / pageSize))}
          onPage={desk.turnTo}
          text={t('customers.showingEntries', {
            from: found === 0 ? 0 : before + 1,
            to: Math.min(before + pageSize, found),
            total: found,
          })}
          previous={t('customers.previous')}
          next={t('customers.next')}
        />
      }
    />
  );
}

function useColumns(before: number): readonly Column<CustomerRow>[] {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatDate } = useDates();
  return useMemo(
    () => [
      placeColumn(before),
      { id: 'displayName', head: t('columns.customer'), sortable: true, cell: (row) => <Who row={row} /> },
      { id: 'totalBalance', head: t('columns.balance'), sortable: true, cell: (row) => <Owes row={row} /> },
      {
        id: 'totalSpent',
        head: t('columns.totalSpent'),
        end: true,
        sortable: true,
        cell: ({ customer }) => <Money amount={formatMoney(customer.totalSpent)} />,
      },
      {
        id: 'totalOrders',
        head: t('columns.orders'),
        end: true,
        sortable: true,
        cell: ({ customer }) => <span className="num">{customer.totalOrders}</span>,
      },
      {
        id: 'lastVisitDate',
        head: t('columns.lastVisit'),
        sortable: true,
        cell: ({ customer }) => <span className="num">{formatDate(customer.lastVisitDate)}</span>,
      },
    ],
    [t, formatMoney, formatDate, before],
  );
}

function Who({ row: { customer } }: { readonly row: CustomerRow }) {
  const name = customer.displayName;
  return (
    <div className="who">
      <Avatar letters={[...name][0]?.toUpperCase() ?? '?'} colour={avatarColourOf(name)} />
      <div>
        <b className="cut" dir="auto" title={name}>
          {name}
        </b>
        <small>
          <span className="num">{customerPhoneOf(customer) || DASH}</span>
        </small>
      </div>
    </div>
  );
}

function Owes({ row: { balance, due } }: { readonly row: CustomerRow }) {
  const { t } = useLanguage();
  const { formatShortDate } = useDates();
  return (
    <span
      className="owes"
      title={due.dateKey === null ? undefined : `${t('customers.nextCollection')}: ${formatShortDate(due.dateKey)}`}
    >
      <BalanceCell balance={balance} />
      <CollectionDueBadge status={due} />
    </span>
  );
}
