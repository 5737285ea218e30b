// Sales by day and by payment type, for this business, another one of the owner's or all of them together.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { OrderSource, orderSourceOf } from '../../../src/rules/shop/billing/orderSource.ts';
import type { JsonRecord } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business } from '../../state/records.ts';
import { decimalsOf } from '../../trade/bills.ts';
import { inclTaxAdjustOf, netSalesOf, profitOf } from '../../trade/salesFigures.ts';
import type { Endpoint } from '../endpoint.ts';
import { mayAny } from '../permission.ts';
import { added, billReports, type Report } from './billReports.ts';
import { type DatedBill, figuresOf } from './billsByDay.ts';
import { paymentTotals } from './breakdowns.ts';

function dayFigures(business: Business, bills: readonly DatedBill[], seesCost: boolean): JsonRecord {
  const rounded = (value: number) => roundMoney(value, decimalsOf(business));
  const figures = figuresOf(business, bills);
  const profit = rounded(profitOf(figures));
  return {
    netQty: roundMoney(figures.items, 3),
    totalGrossSale: rounded(figures.gross),
    totalDiscount: rounded(figures.discount),
    totaTax: rounded(figures.tax), // misspelled in the API too
    totalCharges: rounded(figures.charges),
    totalRoundOff: rounded(figures.roundOff),
    totalInclTaxAdjust: rounded(inclTaxAdjustOf(figures)),
    salesNet: rounded(figures.sales),
    totalRefundNet: rounded(figures.refunds),
    netSale: rounded(netSalesOf(figures)),
    netSalesExGst: rounded(figures.salesExTax - figures.refundsExTax),
    ...(seesCost ? { netCost: rounded(figures.cost) } : {}),
    loyaltyRedeemed: roundMoney(figures.pointsUsed - figures.pointsReturned, 2),
    profit: Math.max(0, profit),
    loss: Math.max(0, -profit),
  };
}

function dayWise(business: Business, bills: readonly DatedBill[], seesCost: boolean): Report {
  const byDay = [...Map.groupBy(bills, ({ day }) => day)].sort(([a], [b]) => (a < b ? -1 : 1));
  const all = figuresOf(business, bills);
  const online = bills.filter(({ bill }) => orderSourceOf(bill.body) === OrderSource.ONLINE);
  const onlineNet = netSalesOf(figuresOf(business, online));
  const rounded = (value: number) => roundMoney(value, decimalsOf(business));
  return {
    rows: byDay.map(([orderDate, of]) => ({ orderDate, ...dayFigures(business, of, seesCost) })),
    total: { totalBills: all.bills, ...dayFigures(business, bills, seesCost) },
    beside: {
      loyalty: {
        loyaltyRedeemed: roundMoney(all.pointsUsed - all.pointsReturned, 2),
        loyaltyUsed: roundMoney(all.pointsUsed, 2),
        loyaltyReturned: roundMoney(all.pointsReturned, 2),
      },
      onlineTotal: rounded(onlineNet),
      counterTotal: rounded(netSalesOf(all) - onlineNet),
    },
  };
}

export function salesReportCalls(cloud: Cloud): Endpoint[] {
  const report = billReports(cloud);
  return [
    ...report('DayWiseSales', ['orderDate'], (business, bills, { user }) =>
      dayWise(business, bills, mayAny(cloud, user, ['ACCESS_PRODUCT_COST_VIEW'])),
    ),
    ...report('SalesByPaymentType', ['paymentType', 'paymentTypeId'], (business, bills) => {
      const rows = paymentTotals(cloud, business, bills).map((row) => ({ ...row }));
      const { paymentType: _type, paymentTypeId: _id, ...total } = added(rows, []);
      return { rows, total };
    }),
  ];
}
