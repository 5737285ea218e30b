// Today's profit and loss as a calculation that anybody can check: the lines above a total always add up to it.

import { roundMoney } from '../../../../../rules/rounding.ts';
import type { TodayTotals } from '../../../../../rules/shop/reports/dashboard/summaryRecord.ts';
import { loyaltyFiguresOf } from '../../../../../rules/shop/reports/profitView.ts';
import type { TextKey } from '../../../../locales/english/dictionary.ts';
import type { ReportInfoField } from '../../frame/reportInfo.ts';

export interface PnlRow {
  readonly key: TextKey;
  /** How the line enters the calculation; none for its first line, and for lines that are no part of it. */
  readonly sign?: '+' | '−' | '=';
  readonly amount: number;
  /** True for the shop's profit. */
  readonly earned?: boolean;
}

export interface TodayPnl {
  readonly rows: readonly PnlRow[];
  /** The figures that need an explanation. */
  readonly fields: readonly ReportInfoField[];
}

const VISIBLE = 0.005; // smaller amounts are only rounding
const isVisible = (amount: number) => Math.abs(amount) >= VISIBLE;

/** "+" for an addition, "−" for a deduction; the amount itself is then positive. */
const signed = (key: TextKey, amount: number): PnlRow[] =>
  isVisible(amount) ? [{ key, sign: amount < 0 ? '−' : '+', amount: Math.abs(amount) }] : [];

export function todayPnl(today: TodayTotals, decimals: number): TodayPnl {
  const rounded = (value: number) => roundMoney(value, decimals);
  const { grossSales: itemSales, discount, netSales, refund, refundTax, roundOff } = today;
  const { salesExGst: salesBeforeGst, refundExGst: refundsBeforeGst } = today;
  const [tax, charges] = [today.tax ?? 0, today.charges ?? 0];
  const isDetailed = today.tax !== null && today.charges !== null;
  const knowsExGst = salesBeforeGst !== 0 || refundsBeforeGst !== 0;
  const salesExGst = salesBeforeGst !== null && knowsExGst ? rounded(salesBeforeGst - refundsBeforeGst) : null;

  const refundsExTax = refund - refundTax;
  const baseNet = itemSales - discount + charges - refundsExTax;
  const onDiscount = today.inclTaxAdjust ?? rounded(netSales - (itemSales - discount + tax + charges) - roundOff);
  const netTax = tax - refundTax;
  const total = rounded(baseNet + netTax + roundOff + onDiscount);
  const netExTax = salesExGst === null ? baseNet : rounded(salesExGst + charges);
  const taxInPrices = rounded(baseNet - netExTax);

  const detailed = (): PnlRow[] => [
    { key: 'dashboard.grossSales', amount: itemSales },
    { key: 'dashboard.discounts', sign: '−', amount: discount },
    { key: 'dashboard.charges', sign: '+', amount: charges },
    { key: 'dashboard.refundsExTax', sign: '−', amount: refundsExTax },
    ...signed('dashboard.taxInPrices', -taxInPrices),
    { key: 'dashboard.netSalesExTax', sign: '=', amount: netExTax },
    { key: 'dashboard.taxGst', sign: '+', amount: salesExGst === null ? netTax : rounded(total - roundOff - netExTax) },
    ...(salesExGst === null ? signed('reports.inclTaxAdjust', onDiscount) : []),
    ...signed('billing.roundOff', roundOff),
    { key: 'dashboard.pnlTotal', sign: '=', amount: total },
  ];
  const short = (): PnlRow[] => [
    { key: 'dashboard.sales', amount: netSales },
    { key: 'dashboard.refunds', sign: '−', amount: refund },
    { key: 'dashboard.netSales', sign: '=', amount: rounded(netSales - refund) },
  ];
  const loyalty = loyaltyFiguresOf(today, decimals);
  const when = (isShown: boolean, ...fields: ReportInfoField[]) => (isShown ? fields : []);
  return {
    rows: [
      ...(isDetailed ? detailed() : short()),
      ...(salesExGst === null ? [] : [{ key: 'reports.netSalesExGst', amount: salesExGst } as const]),
      { key: 'dashboard.grossProfit', amount: today.profit, earned: true },
    ],
    fields: [
      'itemSales',
      'refundBillTotal',
      'netSale',
      'profit',
      'margin',
      ...when(loyalty?.shown === true, 'loyalty'),
      ...when(isDetailed, 'discount', 'charges', 'refundsExTax', 'netSalesExTax', 'taxGst', 'pnlTotal'),
      ...when(isDetailed && salesExGst === null && isVisible(onDiscount), 'inclTaxAdjust'),
      ...when(isDetailed && isVisible(roundOff), 'roundOff'),
      ...when(salesExGst !== null, 'netSalesExGst'),
      ...when(today.credit > 0, 'credit'),
    ],
  };
}
