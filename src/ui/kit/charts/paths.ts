// Shapes as path data. All bars of a series are one path: ten thousand elements of their own would take the page a second.

export type Point = readonly [x: number, y: number];

const short = (value: number) => Math.round(value * 100) / 100;

/** A smooth line that never swings past the figures it joins (Fritsch and Carlson). */
export function smoothLine(points: readonly Point[]): string {
  const slopes = points.slice(1).map(([x, y], at) => {
    const [px, py] = points[at] ?? [0, 0];
    return (y - py) / (x - px);
  });
  const tangents = points.map((_, at) => {
    const before = slopes[at - 1] ?? slopes[at] ?? 0;
    const after = slopes[at] ?? before;
    if (before * after <= 0) return 0;
    return Math.sign(after) * Math.min(2 * Math.abs(before), 2 * Math.abs(after), Math.abs(before + after) / 2);
  });
  return points
    .map(([x, y], at) => {
      const last = points[at - 1];
      if (!last) return `M${short(x)} ${short(y)}`;
      const third = (x - last[0]) / 3;
      const out = short(last[1] + (tangents[at - 1] ?? 0) * third);
      const into = short(y - (tangents[at] ?? 0) * third);
      return `C${short(last[0] + third)} ${out} ${short(x - third)} ${into} ${short(x)} ${short(y)}`;
    })
    .join('');
}

export interface Bar {
  /** The edge of the bar with the smaller coordinate. */
  readonly side: number;
  readonly from: number;
  readonly to: number;
}

const ROUNDED = 4;

/** Bars of one width that stand on the axis, or lie along it; rounded where they end. */
export function barsPath(bars: readonly Bar[], width: number, lying = false, rounded = true): string {
  const w = short(width);
  return bars
    .filter(({ from, to }) => from !== to)
    .map((bar) => {
      const [side, from, to] = [short(bar.side), short(bar.from), short(bar.to)];
      const r = rounded && w > 2 ? short(Math.min(ROUNDED, w / 2, Math.abs(to - from))) : 0;
      if (r === 0) return lying ? `M${from} ${side}H${to}v${w}H${from}z` : `M${side} ${from}V${to}h${w}V${from}z`;
      const back = to > from ? r : -r; // where the rounded corner begins, before the end of the bar
      const flat = short(w - 2 * r);
      return lying
        ? `M${from} ${side}H${short(to - back)}q${back} 0 ${back} ${r}v${flat}q0 ${r} ${-back} ${r}H${from}z`
        : `M${side} ${from}V${short(to - back)}q0 ${back} ${r} ${back}h${flat}q${r} 0 ${r} ${-back}V${from}z`;
    })
    .join('');
}
