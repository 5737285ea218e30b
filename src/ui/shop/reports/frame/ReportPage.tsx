import type { ReactNode } from 'react';
import type { ReportAnswer } from '../../../../rules/shop/reports/reportFields.ts';
import { MoneyProvider } from '../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../base/screenId.ts';
import { useSaid } from '../../../base/useSaid.tsx';
import { useTaxWord } from '../../../base/useTaxWord.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import type { SidebarUse } from '../../../frame/useSidebar.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { Toolbar } from '../../../kit/data/Toolbar.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { BusinessBreakdown } from './BusinessBreakdown.tsx';
import { KeptFigures } from './KeptFigures.tsx';
import { ReportExports } from './ReportExports.tsx';
import { ReportFilters, type ReportFiltersProps } from './ReportFilters.tsx';
import { ReportFrame } from './ReportFrame.tsx';
import { ReportTable, type ReportTableProps } from './ReportTable.tsx';
import type { ReportRow } from './reportAnswer.ts';
import type { ReportColumn, SumColumn } from './reportColumn.ts';
import { areDaysAnswered, REPORT_PAGE_SIZES } from './reportDesk.ts';
import type { Report } from './useReport.tsx';

/** The props of every report screen. */
export type ReportScreenProps = Pick<SidebarUse, 'onNavigate' | 'onLogout'>;

export interface ReportPageProps<Row> extends ReportScreenProps {
  readonly title: string;
  readonly report: Report<ReportAnswer<Row>>;
  readonly columns: readonly ReportColumn<Row>[];
  /** A `ReportInfoPopover`. */
  readonly how?: ReactNode;
  /** The filters that this report has beside its dates. */
  readonly filters?: Omit<ReportFiltersProps, 'report'>;
  /** `KeyFigures`, which keep their place while new ones load. */
  readonly figures?: ReactNode;
  /** The columns of the table that compares several businesses. */
  readonly breakdown?: readonly SumColumn[];
  /** Gets all rows, not only those of the open page. Without rows there are no charts. */
  readonly charts?: (rows: readonly Row[]) => ReactNode;
  readonly table?: Pick<ReportTableProps<Row>, 'emptyKey' | 'promptKey' | 'cells' | 'shows'>;
  /** True: another page size divides the loaded rows anew. Otherwise it searches again. */
  readonly keepsRows?: boolean;
  /** True for a report that has only key figures. */
  readonly withoutTable?: boolean;
  /** True: the files are offered even when there are no rows. */
  readonly exportsAnyway?: boolean;
  readonly notes?: ReactNode;
}

/** The page that all reports share; a screen passes only what is special about its report. */
export function ReportPage<Row extends ReportRow>({
  title,
  report,
  columns,
  onNavigate,
  onLogout,
  ...own
}: ReportPageProps<Row>) {
  const { t } = useLanguage();
  const say = useSaid();
  useTaxWord();
  const { desk, view, money } = report;
  const { isLoading, pageSize, currentPage, pageProblem, answer, origin } = view;
  const { rows } = answer;
  const { businesses, keptAt } = origin;
  const hasSums = !businesses?.hasSeveralCurrencies;
  const isThere = !isLoading && hasSums && rows.length > 0;
  const before = (currentPage - 1) * pageSize;
  return (
    <AdminLayout
      currentScreen={ScreenId.REPORTS}
      title={title}
      back={{ text: t('reports.backToReports'), onBack: () => onNavigate(ScreenId.REPORTS) }}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <MoneyProvider money={money}>
        <ReportFrame
          how={own.how}
          filter={<ReportFilters report={report} {...own.filters} />}
          figures={
            <>
              <KeptFigures at={keptAt} />
              {hasSums && own.figures}
            </>
          }
          byBusiness={
            !isLoading && businesses && own.breakdown && <BusinessBreakdown businesses={businesses} columns={own.breakdown} />
          }
          charts={isThere && own.charts?.(rows)}
          exports={
            <>
              {(isThere || (own.exportsAnyway && !isLoading && hasSums)) && (
                <ReportExports desk={desk} view={view} count={own.withoutTable ? null : rows.length} />
              )}
              {pageProblem && <ErrorAlert onClose={desk.clearPageProblem}>{say(pageProblem)}</ErrorAlert>}
            </>
          }
          table={
            !own.withoutTable &&
            (hasSums || isLoading) && (
              <Sheet flush>
                <Toolbar
                  end={
                    <span>
                      {rows.length === 0
                        ? !isLoading && areDaysAnswered(view) && t('reports.zeroEntries')
                        : t('reports.showingRange', {
                            from: before + 1,
                            to: Math.min(before + pageSize, rows.length),
                            total: rows.length,
                          })}
                    </span>
                  }
                >
                  <span>{t('reports.show')}</span>
                  <Select
                    label={t('reports.entries')}
                    options={REPORT_PAGE_SIZES.map((size) => ({ value: String(size), text: String(size) }))}
                    value={String(pageSize)}
                    onChange={(size) => {
                      desk.setPageSize(Number(size));
                      if (!own.keepsRows) void desk.search();
                    }}
                  />
                  <span>{t('reports.entries')}</span>
                </Toolbar>
                <ReportTable label={title} desk={desk} view={view} columns={columns} {...own.table} />
              </Sheet>
            )
          }
          notes={!isLoading && hasSums && own.notes}
        />
      </MoneyProvider>
    </AdminLayout>
  );
}
