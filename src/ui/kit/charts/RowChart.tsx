import { ChartBox, type Drawing } from './ChartBox.tsx';
import type { Series, SeriesChartProps } from './chartProps.ts';
import { colourOf } from './looks.tsx';
import { NearRows } from './NearRows.tsx';
import { barsPath } from './paths.ts';
import { seriesTip } from './seriesTip.tsx';
import { cutTo, widest } from './textRoom.ts';
import { valueAxis } from './valueAxis.ts';

export interface RowChartProps extends Omit<SeriesChartProps, 'series' | 'height'> {
  readonly series: Series;
}

const ROW = 35;
const LEAST_HEIGHT = 300;
const BELOW = 24; // room for the amounts of the axis
const NAMES = 110;
const LARGEST_NAMES = 0.35; // as a share of the chart's width

/** One bar per row, with its name before it and its figure behind it: for long names and for many rows. */
export function RowChart(props: RowChartProps) {
  const { label, names, series } = props;
  const height = Math.max(LEAST_HEIGHT, ROW * names.length);
  return (
    <div className="row-chart">
      <ChartBox label={label} count={names.length} height={height} draw={(width) => drawRows(props, series, width, height)} />
    </div>
  );
}

function drawRows(
  { names, shortNames = names, short, whole }: RowChartProps,
  { name: what, values, look = 0 }: Series,
  width: number,
  height: number,
): Drawing {
  const row = (height - BELOW) / Math.max(names.length, 1);
  const axis = valueAxis(values);
  const room = Math.min(Math.max(NAMES, widest(shortNames)), width * LARGEST_NAMES);
  const start = room + 8;
  const end = width - Math.max(widest(values.map(short)) + 12, 40);
  const x = (value: number) => start + ((end - start) * (value - axis.low)) / (axis.high - axis.low);
  const middle = (at: number) => row * (at + 0.5);
  const thick = Math.min(row * 0.6, 44);
  const bars = values.map((value, at) => ({ side: middle(at) - thick / 2, from: x(0), to: x(value) }));

  const texts = (at: number) => (
    <g key={at}>
      <text className="ax" x={start - 8} y={middle(at) + 4} textAnchor="end">
        {cutTo(room, shortNames[at] ?? '')}
      </text>
      <text className="end" x={Math.max(x(0), x(values[at] ?? 0)) + 8} y={middle(at) + 4}>
        {short(values[at] ?? 0)}
      </text>
    </g>
  );

  return {
    picture: (
      <>
        {axis.ticks.map((value) => (
          <g key={value}>
            <path className={value === 0 ? 'base' : 'grid'} d={`M${x(value)} 0V${height - BELOW}`} />
            <text className="ax" x={x(value)} y={height - 6} textAnchor="middle">
              {short(value)}
            </text>
          </g>
        ))}
        <path fill={colourOf(look)} d={barsPath(bars, thick, true)} />
        <NearRows count={names.length} rowHeight={row} width={width} draw={texts} />
      </>
    ),
    lit: (at) => <rect className="lit" x="0" y={row * at} width={width} height={row} />,
    tip: (at) => seriesTip(names[at] ?? '', [{ name: what, look, value: whole(values[at] ?? 0) }]),
    pointOf: (at) => [width / 2, middle(at)],
    placeAt: ([, top]) => (top > height - BELOW ? null : Math.floor(top / row)),
  };
}
