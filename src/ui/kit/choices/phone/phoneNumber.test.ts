import { expect, test } from 'vitest';
import { matchingCodes, phoneDigits } from './phoneNumber.ts';

test.each([
  ['98450 11276', '91', 10, '9845011276'],
  ['98-45a', '91', 10, '9845'],
  ['98450112761', '91', 10, '9845011276'],
  ['+91 98450 11276', '91', 10, '9845011276'],
  ['+971 50 123 4567', '91', 15, '971501234567'], // of another country, so nothing is removed
  ['9198450112', '91', 10, '9198450112'], // a number may well begin like the code
  ['٥٠١٢٣', '971', 15, '50123'],
])('the text %j in a phone field after +%s is reduced to the number’s digits', (typed, code, longest, digits) => {
  expect(phoneDigits(typed, code, longest)).toBe(digits);
});

test.each([
  ['', 'India UAE US / Canada'],
  ['in', 'India'],
  ['97', 'UAE'],
  ['+1', 'India UAE US / Canada'],
  ['xyz', ''],
])('the search %j finds the countries %j', (search, countries) => {
  const codes = [
    { code: '91', country: 'India' },
    { code: '971', country: 'UAE' },
    { code: '1', country: 'US / Canada' },
  ];
  expect(
    matchingCodes(codes, search)
      .map(({ country }) => country)
      .join(' '),
  ).toBe(countries);
});
