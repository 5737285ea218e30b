import { type ReactNode, useMemo } from 'react';
import type { ReportAnswer } from '../../../../rules/shop/reports/reportFields.ts';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { Tooltip } from '../../../kit/buttons/Tooltip.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { Pager } from '../../../kit/data/Pager.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { DASH, FigureCell } from './FigureCell.tsx';
import type { ReportRow } from './reportAnswer.ts';
import type { ReportColumn } from './reportColumn.ts';
import { areDaysAnswered, type ReportDesk, type ReportView, rowsOnPage } from './reportDesk.ts';

export interface ReportTableProps<Row> {
  readonly label: string;
  readonly desk: ReportDesk;
  readonly view: ReportView<ReportAnswer<Row>>;
  readonly columns: readonly ReportColumn<Row>[];
  /** The text for an empty table after a search. */
  readonly emptyKey?: TextKey;
  /** The text for an empty table before the search. */
  readonly promptKey?: TextKey;
  /** Cells that are more than text, by the column's key. It must stay the same object between renders. */
  readonly cells?: ReportCells<Row>;
  /** Chooses which rows of the open page are shown; the counts include the others too. */
  readonly shows?: (row: Row) => boolean;
}

export type ReportCells<Row> = { readonly [Key in keyof Row]?: (row: Row) => ReactNode };

const MANY_COLUMNS = 10;
const NUMBER_WIDTH = 46;

export function ReportTable<Row extends ReportRow>({
  label,
  desk,
  view,
  columns,
  emptyKey = 'reports.noRowsForPeriod',
  promptKey = 'reports.selectDateRangePrompt',
  cells,
  shows = () => true,
}: ReportTableProps<Row>) {
  const { t } = useLanguage();
  const { answer, currentPage, pageSize, isLoading, pageProblem } = view;
  const { rows } = answer;
  const before = (currentPage - 1) * pageSize;
  const page = rowsOnPage(view);
  const shown = useReportColumns(columns, before, cells);
  const pages = Math.max(1, Math.ceil(rows.length / pageSize));
  return (
    <DataTable
      label={label}
      columns={shown}
      rows={page.filter(shows)}
      keyOf={(row) => String(rows.indexOf(row))}
      loading={isLoading}
      wide={shown.length > MANY_COLUMNS}
      empty={!isLoading && !pageProblem && <EmptyState title={t(areDaysAnswered(view) ? emptyKey : promptKey)} />}
      pager={
        pages > 1 && (
          <Pager
            page={currentPage}
            pages={pages}
            onPage={desk.turnTo}
            text={t('reports.showingRangeEntries', { from: before + 1, to: before + page.length, total: rows.length })}
            previous={t('reports.previous')}
            next={t('reports.next')}
          />
        )
      }
    />
  );
}

function useReportColumns<Row extends ReportRow>(
  columns: readonly ReportColumn<Row>[],
  before: number,
  cells: ReportCells<Row> | undefined,
): readonly Column<Row>[] {
  const { t } = useLanguage();
  const money = useMoney();
  const { formatDate } = useDates();
  return useMemo(() => {
    const wordsIn = ({ key, day, write }: ReportColumn<Row>, row: Row) => {
      if (write) return write(row, t);
      return day ? formatDate(row[key]) : String(row[key] ?? '');
    };
    const [first, ...others] = columns.map((column): Column<Row> => {
      const { key, labelKey, aboutKey, currency, qty, percent, count, typed } = column;
      const head = t(labelKey);
      const end = Boolean(currency || qty || percent || count);
      return {
        id: key,
        head: aboutKey ? (
          <Tooltip text={t(aboutKey)}>
            <span>{head}</span>
          </Tooltip>
        ) : (
          head
        ),
        end,
        cell:
          cells?.[key] ??
          ((row) =>
            end ? (
              <FigureCell column={column} row={row} money={money} />
            ) : (
              <span className={typed ? 'typed' : undefined} dir="auto">
                {wordsIn(column, row) || DASH}
              </span>
            )),
      };
    });
    const number: Column<Row> = { id: '#', head: '#', end: true, cell: (_, at) => before + at + 1, pinnedAt: 0 };
    return first ? [number, { ...first, bold: true, pinnedAt: NUMBER_WIDTH }, ...others] : [number];
  }, [columns, before, cells, t, money, formatDate]);
}
