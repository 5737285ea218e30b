// The number of decimals of the shop's money. When the shop never saved it, it follows from the currency, which some shops saved
// as a symbol.

import { trimmedTextOf } from '../values.ts';

export const DECIMAL_PLACES_SETTING = 'GENERAL.DECIMALPLACES';
export const CURRENCY_SETTING = 'GENERAL.CURRENCYSYMBOL';
export const USUAL_DECIMALS = 2;

const MOST_DECIMALS = 3;
const THREE_DECIMAL_CURRENCIES: ReadonlySet<string> = new Set(['BHD', 'KWD', 'OMR', 'JOD', 'IQD', 'LYD', 'TND']);
const SYMBOL_CURRENCY_CODES: ReadonlyMap<string, string> = new Map([
  ['\u20b9', 'INR'],
  ['Rs', 'INR'],
  ['Rs.', 'INR'],
  ['\u062f.\u0625', 'AED'],
  ['Dhs', 'AED'],
  ['DH', 'AED'],
  ['\u0631.\u0633', 'SAR'],
  ['\ufdfc', 'SAR'],
  ['\u0631.\u0642', 'QAR'],
  ['$', 'USD'],
  ['US$', 'USD'],
  ['\u20ac', 'EUR'],
  ['\u00a3', 'GBP'],
  ['S$', 'SGD'],
  ['RM', 'MYR'],
  ['\u09f3', 'BDT'],
  ['\u062f.\u0628', 'BHD'],
  ['\u062f.\u0628.', 'BHD'],
  ['BD', 'BHD'],
  ['\u062f.\u0643', 'KWD'],
  ['KD', 'KWD'],
  ['\u0631.\u0639.', 'OMR'],
  ['\u0631.\u0639', 'OMR'],
]);

/** Null when nothing usable was saved. */
function parseDecimalsSetting(value: unknown): number | null {
  const saved = trimmedTextOf(value);
  return /^[0-9]+$/.test(saved) ? Math.min(MOST_DECIMALS, Number(saved)) : null;
}

/** "usd" gives "USD", "Dhs" gives "AED"; an unknown symbol stays as it is. */
export function currencyCodeOf(value: unknown): string {
  const saved = trimmedTextOf(value);
  return SYMBOL_CURRENCY_CODES.get(saved) ?? (/^[A-Za-z]{3}$/.test(saved) ? saved.toUpperCase() : saved);
}

/** `usual` applies when neither the setting nor the currency decides; 0 always gives whole amounts, whatever the shop has set. */
export function moneyDecimalsFor(currency: unknown, saved: unknown, usual = USUAL_DECIMALS): number {
  if (usual === 0) return 0;
  return parseDecimalsSetting(saved) ?? (THREE_DECIMAL_CURRENCIES.has(currencyCodeOf(currency)) ? MOST_DECIMALS : usual);
}
