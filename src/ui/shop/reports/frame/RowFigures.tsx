import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { BarChart, type BarChartProps } from '../../../kit/charts/BarChart.tsx';
import type { Series } from '../../../kit/charts/chartProps.ts';
import { Legend } from '../../../kit/charts/Legend.tsx';
import { RowChart } from '../../../kit/charts/RowChart.tsx';
import { cutAxisLabel } from './chartTexts.ts';
import { useChartTexts } from './useChartTexts.tsx';

export interface RowFiguresProps<Row> extends Pick<BarChartProps, 'stacked' | 'height'> {
  readonly title: string;
  /** The name for screen readers; the title when left out. */
  readonly label?: string;
  readonly rows: readonly Row[];
  readonly nameOf: (row: Row) => string;
  /** A shorter name for the axis, where the whole name has no room. */
  readonly shortNameOf?: (row: Row) => string;
  readonly series: readonly (Pick<Series, 'name' | 'look'> & { readonly of: (row: Row) => number | null })[];
  /** The values are counts, not amounts of money. */
  readonly counts?: boolean;
  /** True: a horizontal bar for each row, for many rows that are read by their names. Only the first series is shown. */
  readonly listed?: boolean;
}

/** The rows of a report as a bar chart. */
export function RowFigures<Row>({
  title,
  label = title,
  rows,
  nameOf,
  series,
  counts,
  listed,
  shortNameOf = listed ? (row) => cutAxisLabel(nameOf(row)) : nameOf,
  ...bars
}: RowFiguresProps<Row>) {
  const { shortMoney, wholeMoney, shortCount, wholeCount } = useChartTexts();
  const drawn = series.map(({ of, ...own }) => ({ ...own, values: rows.map((row) => of(row) ?? 0) }));
  const [first] = drawn;
  const texts = {
    label,
    names: rows.map(nameOf),
    shortNames: rows.map(shortNameOf),
    ...(counts ? { short: shortCount, whole: wholeCount } : { short: shortMoney, whole: wholeMoney }),
  };
  return (
    <Sheet title={title} end={drawn.length > 1 && <Legend kind="areas" series={drawn} />}>
      {listed && first ? <RowChart {...texts} series={first} /> : <BarChart {...texts} {...bars} series={drawn} />}
    </Sheet>
  );
}
