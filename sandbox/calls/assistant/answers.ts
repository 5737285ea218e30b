// The figures in the assistant's answers, from the stored bills. They are calculated as in the reports, so that a till never
// shows two different figures.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { addDays, DAY_MS, dayFormatter } from '../../businessDay.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business } from '../../state/records.ts';
import { decimalsOf } from '../../trade/bills.ts';
import { figuresOfCustomers, owedByAll } from '../../trade/customers.ts';
import { productsToBuy } from '../../trade/shelves.ts';
import type { Call } from '../endpoint.ts';
import { mayAny } from '../permission.ts';
import { billsByDay, type DatedBill, figuresOf } from '../reports/billsByDay.ts';
import { paymentTotals, soldGoods } from '../reports/breakdowns.ts';
import { needsOf } from '../reports/needs.ts';
import type { Wish } from './questions.ts';
import type { Intent, Words } from './words.ts';

export interface Figures {
  readonly title: string;
  readonly big?: string;
  readonly sub?: string;
  readonly rows?: readonly { readonly label: string; readonly value: string }[];
  readonly note?: string;
  readonly ownBillsOnly?: boolean;
}

const ROWS = 5;
const BY_WEIGHT = 1;
const WEEK = 7;
const UPI = /\bupi\b/i;

const REPORTS: Readonly<Record<Intent, string>> = {
  TotalSales: 'DayWiseSales',
  TopItems: 'SalesByItem',
  ItemSales: 'SalesByItem',
  Payments: 'SalesByPaymentType',
  UpiSales: 'SalesByPaymentType',
  Refunds: 'DayWiseSales',
  LowStock: 'StockAlert',
  CustomersOwe: 'OutstandingCreditSummary',
};

/**
 * A question is only answered for users who may download the report behind it; seeing the counter's own figures is not enough.
 */
export const mayAsk = (cloud: Cloud, { user }: Call, intent: Intent): boolean =>
  mayAny(cloud, user, needsOf('POST', `/v1/Report/${REPORTS[intent]}/Download`));

export const takesUpi = (cloud: Cloud, { businessId }: Business): boolean =>
  cloud.tables.paymentType.all(businessId).some(({ fields }) => UPI.test(fields.name));

/** Writes amounts like the shop: "₹1,23,456.50" or "BHD 1,234.500". */
export function moneyWriter(business: Business): (amount: number) => string {
  const saved = business.settings['GENERAL.CURRENCYSYMBOL'] ?? 'INR';
  const symbol = saved === 'INR' ? '₹' : saved;
  const digits = decimalsOf(business);
  const format = new Intl.NumberFormat(symbol === '₹' ? 'en-IN' : 'en-US', {
    minimumFractionDigits: digits,
    maximumFractionDigits: digits,
  });
  const prefix = symbol.length > 1 ? `${symbol} ` : symbol;
  return (amount) => `${amount < 0 ? '-' : ''}${prefix}${format.format(Math.abs(roundMoney(amount, digits)))}`;
}

function firstDayOf(period: Wish['period'], today: string): string {
  if (period === 'yesterday') return addDays(today, -1);
  if (period === 'week') return addDays(today, -((new Date(today).getUTCDay() + 6) % WEEK)); // the week begins on Monday
  return period === 'month' ? `${today.slice(0, 8)}01` : today;
}

export function figuresFor(cloud: Cloud, call: Call, wish: Wish, lang: string, words: Words): Figures | null {
  const { business, user, at } = call;
  const { businessId, timeZone } = business;
  const money = moneyWriter(business);
  const seesAll = mayAny(cloud, user, ['ACCESS_BILL_VIEW_ALL']);
  const billsOf = (from: string, to: string): DatedBill[] =>
    billsByDay(cloud, business, from, to).filter(({ bill }) => seesAll || bill.userId === user.userId);
  const today = dayFormatter(timeZone)(at);
  const first = firstDayOf(wish.period, today);
  const last = wish.period === 'yesterday' ? first : today;
  const bills = billsOf(first, last);
  const figures = figuresOf(business, bills);
  const goods = cloud.tables.product.all(businessId);
  const productName = cloud.tables.product.byUuid(businessId, wish.param ?? '')?.fields.title ?? '';
  const own = seesAll ? {} : { ownBillsOnly: true };
  const title = words.titles[wish.intent](words.periods[wish.period], productName);

  switch (wish.intent) {
    case 'TotalSales': {
      const before = billsOf(addDays(first, -WEEK), addDays(first, -WEEK)).filter(
        ({ bill }) => bill.orderedAt <= at - WEEK * DAY_MS,
      );
      const then = figuresOf(business, before).sales;
      const percent = Math.round(((figures.sales - then) / then) * 100);
      const weekday = new Intl.DateTimeFormat(lang, { weekday: 'long', timeZone: 'UTC' }).format(new Date(first));
      const compared = first === last && then > 0 && percent !== 0 ? ` · ${words.compared(percent, weekday)}` : '';
      return { title, big: money(figures.sales), sub: words.bills(figures.bills) + compared, ...own };
    }
    case 'TopItems': {
      const best = soldGoods(cloud, business, bills, 'product').sort((a, b) => b.quantity - a.quantity);
      const weighed = new Set(goods.filter(({ fields }) => fields.soldBy === BY_WEIGHT).map(({ fields }) => fields.title));
      const rows = best
        .slice(0, ROWS)
        .map(({ name, quantity }) => ({ label: name, value: weighed.has(name) ? `${quantity} kg` : String(quantity) }));
      return rows.length > 0 ? { title, rows, note: words.afterRefunds, ...own } : { title, sub: words.nothing };
    }
    case 'ItemSales': {
      const sold = soldGoods(cloud, business, bills, 'product').find(({ name }) => name === productName);
      return { title, big: String(sold?.quantity ?? 0), sub: money(sold?.netSale ?? 0), note: words.afterRefunds, ...own };
    }
    case 'Payments': {
      const rows = paymentTotals(cloud, business, bills).map(({ paymentType, netSale }) => ({
        label: paymentType,
        value: money(netSale),
      }));
      return rows.length > 0 ? { title, rows, ...own } : { title, sub: words.nothing };
    }
    case 'UpiSales': {
      if (!takesUpi(cloud, business)) return null;
      const paid = paymentTotals(cloud, business, bills).find(({ paymentType }) => UPI.test(paymentType));
      return { title, big: money(paid?.netSale ?? 0), sub: words.bills(paid?.totalTransactionCount ?? 0), ...own };
    }
    case 'Refunds':
      return { title, big: money(figures.refunds), sub: words.bills(bills.length - figures.bills), ...own };
    case 'LowStock': {
      const rows = productsToBuy(cloud, businessId)
        .slice(0, ROWS)
        .map(({ fields }) => ({ label: fields.title, value: String(fields.stockInHand) }));
      return rows.length > 0 ? { title, rows } : { title, sub: words.nothing };
    }
    case 'CustomersOwe': {
      const balances = figuresOfCustomers(cloud, businessId);
      const owing = cloud.tables.customer
        .all(businessId)
        .map(({ id, fields }) => ({ label: fields.displayName, owed: -balances(id).balance }))
        .filter(({ owed }) => owed > 0)
        .sort((a, b) => b.owed - a.owed);
      const rows = owing.slice(0, ROWS).map(({ label, owed }) => ({ label, value: money(owed) }));
      return { title, big: money(owedByAll(cloud, businessId)), rows };
    }
  }
}
