// What a report says about its own figures: which sentences a screen may show, and which of them it needs for what it shows now.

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
  /** What the screen shows now; everything it may show, when left out. */
  readonly fields?: readonly string[] | undefined;
  /** The shop has to do with points. */
  readonly showLoyalty?: boolean;
  /** As it stands before an amount. */
  readonly cur?: string;
}

const OF_LOYALTY: readonly string[] = ['loyalty', 'grossProfit', 'profitAfterLoyalty', 'profitBeforeLoyalty'];
const GOES_WITH: Readonly<Partial<Record<ReportInfoField, ReportInfoField>>> = {
  profitAfterLoyalty: 'profit',
  profitBeforeLoyalty: 'profit',
};
/** Items and categories are told before loyalty: points pay for the whole bill. */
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

/** For a report whose columns say what explains them. */
export const infoKeysOf = (columns: readonly { readonly infoKey?: string }[]): readonly string[] => [
  ...new Set(columns.flatMap(({ infoKey }) => infoKey || [])),
];

/** "Margin = Profit ÷ …": what is explained, apart from how. */
export function partsOfInfo(text: string): readonly [name: string, rest: string] {
  const at = text.search(/ = |: |：/);
  return at < 0 ? ['', text] : [text.slice(0, at), text.slice(at)];
}
