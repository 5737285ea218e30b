import { ChartBox, type Drawing } from './ChartBox.tsx';
import { CHART_HEIGHT, lookOf, type Series, type SeriesChartProps } from './chartProps.ts';
import { colourOf, type Textures, useTextures } from './looks.tsx';
import { barsPath } from './paths.ts';
import { Ground, plotOf } from './plot.tsx';
import { seriesTip } from './seriesTip.tsx';
import { stacksOf } from './stacks.ts';
import { valueAxis } from './valueAxis.ts';

export interface BarChartProps extends SeriesChartProps {
  /** Stacked when the series add up to a whole; else side by side. */
  readonly stacked?: boolean;
}

const WIDEST = 44;
const FILLED = 0.66; // the share of the room per name that the bars fill
const NARROWEST = 0.5;

/** Compares the figures of a few things. */
export function BarChart(props: BarChartProps) {
  const { label, names, series, height = CHART_HEIGHT } = props;
  const textures = useTextures(series.map((_, at) => lookOf(series, at)));
  return (
    <ChartBox label={label} count={names.length} height={height} draw={(width) => drawBars(props, textures, width, height)} />
  );
}

function drawBars(
  { names, shortNames = names, series, short, whole, stacked = false }: BarChartProps,
  { fill, defs }: Textures,
  width: number,
  height: number,
): Drawing {
  const spans = stacked ? stacksOf(series) : series.map(({ values }) => values.map((value) => [0, value] as const));
  const axis = valueAxis(spans.flat(2));
  const plot = plotOf(axis, short, width, height, 0);
  const step = (plot.end - plot.start) / Math.max(names.length, 1);
  const room = Math.min(WIDEST, (step * FILLED) / (stacked ? 1 : series.length));
  const x = (at: number) => plot.start + step * (at + 0.5);
  const sideOf = (at: number, place: number) => x(at) + (stacked ? -0.5 : place - series.length / 2) * room + 1;
  const colour = (at: number) => (series.length > 1 ? fill(lookOf(series, at)) : colourOf(lookOf(series, at)));

  return {
    picture: (
      <>
        {defs}
        <Ground axis={axis} plot={plot} short={short} names={shortNames} x={x} />
        {series.map(({ name }, place) => {
          const bars = (spans[place] ?? []).map(([from, to], at) => ({
            side: sideOf(at, place),
            from: plot.y(from),
            to: plot.y(to),
          }));
          const ends = !stacked || place === series.length - 1;
          return <path key={name} fill={colour(place)} d={barsPath(bars, Math.max(room - 2, NARROWEST), false, ends)} />;
        })}
      </>
    ),
    lit: (at) => (
      <rect className="lit" x={x(at) - step / 2} y={plot.top} width={Math.max(step, 2)} height={plot.bottom - plot.top} />
    ),
    tip: (at) =>
      seriesTip(
        names[at] ?? '',
        series.map(({ name, values }: Series, place) => ({
          name,
          look: lookOf(series, place),
          value: whole(values[at] ?? 0),
        })),
      ),
    pointOf: (at) => [x(at), plot.top + 4],
    placeAt: ([left]) => (left < plot.start ? null : Math.floor((left - plot.start) / step)),
  };
}
