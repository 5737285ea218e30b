// The shop's profit, the taxes that it has collected, and the cost of its loyalty points.

import type { BillTax } from '../../../src/contracts/records.ts';
import { roundMoney } from '../../../src/rules/rounding.ts';
import { taxesOf } from '../../../src/rules/shop/billing/billParts.ts';
import { type JsonRecord, numberOf } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business } from '../../state/records.ts';
import { decimalsOf, pointsOf } from '../../trade/bills.ts';
import { inclTaxAdjustOf, profitOf } from '../../trade/salesFigures.ts';
import { sum, textOf } from '../../values.ts';
import type { Endpoint } from '../endpoint.ts';
import { success } from '../replies.ts';
import { added, billReports } from './billReports.ts';
import { billsByDay, type DatedBill, figuresOf } from './billsByDay.ts';
import { earningsOf, goodsNames, netOf, soldLines } from './soldLines.ts';

const BY_PRODUCT = 2;
const BY_CATEGORY = 3;

const points = (value: number) => roundMoney(value, 2);
const percentOf = (profit: unknown, sales: number) => (sales > 0 ? roundMoney((numberOf(profit) * 100) / sales, 1) : 0);

/** Percentages can't be added up, so they are calculated again for each sum. */
const withMargin = (row: JsonRecord): JsonRecord =>
  'name' in row
    ? { ...row, margin: percentOf(row.netProfit, numberOf(row.netSalesExGst)) }
    : { ...row, profitMargin: percentOf(row.netProfit, numberOf(row.totalSalesExGst) - numberOf(row.totalRefundExGst)) };

function taxRows(business: Business, bills: readonly DatedBill[]): JsonRecord[] {
  const rounded = (value: number) => roundMoney(value, decimalsOf(business));
  const taxes = soldLines(bills).flatMap(({ line, isSale }) =>
    taxesOf(line).map((tax) => ({ tax, isSale, taxable: numberOf(line.taxableAmount) })),
  );
  const keyOf = ({ taxName, taxPercentage }: BillTax) => `${taxName}|${taxPercentage}`;
  return [...Map.groupBy(taxes, ({ tax }) => keyOf(tax))]
    .sort(([a], [b]) => a.localeCompare(b))
    .map(([, of]) => {
      const [sold, back] = [of.filter(({ isSale }) => isSale), of.filter(({ isSale }) => !isSale)];
      const taxIn = (some: typeof of) => sum(some.map(({ tax }) => numberOf(tax.lineTaxValue)));
      return {
        taxName: textOf(of[0]?.tax.taxName),
        taxRate: numberOf(of[0]?.tax.taxPercentage),
        taxableAmount: rounded(sum(sold.map(({ taxable }) => taxable))),
        taxCollected: rounded(taxIn(sold)),
        refundTax: rounded(taxIn(back)),
        netTax: rounded(taxIn(sold) - taxIn(back)),
      };
    });
}

function overviewOf(business: Business, bills: readonly DatedBill[]): JsonRecord {
  const rounded = (value: number) => roundMoney(value, decimalsOf(business));
  const figures = figuresOf(business, bills);
  const loyalty = figures.pointsUsed - figures.pointsReturned;
  return {
    totalOrders: figures.bills,
    totalItemsSold: roundMoney(figures.items, 3),
    totalSales: rounded(figures.sales),
    totalSalesExGst: rounded(figures.salesExTax),
    totalRefundExGst: rounded(figures.refundsExTax),
    netCost: rounded(figures.cost),
    profitBeforeLoyalty: rounded(profitOf(figures) + loyalty),
    loyaltyRedeemed: points(loyalty),
    loyaltyUsed: points(figures.pointsUsed),
    loyaltyReturned: points(figures.pointsReturned),
    netProfit: rounded(profitOf(figures)),
    totalCredit: rounded(figures.credit),
    totalDiscount: rounded(figures.discount),
    totalTax: rounded(figures.tax),
    totalCharges: rounded(figures.charges),
    totalRoundOff: rounded(figures.roundOff),
    totalInclTaxAdjust: rounded(inclTaxAdjustOf(figures)),
    totalSalesNet: rounded(figures.sales),
    totalRefundNet: rounded(figures.refunds),
    taxIncludedInPrice: rounded(netOf(soldLines(bills), (line) => numberOf(line.totaltaxIncludedInPriceValue))),
    totalTaxCollected: rounded(sum(taxRows(business, bills).map(({ netTax }) => numberOf(netTax)))),
  };
}

export function moneyReportCalls(cloud: Cloud): Endpoint[] {
  const report = billReports(cloud);
  const { titleOf, categoryOf } = goodsNames(cloud);

  const profit = report(
    'ProfitAndLoss',
    ['name'],
    (business, bills, { body }) => {
      const total = overviewOf(business, bills);
      const nameOf = new Map([
        [BY_PRODUCT, titleOf],
        [BY_CATEGORY, categoryOf],
      ]).get(numberOf(body.groupBy));
      if (!nameOf) return { rows: [], total, beside: { overview: total } };
      const rows = [...Map.groupBy(soldLines(bills), ({ line }) => nameOf(business, line))].map(([name, of]): JsonRecord => {
        const { quantity, exTax, cost, profit: earned } = earningsOf(business, of);
        return { name, qtySold: quantity, netSalesExGst: exTax, netCost: cost, netProfit: earned };
      });
      return { rows: rows.sort((a, b) => numberOf(b.netProfit) - numberOf(a.netProfit)), total, beside: { total } };
    },
    withMargin,
  );

  const taxes = report('TaxSummary', ['taxName', 'taxRate'], (business, bills) => {
    const rows = taxRows(business, bills);
    const { taxName: _name, taxRate: _rate, ...total } = added(rows, []);
    return { rows, total };
  });

  const loyalty: Endpoint = {
    method: 'GET',
    pattern: '/v3/Report/Loyalty',
    needs: ['ACCESS_REPORT_SALESBY_PAYMENTTYPE', 'ACCESS_REPORT_PROFIT_AND_LOSS'],
    run({ business, query }) {
      const bills = billsByDay(cloud, business, textOf(query.get('fromDate')), textOf(query.get('toDate')));
      const { pointsUsed, pointsReturned } = figuresOf(business, bills);
      const customers = cloud.tables.customer.all(business.businessId);
      const data = {
        issued: points(sum(bills.map(({ bill }) => bill.pointsEarned))), // minus the points of refunded goods
        redeemed: points(pointsUsed),
        returnedByRefund: points(pointsReturned),
        outstanding: points(sum(customers.map((customer) => pointsOf(cloud, customer)))),
        loyaltyRedeemedCost: points(pointsUsed - pointsReturned),
      };
      return success({ data: { ...data, isEmpty: Object.values(data).every((value) => value === 0) } });
    },
  };
  return [...profit, ...taxes, loyalty];
}
