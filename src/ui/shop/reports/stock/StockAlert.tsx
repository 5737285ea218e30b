import { useMemo } from 'react';
import { numberOf } from '../../../../rules/values.ts';
import { BarChart } from '../../../kit/charts/BarChart.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ChartFrame } from '../frame/ChartFrame.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import type { ReportRow } from '../frame/reportDesk.ts';
import { cutAxisLabel } from '../frame/reportTexts.ts';
import { useChartTexts } from '../frame/useChartTexts.tsx';
import { useReport } from '../frame/useReport.tsx';
import { stockStatusText } from './stockStatusText.ts';

/** What is out of stock or low on it. */
export default function StockAlert(props: ReportScreenProps) {
  const { t } = useLanguage();
  const columns = useMemo(
    (): readonly ReportColumn[] => [
      { key: 'productName', labelKey: 'columns.product' },
      { key: 'category', labelKey: 'columns.category' },
      { key: 'quantity', labelKey: 'reports.quantity', qty: true },
      { key: 'skuCode', labelKey: 'reports.skuCode' },
      { key: 'description', labelKey: 'columns.description', write: ({ description }) => stockStatusText(t, description) },
    ],
    [t],
  );
  return (
    <ReportPage
      {...props}
      title={t('reports.stockAlert')}
      report={useReport('StockAlert', { businessFilterKey: 'stockAlert' })}
      columns={columns}
      charts={(rows) => <StockLevelsChart rows={rows} />}
    />
  );
}

function StockLevelsChart({ rows }: { readonly rows: readonly ReportRow[] }) {
  const { t } = useLanguage();
  const { shortCount, wholeCount } = useChartTexts();
  const names = rows.map(({ productName }) => String(productName ?? ''));
  const title = t('reports.chartStockLevels');
  return (
    <ChartFrame title={title}>
      <BarChart
        label={title}
        names={names}
        shortNames={names.map(cutAxisLabel)}
        series={[{ name: 'Stock', values: rows.map(({ quantity }) => numberOf(quantity)), look: 1 }]}
        short={shortCount}
        whole={wholeCount}
      />
    </ChartFrame>
  );
}
