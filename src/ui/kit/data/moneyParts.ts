// An amount is drawn in parts: a small sign of the currency, digits in groups, small decimals. The text stays what the formatter wrote
// ("₹1234567.50"): the commas between the groups are drawn, so that whoever reads the page reads the amount and not its looks.

import { type DigitGroups, digitGroupsOf } from '../base/digitGroups.ts';
import { widthInEm } from '../base/widthInEm.ts';

export interface MoneyParts {
  readonly sign: string;
  /** With the blank behind it, if it has one. */
  readonly currency: string;
  /** The digits before the point. One alone when they need no comma, or were written with theirs. */
  readonly groups: readonly string[];
  /** With their point. */
  readonly decimals: string;
  /** What stands behind the number: "%". */
  readonly unit: string;
}

const BIDI_MARKS = /[\u200e\u200f\u202a-\u202e\u2066-\u2069]/g; // an amount is set apart by its element
const AMOUNT = /^([-+−]?)(\D*)(\d[\d,]*)(\.\d+)?(.*)$/su;

/** The parts of an amount; of a text without digits ("—") all stands in `unit`. */
export function moneyParts(amount: string, digitGroups: DigitGroups): MoneyParts {
  const text = amount.replace(BIDI_MARKS, '');
  const [, sign = '', currency = '', whole = '', decimals = '', unit = text] = AMOUNT.exec(text) ?? [];
  return { sign, currency, groups: whole.includes(',') ? [whole] : digitGroupsOf(whole, digitGroups), decimals, unit };
}

/** A currency of one sign is drawn larger than one of letters. */
export const isLongCurrency = (currency: string): boolean => [...currency.trim()].length > 1;

// As in the sheet: what the small parts of a large figure measure against its digits.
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
