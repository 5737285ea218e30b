import { dialCodeEntry } from '../../../rules/dialCodes.ts';
import type { TextKey } from '../../locales/english/dictionary.ts';
import type { TextValues } from '../../locales/fillText.ts';

/** Why an answer is wrong, as the key of a text. */
export interface WrongAnswer {
  readonly key: TextKey;
  readonly values?: TextValues;
}

const ANY_COUNTRY = Object.freeze({ min: 6, max: 15 });

/** Removes spaces and punctuation between the digits, and the leading 0 of a national number. */
export const normalizePhone = (number: string): string => number.replace(/[\s\-.()]/g, '').replace(/^0/, '');

/** Null when it can be a mobile number of that country. */
export function validatePhone(dialCode: string, number: string): WrongAnswer | null {
  const digits = normalizePhone(number);
  if (digits === '') return { key: 'customers.mobileRequired' };
  if (!/^\d+$/.test(digits)) return { key: 'customers.mobileOnlyNumbers' };
  const entry = dialCodeEntry(dialCode);
  const { min, max } = entry ?? ANY_COUNTRY;
  const fits = digits.length >= min && digits.length <= max;
  if (!entry) return fits ? null : { key: 'customers.mobileLength', values: { min, max } };
  if (fits && entry.firstDigits.includes(digits.slice(0, 1))) return null;
  const { country, example } = entry;
  const lengths = min === max ? `${min} digits` : `${min} or ${max} digits`;
  return { key: 'customers.mobileCountry', values: { country, digits: lengths, example } };
}
