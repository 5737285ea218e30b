export interface ValueAxis {
  readonly low: number;
  readonly high: number;
  readonly ticks: readonly number[];
}

const TICKS = 4;
const ROUND = [1, 1.5, 2, 2.5, 3, 4, 5, 6, 8, 10];

/** An axis that includes zero and all values, in about four round steps. When all values are whole numbers, so are the steps. */
export function valueAxis(values: readonly number[]): ValueAxis {
  const low = values.reduce((least, value) => Math.min(least, value), 0);
  const high = values.reduce((most, value) => Math.max(most, value), 0);
  const counts = values.every(Number.isInteger);
  const rough = Math.max((high - low) / TICKS, counts ? 1 : 0) || 1;
  const ten = 10 ** Math.floor(Math.log10(rough));
  const steps = counts && ten === 1 ? ROUND.filter(Number.isInteger) : ROUND;
  const step = (steps.find((one) => one * ten >= rough * 0.999_999) ?? 10) * ten;
  const first = Math.floor(low / step);
  const count = Math.max(Math.ceil(high / step) - first, 1);
  const ticks = Array.from({ length: count + 1 }, (_, at) => Number(((first + at) * step).toPrecision(12)));
  return { low: ticks[0] ?? 0, high: ticks.at(-1) ?? step, ticks };
}
