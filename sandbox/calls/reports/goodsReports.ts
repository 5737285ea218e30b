// Sales by product, by category, by employee and by hour.

import type { BillLine } from '../../../src/contracts/records.ts';
import { roundMoney } from '../../../src/rules/rounding.ts';
import { STATUS_SALE } from '../../../src/rules/shop/billing/billBody.ts';
import { linesOf } from '../../../src/rules/shop/billing/billParts.ts';
import { type JsonRecord, numberOf } from '../../../src/rules/values.ts';
import { hourFormatter } from '../../businessDay.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business } from '../../state/records.ts';
import { decimalsOf } from '../../trade/bills.ts';
import { netSalesOf } from '../../trade/salesFigures.ts';
import { sum } from '../../values.ts';
import type { Endpoint } from '../endpoint.ts';
import { mayAny } from '../permission.ts';
import { added, billReports } from './billReports.ts';
import { type DatedBill, figuresOf } from './billsByDay.ts';
import { earningsOf, goodsNames, netOf, type SoldLine, soldLines } from './soldLines.ts';

const BEST = 20;
const BY_PRODUCT = 2;
const BY_EMPLOYEE = 3;

function goodsFigures(business: Business, lines: readonly SoldLine[], seesCost: boolean): JsonRecord {
  const rounded = (value: number) => roundMoney(value, decimalsOf(business));
  const sold = (amountOf: (line: BillLine) => unknown) =>
    sum(lines.map(({ line, isSale }) => (isSale ? numberOf(amountOf(line)) : 0)));
  const { quantity, exTax, cost, profit } = earningsOf(business, lines);
  return {
    netQty: quantity,
    totalGrossSale: rounded(sold((line) => line.grossPrice)),
    totalDiscount: rounded(sold((line) => numberOf(line.totalDiscount) + numberOf(line.billDiscountShare))),
    totaTax: rounded(sold((line) => line.totaltaxExcludedInPriceValue)), // misspelled in the API too
    netSale: rounded(netOf(lines, (line) => numberOf(line.netPrice))),
    netSalesExGst: exTax,
    ...(seesCost ? { netCost: cost, profit: Math.max(0, profit), loss: Math.max(0, -profit) } : {}),
  };
}

const hourLabel = (hour: number) => `${String(hour).padStart(2, '0')}:00`;

export function goodsReportCalls(cloud: Cloud): Endpoint[] {
  const report = billReports(cloud);
  const { titleOf, categoryOf } = goodsNames(cloud);

  const goods = (name: string, field: string, nameOf: (business: Business, line: BillLine) => string) =>
    report(name, [field], (business, bills, { user }) => {
      const seesCost = mayAny(cloud, user, ['ACCESS_PRODUCT_COST_VIEW']);
      const lines = soldLines(bills);
      const { pointsUsed, pointsReturned } = figuresOf(business, bills);
      const rows = [...Map.groupBy(lines, ({ line }) => nameOf(business, line))]
        .map(([title, of]): JsonRecord => ({ [field]: title, ...goodsFigures(business, of, seesCost) }))
        .sort((a, b) => numberOf(b.netSale) - numberOf(a.netSale));
      const points = [pointsUsed - pointsReturned, pointsUsed, pointsReturned].map((value) => roundMoney(value, 2));
      return {
        rows,
        total: goodsFigures(business, lines, seesCost),
        beside: { loyalty: { loyaltyRedeemed: points[0], loyaltyUsed: points[1], loyaltyReturned: points[2] } },
      };
    });

  /** A report that groups bills by one field and has the same figures for each group. */
  const grouped = (name: string, field: string, keyOf: (business: Business, bill: DatedBill) => string | number) =>
    report(name, [field], (business, bills) => {
      const rounded = (value: number) => roundMoney(value, decimalsOf(business));
      const rows = [...Map.groupBy(bills, (bill) => keyOf(business, bill))].map(([key, of]): JsonRecord => {
        const figures = figuresOf(business, of);
        const [gross, discount, netSale] = [figures.gross, figures.discount, netSalesOf(figures)].map(rounded);
        return {
          [field]: key,
          transactionCount: figures.bills,
          itemsSold: roundMoney(figures.items, 3),
          grossSale: gross,
          discount,
          discountGiven: discount,
          tax: rounded(figures.tax),
          netSale,
          avgTicketValue: figures.bills === 0 ? 0 : rounded(figures.sales / figures.bills),
        };
      });
      rows.sort((a, b) => String(a[field]).localeCompare(String(b[field])));
      return { rows, total: added(rows, [field, 'avgTicketValue']) };
    });

  const bestSellers = report('FastSellingProducts', ['productName', 'categoryName'], (business, bills) => {
    const rounded = (value: number) => roundMoney(value, decimalsOf(business));
    const rows = [...Map.groupBy(soldLines(bills), ({ line }) => titleOf(business, line))]
      .map(([productName, of]) => ({ productName, of, figures: goodsFigures(business, of, false) }))
      .sort((a, b) => numberOf(b.figures.netQty) - numberOf(a.figures.netQty))
      .slice(0, BEST)
      .map(({ productName, of, figures }, at): JsonRecord => {
        const [quantity, revenue] = [numberOf(figures.netQty), numberOf(figures.netSale)];
        return {
          rank: at + 1,
          productName,
          categoryName: of[0] ? categoryOf(business, of[0].line) : '',
          qtySold: quantity,
          totalRevenue: revenue,
          avgPrice: quantity === 0 ? 0 : rounded(revenue / quantity),
        };
      });
    return { rows, total: {} };
  });

  const discounts = report('DiscountSummary', ['name'], (business, bills, { body }) => {
    const rounded = (value: number) => roundMoney(value, decimalsOf(business));
    const sold = bills.filter(({ bill }) => bill.status === STATUS_SALE);
    const parts = sold.flatMap(({ bill }) =>
      linesOf(bill.body).flatMap((line) => {
        const [own, ofBill] = [numberOf(line.totalDiscount), numberOf(line.billDiscountShare)];
        if (body.groupBy === BY_PRODUCT) return [{ bill, name: titleOf(business, line), amount: own + ofBill }];
        if (body.groupBy === BY_EMPLOYEE) {
          return [{ bill, name: cloud.users.get(bill.userId)?.userName ?? '', amount: own + ofBill }];
        }
        return [
          { bill, name: 'On items', amount: own },
          { bill, name: 'On the bill', amount: ofBill },
        ];
      }),
    );
    const rows = [
      ...Map.groupBy(
        parts.filter(({ amount }) => amount > 0),
        ({ name }) => name,
      ),
    ].map(([name, of]): JsonRecord => {
      const totalDiscount = rounded(sum(of.map(({ amount }) => amount)));
      const orderCount = new Set(of.map(({ bill }) => bill)).size;
      return { name, orderCount, totalDiscount, avgDiscount: rounded(totalDiscount / orderCount) };
    });
    const { discount, gross } = figuresOf(business, bills);
    const count = sold.filter(({ bill }) => numberOf(bill.body.totalDiscount) > 0).length;
    const overview = {
      ordersWithDiscount: count,
      totalDiscountAmount: rounded(discount),
      avgDiscountPerOrder: count === 0 ? 0 : rounded(discount / count),
      discountPercentOfGross: gross === 0 ? 0 : roundMoney((discount * 100) / gross, 1),
    };
    return { rows, total: {}, beside: { overview } };
  });

  return [
    ...bestSellers,
    ...discounts,
    ...goods('SalesByItem', 'productName', titleOf),
    ...goods('SalesByCategory', 'categoryName', categoryOf),
    ...grouped('SalesByEmployee', 'employeeName', (_, { bill }) => cloud.users.get(bill.userId)?.userName ?? ''),
    ...grouped('HourlySales', 'hourLabel', ({ timeZone }, { bill }) => hourLabel(hourFormatter(timeZone)(bill.orderedAt))),
  ];
}
