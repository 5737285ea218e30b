// Writes amounts in the shop's currency and decimals, with a minus sign that stays in front in every language. Screens pass in plain
// numbers and show the returned text; rounding follows the rules of bills.

import { cleanSum, minorUnitsOf, moneyInMinor, roundMoney } from '../../rules/rounding.ts';
import { CURRENCY_SETTING, DECIMAL_PLACES_SETTING, moneyDecimalsFor } from '../../rules/shop/moneyDecimals.ts';
import type { JsonRecord } from '../../rules/values.ts';
import type { DigitGroups } from '../kit/base/digitGroups.ts';
import type { BidiIsolate } from './numbers/bidi.ts';
import { shownSymbolOf, symbolPrefix } from './numbers/currency.ts';
import { groupDigits, toFixed } from './numbers/digits.ts';
import type { BusinessSettings } from './settings/businessSettings.ts';

export interface MoneyDeps {
  readonly settings: Pick<BusinessSettings, 'businessSettingsOrEmpty' | 'readBusinessSetting'>;
  readonly isolate: BidiIsolate;
}

/** Where `decimals` is left out, the shop's own number applies. `baseDecimals` 0 shows whole amounts, whatever the shop has set. */
export interface ShopMoney {
  formatMoney(amount: unknown, baseDecimals?: number): string;
  formatMoneyGrouped(amount: unknown, baseDecimals?: number): string;
  /** "−₹0.49" or "+₹0.51", for an amount that was subtracted or added. */
  signedAmount(amount: unknown): string;
  /** False when the amount would be shown as 0. */
  hasAmount(amount: unknown): boolean;
  getMoneyDecimals(baseDecimals?: number): number;
  toFixedMoney(amount: unknown, decimals?: number): string;
  /** Rounds like a bill: a half is rounded away from zero. */
  roundHalfUp(amount: unknown, decimals?: number): number;
  /** For sums of amounts that are rounded already. */
  roundAtDecimals(amount: unknown, decimals?: number): number;
  toMinorUnits(amount: unknown, decimals?: number): number;
  minorUnitFactor(decimals?: number): number;
  /** The smallest amount, as the step of a field. */
  moneyStep(): string;
  zeroMoneyText(): string;
  currencySymbol(): string;
  /** The symbol as it stands before an amount. */
  currencyPrefix(): string;
  rawCurrencySetting(): string;
  digitGroups(): DigitGroups;
  /** Writes amounts in the currency of another business. */
  of(business: TellsCurrency): ShopMoney;
}

/** The currency of a business, by the field names of the server's answers. */
export interface TellsCurrency {
  readonly currencySymbol?: unknown;
  readonly decimalPlaces?: unknown;
}

const DEFAULT_CURRENCY_SYMBOL = '₹';
const INDIAN = new Set([DEFAULT_CURRENCY_SYMBOL, 'INR']);

export function createMoney({ settings, isolate }: MoneyDeps): ShopMoney {
  let readFrom: object | null = null;
  let symbol = DEFAULT_CURRENCY_SYMBOL;

  function currencySymbol(): string {
    const all = settings.businessSettingsOrEmpty();
    if (all !== readFrom) {
      readFrom = all;
      symbol = shownSymbolOf(all[CURRENCY_SETTING]) || DEFAULT_CURRENCY_SYMBOL;
    }
    return symbol;
  }

  const saved = (name: string) => settings.readBusinessSetting(name);
  const getMoneyDecimals = (baseDecimals?: number) =>
    moneyDecimalsFor(saved(CURRENCY_SETTING), saved(DECIMAL_PLACES_SETTING), baseDecimals);
  const digitGroups = () => (INDIAN.has(currencySymbol()) ? 'lakhs' : 'thousands');
  const currencyPrefix = () => symbolPrefix(currencySymbol());

  function written(fixed: string, digits: string): string {
    const isNegative = fixed.startsWith('-');
    const amount = currencyPrefix() + digits.replace('-', '');
    return isNegative ? isolate(`-${amount}`) : amount;
  }

  return Object.freeze<ShopMoney>({
    formatMoney(amount, baseDecimals) {
      const fixed = toFixed(amount, getMoneyDecimals(baseDecimals));
      return written(fixed, fixed);
    },
    formatMoneyGrouped(amount, baseDecimals) {
      const fixed = toFixed(amount, getMoneyDecimals(baseDecimals));
      return written(fixed, groupDigits(fixed, digitGroups()));
    },
    signedAmount(amount) {
      const fixed = toFixed(amount, getMoneyDecimals());
      return isolate((fixed.startsWith('-') ? '−' : '+') + currencyPrefix() + fixed.replace('-', ''));
    },
    hasAmount: (amount) => roundMoney(amount, getMoneyDecimals()) !== 0,
    getMoneyDecimals,
    toFixedMoney: (amount, decimals = getMoneyDecimals()) => toFixed(amount, decimals),
    roundHalfUp: (amount, decimals = getMoneyDecimals()) => roundMoney(amount, decimals),
    roundAtDecimals: (amount, decimals = getMoneyDecimals()) => cleanSum(amount, decimals),
    toMinorUnits: (amount, decimals = getMoneyDecimals()) => moneyInMinor(amount, decimals),
    minorUnitFactor: (decimals = getMoneyDecimals()) => minorUnitsOf(decimals),
    moneyStep: () => (1 / minorUnitsOf(getMoneyDecimals())).toFixed(getMoneyDecimals()),
    zeroMoneyText: () => toFixed(0, getMoneyDecimals()),
    currencySymbol,
    currencyPrefix,
    rawCurrencySetting: () => String(saved(CURRENCY_SETTING) ?? ''),
    digitGroups,
    of({ currencySymbol, decimalPlaces }) {
      const told: Readonly<JsonRecord> = { [CURRENCY_SETTING]: currencySymbol, [DECIMAL_PLACES_SETTING]: decimalPlaces };
      return createMoney({
        settings: { businessSettingsOrEmpty: () => told, readBusinessSetting: (name) => told[name] },
        isolate,
      });
    },
  });
}
