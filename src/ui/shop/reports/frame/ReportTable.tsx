import { type ReactNode, useMemo } from 'react';
import { isRecord, numberOf } from '../../../../rules/values.ts';
import { formatQuantity } from '../../../base/numbers/digits.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Tooltip } from '../../../kit/buttons/Tooltip.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Pager } from '../../../kit/data/Pager.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { Translate } from '../../../locales/translate.ts';
import { businessScopeLabel, isMultiBusinessReply } from './businessChoice.ts';
import { marginText, profitCellClass, profitCellValue } from './profitCells.ts';
import { isGap, type ReportColumn } from './reportColumn.ts';
import { areDaysAnswered, type ReportDesk, type ReportRow, type ReportView, rowsOnPage } from './reportDesk.ts';

export interface ReportTableProps {
  readonly label: string;
  readonly desk: ReportDesk;
  readonly view: ReportView;
  readonly columns: readonly ReportColumn[];
  /** Rows of several businesses say whose they are. */
  readonly withBusiness?: boolean;
  /** What is said when the days above had no rows. */
  readonly emptyKey?: TextKey;
  /** What is said before they were asked for. */
  readonly promptKey?: TextKey;
  /** By the column's key: cells that are more than words. The same object while nothing changes. */
  readonly cells?: Readonly<Record<string, (row: ReportRow) => ReactNode>> | undefined;
  /** Instead of the rows that came: some of them. */
  readonly rows?: readonly ReportRow[] | undefined;
  /** Of the page's rows, those to show; all are counted. */
  readonly shows?: ((row: ReportRow) => boolean) | undefined;
}

const DASH = '—';
const MANY_COLUMNS = 10;
const NUMBER_WIDTH = 46;

export function ReportTable({
  label,
  desk,
  view,
  columns,
  withBusiness,
  emptyKey = 'reports.noRowsForPeriod',
  promptKey = 'reports.selectDateRangePrompt',
  cells,
  rows = view.allData,
  shows = () => true,
}: ReportTableProps) {
  const { t } = useLanguage();
  const { responseExtra, currentPage, pageSize, isLoading, pageProblem } = view;
  const before = (currentPage - 1) * pageSize;
  const page = rowsOnPage(rows, view);
  const shown = useReportColumns(columns, before, withBusiness === true && isMultiBusinessReply(responseExtra), cells);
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

function useReportColumns(
  columns: readonly ReportColumn[],
  before: number,
  ofSeveral: boolean,
  cells: ReportTableProps['cells'],
): readonly Column<ReportRow>[] {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  return useMemo(() => {
    const [first, ...others] = columns.map((column) => {
      const own = cells?.[column.key];
      return { ...reportColumn(column, t, (amount) => formatMoney(amount)), ...(own && { cell: own }) };
    });
    const number = { id: '#', head: '#', end: true, cell: (_: ReportRow, at: number) => before + at + 1, pinnedAt: 0 };
    const business = {
      id: 'business',
      head: t('reports.bizLabel'),
      cell: (row: ReportRow) => <span dir="auto">{businessScopeLabel(row, t)}</span>,
    };
    return first
      ? [number, { ...first, bold: true, pinnedAt: NUMBER_WIDTH }, ...(ofSeveral ? [business] : []), ...others]
      : [number];
  }, [columns, before, ofSeveral, cells, t, formatMoney]);
}

type AmountText = (amount: number, row: ReportRow) => string;

/** `gapsShow`: an amount that the server didn't tell is a dash, and not 0. */
export function reportColumn(column: ReportColumn, t: Translate, amountText: AmountText, gapsShow = false): Column<ReportRow> {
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
    cell: (row) => (
      <span className={profitCellClass(column, row, end ? 'num' : typed ? 'typed' : undefined)} dir={end ? undefined : 'auto'}>
        {reportCell(column, row, amountText, gapsShow)}
      </span>
    ),
  };
}

function reportCell(column: ReportColumn, row: ReportRow, amountText: AmountText, gapsShow: boolean): ReactNode {
  const value = profitCellValue(column, row);
  if (column.write) return column.write(row) || DASH;
  if (isGap(column, value, gapsShow)) return DASH;
  if (column.currency) return <Money amount={amountText(numberOf(value), row)} />;
  if (column.percent) return marginText(numberOf(value));
  if (column.qty) return formatQuantity(numberOf(value));
  return isRecord(value) ? DASH : String(value);
}
