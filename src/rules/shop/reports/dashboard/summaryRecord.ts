// The sums of the dashboard as its cards know them. What a server doesn't tell counts as 0, but for what decides by being there how much of
// the day can be shown: that is null then.

import { isRecord, type JsonRecord, numberOf, parseRecord, text, utcMsOf } from '../../../values.ts';
import { type LoyaltyTotals, readLoyaltyTotals } from '../profitView.ts';
import { figureOf } from '../reportFields.ts';

export interface DayTotals {
  /** Before discounts, added tax and charges. */
  readonly grossSales: number;
  /** What the bills came to, refunds not taken off. */
  readonly netSales: number;
  readonly refund: number;
  readonly profit: number;
}

export interface TodayTotals extends DayTotals, LoyaltyTotals {
  readonly discount: number;
  readonly charges: number | null;
  readonly tax: number | null;
  readonly refundTax: number;
  readonly roundOff: number;
  readonly inclTaxAdjust: number | null;
  readonly salesExGst: number | null;
  readonly refundExGst: number;
  /** The part of the bills that was not paid yet. */
  readonly credit: number;
  readonly totalOrderCount: number;
  readonly averageOrderValue: number;
  /** In per cent. */
  readonly profitMargin: number;
}

export interface MonthTotals extends Omit<DayTotals, 'refund'> {
  readonly refund: number | null;
  readonly orderCount: number;
}

/** A month or a day that stands out. */
export interface Highlight {
  readonly name: string | null;
  readonly volume: number;
}

export interface SellingHighlights {
  readonly highestSellingMonth: Highlight;
  readonly lowestSellingMonth: Highlight;
  readonly highestSellingDay: Highlight;
  readonly lowestSellingDay: Highlight;
}

export interface DashboardSummary {
  readonly today: TodayTotals;
  readonly yesterday: DayTotals;
  /** Up to this time of day, in epoch ms; old servers know the whole day only. */
  readonly yesterdaySameTime: (DayTotals & { readonly upTo: number | null }) | null;
  readonly currentMonth: MonthTotals;
  readonly lastMonth: MonthTotals;
  /** What customers owe now, of all days. */
  readonly customerCredit: number;
  readonly sellingHighlights: SellingHighlights;
  /** As it came, for whoever keeps it. */
  readonly record: JsonRecord;
}

const readDay = ({ grossSales, netSales, refund, profit }: JsonRecord): DayTotals => ({
  grossSales: numberOf(grossSales),
  netSales: numberOf(netSales),
  refund: numberOf(refund),
  profit: numberOf(profit),
});

const readToday = (today: JsonRecord): TodayTotals => ({
  ...readDay(today),
  ...readLoyaltyTotals(today),
  discount: numberOf(today.discount),
  charges: figureOf(today.charges),
  tax: figureOf(today.tax),
  refundTax: numberOf(today.refundTax),
  roundOff: numberOf(today.roundOff),
  inclTaxAdjust: figureOf(today.inclTaxAdjust),
  salesExGst: figureOf(today.salesExGst),
  refundExGst: numberOf(today.refundExGst),
  credit: numberOf(today.credit),
  totalOrderCount: numberOf(today.totalOrderCount),
  averageOrderValue: numberOf(today.averageOrderValue),
  profitMargin: numberOf(today.profitMargin),
});

const readMonth = (month: JsonRecord): MonthTotals => ({
  ...readDay(month),
  refund: figureOf(month.refund),
  orderCount: numberOf(month.orderCount),
});

export function readDashboardSummary(body: unknown): DashboardSummary {
  const record = parseRecord(body);
  const { yesterdaySameTime: sameTime } = record;
  const { currentMonth, lastMonth } = parseRecord(record.monthlyPerformance);
  const highlights = parseRecord(record.sellingHighlights);
  const highlight = (of: keyof SellingHighlights): Highlight => ({
    name: text(highlights[of]),
    volume: numberOf(highlights[`${of}Volume`]),
  });
  return {
    today: readToday(parseRecord(record.today)),
    yesterday: readDay(parseRecord(record.yesterday)),
    yesterdaySameTime: isRecord(sameTime) ? { ...readDay(sameTime), upTo: utcMsOf(sameTime.upTo) || null } : null,
    currentMonth: readMonth(parseRecord(currentMonth)),
    lastMonth: readMonth(parseRecord(lastMonth)),
    customerCredit: numberOf(parseRecord(record.cashPosition).customerCredit),
    sellingHighlights: {
      highestSellingMonth: highlight('highestSellingMonth'),
      lowestSellingMonth: highlight('lowestSellingMonth'),
      highestSellingDay: highlight('highestSellingDay'),
      lowestSellingDay: highlight('lowestSellingDay'),
    },
    record,
  };
}

/** Until the first answer is here. */
export const NO_SUMMARY = readDashboardSummary({});
