import type { ReportColumn } from '../frame/reportColumn.ts';
import type { ReportRow } from '../frame/reportDesk.ts';

const FIGURES: readonly ReportColumn[] = [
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
  { key: 'netSalesExGst', labelKey: 'reports.salesExGst', currency: true, infoKey: 'netSalesExGst' },
  { key: 'netCost', labelKey: 'reports.costOfItemsSold', currency: true, infoKey: 'cost' },
  { key: 'loyaltyRedeemed', labelKey: 'reports.loyaltyRedeemed', currency: true, infoKey: 'loyalty' },
  { key: 'profit', labelKey: 'reports.profit', currency: true, profitLoss: true, infoKey: 'profit' },
  { key: 'loss', labelKey: 'reports.loss', currency: true, profitLoss: true, infoKey: 'loss' },
];
const BILLS: ReportColumn = { key: 'totalBills', labelKey: 'reports.plOrders', count: true, infoKey: 'bills' };

const figures = (hasLoyalty: boolean) => FIGURES.filter(({ key }) => hasLoyalty || key !== 'loyaltyRedeemed');

/** The server leaves the cost out for those who may not see it. */
export function dayColumns(
  page: readonly ReportRow[],
  hasLoyalty: boolean,
  dayText: (day: unknown) => string,
): readonly ReportColumn[] {
  const [first] = page;
  const seesCost = first === undefined || first.netCost != null;
  return [
    { key: 'orderDate', labelKey: 'columns.date', write: ({ orderDate }) => dayText(orderDate) },
    ...figures(hasLoyalty).filter(({ key }) => seesCost || key !== 'netCost'),
  ];
}

/** A row a business. */
export const dayTotals = (hasLoyalty: boolean): readonly ReportColumn[] => [BILLS, ...figures(hasLoyalty)];
