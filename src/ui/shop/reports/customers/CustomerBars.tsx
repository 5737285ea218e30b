import { numberOf } from '../../../../rules/values.ts';
import { BarChart } from '../../../kit/charts/BarChart.tsx';
import type { Series } from '../../../kit/charts/chartProps.ts';
import { Legend } from '../../../kit/charts/Legend.tsx';
import { ChartFrame } from '../frame/ChartFrame.tsx';
import type { ReportRow } from '../frame/reportDesk.ts';
import { cutAxisLabel } from '../frame/reportTexts.ts';
import { useChartTexts } from '../frame/useChartTexts.tsx';

export interface CustomerBarsProps {
  readonly title: string;
  readonly rows: readonly ReportRow[];
  /** On each other: what a customer's sum is made of. */
  readonly series: readonly (Pick<Series, 'name' | 'look'> & { readonly field: string })[];
}

/** A bar a customer, or a payment of his. */
export function CustomerBars({ title, rows, series }: CustomerBarsProps) {
  const { shortMoney, wholeMoney } = useChartTexts();
  const names = rows.map(({ customerName }) => String(customerName ?? ''));
  return (
    <ChartFrame title={title} legend={series.length > 1 && <Legend kind="areas" series={series} />}>
      <BarChart
        stacked
        label={title}
        names={names}
        shortNames={names.map(cutAxisLabel)}
        series={series.map(({ field, ...own }) => ({ ...own, values: rows.map((row) => numberOf(row[field])) }))}
        short={shortMoney}
        whole={wholeMoney}
      />
    </ChartFrame>
  );
}
