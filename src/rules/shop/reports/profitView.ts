// Profit as every report and the dashboard tell it. Points that customers pay with are a cost of the shop: the server takes them off where it
// knows them, and where it doesn't, the amount has to come from elsewhere. Old servers tell no profit at all, and then none is shown.

import { roundMoney } from '../../rounding.ts';
import { type JsonRecord, numberOf } from '../../values.ts';

/** As the server sums up what customers paid with points: net of what refunds gave back, and both by themselves. Null where it doesn't tell. */
export type LoyaltyTotals = Readonly<Record<'loyaltyRedeemed' | 'loyaltyUsed' | 'loyaltyReturned', number | null>>;

export interface LoyaltyFigures {
  /** Used less given back. */
  readonly net: number;
  readonly used: number;
  readonly returned: number;
  /** False in a shop that has nothing to do with points. */
  readonly shown: boolean;
}

/** Null is what nobody knows. */
export interface ProfitView {
  readonly salesExGst: number;
  readonly refundsExGst: number;
  readonly cost: number | null;
  /** Before loyalty. */
  readonly grossProfit: number | null;
  readonly loyalty: number | null;
  readonly profit: number | null;
  /** In per cent. */
  readonly margin: number | null;
  readonly credit: number;
  /** The summary told its own loyalty. */
  readonly fromServer: boolean;
}

type Summary = Readonly<JsonRecord>;

const NOTHING = 0.005; // less than half a cent is no sale

const has = (summary: Summary, name: string) => Object.hasOwn(summary, name) && summary[name] != null;

export function hasServerProfit(summary: Summary): boolean {
  if (!has(summary, 'totalSalesExGst')) return false;
  const exGst = Math.abs(numberOf(summary.totalSalesExGst)) + Math.abs(numberOf(summary.totalRefundExGst));
  return exGst > 0 || numberOf(summary.totalSales) < NOTHING;
}

export const readLoyaltyTotals = ({ loyaltyRedeemed, loyaltyUsed, loyaltyReturned }: Readonly<JsonRecord>): LoyaltyTotals => ({
  loyaltyRedeemed: loyaltyRedeemed == null ? null : numberOf(loyaltyRedeemed),
  loyaltyUsed: numberOf(loyaltyUsed),
  loyaltyReturned: numberOf(loyaltyReturned),
});

/** Null when the server knows of no points. */
export function loyaltyFiguresOf(totals: LoyaltyTotals, decimals: number): LoyaltyFigures | null {
  if (totals.loyaltyRedeemed === null) return null;
  const net = roundMoney(totals.loyaltyRedeemed, decimals);
  const used = roundMoney(totals.loyaltyUsed, decimals);
  const returned = roundMoney(totals.loyaltyReturned, decimals);
  return { net, used, returned, shown: net !== 0 || used !== 0 || returned !== 0 };
}

export function buildProfitView(summary: Summary, decimals: number, loyaltyFromElsewhere = 0): ProfitView | null {
  if (!hasServerProfit(summary)) return null;
  const rounded = (value: unknown) => roundMoney(numberOf(value), decimals);
  const known = (name: string) => (has(summary, name) ? rounded(summary[name]) : null);
  const [salesExGst, refundsExGst] = [rounded(summary.totalSalesExGst), rounded(summary.totalRefundExGst)];
  const told = known('netProfit');
  const ofServer = loyaltyFiguresOf(readLoyaltyTotals(summary), decimals);

  const fromElsewhere = rounded(loyaltyFromElsewhere);
  const loyalty = ofServer ? (ofServer.shown ? ofServer.net : null) : fromElsewhere > 0 ? fromElsewhere : null;
  const isSplit = loyalty !== null && told !== null;
  const profit = isSplit && !ofServer ? rounded(told - loyalty) : told;
  const withLoyalty = isSplit ? (ofServer ? (known('profitBeforeLoyalty') ?? rounded(told + loyalty)) : told) : null;

  const netBase = rounded(salesExGst - refundsExGst);
  const margin = profit === null ? null : netBase > 0 ? roundMoney((profit * 100) / netBase, 1) : 0;
  return {
    salesExGst,
    refundsExGst,
    cost: known('netCost'),
    grossProfit: withLoyalty,
    loyalty,
    profit,
    margin,
    credit: rounded(summary.totalCredit),
    fromServer: ofServer !== null,
  };
}

/** Older rows keep a loss apart, and without its sign. */
export const signedProfit = ({ profit, loss }: { readonly profit?: unknown; readonly loss?: unknown }): number =>
  numberOf(profit) - Math.abs(numberOf(loss));
