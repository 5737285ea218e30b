// The parts that the answers of all reports share: which business the figures are about, in which currency, and from when. Businesses of one
// owner may have different currencies, whose amounts are never added up.

import { currencyCodeOf } from '../../../../rules/shop/moneyDecimals.ts';
import { type Sums, sumsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { type JsonRecord, numberOf, recordOf, recordsOf, text } from '../../../../rules/values.ts';
import { KEPT_AT } from '../../../base/api/apiClient.ts';
import type { ShopMoney, TellsCurrency } from '../../../base/money.ts';

/** The values that a row may hold. A cell shows them as they are, unless its column writes them in another way. */
export type ReportRow = Readonly<Record<string, string | number | boolean | null | readonly string[]>>;

/** In a report about several businesses, a row belongs to one of them, or adds up some. */
export const whoseIn = (record: JsonRecord) => ({
  businessName: text(record.businessName),
  businessCount: numberOf(record.businessCount),
});

/** Two businesses may each have a category of the same name. */
export const withBusinessName = (name: string, { businessName }: ReturnType<typeof whoseIn>): string =>
  businessName === null ? name : `${name} (${businessName})`;

export interface BusinessSums {
  readonly id: string;
  readonly name: string;
  readonly currency: TellsCurrency | null;
  readonly sums: Sums;
}

export interface ReportOrigin {
  /** Null for the shop's own currency. Old servers never name one. */
  readonly currency: TellsCurrency | null;
  /** When this computer stored the figures, in epoch ms; 0 for new ones. */
  readonly keptAt: number;
  /** Null for a report about one business. */
  readonly businesses: {
    readonly each: readonly BusinessSums[];
    /** Null when the figures can't be added up. */
    readonly total: Sums | null;
    readonly hasSeveralCurrencies: boolean;
    /** How many businesses are left out because this user may not see them. */
    readonly skipped: number;
  } | null;
}

const currencyIn = ({ currencySymbol, decimalPlaces }: JsonRecord): TellsCurrency | null =>
  currencySymbol == null ? null : { currencySymbol, decimalPlaces };

function businessesIn({ businessFilter, byBusiness, byBusinessTotal }: JsonRecord): ReportOrigin['businesses'] {
  const { multi, skipped } = recordOf(businessFilter);
  if (multi !== true) return null;
  const each = recordsOf(byBusiness).map((record) => ({
    id: String(record.businessId),
    name: text(record.businessName) ?? String(record.businessId),
    currency: currencyIn(record),
    sums: sumsIn(record),
  }));
  const codes = each.flatMap(({ currency }) => (currency ? currencyCodeOf(currency.currencySymbol) : []));
  const hasSeveralCurrencies = new Set(codes).size > 1;
  const total = sumsIn(recordOf(byBusinessTotal));
  return {
    each,
    total: hasSeveralCurrencies || Object.keys(total).length === 0 ? null : total,
    hasSeveralCurrencies,
    skipped: Array.isArray(skipped) ? skipped.length : 0,
  };
}

export const readOrigin = (answer: JsonRecord): ReportOrigin => ({
  currency: currencyIn(answer),
  keptAt: numberOf(answer[KEPT_AT]),
  businesses: businessesIn(answer),
});

export const moneyOf = (own: ShopMoney, currency: TellsCurrency | null): ShopMoney => (currency ? own.of(currency) : own);
