// The profit that all reports and the dashboard show. Points that customers pay with are a cost of the shop: the server subtracts
// them when it knows them, else the amount has to come from another source. Old servers send no profit, and then none is shown.

import { roundMoney } from '../../rounding.ts';
import { type JsonRecord, numberOf } from '../../values.ts';
import { figuresIn } from './reportFields.ts';

/** What customers paid with points: the net amount, the amount spent, and the amount that refunds gave back. */
export const readLoyaltyTotals = (totals: JsonRecord) => figuresIn(totals, 'loyaltyRedeemed', 'loyaltyUsed', 'loyaltyReturned');
export type LoyaltyTotals = ReturnType<typeof readLoyaltyTotals>;

/** The sums of some days; null where the server sent none. */
export const readProfitSummary = (summary: JsonRecord) => ({
  ...readLoyaltyTotals(summary),
  ...figuresIn(summary, 'totalSalesExGst', 'totalRefundExGst', 'totalSales', 'netCost', 'netProfit', 'profitBeforeLoyalty'),
  ...figuresIn(summary, 'totalOrders', 'totalDiscount', 'totalTax', 'totalCharges', 'totalRoundOff', 'totalInclTaxAdjust'),
  ...figuresIn(summary, 'totalSalesNet', 'totalRefundNet', 'totalCredit', 'totalTaxCollected', 'taxIncludedInPrice'),
});
export type ProfitSummary = ReturnType<typeof readProfitSummary>;

export interface LoyaltyFigures {
  /** `used` less `returned`. */
  readonly net: number;
  readonly used: number;
  readonly returned: number;
  /** False when all three amounts are 0. */
  readonly shown: boolean;
}

/** Fields are null when unknown. */
export interface ProfitView {
  readonly salesExGst: number;
  readonly refundsExGst: number;
  readonly cost: number | null;
  /** Before the cost of loyalty points. */
  readonly grossProfit: number | null;
  readonly loyalty: number | null;
  readonly profit: number | null;
  /** In per cent. */
  readonly margin: number | null;
  readonly credit: number;
  /** True when the server's summary contained the loyalty points. */
  readonly fromServer: boolean;
}

const NOTHING = 0.005; // less than half a cent is no sale

export function hasServerProfit({ totalSalesExGst, totalRefundExGst, totalSales }: ProfitSummary): boolean {
  if (totalSalesExGst === null) return false;
  return Math.abs(totalSalesExGst) + Math.abs(totalRefundExGst ?? 0) > 0 || (totalSales ?? 0) < NOTHING;
}

/** Null when the server sends no points. */
export function loyaltyFiguresOf(totals: LoyaltyTotals, decimals: number): LoyaltyFigures | null {
  if (totals.loyaltyRedeemed === null) return null;
  const net = roundMoney(totals.loyaltyRedeemed, decimals);
  const used = roundMoney(totals.loyaltyUsed, decimals);
  const returned = roundMoney(totals.loyaltyReturned, decimals);
  return { net, used, returned, shown: net !== 0 || used !== 0 || returned !== 0 };
}

export function buildProfitView(summary: ProfitSummary, decimals: number, loyaltyFromElsewhere = 0): ProfitView | null {
  if (!hasServerProfit(summary)) return null;
  const rounded = (value: number | null) => roundMoney(value, decimals);
  const known = (value: number | null) => (value === null ? null : rounded(value));
  const [salesExGst, refundsExGst] = [rounded(summary.totalSalesExGst), rounded(summary.totalRefundExGst)];
  const told = known(summary.netProfit);
  const ofServer = loyaltyFiguresOf(summary, decimals);

  const fromElsewhere = rounded(loyaltyFromElsewhere);
  const loyalty = ofServer ? (ofServer.shown ? ofServer.net : null) : fromElsewhere > 0 ? fromElsewhere : null;
  const isSplit = loyalty !== null && told !== null;
  const profit = isSplit && !ofServer ? rounded(told - loyalty) : told;
  const withLoyalty = isSplit ? (ofServer ? (known(summary.profitBeforeLoyalty) ?? rounded(told + loyalty)) : told) : null;

  const netBase = rounded(salesExGst - refundsExGst);
  const margin = profit === null ? null : netBase > 0 ? roundMoney((profit * 100) / netBase, 1) : 0;
  return {
    salesExGst,
    refundsExGst,
    cost: known(summary.netCost),
    grossProfit: withLoyalty,
    loyalty,
    profit,
    margin,
    credit: rounded(summary.totalCredit),
    fromServer: ofServer !== null,
  };
}

/** Older rows have a loss in a field of its own, without a sign. */
export const signedProfit = ({ profit, loss }: { readonly profit?: unknown; readonly loss?: unknown }): number =>
  numberOf(profit) - Math.abs(numberOf(loss));
