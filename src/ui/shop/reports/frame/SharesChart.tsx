import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Legend } from '../../../kit/charts/Legend.tsx';
import { PieChart } from '../../../kit/charts/PieChart.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useChartTexts } from './useChartTexts.tsx';

export interface SharesChartProps {
  readonly title: string;
  readonly slices: readonly { readonly name: string; readonly value: number | null }[];
  readonly ring?: boolean;
  /** The values are counts, not amounts of money. */
  readonly counts?: boolean;
}

/** The parts of a sum as a pie chart. */
export function SharesChart({ title, slices, ring, counts }: SharesChartProps) {
  const { t } = useLanguage();
  const { wholeMoney, wholeCount } = useChartTexts();
  return (
    <Sheet title={title} end={<Legend kind="areas" series={slices} />}>
      <PieChart
        label={title}
        slices={slices.map(({ name, value }) => ({ name, value: value ?? 0 }))}
        valueLabel={t('columns.value')}
        whole={counts ? wholeCount : wholeMoney}
        {...(ring ? { inner: 40, outer: 65 } : { outer: 70 })}
      />
    </Sheet>
  );
}
