import { useMemo } from 'react';
import { useSaid } from '../../base/useSaid.tsx';
import { Select } from '../../kit/choices/Select.tsx';
import { type Column, DataTable } from '../../kit/data/DataTable.tsx';
import { Pager } from '../../kit/data/Pager.tsx';
import { placeColumn } from '../../kit/data/placeColumn.tsx';
import { Toolbar } from '../../kit/data/Toolbar.tsx';
import { EmptyState } from '../../kit/empty/EmptyState.tsx';
import { SearchInput } from '../../kit/fields/SearchInput.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { ListFrame } from '../pages/ListFrame.tsx';
import { type ListDesk, type ListRow, type ListView, PAGE_SIZES } from './desk/listDesk.ts';
import './lists.css';

export interface ListTableProps<Row extends ListRow> {
  readonly desk: ListDesk<Row>;
  readonly view: ListView<Row>;
  readonly keyOf: (row: Row) => string;
  /** What the rows are, for screen readers. */
  readonly label: string;
  /** Must be the same array while nothing changes. The columns' ids are the fields by which the rows are sorted. */
  readonly columns: readonly Column<Row>[];
  /** The texts of an empty table: `noneFound` after a search, `noneYet` for an empty list. */
  readonly noneFound: string;
  readonly noneYet: string;
}

const KEYS = 'actions'; // the column with the RowButtons

export function ListTable<Row extends ListRow>(props: ListTableProps<Row>) {
  const { desk, view, keyOf, label, columns, noneFound, noneYet } = props;
  const { t } = useLanguage();
  const say = useSaid();
  const { rows: all, loading, problem, search, sort, pageSize } = view;
  const { page, pages, before, rows, total } = desk.shown();
  const numbered = useMemo(
    () => [placeColumn<Row>(before), ...columns.map((column) => (column.id === KEYS ? { ...column, staysLast: true } : column))],
    [before, columns],
  );
  return (
    <ListFrame
      tools={
        <Toolbar
          end={
            <SearchInput
              className="listSearch"
              label={t('settings.searchLabel')}
              placeholder={t('settings.searchPlaceholder')}
              value={search}
              onChange={desk.find}
            />
          }
        >
          <span>{t('settings.show')}</span>
          <Select
            label={t('settings.entries')}
            options={PAGE_SIZES.map((size) => ({ value: String(size), text: String(size) }))}
            value={String(pageSize)}
            onChange={(size) => desk.setPageSize(Number(size))}
          />
          <span>{t('settings.entries')}</span>
        </Toolbar>
      }
      problem={problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>}
    >
      {(all !== null || problem === null) && (
        <div className="listTable">
          <DataTable
            label={label}
            columns={numbered}
            rows={all && rows}
            loading={loading}
            keyOf={keyOf}
            {...(sort && { sort })}
            onSort={desk.sortBy}
            empty={problem === null && <EmptyState title={search === '' ? noneYet : noneFound} />}
            pager={
              <Pager
                page={page}
                pages={pages}
                onPage={desk.turnTo}
                text={t('settings.showingEntries', { from: Math.min(before + 1, total), to: before + rows.length, total })}
                previous={t('settings.previous')}
                next={t('settings.next')}
              />
            }
          />
        </div>
      )}
    </ListFrame>
  );
}
