// The sums of the dashboard as its cards know them. What a server doesn't tell counts as 0, but for what decides by being there how much of
// the day can be shown: that is null then.

import { isRecord, type JsonRecord, numberOf, recordOf, text, utcMsOf } from '../../../values.ts';
import { readLoyaltyTotals } from '../profitView.ts';
import { figuresIn, totalsIn } from '../reportFields.ts';

/** Sales before refunds; the gross ones also before discounts, added tax and charges. */
const readDay = (day: JsonRecord) => totalsIn(day, 'grossSales', 'netSales', 'refund', 'profit');
export type DayTotals = ReturnType<typeof readDay>;

const readToday = (today: JsonRecord) => ({
  ...readDay(today),
  ...readLoyaltyTotals(today),
  ...totalsIn(today, 'discount', 'refundTax', 'roundOff', 'refundExGst', 'credit'),
  ...totalsIn(today, 'totalOrderCount', 'averageOrderValue', 'profitMargin'),
  ...figuresIn(today, 'charges', 'tax', 'inclTaxAdjust', 'salesExGst'),
});
export type TodayTotals = ReturnType<typeof readToday>;

const readMonth = (month: JsonRecord) => ({
  ...totalsIn(month, 'grossSales', 'netSales', 'profit', 'orderCount'),
  ...figuresIn(month, 'refund'),
});
export type MonthTotals = ReturnType<typeof readMonth>;

export function readDashboardSummary(body: unknown) {
  const record = recordOf(body);
  const { yesterdaySameTime: sameTime } = record;
  const { currentMonth, lastMonth } = recordOf(record.monthlyPerformance);
  const highlights = recordOf(record.sellingHighlights);
  /** A month or a day that stands out. */
  const highlight = (name: string) => ({ name: text(highlights[name]), volume: numberOf(highlights[`${name}Volume`]) });
  return {
    today: readToday(recordOf(record.today)),
    yesterday: readDay(recordOf(record.yesterday)),
    /** Up to this time of day, in epoch ms; null from old servers, which know the whole day only. */
    yesterdaySameTime: isRecord(sameTime) ? { ...readDay(sameTime), upTo: utcMsOf(sameTime.upTo) || null } : null,
    currentMonth: readMonth(recordOf(currentMonth)),
    lastMonth: readMonth(recordOf(lastMonth)),
    /** What customers owe now, of all days. */
    customerCredit: numberOf(recordOf(record.cashPosition).customerCredit),
    highestSellingMonth: highlight('highestSellingMonth'),
    lowestSellingMonth: highlight('lowestSellingMonth'),
    highestSellingDay: highlight('highestSellingDay'),
    lowestSellingDay: highlight('lowestSellingDay'),
    /** In an answer of earlier, when it came, in epoch ms; 0 for figures of now. */
    keptAt: numberOf(record.keptAt),
    /** As it came, for whoever keeps it. */
    record,
  };
}
export type DashboardSummary = Readonly<ReturnType<typeof readDashboardSummary>>;

/** Until the first answer is here. */
export const NO_SUMMARY = readDashboardSummary({});
