// The frame of every chart: a pointer or the arrow keys choose a place, and the tooltip shows the full figures of that place. The chart
// itself is drawn once; only the highlight of the place is drawn again, since ten thousand bars could not follow every move of the pointer.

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
  /** What the chart shows, for screen readers. */
  readonly label: string;
  readonly count: number;
  readonly height: number;
  readonly draw: (width: number) => Drawing;
}

export interface Drawing {
  readonly picture: ReactNode;
  /** The highlight below the drawing. */
  readonly lit: (at: number) => ReactNode;
  /** The marks above the drawing. */
  readonly marks?: (at: number) => ReactNode;
  readonly tip: (at: number) => ReactNode;
  /** The point beside which the tooltip is shown. */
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
  // biome-ignore lint/correctness/useExhaustiveDependencies: it has to run again for every other place
  useEffect(() => {
    if (isByKey.current) tip.current?.scrollIntoView({ block: 'nearest' }); // a long chart scrolls within its own box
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

/** Undefined for a key that the chart doesn't use. Escape first closes the tooltip, and only then anything else. */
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
