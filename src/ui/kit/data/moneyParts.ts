// Splits an amount into the parts that are drawn differently: a small currency, digits in groups, small decimals. The text itself stays as
// the formatter wrote it ("₹1234567.50"); the style draws the commas, so that copying or reading the page gives the plain amount.

import { type DigitGroups, digitGroupsOf } from '../base/digitGroups.ts';
import { widthInEm } from '../base/widthInEm.ts';

export interface MoneyParts {
  readonly sign: string;
  /** Including the space after it, if there is one. */
  readonly currency: string;
  /** The digits before the decimal point. A single group when they need no commas or already contain them. */
  readonly groups: readonly string[];
  /** Including the decimal point. */
  readonly decimals: string;
  /** The text after the number, such as "%". */
  readonly unit: string;
}

const BIDI_MARKS = /[\u200e\u200f\u202a-\u202e\u2066-\u2069]/g; // not needed: the element around an amount isolates it
const AMOUNT = /^([-+−]?)(\D*)(\d[\d,]*)(\.\d+)?(.*)$/su;

/** A text without digits ("—") ends up in `unit`. */
export function moneyParts(amount: string, digitGroups: DigitGroups): MoneyParts {
  const text = amount.replace(BIDI_MARKS, '');
  const [, sign = '', currency = '', whole = '', decimals = '', unit = text] = AMOUNT.exec(text) ?? [];
  return { sign, currency, groups: whole.includes(',') ? [whole] : digitGroupsOf(whole, digitGroups), decimals, unit };
}

/** A currency of a single character is drawn larger than one of several letters. */
export const isLongCurrency = (currency: string): boolean => [...currency.trim()].length > 1;

// The same proportions as in the style: the size of the small parts relative to the digits.
const DECIMALS = 0.6;
const SHORT_CURRENCY = { size: 0.54, gap: 0.1 };
const LONG_CURRENCY = { size: 0.34, gap: 0.07 };

/** How wide a large figure is drawn, in em. */
export function figureWidth({ sign, currency, groups, decimals, unit }: MoneyParts): number {
  const { size, gap } = isLongCurrency(currency) ? LONG_CURRENCY : SHORT_CURRENCY;
  const before = currency === '' ? 0 : size * (widthInEm(currency) + gap);
  return widthInEm(sign) + before + widthInEm(groups.join()) + DECIMALS * widthInEm(decimals) + widthInEm(unit);
}

/** How wide an amount is drawn whose parts have one size, in em. */
export const lineWidth = ({ sign, currency, groups, decimals, unit }: MoneyParts): number =>
  widthInEm(sign + currency + groups.join() + decimals + unit);
