import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { useAfter } from '../../../kit/base/useAfter.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ColumnsOf } from '../frame/reportColumn.ts';
import { SharesChart } from '../frame/SharesChart.tsx';
import { useReport } from '../frame/useReport.tsx';
import { DISCOUNT_OVERVIEW, discountOverview, readDiscountSummary } from './discountReport.ts';

const COLUMNS: ColumnsOf<typeof readDiscountSummary> = [
  { key: 'name', labelKey: 'columns.name' },
  { key: 'orderCount', labelKey: 'reports.orderCount', count: true },
  { key: 'totalDiscount', labelKey: 'reports.totalDiscount', currency: true },
  { key: 'avgDiscount', labelKey: 'reports.avgDiscount', currency: true },
];
const VIEWS = [
  [DISCOUNT_OVERVIEW, 'reports.plOverview'],
  [2, 'reports.plByProduct'],
  [3, 'reports.discByEmployee'],
] as const;
const FIRST_VIEW = { extraParams: { groupBy: DISCOUNT_OVERVIEW } };

export default function DiscountSummary(props: ReportScreenProps) {
  const { t } = useLanguage();
  const report = useReport('DiscountSummary', readDiscountSummary, FIRST_VIEW);
  const { desk, view } = report;
  const overview = discountOverview(view);
  const isSlow = useAfter(view.isLoading);
  const { formatMoney } = report.money;
  return (
    <ReportPage
      {...props}
      title={t('reports.discountSummary')}
      report={report}
      columns={COLUMNS}
      filters={{
        after: (
          <Select
            label={t('reports.plView')}
            value={String(view.extraParams.groupBy)}
            options={VIEWS.map(([value, key]) => ({ value: String(value), text: t(key) }))}
            onChange={(value) => {
              desk.setExtraParams({ groupBy: Number(value) });
              void desk.search();
            }}
          />
        ),
      }}
      figures={
        overview && (
          <KeyFigures
            label={t('reports.plOverview')}
            figures={[
              { label: t('reports.discOrders'), figure: String(overview.ordersWithDiscount ?? 0) },
              { label: t('reports.totalDiscount'), figure: formatMoney(overview.totalDiscountAmount) },
              { label: t('reports.avgDiscount'), figure: formatMoney(overview.avgDiscountPerOrder) },
              { label: t('reports.discPercentOfGross'), figure: `${(overview.discountPercentOfGross ?? 0).toFixed(1)}%` },
            ].map(({ label, figure }) => ({ label, figure: isSlow ? null : figure }))}
          />
        )
      }
      exportsAnyway={overview !== null}
      charts={(rows) => (
        <SharesChart
          ring
          title={t('reports.chartDiscountBreakdown')}
          slices={rows.map(({ name, totalDiscount }) => ({ name, value: totalDiscount }))}
        />
      )}
    />
  );
}
