// Sold goods, by the piece and by their category: the same figures under the same names.

import type { ReportColumn } from '../frame/reportColumn.ts';

interface GoodsRights {
  /** May see what goods cost, and so what they earn. */
  readonly canViewCost: boolean;
  /** Points pay a whole bill, so they are no cost of one item. */
  readonly hasLoyalty: boolean;
}

const SOLD: readonly ReportColumn[] = [
  { key: 'netQty', labelKey: 'reports.itemsSold', qty: true, infoKey: 'itemsSold' },
  { key: 'totalGrossSale', labelKey: 'reports.grossSale', currency: true, infoKey: 'grossSale' },
  { key: 'totalDiscount', labelKey: 'reports.discount', currency: true, infoKey: 'discount' },
];
const TAX: ReportColumn = { key: 'totaTax', labelKey: 'reports.tax', currency: true, infoKey: 'taxAdded' }; // the server spells it so
const NET: readonly ReportColumn[] = [
  { key: 'netSale', labelKey: 'reports.netSale', currency: true, infoKey: 'itemNetSale' },
  { key: 'netSalesExGst', labelKey: 'reports.netSalesExGst', currency: true, infoKey: 'netSalesExGst' },
];

const earned = ({ canViewCost, hasLoyalty }: GoodsRights): readonly ReportColumn[] =>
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

export const itemColumns = (rights: GoodsRights): readonly ReportColumn[] => [
  { key: 'productName', labelKey: 'columns.product' },
  ...goodsTotals(rights),
];

export const categoryColumns = (rights: GoodsRights): readonly ReportColumn[] => [
  { key: 'categoryName', labelKey: 'columns.category' },
  ...SOLD,
  ...NET,
  ...earned(rights),
];

/** A row a business. */
export const goodsTotals = (rights: GoodsRights): readonly ReportColumn[] => [...SOLD, TAX, ...NET, ...earned(rights)];
