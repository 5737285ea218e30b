// Sales by day and by payment type, for this business, another one of the owner's or all of them together.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { OrderSource, orderSourceOf } from '../../../src/rules/shop/billing/orderSource.ts';
import { isRecord, type JsonRecord, numberOf } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business } from '../../state/records.ts';
import { decimalsOf } from '../../trade/bills.ts';
import { inclTaxAdjustOf, netSalesOf, profitOf, salesFigures } from '../../trade/salesFigures.ts';
import { idOf, recordOf, sum, textOf } from '../../values.ts';
import { businessesOf } from '../account/signIn.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { mayAny } from '../permission.ts';
import { pageOf, refuse, success } from '../replies.ts';
import { billsByDay, type DatedBill } from './billsByDay.ts';
import { paymentTotals } from './breakdowns.ts';
import { needsOf } from './needs.ts';

interface Report {
  readonly rows: readonly JsonRecord[];
  readonly total: JsonRecord;
  /** Members beside the rows. */
  readonly beside?: JsonRecord;
}

/** Adds up what is a figure; what only names the row stays as the first row has it. */
function added(rows: readonly JsonRecord[], names: readonly string[]): JsonRecord {
  const first = rows[0] ?? {};
  return Object.fromEntries(
    Object.entries(first).map(([field, value]) => {
      if (isRecord(value))
        return [
          field,
          added(
            rows.map((row) => recordOf(row[field])),
            names,
          ),
        ];
      if (names.includes(field) || typeof value !== 'number') return [field, value];
      return [field, roundMoney(sum(rows.map((row) => numberOf(row[field]))), 3)];
    }),
  );
}

function dayFigures(business: Business, bills: readonly DatedBill[], seesCost: boolean): JsonRecord {
  const rounded = (value: number) => roundMoney(value, decimalsOf(business));
  const figures = salesFigures(bills.map(({ bill }) => bill));
  const profit = rounded(profitOf(figures));
  return {
    netQty: roundMoney(figures.items, 3),
    totalGrossSale: rounded(figures.gross),
    totalDiscount: rounded(figures.discount),
    totaTax: rounded(figures.tax), // spelled so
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
  const all = salesFigures(bills.map(({ bill }) => bill));
  const online = bills.filter(({ bill }) => orderSourceOf(bill.body) === OrderSource.ONLINE);
  const onlineNet = netSalesOf(salesFigures(online.map(({ bill }) => bill)));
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
  const report = (
    name: string,
    rowNames: readonly string[],
    make: (business: Business, bills: readonly DatedBill[], call: Call) => Report,
  ): Endpoint => {
    const pattern = `/v1/Report/${name}`;
    const of = (business: Business, call: Call) =>
      make(business, billsByDay(cloud, business, textOf(call.body.fromDate), textOf(call.body.toDate)), call);

    const ofOne = (business: Business, call: Call): Reply => {
      const { rows, beside } = of(business, call);
      const page = pageOf(rows, call.body);
      return success({ data: page.rows, info: page.info, ...beside });
    };
    const ofAll = (call: Call): Reply => {
      const parts = businessesOf(cloud, call.user).map((business) => ({ business, ...of(business, call) }));
      const named = parts.flatMap(({ business, rows }) => rows.map((row) => ({ ...row, businessName: business.businessName })));
      const rows = [...Map.groupBy(named, (row: JsonRecord) => rowNames.map((field) => row[field]).join('|')).values()].map(
        (same) => {
          const { businessName, ...row } = added(same, rowNames);
          return same.length === 1 ? { ...row, businessName } : { ...row, businessCount: same.length };
        },
      );
      const { rows: data, info } = pageOf(rows, call.body);
      return success({
        data,
        info,
        ...added(
          parts.map(({ beside = {} }) => beside),
          [],
        ),
        businessFilter: { multi: true, skipped: [] },
        byBusiness: parts.map(({ business: { businessId, businessName }, total }) => ({ businessId, businessName, ...total })),
        byBusinessTotal: added(
          parts.map(({ total }) => total),
          [],
        ),
      });
    };

    return {
      method: 'POST',
      pattern,
      needs: needsOf('POST', pattern),
      run(call) {
        const { businessIds } = call.body;
        if (businessIds === 'all') return ofAll(call);
        const wanted = Array.isArray(businessIds) ? idOf(businessIds[0]) : call.business.businessId;
        const business = businessesOf(cloud, call.user).find(({ businessId }) => businessId === wanted);
        return business ? ofOne(business, call) : refuse('This business is not open to you.');
      },
    };
  };

  return [
    report('DayWiseSales', ['orderDate'], (business, bills, { user }) =>
      dayWise(business, bills, mayAny(cloud, user, ['ACCESS_PRODUCT_COST_VIEW'])),
    ),
    report('SalesByPaymentType', ['paymentType', 'paymentTypeId'], (business, bills) => {
      const rows = paymentTotals(cloud, business, bills).map((row) => ({ ...row }));
      const { paymentType: _type, paymentTypeId: _id, ...total } = added(rows, []);
      return { rows, total };
    }),
  ];
}
