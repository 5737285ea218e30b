// Who buys, how much and how often.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { STATUS_SALE } from '../../../src/rules/shop/billing/billBody.ts';
import { DAY_MS, dayFormatter } from '../../businessDay.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business } from '../../state/records.ts';
import { decimalsOf } from '../../trade/bills.ts';
import { netSalesOf } from '../../trade/salesFigures.ts';
import { textOf } from '../../values.ts';
import type { Endpoint } from '../endpoint.ts';
import { billReports } from './billReports.ts';
import { billsByDay, type DatedBill, figuresOf } from './billsByDay.ts';

const BEST = 50;

/** For each name, the most days between two visits, on average. */
const BANDS = [
  ['Daily', 2],
  ['Weekly', 10],
  ['Monthly', 45],
  ['Occasional', Number.POSITIVE_INFINITY],
] as const;
const CHURNED = 'Churned';
const GONE_AFTER_DAYS = 60;

const daysBetween = (from: string, to: string) => (Date.parse(to) - Date.parse(from)) / DAY_MS;

const byCustomer = (bills: readonly DatedBill[]) =>
  Map.groupBy(
    bills.filter(({ bill }) => bill.customerId !== null),
    ({ bill }) => bill.customerId ?? 0,
  );

/** Used by both reports. `returnsTotal` is null for customers who returned nothing. */
function spendingOf(business: Business, bills: readonly DatedBill[]) {
  const rounded = (value: number) => roundMoney(value, decimalsOf(business));
  const figures = figuresOf(business, bills);
  const returned = bills.filter(({ bill }) => bill.status !== STATUS_SALE);
  return {
    visits: figures.bills,
    items: roundMoney(figures.items, 3),
    salesTotal: rounded(figures.sales),
    returnsTotal: returned.length === 0 ? null : rounded(figures.refunds),
    returnsCount: returned.length,
    net: rounded(netSalesOf(figures)),
    average: figures.bills === 0 ? null : rounded(figures.sales / figures.bills),
  };
}

/** Whether one of these refunds belongs to a sale from before this day. */
function hasEarlierReturns(cloud: Cloud, { businessId, timeZone }: Business, bills: readonly DatedBill[], from: string): boolean {
  const dayOf = dayFormatter(timeZone);
  return bills.some(({ bill: { refundOf } }) => {
    const sale = cloud.tables.bill.byId(businessId, refundOf ?? 0);
    return sale !== undefined && dayOf(sale.fields.orderedAt) < from;
  });
}

const daysOf = (bills: readonly DatedBill[]) => bills.map(({ day }) => day).sort();

export function visitReportCalls(cloud: Cloud): Endpoint[] {
  const report = billReports(cloud);
  const nameOf = ({ businessId }: Business, id: number) => cloud.tables.customer.byId(businessId, id)?.fields.displayName ?? null;

  const best = report('TopCustomers', ['customerName'], (business, bills, { body }) => {
    const rows = [...byCustomer(bills)]
      .map(([id, of]) => ({ id, of, spending: spendingOf(business, of) }))
      .sort((a, b) => b.spending.net - a.spending.net)
      .slice(0, BEST)
      .map(({ id, of, spending }, at) => ({
        rank: at + 1,
        customerName: nameOf(business, id),
        totalVisits: spending.visits,
        totalItemsPurchased: spending.items,
        salesTotal: spending.salesTotal,
        returnsTotal: spending.returnsTotal,
        returnsCount: spending.returnsCount,
        netSpend: spending.net,
        avgOrderValue: spending.average,
        hasEarlierReturns: hasEarlierReturns(cloud, business, of, textOf(body.fromDate)),
      }));
    return { rows, total: {} };
  });

  /** Lists the customers who came in the time span of the report, and those who by its end had not come for long. */
  const frequency = report('CustomerVisitFrequency', ['customerName'], (business, bills, { body, at }) => {
    const until = textOf(body.toDate) || dayFormatter(business.timeZone)(at);
    const from = textOf(body.fromDate) || (daysOf(bills)[0] ?? until);
    const days = daysBetween(from, until) + 1;
    const came = byCustomer(bills);
    const bandOf = (lastVisit: string, visits: number) => {
      if (daysBetween(lastVisit, until) > GONE_AFTER_DAYS) return CHURNED;
      return BANDS.find(([, most]) => days / visits <= most)?.[0] ?? CHURNED;
    };
    const all = [...byCustomer(billsByDay(cloud, business, '', until))].flatMap(([id, ever]) => {
      const lastVisit = daysOf(ever.filter(({ bill }) => bill.status === STATUS_SALE)).at(-1) ?? '';
      const of = came.get(id) ?? [];
      const spending = spendingOf(business, of);
      const band = bandOf(lastVisit, spending.visits);
      if (of.length === 0 && band !== CHURNED) return [];
      return {
        customerName: nameOf(business, id),
        totalVisits: spending.visits,
        frequencyBandCode: band.toUpperCase(),
        frequencyBand: band,
        salesTotal: spending.salesTotal,
        returnsTotal: spending.returnsTotal,
        returnsCount: spending.returnsCount,
        totalSpend: spending.net,
        avgSpendPerVisit: spending.average,
        lastVisitDate: lastVisit,
        hasEarlierReturns: hasEarlierReturns(cloud, business, of, textOf(body.fromDate)),
      };
    });
    const wanted = textOf(body.frequencyBand);
    const rows = all
      .filter(({ frequencyBand }) => wanted === '' || frequencyBand === wanted)
      .sort((a, b) => b.totalVisits - a.totalVisits || b.lastVisitDate.localeCompare(a.lastVisitDate));
    const bandSummary = [...BANDS.map(([band]) => band), CHURNED].map((band) => ({
      bandCode: band.toUpperCase(),
      band,
      customerCount: all.filter(({ frequencyBand }) => frequencyBand === band).length,
    }));
    return { rows, total: {}, beside: { bandSummary } };
  });

  return [...best, ...frequency];
}
