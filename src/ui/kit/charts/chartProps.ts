export interface Series {
  readonly name: string;
  /** One for each of the chart's names. */
  readonly values: readonly number[];
  /** Which of the eight looks the series has, counted from 0; by default its position in the list. */
  readonly look?: number;
}

export interface SeriesChartProps {
  /** What the chart shows, for screen readers. */
  readonly label: string;
  /** Days, hours or products, written in full for the tooltip. */
  readonly names: readonly string[];
  /** The same names, shortened for the axis. */
  readonly shortNames?: readonly string[] | undefined;
  readonly series: readonly Series[];
  /** An amount on the axis: "₹2.5K". */
  readonly short: (value: number) => string;
  /** An amount in the tooltip, such as "₹2,512.50". */
  readonly whole: (value: number) => string;
  readonly height?: number;
}

export const CHART_HEIGHT = 300;

export const lookOf = (series: readonly Series[], at: number): number => series[at]?.look ?? at;
