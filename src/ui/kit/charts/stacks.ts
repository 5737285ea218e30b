import type { Series } from './chartProps.ts';

/** The ends of each bar when the bars are stacked; negative values are stacked downwards from the axis. */
export function stacksOf(
  series: readonly Pick<Series, 'values'>[],
): readonly (readonly (readonly [from: number, to: number])[])[] {
  const above: number[] = [];
  const below: number[] = [];
  return series.map(({ values }) =>
    values.map((value, at) => {
      const pile = value < 0 ? below : above;
      const from = pile[at] ?? 0;
      pile[at] = from + value;
      return [from, from + value] as const;
    }),
  );
}
