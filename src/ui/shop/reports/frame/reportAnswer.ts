// What an answer tells beside the figures of its own report: whose they are, in which money, and from when. Another shop of the owner may have
// another currency, and two currencies have no sum.

import { currencyCodeOf } from '../../../../rules/shop/moneyDecimals.ts';
import { type Sums, sumsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { type JsonRecord, numberOf, recordOf, recordsOf, text } from '../../../../rules/values.ts';
import { KEPT_AT } from '../../../base/api/apiClient.ts';
import type { ShopMoney, TellsCurrency } from '../../../base/money.ts';

/** What a cell can show by itself; a column writes whatever else a row holds. */
export type ReportRow = Readonly<Record<string, string | number | boolean | null | readonly string[]>>;

/** Of several businesses at once, a row is that of one of them, or adds up some. */
export const whoseIn = (record: JsonRecord) => ({
  businessName: text(record.businessName),
  businessCount: numberOf(record.businessCount),
});

/** Two shops may have a category of one name. */
export const withBusinessName = (name: string, { businessName }: ReturnType<typeof whoseIn>): string =>
  businessName === null ? name : `${name} (${businessName})`;

export interface BusinessSums {
  readonly id: string;
  readonly name: string;
  readonly currency: TellsCurrency | null;
  readonly sums: Sums;
}

export interface ReportOrigin {
  /** Null: this shop's own. Old servers name none. */
  readonly currency: TellsCurrency | null;
  /** In ms; 0 for figures of now. */
  readonly keptAt: number;
  /** Null when only one was asked for. */
  readonly businesses: {
    readonly each: readonly BusinessSums[];
    /** Null where they have no sum. */
    readonly total: Sums | null;
    readonly hasSeveralCurrencies: boolean;
    /** So many are left out: whoever asks may not see them. */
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
