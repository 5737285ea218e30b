// The explanations of a report's figures: which ones a screen can show, and which it needs for the figures that it shows now.

import type { Translate } from '../../../locales/translate.ts';

const OF_GOODS = [
  'itemsSold',
  'grossSale',
  'discount',
  'taxAdded',
  'itemNetSale',
  'netSalesExGst',
  'cost',
  'profit',
  'profitBeforeLoyalty',
] as const;

export const REPORT_INFO_FIELDS = Object.freeze({
  dashboard: [
    'itemSales',
    'refundBillTotal',
    'netSale',
    'netSalesExGst',
    'profit',
    'profitAfterLoyalty',
    'loyalty',
    'margin',
    'credit',
    'discount',
    'charges',
    'refundsExTax',
    'netSalesExTax',
    'taxGst',
    'inclTaxAdjust',
    'roundOff',
    'pnlTotal',
  ],
  profitAndLoss: [
    'salesExGst',
    'refundsExGst',
    'cost',
    'grossProfit',
    'loyalty',
    'profit',
    'margin',
    'bills',
    'itemsSold',
    'netSalesExGst',
    'discount',
    'taxAdded',
    'charges',
    'roundOff',
    'inclTaxAdjust',
    'salesBillTotal',
    'refundBillTotal',
    'gstCollected',
    'credit',
  ],
  dayWiseSales: [
    'itemsSold',
    'grossSale',
    'discount',
    'taxAdded',
    'charges',
    'roundOff',
    'inclTaxAdjust',
    'salesBillTotal',
    'refundBillTotal',
    'netSale',
    'netSalesExGst',
    'cost',
    'loyalty',
    'profit',
    'profitAfterLoyalty',
    'loss',
    'bills',
  ],
  salesByItem: OF_GOODS,
  salesByCategory: OF_GOODS,
} as const);

export type ReportInfoScreen = keyof typeof REPORT_INFO_FIELDS;
export type ReportInfoField = (typeof REPORT_INFO_FIELDS)[ReportInfoScreen][number];

export interface ReportInfoLine {
  readonly field: ReportInfoField;
  readonly text: string;
}

export interface ReportInfoOptions {
  /** The figures that the screen shows now; all that it can show when left out. */
  readonly fields?: readonly string[] | undefined;
  /** Whether the shop uses loyalty points. */
  readonly showLoyalty?: boolean;
  /** The currency as it is written before an amount. */
  readonly cur?: string;
}

const OF_LOYALTY: readonly string[] = ['loyalty', 'grossProfit', 'profitAfterLoyalty', 'profitBeforeLoyalty'];
const GOES_WITH: Readonly<Partial<Record<ReportInfoField, ReportInfoField>>> = {
  profitAfterLoyalty: 'profit',
  profitBeforeLoyalty: 'profit',
};
/** These reports show the profit after loyalty. Items and categories show it before: points pay for a whole bill. */
const PROFIT_AFTER_LOYALTY: readonly ReportInfoScreen[] = ['dashboard', 'profitAndLoss', 'dayWiseSales'];

export function reportInfoLines(
  screen: ReportInfoScreen,
  t: Translate,
  { fields, showLoyalty = false, cur = '₹' }: ReportInfoOptions = {},
): readonly ReportInfoLine[] {
  const isAsked = (field: ReportInfoField) =>
    fields === undefined || [field, GOES_WITH[field]].some((name) => name !== undefined && fields.includes(name));
  const loyalty = showLoyalty && PROFIT_AFTER_LOYALTY.includes(screen) ? t('reports.info.profitLoyaltyPart') : '';
  return REPORT_INFO_FIELDS[screen]
    .filter((field) => (showLoyalty || !OF_LOYALTY.includes(field)) && isAsked(field))
    .map((field) => ({ field, text: t(`reports.info.${field}`, field === 'profit' ? { loyalty } : { cur }) }));
}

/** The explanations that the columns of a report ask for. */
export const infoKeysOf = (columns: readonly { readonly infoKey?: string }[]): readonly string[] => [
  ...new Set(columns.flatMap(({ infoKey }) => infoKey || [])),
];

/** Splits "Margin = Profit ÷ …" into the name of the figure and the rest. */
export function partsOfInfo(text: string): readonly [name: string, rest: string] {
  const at = text.search(/ = |: |：/);
  return at < 0 ? ['', text] : [text.slice(0, at), text.slice(at)];
}
