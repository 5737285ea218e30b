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
  { key: 'netSalesExGst', labelKey: 'reports.netSalesExGst', currency: true, infoKey: 'netSalesExGst' },
  { key: 'netCost', labelKey: 'reports.costOfItemsSold', currency: true, infoKey: 'cost' },
  { key: 'loyaltyRedeemed', labelKey: 'reports.loyaltyRedeemed', currency: true, infoKey: 'loyalty' },
  { key: 'profit', labelKey: 'reports.profit', currency: true, profitLoss: true, infoKey: 'profit' },
  { key: 'loss', labelKey: 'reports.loss', currency: true, profitLoss: true, infoKey: 'loss' },
];
const BILLS: ReportColumn = { key: 'totalBills', labelKey: 'reports.plOrders', count: true, infoKey: 'bills' };

const figures = (hasLoyalty: boolean) => FIGURES.filter(({ key }) => hasLoyalty || key !== 'loyaltyRedeemed');

/** A profit stands in one of two fields. */
export const tellsProfit = ({ profit, loss }: ReportRow): boolean => profit != null || loss != null;

/** The server leaves out what somebody may not see; a 0 in its place would be false. */
export function dayColumns(
  page: readonly ReportRow[],
  hasLoyalty: boolean,
  dayText: (day: unknown) => string,
): readonly ReportColumn[] {
  const [first] = page;
  const hidden =
    first === undefined ? [] : [...(first.netCost == null ? ['netCost'] : []), ...(tellsProfit(first) ? [] : ['profit', 'loss'])];
  return [
    { key: 'orderDate', labelKey: 'columns.date', write: ({ orderDate }) => dayText(orderDate) },
    ...figures(hasLoyalty).filter(({ key }) => !hidden.includes(key)),
  ];
}

/** A row a business. */
export const dayTotals = (hasLoyalty: boolean): readonly ReportColumn[] => [BILLS, ...figures(hasLoyalty)];
