export interface Series {
  readonly name: string;
  /** One for each of the chart's names. */
  readonly values: readonly number[];
  /** Its place among the eight looks, from 0, when that isn't its place in the list. */
  readonly look?: number;
}

export interface SeriesChartProps {
  /** What the chart shows; read out. */
  readonly label: string;
  /** Days, hours, goods: whole as the tooltip says them. */
  readonly names: readonly string[];
  /** The same as they stand on the axis. */
  readonly shortNames?: readonly string[] | undefined;
  readonly series: readonly Series[];
  /** An amount on the axis: "₹2.5K". */
  readonly short: (value: number) => string;
  /** The same in the tooltip: "₹2,512.50". */
  readonly whole: (value: number) => string;
  readonly height?: number;
}

export const CHART_HEIGHT = 300;

export const lookOf = (series: readonly Series[], at: number): number => series[at]?.look ?? at;
