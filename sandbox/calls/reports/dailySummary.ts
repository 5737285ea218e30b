// "Yesterday at a glance": the lines that the server writes each morning. The real one writes them in the language that is
// asked for; here they are always English.

import { utcStamp } from '../../../src/rules/values.ts';
import { addDays, dayFormatter, hourFormatter, shortDate } from '../../businessDay.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business } from '../../state/records.ts';
import { figuresOfCustomers } from '../../trade/customers.ts';
import { productsToBuy } from '../../trade/shelves.ts';
import { sum } from '../../values.ts';
import { moneyWriter } from '../assistant/answers.ts';
import type { Endpoint } from '../endpoint.ts';
import { success } from '../replies.ts';
import { billsByDay, figuresOf } from './billsByDay.ts';
import { soldGoods } from './breakdowns.ts';

interface Line {
  readonly key: string;
  readonly icon: string;
  readonly text: string;
  readonly link: string | null;
}

const count = (number: number, one: string, many = `${one}s`) => `${number} ${number === 1 ? one : many}`;

function linesOf(cloud: Cloud, business: Business, day: string): Line[] {
  const { businessId, timeZone } = business;
  const amount = moneyWriter(business);
  const bills = billsByDay(cloud, business, day, day);
  const figures = figuresOf(business, bills);
  if (figures.bills === 0) return [{ key: 'sales', icon: 'sales', text: 'No sales yesterday.', link: null }];

  const best = soldGoods(cloud, business, bills, 'product').sort((a, b) => b.netSale - a.netSale)[0];
  const hourOf = hourFormatter(timeZone);
  const hours = [...Map.groupBy(bills, ({ bill }) => hourOf(bill.orderedAt))].sort((a, b) => b[1].length - a[1].length);
  const low = productsToBuy(cloud, businessId).length;
  const customers = figuresOfCustomers(cloud, businessId);
  const owed = sum(cloud.tables.customer.all(businessId).map(({ id }) => Math.max(0, -customers(id).balance)));
  const refunds = bills.length - figures.bills;
  const online = bills.filter(({ bill }) => bill.onlineOrderId !== null).length;

  const lines: (Line | false)[] = [
    { key: 'sales', icon: 'sales', text: `${amount(figures.sales)} sold on ${count(figures.bills, 'bill')}.`, link: null },
    best !== undefined && { key: 'topSeller', icon: 'star', text: `Best seller: ${best.name}.`, link: 'reports/fastSelling' },
    hours[0] !== undefined && {
      key: 'busiestHour',
      icon: 'clock',
      text: `Busiest from ${hours[0][0]}:00 to ${hours[0][0] + 1}:00.`,
      link: 'dashboard/hours',
    },
    low > 0 && { key: 'stock', icon: 'stock', text: `${count(low, 'product')} low or out of stock.`, link: 'reports/lowStock' },
    owed > 0 && { key: 'dues', icon: 'dues', text: `Customers owe you ${amount(owed)}.`, link: 'reports/outstanding' },
    online > 0 && { key: 'online', icon: 'online', text: `${count(online, 'online order')} billed.`, link: 'onlineOrders' },
    refunds > 0 && {
      key: 'refunds',
      icon: 'refund',
      text: `${count(refunds, 'refund')}, ${amount(figures.refunds)} in all.`,
      link: 'reports/refunds',
    },
  ];
  return lines.filter((line) => line !== false);
}

export function dailySummaryCalls(cloud: Cloud): Endpoint[] {
  return [
    {
      method: 'GET',
      pattern: '/v1/Insights/DailySummary',
      needs: ['ACCESS_REPORT_DAILY_SALES_SUMMARY'],
      run({ business, at }) {
        const yesterday = addDays(dayFormatter(business.timeZone)(at), -1);
        const isFirstDay = billsByDay(cloud, business, '', yesterday).length === 0;
        const lines = isFirstDay ? [] : linesOf(cloud, business, yesterday);
        const hasSales = lines.length > 1;
        return success({
          data: {
            state: isFirstDay ? 'firstDay' : hasSales ? 'ready' : 'noSales',
            lines,
            dateLocal: shortDate(yesterday),
            generatedAtUtc: utcStamp(at),
          },
        });
      },
    },
  ];
}
