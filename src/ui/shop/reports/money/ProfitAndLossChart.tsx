import { numberOf, text } from '../../../../rules/values.ts';
import { BarChart } from '../../../kit/charts/BarChart.tsx';
import { Legend } from '../../../kit/charts/Legend.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ChartFrame } from '../frame/ChartFrame.tsx';
import type { ReportRow } from '../frame/reportDesk.ts';
import { cutAxisLabel } from '../frame/reportTexts.ts';
import { useChartTexts } from '../frame/useChartTexts.tsx';

export interface ProfitAndLossChartProps {
  readonly rows: readonly ReportRow[];
  /** Two shops may have a category of one name. */
  readonly withBusiness: boolean;
}

export function ProfitAndLossChart({ rows, withBusiness }: ProfitAndLossChartProps) {
  const { t } = useLanguage();
  const { shortMoney, wholeMoney } = useChartTexts();
  const title = t('reports.profitAndLoss');
  const names = rows.map(({ name, businessName }) => {
    const business = withBusiness ? text(businessName) : null;
    return `${name ?? ''}${business === null ? '' : ` (${business})`}`;
  });
  const of = (field: string) => rows.map((row) => numberOf(row[field]));
  const series = [
    { name: t('reports.netSalesExGst'), values: of('netSalesExGst'), look: 1 },
    { name: t('reports.costOfItemsSold'), values: of('netCost'), look: 2 },
    { name: t('reports.profit'), values: of('netProfit'), look: 4 },
  ];
  return (
    <ChartFrame title={title} legend={<Legend kind="areas" series={series} />}>
      <BarChart
        label={title}
        names={names}
        shortNames={rows.map(({ name }) => cutAxisLabel(String(name ?? '')))}
        series={series}
        short={shortMoney}
        whole={wholeMoney}
      />
    </ChartFrame>
  );
}
