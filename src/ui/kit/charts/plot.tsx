// The background of line and bar charts: the axis with amounts at the start, the names below.

import type { ReactElement } from 'react';
import type { SeriesChartProps } from './chartProps.ts';
import { cutTo, widest } from './textRoom.ts';
import type { ValueAxis } from './valueAxis.ts';

const TOP = 10;
const BOTTOM = 26;
const AMOUNTS = 58; // room for "₹99.9K"
const BETWEEN = 14; // names that are closer together look like one
const ENOUGH = 80; // to know a name by its beginning

export interface Plot {
  readonly start: number;
  readonly end: number;
  readonly top: number;
  readonly bottom: number;
  readonly y: (value: number) => number;
}

export function plotOf(axis: ValueAxis, short: SeriesChartProps['short'], width: number, height: number, atEnd: number): Plot {
  const bottom = height - BOTTOM;
  return {
    start: Math.max(AMOUNTS, Math.ceil(widest(axis.ticks.map(short))) + 12),
    end: width - atEnd,
    top: TOP,
    bottom,
    y: (value) => TOP + ((bottom - TOP) * (axis.high - value)) / (axis.high - axis.low),
  };
}

interface GroundProps extends Pick<SeriesChartProps, 'short' | 'names'> {
  readonly axis: ValueAxis;
  readonly plot: Plot;
  readonly x: (at: number) => number;
}

export function Ground({ axis, plot, short, names, x }: GroundProps): ReactElement {
  const { start, end, bottom, y } = plot;
  const apart = names.length > 1 ? x(1) - x(0) : Number.POSITIVE_INFINITY;
  const readable = apart >= ENOUGH; // then all names stand there, though some are cut
  const every = readable ? 1 : Math.max(Math.ceil((widest(names) + BETWEEN) / apart), 1);
  return (
    <>
      {axis.ticks.map((value) => (
        <g key={value}>
          <path className={value === 0 ? 'base' : 'grid'} d={`M${start} ${y(value)}H${end}`} />
          <text className="ax" x={start - 8} y={y(value) + 4} textAnchor="end">
            {short(value)}
          </text>
        </g>
      ))}
      {names.map(
        (name, at) =>
          at % every === 0 && (
            // biome-ignore lint/suspicious/noArrayIndexKey: two customers may have one name
            <text key={at} className="ax" x={x(at)} y={bottom + 19} textAnchor="middle">
              {readable ? cutTo(apart - BETWEEN / 2, name) : name}
            </text>
          ),
      )}
    </>
  );
}
