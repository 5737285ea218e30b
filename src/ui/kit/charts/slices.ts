import type { Point } from './paths.ts';

export interface Slice {
  /** Both as parts of a full turn, clockwise from the top. */
  readonly from: number;
  readonly to: number;
  /** The share of the sum of all values, from 0 to 1; 0 when the sum is not above 0. */
  readonly share: number;
}

const WHOLE = 0.999_99; // a full circle would end where it begins, and nothing would be drawn

/** Negative values take no room in the circle. */
export function slicesOf(values: readonly number[]): readonly Slice[] {
  const sum = values.reduce((all, value) => all + value, 0);
  const room = values.reduce((all, value) => all + Math.max(value, 0), 0);
  let turn = 0;
  return values.map((value) => {
    const from = turn;
    turn += room > 0 ? Math.max(value, 0) / room : 0;
    return { from, to: Math.min(turn, from + WHOLE), share: sum > 0 ? value / sum : 0 };
  });
}

export const onCircle = ([x, y]: Point, radius: number, turn: number): Point => [
  x + Math.sin(turn * 2 * Math.PI) * radius,
  y - Math.cos(turn * 2 * Math.PI) * radius,
];

export function slicePath(centre: Point, outer: number, inner: number, { from, to }: Slice): string {
  const big = to - from > 0.5 ? 1 : 0;
  const at = (radius: number, turn: number) =>
    onCircle(centre, radius, turn)
      .map((place) => place.toFixed(2))
      .join(' ');
  const arc = (radius: number, way: 0 | 1, turn: number) => `A${radius} ${radius} 0 ${big} ${way} ${at(radius, turn)}`;
  const back = inner > 0 ? arc(inner, 0, from) : '';
  return `M${at(outer, from)}${arc(outer, 1, to)}L${at(inner, to)}${back}z`;
}

/** The slice under a pointer at this distance from the centre; null outside the circle and in its hole. */
export function sliceAt(slices: readonly Slice[], [x, y]: Point, outer: number, inner: number): number | null {
  const away = Math.hypot(x, y);
  if (away > outer || away < inner) return null;
  const turn = (Math.atan2(x, -y) / (2 * Math.PI) + 1) % 1;
  const found = slices.findIndex(({ from, to }) => turn >= from && turn <= to);
  return found === -1 ? null : found;
}
