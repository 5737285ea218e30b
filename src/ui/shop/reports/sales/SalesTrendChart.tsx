import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Legend } from '../../../kit/charts/Legend.tsx';
import { LineChart } from '../../../kit/charts/LineChart.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useChartTexts } from '../frame/useChartTexts.tsx';
import { type Day, tellsProfit } from './dayWiseReport.ts';

export function SalesTrendChart({ rows }: { readonly rows: readonly Day[] }) {
  const { t } = useLanguage();
  const { day, shortDay, shortMoney, wholeMoney } = useChartTexts();
  const valuesOf = (figure: 'netSale' | 'totalGrossSale' | 'profit') => rows.map((row) => row[figure] ?? 0);
  const series = [
    { name: t('reports.netSale'), values: valuesOf('netSale') },
    { name: t('reports.grossSale'), values: valuesOf('totalGrossSale') },
    ...(rows.some(tellsProfit) ? [{ name: t('reports.profit'), values: valuesOf('profit') }] : []),
  ];
  const title = t('reports.chartSalesTrend');
  return (
    <Sheet title={title} end={<Legend kind="lines" series={series} />}>
      <LineChart
        label={title}
        names={rows.map(({ orderDate }) => day(orderDate))}
        shortNames={rows.map(({ orderDate }) => shortDay(orderDate))}
        series={series}
        short={shortMoney}
        whole={wholeMoney}
      />
    </Sheet>
  );
}
