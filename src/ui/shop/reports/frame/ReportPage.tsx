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

/** What every report screen is given. */
export type ReportScreenProps = Pick<SidebarUse, 'onNavigate' | 'onLogout'>;

export interface ReportPageProps<Row> extends ReportScreenProps {
  readonly title: string;
  readonly report: Report<ReportAnswer<Row>>;
  readonly columns: readonly ReportColumn<Row>[];
  /** A ReportInfoPopover. */
  readonly how?: ReactNode;
  /** What this report asks beside its dates. */
  readonly filters?: Omit<ReportFiltersProps, 'report'>;
  /** KeyFigures; they keep their place while new ones load. */
  readonly figures?: ReactNode;
  /** For reports of several businesses at once. */
  readonly breakdown?: readonly SumColumn[];
  /** Of all rows, not only of the page; without rows there is no chart. */
  readonly charts?: (rows: readonly Row[]) => ReactNode;
  readonly table?: Pick<ReportTableProps<Row>, 'emptyKey' | 'promptKey' | 'cells' | 'shows'>;
  /** True: another page size turns the rows that are there over anew, without asking for them again. */
  readonly keepsRows?: boolean;
  /** Its figures are all there is. */
  readonly withoutTable?: boolean;
  /** Exports are offered with rows; true: also without. */
  readonly exportsAnyway?: boolean;
  readonly notes?: ReactNode;
}

/** Every report is this page; a screen says only what is its own. */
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
