// Writes numbers as text: digit groups, quantities, fixed decimals.

import { clampDecimals, roundMoney, roundQuantity } from '../../../rules/rounding.ts';
import { type DigitGroups, digitGroupsOf } from '../../kit/base/digitGroups.ts';

const NUMBER = /^(-?)(\d+)(\.\d+)?$/;

/** With commas: 12,34,567.50 in lakhs, else 1,234,567.50. */
export function groupDigits(text: string, groups: DigitGroups = 'thousands'): string {
  const [, sign = '', whole, fraction = ''] = NUMBER.exec(text) ?? [];
  if (whole === undefined) return text;
  return sign + digitGroupsOf(whole, groups).join() + fraction;
}

/** At most three decimals, without trailing zeros. */
export const formatQuantity = (value: unknown): string =>
  typeof value === 'number' && Number.isFinite(value) ? String(roundQuantity(value)) : '0';

export const toFixed = (amount: unknown, decimals: number): string =>
  roundMoney(amount, decimals).toFixed(clampDecimals(decimals));

const isBlank = (value: unknown) => value == null || (typeof value === 'string' && value.trim() === '');

/** Empty when the value is not a number, so that an empty field stays empty. */
export const toFixedOrBlank = (amount: unknown, decimals: number): string =>
  isBlank(amount) || !Number.isFinite(Number(amount)) ? '' : toFixed(amount, decimals);
