// The bills of four weeks by weekday and hour, so that the owner sees when he needs another person at the counter.

import { roundMoney } from '../../../../../rules/rounding.ts';
import type { HourSales } from '../../../../../rules/shop/reports/dashboard/cardRecords.ts';

export interface BusyCell {
  /** 1 is Monday. */
  readonly day: number;
  readonly hour: number;
  readonly net: number;
  readonly bills: number;
  /** From 0, no bills, to 5, the busiest. */
  readonly level: number;
}

export interface BusyGrid {
  /** Sorted by weekday and hour, from Monday. */
  readonly cells: readonly BusyCell[];
  /** Null when nothing was sold. */
  readonly peak: BusyCell | null;
  readonly total: number;
  readonly totalBills: number;
}

export const HOURS = 24;
export const DAYS = 7;
export const WINDOW_DAYS = 28;

const LEVELS = 5;

const isWithin = (value: number, first: number, last: number) => Number.isInteger(value) && value >= first && value <= last;

export function buildBusyGrid(rows: readonly HourSales[], decimals: number): BusyGrid {
  const sums = Array.from({ length: DAYS * HOURS }, () => ({ net: 0, bills: 0 }));
  for (const { dayOfWeek, saleHour, netSale, bills } of rows) {
    const isHour = saleHour !== null && isWithin(dayOfWeek, 1, DAYS) && isWithin(saleHour, 0, HOURS - 1);
    const sum = isHour ? sums[(dayOfWeek - 1) * HOURS + saleHour] : undefined;
    if (!sum) continue;
    sum.net += netSale;
    sum.bills += bills;
  }
  const busiest = Math.max(...sums.map(({ bills }) => bills));
  const cells = sums.map(({ net, bills }, at) => ({
    day: Math.floor(at / HOURS) + 1,
    hour: at % HOURS,
    net: roundMoney(net, decimals),
    bills,
    level: bills > 0 ? Math.min(LEVELS, Math.ceil((bills / busiest) * LEVELS)) : 0,
  }));
  return {
    cells,
    peak: busiest > 0 ? (cells.find(({ bills }) => bills === busiest) ?? null) : null,
    total: roundMoney(
      sums.reduce((sum, { net }) => sum + net, 0),
      decimals,
    ),
    totalBills: sums.reduce((sum, { bills }) => sum + bills, 0),
  };
}

const STEPS: Readonly<Record<string, readonly [days: number, hours: number]>> = Object.freeze({
  ArrowUp: [-1, 0],
  ArrowDown: [1, 0],
  ArrowLeft: [0, -1],
  ArrowRight: [0, 1],
  Home: [0, -HOURS],
  End: [0, HOURS],
});

/** The index of the cell to which an arrow key, Home or End leads; null for other keys. On an Arabic page later hours lie to the left. */
export function cellAfter({ day, hour }: Pick<BusyCell, 'day' | 'hour'>, key: string, isRightToLeft: boolean): number | null {
  const step = STEPS[key];
  if (!step) return null;
  const isSideways = key === 'ArrowLeft' || key === 'ArrowRight';
  const kept = (value: number, most: number) => Math.min(most, Math.max(0, value));
  const nextHour = kept(hour + step[1] * (isSideways && isRightToLeft ? -1 : 1), HOURS - 1);
  return kept(day - 1 + step[0], DAYS - 1) * HOURS + nextHour;
}
