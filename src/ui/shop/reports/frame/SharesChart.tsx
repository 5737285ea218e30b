import { Legend } from '../../../kit/charts/Legend.tsx';
import { PieChart, type PieChartProps } from '../../../kit/charts/PieChart.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ChartFrame } from './ChartFrame.tsx';
import { useChartTexts } from './useChartTexts.tsx';

export interface SharesChartProps extends Pick<PieChartProps, 'slices'> {
  readonly title: string;
  readonly ring?: boolean;
  /** The slices are no money. */
  readonly counts?: boolean;
}

/** What a sum is made of. */
export function SharesChart({ title, slices, ring, counts }: SharesChartProps) {
  const { t } = useLanguage();
  const { wholeMoney, wholeCount } = useChartTexts();
  return (
    <ChartFrame title={title} legend={<Legend kind="areas" series={slices} />}>
      <PieChart
        label={title}
        slices={slices}
        valueLabel={t('columns.value')}
        whole={counts ? wholeCount : wholeMoney}
        {...(ring ? { inner: 40, outer: 65 } : { outer: 70 })}
      />
    </ChartFrame>
  );
}
