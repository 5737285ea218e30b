import { numberOf } from '../../../../rules/values.ts';
import { RowChart } from '../../../kit/charts/RowChart.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ChartFrame } from '../frame/ChartFrame.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import type { ReportRow } from '../frame/reportDesk.ts';
import { cutAxisLabel } from '../frame/reportTexts.ts';
import { useChartTexts } from '../frame/useChartTexts.tsx';
import { useReport } from '../frame/useReport.tsx';

const COLUMNS: readonly ReportColumn[] = [
  { key: 'rank', labelKey: 'reports.rank' },
  { key: 'productName', labelKey: 'columns.product' },
  { key: 'categoryName', labelKey: 'columns.category' },
  { key: 'qtySold', labelKey: 'reports.qtySold', qty: true },
  { key: 'totalRevenue', labelKey: 'reports.totalRevenue', currency: true },
  { key: 'avgPrice', labelKey: 'reports.avgPrice', currency: true },
];

export default function FastSellingProducts(props: ReportScreenProps) {
  const { t } = useLanguage();
  return (
    <ReportPage
      {...props}
      title={t('reports.fastSellingProducts')}
      report={useReport('FastSellingProducts')}
      columns={COLUMNS}
      charts={(rows) => <TopSellingChart rows={rows} />}
    />
  );
}

function TopSellingChart({ rows }: { readonly rows: readonly ReportRow[] }) {
  const { t } = useLanguage();
  const { shortCount, wholeCount } = useChartTexts();
  const names = rows.map(({ productName }) => String(productName ?? ''));
  const title = t('reports.chartTopSellingProducts');
  return (
    <ChartFrame title={title}>
      <RowChart
        label={title}
        names={names}
        shortNames={names.map(cutAxisLabel)}
        series={{ name: t('reports.qtySold'), values: rows.map(({ qtySold }) => numberOf(qtySold)), look: 2 }}
        short={shortCount}
        whole={wholeCount}
      />
    </ChartFrame>
  );
}
