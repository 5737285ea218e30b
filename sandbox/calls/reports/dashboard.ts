// The cards of the dashboard, summed from the stored bills at each call. Days are the shop's.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { STATUS_REFUND } from '../../../src/rules/shop/billing/billBody.ts';
import { type JsonRecord, numberOf, utcStamp } from '../../../src/rules/values.ts';
import { addDays, DAY_MS, dayFormatter, hourFormatter, monthName, shortDate } from '../../businessDay.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Bill, Business } from '../../state/records.ts';
import { decimalsOf } from '../../trade/bills.ts';
import { owedByAll } from '../../trade/customers.ts';
import { inclTaxAdjustOf, netSalesOf, profitOf, type SalesFigures } from '../../trade/salesFigures.ts';
import { productsToBuy } from '../../trade/shelves.ts';
import { sum, textOf } from '../../values.ts';
import type { Call, Endpoint } from '../endpoint.ts';
import { success } from '../replies.ts';
import { billsByDay, type DatedBill, figuresOf } from './billsByDay.ts';
import { paymentTotals, soldGoods } from './breakdowns.ts';
import { needsOf } from './needs.ts';

const MONTHS_SHOWN = 6;
const RECENT_BILLS = 10;
const TOP_ROWS = 5;
const TOP_DAYS = 30;

/** This month and those before it, "YYYY-MM", oldest first. */
function lastMonths(today: string, count: number): string[] {
  const [year = 0, month = 0] = today.split('-').map(Number);
  return Array.from({ length: count }, (_, index) =>
    new Date(Date.UTC(year, month - count + index, 1)).toISOString().slice(0, 7),
  );
}

function summaryOf(cloud: Cloud, { business, at }: Call): JsonRecord {
  const { businessId, timeZone } = business;
  const rounded = (value: number) => roundMoney(value, decimalsOf(business));
  const bills = billsByDay(cloud, business);
  const today = dayFormatter(timeZone)(at);
  const yesterday = addDays(today, -1);
  const [lastMonth = '', thisMonth = ''] = lastMonths(today, 2);
  const figures = figuresOf(
    business,
    bills.filter(({ day }) => day === today),
  );
  const yesterdays = bills.filter(({ day }) => day === yesterday);
  const upTo = at - DAY_MS;

  const short = (from: SalesFigures) => ({
    grossSales: rounded(from.gross),
    refund: rounded(from.refunds),
    netSales: rounded(from.sales),
    profit: rounded(profitOf(from)),
  });
  const ofMonth = (month: string) => {
    const from = figuresOf(
      business,
      bills.filter(({ day }) => day.startsWith(month)),
    );
    return { ...short(from), orderCount: from.bills };
  };
  const exTax = figures.salesExTax - figures.refundsExTax;
  return {
    today: {
      ...short(figures),
      discount: rounded(figures.discount),
      charges: rounded(figures.charges),
      tax: rounded(figures.tax),
      refundTax: rounded(figures.refundTax),
      roundOff: rounded(figures.roundOff),
      inclTaxAdjust: rounded(inclTaxAdjustOf(figures)),
      salesExGst: rounded(figures.salesExTax),
      refundExGst: rounded(figures.refundsExTax),
      credit: rounded(figures.credit),
      totalOrderCount: figures.bills,
      averageOrderValue: figures.bills === 0 ? 0 : rounded(figures.sales / figures.bills),
      profitMargin: exTax > 0 ? roundMoney((profitOf(figures) / exTax) * 100, 1) : 0,
      loyaltyRedeemed: roundMoney(figures.pointsUsed - figures.pointsReturned, 2),
      loyaltyUsed: roundMoney(figures.pointsUsed, 2),
      loyaltyReturned: roundMoney(figures.pointsReturned, 2),
    },
    yesterday: short(figuresOf(business, yesterdays)),
    yesterdaySameTime: {
      ...short(
        figuresOf(
          business,
          yesterdays.filter(({ bill }) => bill.orderedAt <= upTo),
        ),
      ),
      upTo: utcStamp(upTo),
    },
    monthlyPerformance: { currentMonth: ofMonth(thisMonth), lastMonth: ofMonth(lastMonth) },
    cashPosition: { customerCredit: rounded(owedByAll(cloud, businessId)) },
    sellingHighlights: highlightsOf(business, bills, today),
  };
}

/** The best and the weakest month and day of the months shown; today isn't over and doesn't count. */
function highlightsOf(business: Business, bills: readonly DatedBill[], today: string): JsonRecord {
  const rounded = (value: number) => roundMoney(value, decimalsOf(business));
  const [since = ''] = lastMonths(today, MONTHS_SHOWN);
  const past = bills.filter(({ day }) => day >= since && day < today);
  const ranked = (keyOf: (day: string) => string) =>
    [...Map.groupBy(past, ({ day }) => keyOf(day))]
      .map(([key, of]) => ({ key, volume: rounded(netSalesOf(figuresOf(business, of))) }))
      .sort((a, b) => b.volume - a.volume);
  const [months, days] = [ranked((day) => day.slice(0, 7)), ranked((day) => day)];
  const [bestMonth, worstMonth, bestDay, worstDay] = [months[0], months.at(-1), days[0], days.at(-1)];
  return {
    highestSellingMonth: bestMonth ? monthName(bestMonth.key) : null,
    highestSellingMonthVolume: bestMonth?.volume ?? 0,
    lowestSellingMonth: worstMonth ? monthName(worstMonth.key) : null,
    lowestSellingMonthVolume: worstMonth?.volume ?? 0,
    highestSellingDay: bestDay ? shortDate(bestDay.key) : null,
    highestSellingDayVolume: bestDay?.volume ?? 0,
    lowestSellingDay: worstDay ? shortDate(worstDay.key) : null,
    lowestSellingDayVolume: worstDay?.volume ?? 0,
  };
}

function stockAlertsOf(cloud: Cloud, { businessId }: Business): JsonRecord {
  const low = productsToBuy(cloud, businessId).map(({ fields }) => fields);
  return {
    items: low.map(({ title, stockInHand, skuCode, categoryUuid }) => ({
      productTitle: title,
      quantity: stockInHand,
      skuCode,
      category: cloud.tables.category.byUuid(businessId, categoryUuid ?? '')?.fields.name ?? null,
    })),
    outOfStockTotal: low.filter(({ stockInHand }) => stockInHand <= 0).length,
  };
}

/** For today's bills only the time is sent, because the card shows nothing else. */
function recentOrdersOf(cloud: Cloud, business: Business, today: string): JsonRecord {
  const bills = billsByDay(cloud, business).sort((a, b) => b.bill.orderedAt - a.bill.orderedAt);
  const statusOf = ({ status, paymentStatus }: Bill) => ({
    status: status === STATUS_REFUND ? 'Refund' : 'Success',
    paymentStatus,
  });
  return {
    orders: bills.slice(0, RECENT_BILLS).map(({ bill, day }) => ({
      receiptNumber: bill.receiptNumber,
      netPrice: numberOf(bill.body.netPrice),
      orderedDate: day === today ? utcStamp(bill.orderedAt).slice(11) : shortDate(day),
      ...statusOf(bill),
      customerName: cloud.tables.customer.byId(business.businessId, bill.customerId ?? 0)?.fields.displayName ?? null,
    })),
  };
}

function salesSummaryOf(cloud: Cloud, business: Business, today: string): JsonRecord {
  const rounded = (value: number) => roundMoney(value, decimalsOf(business));
  const byMonth = Map.groupBy(billsByDay(cloud, business), ({ day }) => day.slice(0, 7));
  const months = lastMonths(today, MONTHS_SHOWN).map((month) => {
    const figures = figuresOf(business, byMonth.get(month) ?? []);
    return { label: monthName(month), netSales: rounded(netSalesOf(figures)), profit: rounded(profitOf(figures)) };
  });
  return {
    seriesLabel: months.map(({ label }) => label),
    netSalesValue: months.map(({ netSales }) => netSales),
    profitValue: months.map(({ profit }) => profit),
    total: {
      netSales: rounded(sum(months.map(({ netSales }) => netSales))),
      profit: rounded(sum(months.map(({ profit }) => profit))),
    },
  };
}

/** One row for each date and hour with bills. */
function busyHoursOf(cloud: Cloud, business: Business, from: string, to: string): JsonRecord[] {
  const hourOf = hourFormatter(business.timeZone);
  const bills = billsByDay(cloud, business, from, to);
  const byHour = Map.groupBy(bills, ({ bill, day }) => `${day} ${hourOf(bill.orderedAt)}`);
  return [...byHour].map(([key, of]) => {
    const [day = '', hour] = key.split(' ');
    const figures = figuresOf(business, of);
    return {
      dayOfWeek: new Date(day).getUTCDay() || 7,
      saleHour: Number(hour),
      netSale: roundMoney(netSalesOf(figures), decimalsOf(business)),
      bills: figures.bills,
    };
  });
}

export function dashboardCalls(cloud: Cloud): Endpoint[] {
  const card = (pattern: string, dataOf: (call: Call, today: string) => unknown): Endpoint => ({
    method: 'GET',
    pattern,
    needs: needsOf('GET', pattern),
    run: (call) => success({ data: dataOf(call, dayFormatter(call.business.timeZone)(call.at)) }),
  });
  const top = (pattern: string, by: 'product' | 'category') =>
    card(pattern, ({ business }, today) => {
      const rows = soldGoods(cloud, business, billsByDay(cloud, business, addDays(today, 1 - TOP_DAYS), today), by);
      const best = rows.sort((a, b) => b.netSale - a.netSale).slice(0, TOP_ROWS);
      return {
        seriesLabel: best.map(({ name }) => name),
        seriesValue: best.map(({ netSale }) => netSale),
        seriesQty: best.map(({ quantity }) => quantity),
      };
    });

  return [
    card('/v1/Dashboard/Summary', (call) => summaryOf(cloud, call)),
    card('/v1/Dashboard/StockAlerts', ({ business }) => stockAlertsOf(cloud, business)),
    card('/v1/Dashboard/RecentOrders', ({ business }, today) => recentOrdersOf(cloud, business, today)),
    card('/v1/Dashboard/PaymentBreakdown', ({ business }, today) => {
      const month = billsByDay(cloud, business, `${today.slice(0, 7)}-01`, today);
      const rows = paymentTotals(cloud, business, month).filter(({ netSale }) => netSale !== 0);
      return {
        labels: rows.map(({ paymentType }) => paymentType),
        values: rows.map(({ netSale }) => netSale),
        period: { label: monthName(today) },
      };
    }),
    card('/v1/Dashboard/SalesSummary', ({ business }, today) => salesSummaryOf(cloud, business, today)),
    top('/v1/Dashboard/TopProducts', 'product'),
    top('/v1/Dashboard/TopCategories', 'category'),
    card('/v3/Dashboard/SalesByDateHour', ({ business, query }) =>
      busyHoursOf(cloud, business, textOf(query.get('fromDate')), textOf(query.get('toDate'))),
    ),
  ];
}
