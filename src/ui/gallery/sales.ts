// A month in a made-up shop, for charts and reports.

export const DAYS = Array.from({ length: 31 }, (_, at) => (at === 0 ? '30-Nov-2026' : `${String(at).padStart(2, '0')}-Dec-2026`));
export const shortDay = (day: string) => day.slice(0, 6);

const WEEK = [0.78, 0.86, 0.95, 0.91, 1.1, 1.52, 1.24];
export const NET = DAYS.map((_, at) => Math.round((WEEK[at % 7] ?? 1) * (37_600 + ((at * 7_919) % 2_400)) * 100) / 100);
export const GROSS = NET.map((amount) => Math.round(amount * 112.6) / 100);
export const PROFIT = NET.map((amount, at) => Math.round(amount * (24 + (at % 3))) / 100);

const STEPS = [
  [10_000_000, 'Cr'],
  [100_000, 'L'],
  [1_000, 'K'],
] as const;

export function shortMoney(value: number): string {
  const size = Math.abs(value);
  const [least, unit] = STEPS.find(([step]) => size >= step) ?? [1, ''];
  return `${value < 0 ? '-' : ''}₹${unit ? (size / least).toFixed(1) : size}${unit}`;
}

export const wholeMoney = (value: number) =>
  `${value < 0 ? '-' : ''}₹${Math.abs(value).toLocaleString('en-IN', { minimumFractionDigits: 2, maximumFractionDigits: 2 })}`;
