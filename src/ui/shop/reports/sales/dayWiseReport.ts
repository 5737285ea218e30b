// The sales of each day, with the columns in the order in which an owner reads them.

import { readLoyaltyTotals } from '../../../../rules/shop/reports/profitView.ts';
import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { salesSplitIn } from '../../../../rules/shop/reports/salesSplit.ts';
import { type JsonRecord, recordOf } from '../../../../rules/values.ts';
import type { ReportColumn, SumColumn } from '../frame/reportColumn.ts';

const readDay = (row: JsonRecord) => ({
  ...textsIn(row, 'orderDate'),
  ...figuresIn(row, 'netQty', 'totalGrossSale', 'totalDiscount', 'totaTax', 'totalCharges', 'totalRoundOff'),
  ...figuresIn(row, 'totalInclTaxAdjust', 'salesNet', 'totalRefundNet', 'netSale', 'netSalesExGst'),
  ...figuresIn(row, 'netCost', 'loyaltyRedeemed', 'profit', 'loss'),
});
export type Day = ReturnType<typeof readDay>;

export const readDayWiseSales = (answer: JsonRecord) => ({
  ...rowsBy(readDay)(answer),
  loyalty: readLoyaltyTotals(recordOf(answer.loyalty)),
  split: salesSplitIn(answer),
});

const FIGURES: readonly ReportColumn<Day>[] = [
  { key: 'netQty', labelKey: 'reports.itemsSold', qty: true, infoKey: 'itemsSold' },
  { key: 'totalGrossSale', labelKey: 'reports.grossSale', currency: true, infoKey: 'grossSale' },
  { key: 'totalDiscount', labelKey: 'reports.discount', currency: true, infoKey: 'discount' },
  { key: 'totaTax', labelKey: 'reports.tax', currency: true, infoKey: 'taxAdded' }, // the server spells it so
  { key: 'totalCharges', labelKey: 'reports.charges', currency: true, infoKey: 'charges' },
  { key: 'totalRoundOff', labelKey: 'reports.roundOff', currency: true, infoKey: 'roundOff' },
  { key: 'totalInclTaxAdjust', labelKey: 'reports.inclTaxAdjust', currency: true, infoKey: 'inclTaxAdjust' },
  { key: 'salesNet', labelKey: 'reports.sales', currency: true, infoKey: 'salesBillTotal' },
  { key: 'totalRefundNet', labelKey: 'reports.refund', currency: true, infoKey: 'refundBillTotal' },
  { key: 'netSale', labelKey: 'reports.netSale', currency: true, infoKey: 'netSale' },
  { key: 'netSalesExGst', labelKey: 'reports.netSalesExGst', currency: true, infoKey: 'netSalesExGst' },
  { key: 'netCost', labelKey: 'reports.costOfItemsSold', currency: true, infoKey: 'cost' },
  { key: 'loyaltyRedeemed', labelKey: 'reports.loyaltyRedeemed', currency: true, infoKey: 'loyalty' },
  { key: 'profit', labelKey: 'reports.profit', currency: true, profitLoss: true, infoKey: 'profit' },
  { key: 'loss', labelKey: 'reports.loss', currency: true, profitLoss: true, infoKey: 'loss' },
];
const BILLS: SumColumn = { key: 'totalBills', labelKey: 'reports.plOrders', count: true, infoKey: 'bills' };

const figures = (hasLoyalty: boolean) => FIGURES.filter(({ key }) => hasLoyalty || key !== 'loyaltyRedeemed');

/** The server sends a profit in one field and a loss in another. */
export const tellsProfit = ({ profit, loss }: Pick<Day, 'profit' | 'loss'>): boolean => profit !== null || loss !== null;

/** Leaves out the columns that the server keeps from this user: a 0 would be wrong. `first`, the first row of the page, stands for all. */
export function dayColumns(first: Day | undefined, hasLoyalty: boolean): readonly ReportColumn<Day>[] {
  const hidden = first ? [...(first.netCost === null ? ['netCost'] : []), ...(tellsProfit(first) ? [] : ['profit', 'loss'])] : [];
  return [
    { key: 'orderDate', labelKey: 'columns.date', day: true },
    ...figures(hasLoyalty).filter(({ key }) => !hidden.includes(key)),
  ];
}

/** The columns of the comparison of businesses. */
export const dayTotals = (hasLoyalty: boolean): readonly SumColumn[] => [BILLS, ...figures(hasLoyalty)];
