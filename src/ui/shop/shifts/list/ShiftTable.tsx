import { useMemo } from 'react';
import type { ListedShift } from '../../../../rules/shop/shifts/shiftRecord.ts';
import { storedDifference } from '../../../../rules/shop/shifts/shiftTakings.ts';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { EmptyList } from '../../../frame/pages/EmptyList.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Pager } from '../../../kit/data/Pager.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { ShiftListDesk, ShiftListView } from './shiftListDesk.ts';
import { isClosed, isSortKey } from './shiftRows.ts';

export interface ShiftTableProps {
  readonly desk: ShiftListDesk;
  readonly view: ShiftListView;
  readonly found: readonly ListedShift[];
  /** Must stay the same function between renders, or all rows render again. */
  readonly onOpen: (shift: ListedShift) => void;
}

const DASH = '—';
const LOOKS = { exact: 'good', short: 'bad', over: 'warn' } as const;

export function ShiftTable({ desk, view, found, onOpen }: ShiftTableProps) {
  const { t } = useLanguage();
  const columns = useColumns();
  const open = useMemo(() => ({ head: t('columns.action'), text: t('shift.detail'), onOpen }), [t, onOpen]);
  const { shifts, isLoading, sort, page, pageSize } = view;
  const hasFailed = shifts === null && !isLoading;
  const before = (page - 1) * pageSize;
  const rows = found.slice(before, before + pageSize);
  return (
    <DataTable
      label={t('shift.shifts')}
      columns={columns}
      rows={shifts || hasFailed ? rows : null}
      keyOf={({ uuid, shiftNumber, openedAt }) => uuid || `${shiftNumber} ${openedAt}`}
      open={open}
      {...(sort && { sort })}
      onSort={(column) => isSortKey(column) && desk.sortBy(column)}
      empty={<EmptyList none={t('shift.noShiftsFound')} failed={hasFailed && t('shift.failedLoadShifts')} onRetry={desk.load} />}
      pager={
        <Pager
          page={page}
          pages={Math.max(1, Math.ceil(found.length / pageSize))}
          onPage={desk.turnTo}
          text={t('shift.showingEntries', {
            from: Math.min(before + 1, found.length),
            to: before + rows.length,
            total: found.length,
          })}
          previous={t('shift.previous')}
          next={t('shift.next')}
        />
      }
    />
  );
}

function useColumns(): readonly Column<ListedShift>[] {
  const { t } = useLanguage();
  const { formatMoney, getMoneyDecimals } = useMoney();
  const { formatDateTime } = useDates();
  return useMemo(() => {
    const money = (amount: number) => <Money amount={formatMoney(amount)} />;
    const difference = (shift: ListedShift) => (
      <b className={LOOKS[storedDifference(shift.difference, getMoneyDecimals()).kind]}>{money(shift.difference)}</b>
    );
    return [
      {
        id: 'shiftNumber',
        head: t('shift.shiftNumber'),
        cell: (shift) => String(shift.shiftNumber ?? ''),
        bold: true,
        sortable: true,
      },
      {
        id: 'shiftOpenedUser',
        head: t('shift.openedByCol'),
        cell: (shift) => shift.openedBy || DASH,
        sortable: true,
      },
      { id: 'shiftOpenedDate', head: t('shift.openingTime'), cell: (shift) => formatDateTime(shift.openedAt), sortable: true },
      {
        id: 'shiftClosingDate',
        head: t('shift.closingTime'),
        cell: (shift) => formatDateTime(shift.closedAt),
        sortable: true,
      },
      { id: 'expected', head: t('shift.expectedCash'), cell: (shift) => money(shift.figures.totalExpectedCashAmount), end: true },
      {
        id: 'actual',
        head: t('shift.actualCash'),
        cell: (shift) => (isClosed(shift) ? money(shift.cashOnEnd) : DASH),
        end: true,
      },
      { id: 'difference', head: t('shift.difference'), cell: (shift) => (isClosed(shift) ? difference(shift) : DASH), end: true },
      {
        id: 'status',
        head: t('columns.status'),
        cell: (shift) => (
          <Badge kind={isClosed(shift) ? 'success' : 'warning'}>{t(isClosed(shift) ? 'shift.closed' : 'shift.open')}</Badge>
        ),
      },
    ];
  }, [t, formatMoney, getMoneyDecimals, formatDateTime]);
}
