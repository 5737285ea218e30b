import { ChartBox, type Drawing } from './ChartBox.tsx';
import { CHART_HEIGHT, lookOf, type Series, type SeriesChartProps } from './chartProps.ts';
import { colourOf, lineClass, markPath } from './looks.tsx';
import { type Point, smoothLine } from './paths.ts';
import { Ground, plotOf } from './plot.tsx';
import { seriesTip } from './seriesTip.tsx';
import { spread } from './spread.ts';
import { cutTo, widest } from './textRoom.ts';
import { valueAxis } from './valueAxis.ts';

const INTO = 12; // the first mark doesn't touch the amounts
const SHORTEST_STEP = 9; // closer marks would hide their line
const MARK_SCALE = 0.85;
const LARGEST_NAMES = 0.25; // the share of the chart's width for the names at both ends

/** Shows how figures changed from day to day. */
export function LineChart(props: SeriesChartProps) {
  const { label, names, height = CHART_HEIGHT } = props;
  return <ChartBox label={label} count={names.length} height={height} draw={(width) => drawLines(props, width, height)} />;
}

function drawLines(
  { names, shortNames = names, series, short, whole }: SeriesChartProps,
  width: number,
  height: number,
): Drawing {
  const axis = valueAxis(series.flatMap(({ values }) => values));
  const named = series.length > 1;
  const room = named ? Math.min(widest(series.map(({ name }) => name)), width * LARGEST_NAMES) : 0;
  const plot = plotOf(axis, short, width, height, named ? room + 12 : 24);
  const wide = plot.end - plot.start - INTO;
  const step = wide / Math.max(names.length - 1, 1);
  const x = (at: number) => plot.start + INTO + (names.length > 1 ? step * at : wide / 2);
  const pointsOf = ({ values }: Series) => values.map((value, at): Point => [x(at), plot.y(value)]);
  const ends = spread(
    series.map(({ values }) => plot.y(values.at(-1) ?? 0)),
    plot.bottom,
  );

  return {
    picture: (
      <>
        <Ground axis={axis} plot={plot} short={short} names={shortNames} x={x} />
        {series.map((one, at) => {
          const look = lookOf(series, at);
          const points = pointsOf(one);
          const marks = points.map(([px, py]) => `M${px / MARK_SCALE} ${py / MARK_SCALE}${markPath(look)}`).join('');
          return (
            <g key={one.name}>
              <path className={lineClass(look)} stroke={colourOf(look)} d={smoothLine(points)} />
              {(step > SHORTEST_STEP || points.length === 1) && (
                <path className="mk" d={marks} transform={`scale(${MARK_SCALE})`} fill={colourOf(look)} />
              )}
              {named && (
                <text className="end" x={plot.end + 10} y={(ends[at] ?? 0) + 4}>
                  {cutTo(room, one.name)}
                </text>
              )}
            </g>
          );
        })}
      </>
    ),
    lit: (at) => <path className="at" d={`M${x(at)} ${plot.top}V${plot.bottom}`} />,
    marks: (at) =>
      series.map(({ name, values }, place) => {
        const look = lookOf(series, place);
        const where = `translate(${x(at)} ${plot.y(values[at] ?? 0)}) scale(1.5)`;
        return <path key={name} className="mk" d={`M0 0${markPath(look)}`} transform={where} fill={colourOf(look)} />;
      }),
    tip: (at) =>
      seriesTip(
        names[at] ?? '',
        series.map(({ name, values }, place) => ({ name, look: lookOf(series, place), value: whole(values[at] ?? 0) })),
      ),
    pointOf: (at) => [x(at), plot.top + 4],
    placeAt: ([left]) => Math.min(Math.max(Math.round((left - plot.start - INTO) / step), 0), names.length - 1),
  };
}
