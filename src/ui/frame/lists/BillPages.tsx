import { useMemo } from 'react';
import type { BillHead } from '../../../rules/shop/receipts/billRecord.ts';
import { billKeyOf } from '../../../rules/shop/receipts/billRecord.ts';
import { DataTable, type DataTableProps } from '../../kit/data/DataTable.tsx';
import { Pager, type PagerProps } from '../../kit/data/Pager.tsx';
import type { TextKey } from '../../locales/english/dictionary.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { EmptyList } from '../pages/EmptyList.tsx';

export interface BillPagesProps
  extends Pick<DataTableProps<BillHead>, 'label' | 'columns' | 'rows' | 'loading'>,
    Pick<PagerProps, 'page' | 'pages' | 'onPage'> {
  /** The number of bills on the previous pages. */
  readonly before: number;
  readonly total: number;
  /** The text when there are no bills. */
  readonly noneKey: TextKey;
  readonly onRetry: () => void;
  /** Must be the same function while nothing changes. */
  readonly onOpen: (bill: BillHead) => void;
}

const NONE: readonly BillHead[] = [];

/** A list of bills, page by page. A press opens one. */
export function BillPages({ rows, page, pages, onPage, before, total, noneKey, onRetry, onOpen, ...table }: BillPagesProps) {
  const { t } = useLanguage();
  const open = useMemo(() => ({ head: t('columns.action'), text: t('orders.view'), onOpen }), [t, onOpen]);
  const hasFailed = rows === null && !table.loading;
  const to = Math.min(before + (rows?.length ?? 0), total);
  return (
    <DataTable
      {...table}
      rows={hasFailed ? NONE : rows}
      keyOf={billKeyOf}
      open={open}
      empty={<EmptyList none={t(noneKey)} failed={hasFailed && t('orders.failedLoadOrders')} onRetry={onRetry} />}
      pager={
        <Pager
          page={page}
          pages={pages}
          onPage={onPage}
          text={t('orders.showingOrders', { from: total === 0 ? 0 : before + 1, to, total })}
          previous={t('orders.previous')}
          next={t('orders.next')}
        />
      }
    />
  );
}
