// The sales by product and by category, which have the same figures under the same names.

import { readLoyaltyTotals } from '../../../../rules/shop/reports/profitView.ts';
import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { type JsonRecord, recordOf } from '../../../../rules/values.ts';
import { whoseIn } from '../frame/reportAnswer.ts';
import { BUSINESS_COLUMN, type ReportColumn, type SumColumn } from '../frame/reportColumn.ts';

const readGoods = (row: JsonRecord) => ({
  ...whoseIn(row),
  ...textsIn(row, 'productName', 'categoryName'),
  ...figuresIn(row, 'netQty', 'totalGrossSale', 'totalDiscount', 'totaTax'),
  ...figuresIn(row, 'netSale', 'netSalesExGst', 'netCost', 'profit', 'loss'),
});
type Goods = ReturnType<typeof readGoods>;

export const readGoodsReport = (answer: JsonRecord) => ({
  ...rowsBy(readGoods)(answer),
  loyalty: readLoyaltyTotals(recordOf(answer.loyalty)),
});

interface GoodsRights {
  /** The user may see what goods cost, and so the profit. */
  readonly canViewCost: boolean;
  /** The shop uses loyalty points. They pay a whole bill, so goods show their profit before loyalty. */
  readonly hasLoyalty: boolean;
}

const SOLD: readonly ReportColumn<Goods>[] = [
  { key: 'netQty', labelKey: 'reports.itemsSold', qty: true, infoKey: 'itemsSold' },
  { key: 'totalGrossSale', labelKey: 'reports.grossSale', currency: true, infoKey: 'grossSale' },
  { key: 'totalDiscount', labelKey: 'reports.discount', currency: true, infoKey: 'discount' },
];
const TAX: ReportColumn<Goods> = { key: 'totaTax', labelKey: 'reports.tax', currency: true, infoKey: 'taxAdded' }; // the server spells it so
const NET: readonly ReportColumn<Goods>[] = [
  { key: 'netSale', labelKey: 'reports.netSale', currency: true, infoKey: 'itemNetSale' },
  { key: 'netSalesExGst', labelKey: 'reports.netSalesExGst', currency: true, infoKey: 'netSalesExGst' },
];

const earned = ({ canViewCost, hasLoyalty }: GoodsRights): readonly ReportColumn<Goods>[] =>
  canViewCost
    ? [
        { key: 'netCost', labelKey: 'reports.costOfItemsSold', currency: true, infoKey: 'cost' },
        {
          key: 'profit',
          labelKey: hasLoyalty ? 'reports.profitBeforeLoyalty' : 'reports.profit',
          currency: true,
          signedProfit: true,
          profitLoss: true,
          infoKey: 'profit',
        },
      ]
    : [];

const FIRST = {
  salesByItem: [{ key: 'productName', labelKey: 'columns.product' }],
  salesByCategory: [{ key: 'categoryName', labelKey: 'columns.category' }],
} as const;

/** `ofSeveral`: the rows come from several businesses. */
export const goodsColumns = (
  screen: keyof typeof FIRST,
  ofSeveral: boolean,
  rights: GoodsRights,
): readonly ReportColumn<Goods>[] => [
  ...FIRST[screen],
  ...(ofSeveral ? [BUSINESS_COLUMN] : []),
  ...SOLD,
  ...(screen === 'salesByItem' ? [TAX] : []),
  ...NET,
  ...earned(rights),
];

/** The columns of the comparison of businesses. */
export const goodsTotals = (rights: GoodsRights): readonly SumColumn[] => [...SOLD, TAX, ...NET, ...earned(rights)];
