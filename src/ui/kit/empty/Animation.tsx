// Plays a vector animation. Each layer is an element of its own: the browser moves whole elements without the main thread, which answers
// the cashier, while parts of an element are repainted on that thread.

import { type CSSProperties, useLayoutEffect, useRef, useSyncExternalStore } from 'react';
import type { AnimationData, Layer, Moving, Shape, Still } from './animationData.ts';

export function Animation({ data }: { readonly data: AnimationData }) {
  const still = useStillness();
  return (
    <span className="animation" style={{ aspectRatio: `${data.w} / ${data.h}` }}>
      {data.layers.toReversed().map((layer) => (
        <MovingLayer key={layer.ind} layer={layer} data={data} still={still} />
      ))}
    </span>
  );
}

const LESS_MOTION = '(prefers-reduced-motion: reduce)';

/** True when the user of this computer has asked for reduced motion; follows when that changes. */
function useStillness(): boolean {
  const watch = (changed: () => void) => {
    const wish = matchMedia(LESS_MOTION);
    wish.addEventListener('change', changed);
    return () => wish.removeEventListener('change', changed);
  };
  return useSyncExternalStore(watch, () => matchMedia(LESS_MOTION).matches);
}

interface LayerProps {
  readonly layer: Layer;
  readonly data: AnimationData;
  readonly still: boolean;
}

const ROUNDS = 3; // after that the animation stops: an empty list may be shown all night, and every frame takes computing time
const WAYS = ['p', 'r', 's'] as const;

function MovingLayer({ layer, data, still }: LayerProps) {
  const picture = useRef<SVGSVGElement>(null);
  useLayoutEffect(() => {
    if (still) return;
    const running = WAYS.flatMap((way) => {
      const value = layer.ks[way];
      return value.a === 1 && picture.current ? [play(picture.current, way, value, data)] : [];
    });
    return () => {
      for (const animation of running) animation.cancel();
    };
  }, [layer, data, still]);

  const [x = 0, y = 0] = listOf(layer.ks.a);
  const place = Object.assign({}, ...WAYS.map((way) => WRITE[way](firstOf(layer.ks[way]), data)));
  return (
    <svg
      aria-hidden="true"
      ref={picture}
      viewBox={`0 0 ${data.w} ${data.h}`}
      style={place}
      opacity={(listOf(layer.ks.o)[0] ?? 100) / 100}
    >
      <g transform={`translate(${-x} ${-y})`}>
        <Shapes shapes={layer.shapes} />
      </g>
    </svg>
  );
}

const listOf = ({ k }: Still): readonly number[] => (typeof k === 'number' ? [k] : k);
const firstOf = (value: Still | Moving) => (value.a === 1 ? (value.k[0]?.s ?? []) : listOf(value));

type Write = (value: readonly number[], canvas: AnimationData) => CSSProperties;

const WRITE: Record<(typeof WAYS)[number], Write> = {
  p: ([x = 0, y = 0], { w, h }) => ({ translate: `${(100 * x) / w}% ${(100 * y) / h}%` }),
  r: ([turn = 0]) => ({ rotate: `${turn}deg` }),
  s: ([x = 100, y = 100]) => ({ scale: `${x / 100} ${y / 100}` }),
};

function play(picture: SVGSVGElement, way: (typeof WAYS)[number], { k }: Moving, data: AnimationData) {
  const { ip, op, fr } = data;
  const frames = k.map(({ t, s, o, i }) => ({
    ...WRITE[way](s, data),
    offset: (t - ip) / (op - ip),
    easing: o && i ? `cubic-bezier(${o.x[0]}, ${o.y[0]}, ${i.x[0]}, ${i.y[0]})` : 'linear',
  }));
  return picture.animate(frames as Keyframe[], { duration: ((op - ip) / fr) * 1000, iterations: ROUNDS });
}

/** In a group, the last shape is drawn at the back; the group's fill and outline apply to all its shapes. */
function Shapes({ shapes }: { readonly shapes: readonly Shape[] }) {
  const fill = shapes.find((shape) => shape.ty === 'fl');
  const line = shapes.find((shape) => shape.ty === 'st');
  return (
    <g
      fill={fill ? colourOf(fill.c) : 'none'}
      fillOpacity={fill && (listOf(fill.o)[0] ?? 100) / 100}
      stroke={line && colourOf(line.c)}
      strokeWidth={line && listOf(line.w)[0]}
    >
      {shapes.toReversed().map((shape, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the data never changes
        <OneShape key={at} shape={shape} />
      ))}
    </g>
  );
}

function OneShape({ shape }: { readonly shape: Shape }) {
  if (shape.ty === 'gr') return <Shapes shapes={shape.it} />;
  if (shape.ty !== 'rc' && shape.ty !== 'el') return null;
  const [x = 0, y = 0] = listOf(shape.p);
  const [width = 0, height = 0] = listOf(shape.s);
  if (shape.ty === 'el') return <ellipse cx={x} cy={y} rx={width / 2} ry={height / 2} />;
  return <rect x={x - width / 2} y={y - height / 2} width={width} height={height} rx={listOf(shape.r)[0]} />;
}

const colourOf = (colour: Still) =>
  `rgb(${listOf(colour)
    .slice(0, 3)
    .map((part) => Math.round(part * 255))
    .join(' ')})`;
