import { numberOf } from '../../../../rules/values.ts';
import { BarChart } from '../../../kit/charts/BarChart.tsx';
import { Legend } from '../../../kit/charts/Legend.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ChartFrame } from '../frame/ChartFrame.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import type { ReportRow } from '../frame/reportDesk.ts';
import { useChartTexts } from '../frame/useChartTexts.tsx';
import { useReport } from '../frame/useReport.tsx';

const COLUMNS: readonly ReportColumn[] = [
  { key: 'taxName', labelKey: 'reports.taxName' },
  { key: 'taxRate', labelKey: 'reports.taxRate', count: true },
  { key: 'taxableAmount', labelKey: 'reports.taxableAmount', currency: true },
  { key: 'taxCollected', labelKey: 'reports.taxCollected', currency: true },
  { key: 'refundTax', labelKey: 'reports.refundTax', currency: true },
  { key: 'netTax', labelKey: 'reports.netTax', currency: true },
];

/** A row a tax, as the shop declares them. */
export default function TaxSummary(props: ReportScreenProps) {
  const { t } = useLanguage();
  return (
    <ReportPage
      {...props}
      title={t('reports.taxSummary')}
      report={useReport('TaxSummary')}
      columns={COLUMNS}
      charts={(rows) => <TaxSummaryChart rows={rows} />}
    />
  );
}

function TaxSummaryChart({ rows }: { readonly rows: readonly ReportRow[] }) {
  const { t } = useLanguage();
  const { shortMoney, wholeMoney } = useChartTexts();
  const title = t('reports.taxSummary');
  const series = [
    { name: t('reports.taxableAmount'), values: rows.map(({ taxableAmount }) => numberOf(taxableAmount)), look: 1 },
    { name: t('reports.netTax'), values: rows.map(({ netTax }) => numberOf(netTax)), look: 3 },
  ];
  return (
    <ChartFrame title={title} legend={<Legend kind="areas" series={series} />}>
      <BarChart
        label={title}
        names={rows.map(({ taxName }) => String(taxName ?? ''))}
        series={series}
        short={shortMoney}
        whole={wholeMoney}
      />
    </ChartFrame>
  );
}
