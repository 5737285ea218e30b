import { ChartBox, type Drawing } from './ChartBox.tsx';
import { type Textures, useTextures } from './looks.tsx';
import type { Point } from './paths.ts';
import { onCircle, sliceAt, slicePath, slicesOf } from './slices.ts';
import { spread } from './spread.ts';
import { cutTo, textWidth } from './textRoom.ts';

export interface PieChartProps {
  /** What the chart shows, for screen readers. */
  readonly label: string;
  readonly slices: readonly { readonly name: string; readonly value: number }[];
  /** The word before the amount in the tooltip, such as "Value". */
  readonly valueLabel: string;
  readonly whole: (value: number) => string;
  /** Both radii in percent of half the chart's size. With `inner`, the pie is a ring. */
  readonly outer?: number;
  readonly inner?: number;
  readonly height?: number;
}

const HEIGHT = 350;
const MIDDLE = 0.45; // the centre's distance from the top, as a share of the height
const MARGIN = 10; // the padding of the surrounding card, into which a long name may reach
const LEAST_NAMED = 0.03; // thinner slices have their name in the tooltip alone

/** Shows the shares of a whole. */
export function PieChart(props: PieChartProps) {
  const { label, slices, height = HEIGHT } = props;
  const textures = useTextures(slices.map((_, at) => at));
  return (
    <ChartBox label={label} count={slices.length} height={height} draw={(width) => drawPie(props, textures, width, height)} />
  );
}

function drawPie(
  { slices, valueLabel, whole, outer = 65, inner = 0 }: PieChartProps,
  { fill, defs }: Textures,
  width: number,
  height: number,
): Drawing {
  const half = Math.min(width, height) / 2;
  const [radius, hole] = [(half * outer) / 100, (half * inner) / 100];
  const centre: Point = [width / 2, height * MIDDLE];
  const drawn = slicesOf(slices.map(({ value }) => value));
  const middle = (at: number) => ((drawn[at]?.from ?? 0) + (drawn[at]?.to ?? 0)) / 2;
  const path = (at: number) => (drawn[at] ? slicePath(centre, radius, hole, drawn[at]) : '');

  return {
    picture: (
      <>
        {defs}
        {slices.map((_, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two shops may have a category of one name
          <path key={at} className="slice" fill={fill(at)} d={path(at)} />
        ))}
        {namesBeside(width, height).map(({ at, text, line, x, y, anchor }) => (
          <g key={at}>
            <path className="lead-line" d={line} />
            <text className="end" x={x} y={y + 4} textAnchor={anchor}>
              {text}
            </text>
          </g>
        ))}
      </>
    ),
    lit: () => null,
    marks: (at) => <path className="slice-at" d={path(at)} />,
    tip: (at) => (
      <>
        <b>{slices[at]?.name}</b>
        <span>
          {valueLabel}: <span className="num">{whole(slices[at]?.value ?? 0)}</span>
        </span>
        <small className="num">{shareText(drawn[at]?.share ?? 0)}</small>
      </>
    ),
    pointOf: (at) => onCircle(centre, (radius + hole) / 2, middle(at)),
    placeAt: ([x, y]) => sliceAt(drawn, [x - centre[0], y - centre[1]], radius, hole),
  };

  /** The names are placed on both sides of the circle, each as near to the height of its slice as the other names allow. */
  function namesBeside(wide: number, high: number) {
    const named = slices.map((_, at) => at).filter((at) => (drawn[at]?.share ?? 0) >= LEAST_NAMED);
    const sides = [named.filter((at) => middle(at) <= 0.5), named.filter((at) => middle(at) > 0.5)];
    return sides.flatMap((side, left) => {
      const out = left ? -1 : 1;
      const heights = spread(
        side.map((at) => onCircle(centre, radius + 20, middle(at))[1]),
        high - 8,
      );
      return side.map((at, place) => {
        const y = heights[place] ?? 0;
        const bend = onCircle(centre, radius + 20, middle(at))[0];
        const x = bend + 12 * out;
        const [fromX, fromY] = onCircle(centre, radius + 3, middle(at));
        const percent = `${Math.round((drawn[at]?.share ?? 0) * 100)}%`;
        const room = (left ? x : wide - x) + MARGIN - textWidth(`: ${percent}`);
        return {
          at,
          x,
          y,
          text: `\u2068${cutTo(room, slices[at]?.name ?? '')}: \u2066${percent}\u2069\u2069`, // keeps an Arabic name before its percentage
          line: `M${fromX} ${fromY}L${bend} ${y}h${8 * out}`,
          anchor: left ? ('end' as const) : ('start' as const),
        };
      });
    });
  }
}

const shareText = (share: number) => `${share > 0 ? (share * 100).toFixed(1) : 0}%`;
