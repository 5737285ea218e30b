import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { BarChart, type BarChartProps } from '../../../kit/charts/BarChart.tsx';
import type { Series } from '../../../kit/charts/chartProps.ts';
import { Legend } from '../../../kit/charts/Legend.tsx';
import { RowChart } from '../../../kit/charts/RowChart.tsx';
import { cutAxisLabel } from './reportTexts.ts';
import { useChartTexts } from './useChartTexts.tsx';

export interface RowFiguresProps<Row> extends Pick<BarChartProps, 'stacked' | 'height'> {
  readonly title: string;
  /** Read out; the title where it is left out. */
  readonly label?: string;
  readonly rows: readonly Row[];
  readonly nameOf: (row: Row) => string;
  /** As it stands on the axis, where the whole name has no room. */
  readonly shortNameOf?: (row: Row) => string;
  readonly series: readonly (Pick<Series, 'name' | 'look'> & { readonly of: (row: Row) => number | null })[];
  /** They are no money. */
  readonly counts?: boolean;
  /** A line a row, for many that are read by their names. It shows the first series. */
  readonly listed?: boolean;
}

/** The rows of a report side by side. */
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
