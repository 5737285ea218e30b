// Cleans typed phone numbers, and searches the list of countries.

import { plainDigits, typedDigitsOf } from '../../base/plainDigits.ts';

export interface DialCode {
  /** Digits alone: "91". */
  readonly code: string;
  readonly country: string;
}

/**
 * The digits of the typed text. A number that was pasted with its country code ("+91 98450 11276") loses the code, since the code stands
 * before the field.
 */
export function phoneDigits(typed: string, code: string, longest: number): string {
  const text = plainDigits(typed).trim();
  const digits = typedDigitsOf(text);
  return (text.startsWith('+') && digits.startsWith(code) ? digits.slice(code.length) : digits).slice(0, longest);
}

export function matchingCodes(codes: readonly DialCode[], search: string): readonly DialCode[] {
  const name = search.trim().toLowerCase();
  const digits = plainDigits(name).replace(/^\+/, '');
  return codes.filter(({ code, country }) => country.toLowerCase().includes(name) || code.includes(digits));
}
