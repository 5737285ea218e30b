import { numberOf } from '../../../../rules/values.ts';
import { BarChart } from '../../../kit/charts/BarChart.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ChartFrame } from '../frame/ChartFrame.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import type { ReportRow } from '../frame/reportDesk.ts';
import { useChartTexts } from '../frame/useChartTexts.tsx';
import { useReport } from '../frame/useReport.tsx';

const COLUMNS: readonly ReportColumn[] = [
  { key: 'hourLabel', labelKey: 'reports.hour' },
  { key: 'transactionCount', labelKey: 'reports.transactions', count: true },
  { key: 'itemsSold', labelKey: 'reports.itemsSold', qty: true },
  { key: 'grossSale', labelKey: 'reports.grossSale', currency: true },
  { key: 'discount', labelKey: 'reports.discount', currency: true },
  { key: 'tax', labelKey: 'reports.tax', currency: true },
  { key: 'netSale', labelKey: 'reports.netSale', currency: true },
];

export default function HourlySales(props: ReportScreenProps) {
  const { t } = useLanguage();
  return (
    <ReportPage
      {...props}
      title={t('reports.hourlySales')}
      report={useReport('HourlySales')}
      columns={COLUMNS}
      charts={(rows) => <HourlySalesCharts rows={rows} />}
    />
  );
}

/** Money and bills have nothing in common that one axis could show. */
function HourlySalesCharts({ rows }: { readonly rows: readonly ReportRow[] }) {
  const { t } = useLanguage();
  const { shortMoney, wholeMoney, shortCount, wholeCount } = useChartTexts();
  const names = rows.map(({ hourLabel }) => String(hourLabel ?? ''));
  const valuesOf = (field: string) => rows.map((row) => numberOf(row[field]));
  const [sales, bills] = [t('reports.netSale'), t('reports.transactions')];
  return (
    <>
      <ChartFrame title={`${t('reports.hourlySales')} · ${sales}`}>
        <BarChart
          label={sales}
          names={names}
          series={[{ name: sales, values: valuesOf('netSale') }]}
          short={shortMoney}
          whole={wholeMoney}
        />
      </ChartFrame>
      <ChartFrame title={`${t('reports.hourlySales')} · ${bills}`}>
        <BarChart
          label={bills}
          names={names}
          series={[{ name: bills, values: valuesOf('transactionCount'), look: 1 }]}
          short={shortCount}
          whole={wholeCount}
          height={200}
        />
      </ChartFrame>
    </>
  );
}
