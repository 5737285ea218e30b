import { expect, test } from 'vitest';
import { hasWrongCheckDigit, isValidGtin } from './gtin.ts';

test.each([
  ['4006381333931', true, false],
  [' 4006381333931 ', true, false],
  ['4006381333932', false, true],
  ['73513537', true, false],
  ['73513538', false, true],
  ['036000291452', true, false],
  ['10614141000415', true, false],
  ['8901234567800', false, true],
  ['4006381330', false, false], // ten digits
  ['400638133393A', false, false],
  ['٤٠٠٦٣٨١٣٣٣٩٣١', false, false],
  ['', false, false],
])('the barcode "%s" is valid: %s, has a wrong check digit: %s', (barcode, isValid, isDoubtful) => {
  expect([isValidGtin(barcode), hasWrongCheckDigit(barcode)]).toEqual([isValid, isDoubtful]);
});
