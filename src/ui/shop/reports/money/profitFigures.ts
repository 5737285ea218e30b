// The profit as a calculation that anybody can check, and the shop's other totals for the same days. Only figures that the server sent are
// shown: a user who may not see costs sees no profit rather than a wrong one.

import { buildProfitView, type ProfitSummary, type ProfitView } from '../../../../rules/shop/reports/profitView.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { deduction } from '../frame/profitCells.ts';
import type { ReportInfoField } from '../frame/reportInfo.ts';

export interface WalkLine {
  readonly key: TextKey;
  readonly infoKey: ReportInfoField;
  /** None for the first line of the calculation. */
  readonly sign?: '+' | '−' | '=';
  readonly amount: number;
}

interface TotalColumn {
  readonly field: keyof ProfitSummary;
  readonly key: TextKey;
  readonly infoKey: ReportInfoField;
  readonly isCount?: boolean;
}

export interface ProfitTotal extends TotalColumn {
  readonly amount: number;
}

export interface ProfitFigures {
  /** The calculation from the sales to the profit; empty when an old server sends the profit alone. */
  readonly walk: readonly WalkLine[];
  readonly profit: number | null;
  /** In per cent. */
  readonly margin: number | null;
  readonly totals: readonly ProfitTotal[];
  readonly taxCollected: number | null;
  /** The server sent taxes that are in none of the sums above. */
  readonly hasTaxNote: boolean;
  readonly credit: number;
  readonly hasLoyalty: boolean;
  /** The figures that need an explanation. */
  readonly fields: readonly ReportInfoField[];
}

const VISIBLE = 0.005; // smaller amounts are only rounding
const ON_DISCOUNT = 'totalInclTaxAdjust';
export const SALES_TOTAL = 'totalSalesNet';
export const REFUND_TOTAL = 'totalRefundNet';

const TOTALS: readonly TotalColumn[] = [
  { field: 'totalOrders', key: 'reports.plOrders', infoKey: 'bills', isCount: true },
  { field: 'totalDiscount', key: 'reports.discount', infoKey: 'discount' },
  { field: 'totalTax', key: 'reports.tax', infoKey: 'taxAdded' },
  { field: 'totalCharges', key: 'reports.plCharges', infoKey: 'charges' },
  { field: 'totalRoundOff', key: 'reports.roundOff', infoKey: 'roundOff' },
  { field: ON_DISCOUNT, key: 'reports.inclTaxAdjust', infoKey: 'inclTaxAdjust' },
  { field: SALES_TOTAL, key: 'reports.plSalesNet', infoKey: 'salesBillTotal' },
  { field: REFUND_TOTAL, key: 'reports.refund', infoKey: 'refundBillTotal' },
];

export const hasTaxOnDiscount = (totals: ProfitSummary): boolean => Math.abs(totals[ON_DISCOUNT] ?? 0) >= VISIBLE;

const takenOff = (key: TextKey, infoKey: ReportInfoField, amount: number | null): WalkLine[] =>
  amount === null ? [] : [{ key, infoKey, ...deduction(amount) }];

const result = (key: TextKey, infoKey: ReportInfoField, amount: number | null): WalkLine[] =>
  amount === null ? [] : [{ key, infoKey, sign: '=', amount }];

const walkOf = ({ salesExGst, refundsExGst, cost, grossProfit, loyalty, profit }: ProfitView): readonly WalkLine[] => [
  { key: 'reports.salesExGst', infoKey: 'salesExGst', amount: salesExGst },
  ...takenOff('reports.refundsExGst', 'refundsExGst', refundsExGst),
  ...takenOff('reports.costOfItemsSold', 'cost', cost),
  ...result('reports.plGrossProfit', 'grossProfit', grossProfit),
  ...takenOff('reports.loyaltyRedeemed', 'loyalty', loyalty),
  ...result('reports.profit', 'profit', profit),
];

/** `loyaltyFromElsewhere`: the cost of points, for an overview that lacks it. */
export function profitFigures(overview: ProfitSummary, decimals: number, loyaltyFromElsewhere = 0): ProfitFigures {
  const view = buildProfitView(overview, decimals, loyaltyFromElsewhere);
  const walk = view ? walkOf(view) : [];
  const profit = view ? view.profit : overview.netProfit;
  const totals = TOTALS.flatMap((column): ProfitTotal[] => {
    const amount = overview[column.field];
    return amount === null || (column.field === ON_DISCOUNT && !hasTaxOnDiscount(overview)) ? [] : [{ ...column, amount }];
  });
  const taxCollected = overview.totalTaxCollected;
  const [margin, credit] = [view?.margin ?? null, view?.credit ?? 0];
  return {
    walk,
    profit,
    margin,
    totals,
    taxCollected,
    hasTaxNote: taxCollected !== null || overview.taxIncludedInPrice !== null,
    credit,
    hasLoyalty: view?.loyalty != null,
    fields: [
      ...(view ? walk.map(({ infoKey }) => infoKey) : (['profit'] as const)),
      ...(margin === null ? [] : (['margin'] as const)),
      ...totals.map(({ infoKey }) => infoKey),
      ...(taxCollected === null ? [] : (['gstCollected'] as const)),
      ...(credit > 0 ? (['credit'] as const) : []),
    ],
  };
}
