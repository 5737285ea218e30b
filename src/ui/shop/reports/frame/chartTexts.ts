// Writes figures for the axis and the tooltip of a chart, where room is short and the words around may be Arabic.

import type { ShopDates } from '../../../base/dates.ts';
import type { ShopMoney } from '../../../base/money.ts';
import { createBidiIsolate } from '../../../base/numbers/bidi.ts';
import { groupDigits } from '../../../base/numbers/digits.ts';

const CRORE = 10_000_000;
const LAKH = 100_000;
const THOUSAND = 1000;
const UNITS = [
  [CRORE, 'Cr'],
  [LAKH, 'L'],
  [THOUSAND, 'K'],
] as const;
const BEGINS_WITH_DAY = /^\d{4}-\d{2}-\d{2}/;

/** The most letters that a name may have beside a bar. */
export const AXIS_LABEL_MAX = 15;

/** "₹2.5K", "-₹1.2K", "₹1.5L". Below a thousand it stays as it is. */
export function formatCompactAmount(amount: number, prefix = ''): string {
  const size = Math.abs(amount);
  const [unit, name] = UNITS.find(([from]) => size >= from) ?? [0, ''];
  return `${amount < 0 ? '-' : ''}${prefix}${unit ? (size / unit).toFixed(1) : size}${name}`;
}

export const cutAxisLabel = (name: string): string => {
  const letters = [...name];
  return letters.length > AXIS_LABEL_MAX ? `${letters.slice(0, AXIS_LABEL_MAX).join('')}...` : name;
};

export interface ChartTexts {
  /** For the axis. */
  shortMoney(value: number): string;
  shortCount(value: number): string;
  /** For the tooltip. */
  wholeMoney(value: number): string;
  wholeCount(value: number): string;
  day(value: string): string;
  shortDay(value: string): string;
}

const isolate = createBidiIsolate(() => true);
const MOST_DECIMALS = 1000;

export function createChartTexts(
  { formatMoneyGrouped, currencyPrefix }: Pick<ShopMoney, 'formatMoneyGrouped' | 'currencyPrefix'>,
  { formatDateText, shortDateText }: Pick<ShopDates, 'formatDateText' | 'shortDateText'>,
): ChartTexts {
  const asDay = (write: (value: string) => string) => (value: string) =>
    BEGINS_WITH_DAY.test(value) ? isolate(write(value)) : value;
  return Object.freeze<ChartTexts>({
    shortMoney: (value) => isolate(formatCompactAmount(value, currencyPrefix())),
    shortCount: (value) => isolate(formatCompactAmount(value)),
    wholeMoney: (value) => isolate(formatMoneyGrouped(value)),
    wholeCount: (value) => isolate(groupDigits(String(Math.round(value * MOST_DECIMALS) / MOST_DECIMALS), 'lakhs')),
    day: asDay(formatDateText),
    shortDay: asDay(shortDateText),
  });
}
