// Around every chart: a pointer over it or the arrow keys choose one place, and the figures of that place stand in whole in the tooltip.
// The picture itself is drawn once; only what marks the place is drawn anew, or ten thousand bars would follow every move of the hand.

import {
  type KeyboardEvent,
  type PointerEvent,
  type ReactNode,
  type Ref,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import type { Point } from './paths.ts';

export interface ChartBoxProps {
  /** What the chart shows; read out. */
  readonly label: string;
  readonly count: number;
  readonly height: number;
  readonly draw: (width: number) => Drawing;
}

export interface Drawing {
  readonly picture: ReactNode;
  /** Lies under the picture. */
  readonly lit: (at: number) => ReactNode;
  /** Lies over it. */
  readonly marks?: (at: number) => ReactNode;
  readonly tip: (at: number) => ReactNode;
  /** Beside which point the tooltip stands. */
  readonly pointOf: (at: number) => Point;
  /** Which place lies under a pointer. */
  readonly placeAt: (point: Point) => number | null;
}

const GAP = 16;

export function ChartBox({ height, draw, ...rest }: ChartBoxProps) {
  const box = useRef<HTMLDivElement>(null);
  const [width, setWidth] = useState(0);
  useLayoutEffect(() => {
    if (!box.current) return;
    setWidth(box.current.clientWidth);
    const watch = new ResizeObserver(([entry]) => entry && setWidth(Math.round(entry.contentRect.width)));
    watch.observe(box.current);
    return () => watch.disconnect();
  }, []);
  return (
    <div className="chart-box" ref={box} style={{ blockSize: height }}>
      {width > 0 && <Pointed {...rest} drawing={draw(width)} width={width} height={height} />}
    </div>
  );
}

interface PointedProps extends Pick<ChartBoxProps, 'label' | 'count' | 'height'> {
  readonly drawing: Drawing;
  readonly width: number;
}

function Pointed({ label, count, drawing, width, height }: PointedProps) {
  const [chosen, setChosen] = useState<number | null>(null);
  const at = chosen !== null && chosen < count ? chosen : null;
  const tip = useRef<HTMLDivElement>(null);
  const isByKey = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another place is the reason
  useEffect(() => {
    if (isByKey.current) tip.current?.scrollIntoView({ block: 'nearest' }); // a long chart scrolls in its place
  }, [at]);
  const point = (event: PointerEvent) => {
    const { left, top } = event.currentTarget.getBoundingClientRect();
    isByKey.current = false;
    const place = drawing.placeAt([event.clientX - left, event.clientY - top]);
    setChosen(place !== null && place >= 0 && place < count ? place : null);
  };
  const press = (event: KeyboardEvent) => {
    const to = placeByKey(event.key, at, count);
    if (to === undefined) return;
    event.preventDefault();
    event.stopPropagation();
    isByKey.current = true;
    setChosen(to);
  };
  return (
    <div
      className="chart-frame"
      role="application"
      aria-label={label}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys read the figures out one by one
      tabIndex={0}
      onKeyDown={press}
      onBlur={() => setChosen(null)}
      onPointerMove={point}
      onPointerLeave={() => setChosen(null)}
    >
      <svg className="chart" width={width} height={height} aria-hidden="true">
        {at !== null && drawing.lit(at)}
        {drawing.picture}
        {at !== null && drawing.marks?.(at)}
      </svg>
      <Tip ref={tip} at={at} drawing={drawing} width={width} height={height} />
    </div>
  );
}

/** Undefined for a key that is none of the chart's; Escape puts the tooltip away before it closes anything else. */
function placeByKey(key: string, at: number | null, count: number): number | null | undefined {
  if (count === 0) return undefined;
  if (key === 'Escape') return at === null ? undefined : null;
  if (key === 'Home') return 0;
  if (key === 'End') return count - 1;
  if (key === 'ArrowRight' || key === 'ArrowDown') return Math.min((at ?? -1) + 1, count - 1);
  if (key === 'ArrowLeft' || key === 'ArrowUp') return Math.max((at ?? count) - 1, 0);
  return undefined;
}

interface TipProps extends Omit<PointedProps, 'label' | 'count'> {
  readonly ref: Ref<HTMLDivElement>;
  readonly at: number | null;
}

function Tip({ ref, at, drawing, width, height }: TipProps) {
  const [x, y] = at === null ? [0, 0] : drawing.pointOf(at);
  const side = x > width / 2 ? { insetInlineEnd: width - x + GAP } : { insetInlineStart: x + GAP };
  return (
    <div
      ref={ref}
      role="status"
      className="chart-tip"
      hidden={at === null}
      style={{ ...side, ...(y > height / 2 ? { insetBlockEnd: height - y } : { insetBlockStart: y }) }}
    >
      {at !== null && drawing.tip(at)}
    </div>
  );
}
