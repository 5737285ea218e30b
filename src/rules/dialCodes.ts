// Length and first digit of mobile numbers by country, so that a typing mistake is reported at once. Numbers of countries that
// are not listed are accepted as typed.

export interface DialCodeEntry {
  readonly dialCode: string;
  readonly country: string;
  readonly min: number;
  readonly max: number;
  /** The digits with which a number may begin. */
  readonly firstDigits: string;
  readonly example: string;
}

const entry = (
  dialCode: string,
  country: string,
  [min, max]: readonly [number, number],
  firstDigits: string,
  example: string,
): DialCodeEntry => Object.freeze({ dialCode, country, min, max, firstDigits, example });

export const DIAL_CODES: readonly DialCodeEntry[] = Object.freeze([
  entry('91', 'India', [10, 10], '6789', '98765 43210'),
  entry('971', 'UAE', [9, 9], '5', '50 123 4567'),
  entry('966', 'Saudi Arabia', [9, 9], '5', '50 123 4567'),
  entry('974', 'Qatar', [8, 8], '3567', '3312 3456'),
  entry('968', 'Oman', [8, 8], '79', '9212 3456'),
  entry('965', 'Kuwait', [8, 8], '4569', '500 12345'),
  entry('973', 'Bahrain', [8, 8], '36', '3600 1234'),
  entry('94', 'Sri Lanka', [9, 9], '7', '71 234 5678'),
  entry('977', 'Nepal', [10, 10], '9', '984 1234567'),
  entry('880', 'Bangladesh', [10, 10], '1', '1812 345678'),
  entry('65', 'Singapore', [8, 8], '89', '8123 4567'),
  entry('60', 'Malaysia', [9, 10], '1', '12 345 6789'),
  entry('44', 'UK', [10, 10], '7', '7400 123456'),
  entry('1', 'US / Canada', [10, 10], '23456789', '201 555 0123'),
  entry('92', 'Pakistan', [10, 10], '3', '301 2345678'),
  entry('63', 'Philippines', [10, 10], '9', '905 123 4567'),
  entry('20', 'Egypt', [10, 10], '1', '100 123 4567'),
  entry('962', 'Jordan', [9, 9], '7', '7 9012 3456'),
  entry('61', 'Australia', [9, 9], '4', '412 345 678'),
  entry('27', 'South Africa', [9, 9], '678', '71 123 4567'),
]);

/** Accepts the code with or without its "+". */
export function dialCodeEntry(dialCode: string): DialCodeEntry | null {
  const code = dialCode.trim().replace(/^\+/, '');
  return DIAL_CODES.find((known) => known.dialCode === code) ?? null;
}

export const phoneExample = (dialCode: string): string => dialCodeEntry(dialCode)?.example ?? '';
