// The sums that the dashboard's cards show. A sum that the server doesn't send counts as 0. Only those that decide by their
// presence how much of the day can be shown are null then.

import { isRecord, type JsonRecord, numberOf, recordOf, text, utcMsOf } from '../../../values.ts';
import { readLoyaltyTotals } from '../profitView.ts';
import { figuresIn, totalsIn } from '../reportFields.ts';

/** Sales before refunds; `grossSales` is also before discounts, added taxes and charges. */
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
    /** Yesterday up to this time of day; `upTo` is in epoch ms. Null from old servers, which send only the whole day. */
    yesterdaySameTime: isRecord(sameTime) ? { ...readDay(sameTime), upTo: utcMsOf(sameTime.upTo) || null } : null,
    currentMonth: readMonth(recordOf(currentMonth)),
    lastMonth: readMonth(recordOf(lastMonth)),
    /** What customers owe now, of all days. */
    customerCredit: numberOf(recordOf(record.cashPosition).customerCredit),
    highestSellingMonth: highlight('highestSellingMonth'),
    lowestSellingMonth: highlight('lowestSellingMonth'),
    highestSellingDay: highlight('highestSellingDay'),
    lowestSellingDay: highlight('lowestSellingDay'),
    /** When a stored answer was received, in epoch ms; 0 for a fresh answer. */
    keptAt: numberOf(record.keptAt),
    /** The original record, for storing it. */
    record,
  };
}
export type DashboardSummary = Readonly<ReturnType<typeof readDashboardSummary>>;

/** Shown until the first answer has arrived. */
export const NO_SUMMARY = readDashboardSummary({});
