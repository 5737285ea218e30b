import { type ProfitSummary, readProfitSummary } from '../../../../rules/shop/reports/profitView.ts';
import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { isRecord, type JsonRecord, recordOf } from '../../../../rules/values.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { whoseIn } from '../frame/reportAnswer.ts';
import type { ReportColumn, SumColumn } from '../frame/reportColumn.ts';
import { hasTaxOnDiscount } from './profitFigures.ts';

/** The server's numbers for the views of the report. */
export const ProfitBy = Object.freeze({ OVERVIEW: 1, PRODUCT: 2, CATEGORY: 3 });

export const PL_VIEWS: readonly (readonly [number, TextKey])[] = [
  [ProfitBy.OVERVIEW, 'reports.plOverview'],
  [ProfitBy.PRODUCT, 'reports.plByProduct'],
  [ProfitBy.CATEGORY, 'reports.plByCategory'],
];

const readEarned = (row: JsonRecord) => ({
  ...whoseIn(row),
  ...textsIn(row, 'name'),
  ...figuresIn(row, 'qtySold', 'netSalesExGst', 'netCost', 'netProfit', 'margin'),
});
export type EarnedRow = ReturnType<typeof readEarned>;

export const readProfitAndLoss = (answer: JsonRecord) => ({
  ...rowsBy(readEarned)(answer),
  overview: isRecord(answer.overview) ? readProfitSummary(answer.overview) : null,
  total: readProfitSummary(recordOf(answer.total ?? answer.overview)),
});

/** The columns of the views by product and by category. */
export const GOODS_COLUMNS: readonly ReportColumn<EarnedRow>[] = [
  { key: 'name', labelKey: 'columns.name' },
  { key: 'qtySold', labelKey: 'reports.qtySold', qty: true, infoKey: 'itemsSold' },
  { key: 'netSalesExGst', labelKey: 'reports.netSalesExGst', currency: true, infoKey: 'netSalesExGst' },
  { key: 'netCost', labelKey: 'reports.costOfItemsSold', currency: true, infoKey: 'cost' },
  { key: 'netProfit', labelKey: 'reports.profit', currency: true, infoKey: 'profit' },
  { key: 'margin', labelKey: 'reports.margin', percent: true, infoKey: 'margin' },
];

const SHOP_COLUMNS: readonly SumColumn[] = [
  { key: 'totalOrders', labelKey: 'reports.plOrders', count: true },
  { key: 'totalItemsSold', labelKey: 'reports.itemsSold', qty: true },
  { key: 'totalSalesExGst', labelKey: 'reports.salesExGst', currency: true },
  { key: 'totalRefundExGst', labelKey: 'reports.refundsExGst', currency: true },
  { key: 'netCost', labelKey: 'reports.costOfItemsSold', currency: true },
  { key: 'profitBeforeLoyalty', labelKey: 'reports.plGrossProfit', currency: true },
  { key: 'loyaltyRedeemed', labelKey: 'reports.loyaltyRedeemed', currency: true },
  { key: 'netProfit', labelKey: 'reports.profit', currency: true },
  { key: 'profitMargin', labelKey: 'reports.margin', percent: true },
  { key: 'totalDiscount', labelKey: 'reports.discount', currency: true },
  { key: 'totalTax', labelKey: 'reports.tax', currency: true },
  { key: 'totalCharges', labelKey: 'reports.plCharges', currency: true },
  { key: 'totalRoundOff', labelKey: 'reports.roundOff', currency: true },
  { key: 'totalInclTaxAdjust', labelKey: 'reports.inclTaxAdjust', currency: true },
  { key: 'totalSalesNet', labelKey: 'reports.plSalesNet', currency: true },
  { key: 'totalRefundNet', labelKey: 'reports.refund', currency: true },
];
const OF_LOYALTY = ['profitBeforeLoyalty', 'loyaltyRedeemed'];

/** The columns of the comparison of businesses, without those that would be empty for all of them. */
export const shopColumns = (total: ProfitSummary, hasLoyalty: boolean): readonly SumColumn[] =>
  SHOP_COLUMNS.filter(
    ({ key }) => (hasLoyalty || !OF_LOYALTY.includes(key)) && (key !== 'totalInclTaxAdjust' || hasTaxOnDiscount(total)),
  );
