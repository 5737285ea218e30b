import { expect, test } from 'vitest';
import { createNumberTyping, stepped, typedNumber } from './typedNumber.ts';

test.each([
  ['', ''],
  ['12', '12'],
  ['12.', '12.'],
  ['.5', '.5'],
  ['12.5.', '12.5'], // a second point typed
  ['12,', '12.'], // the number pad of many keyboards has a comma
  ['12,5', '12.5'],
  ['0,500', '0.500'],
  ['1,250', '1250'],
  ['₹12,34,567.89', '1234567.89'],
  ['KWD 1,234,567.146', '1234567.146'],
  ['1.250,50', '1250.50'],
  ['1.250.000', '1250000'],
  ['\u2066₹1,250.00\u2069', '1250.00'], // copied from a page that reads from right to left
  ['१२.५', '12.5'],
  ['١٢٫٥', '12.5'],
  ['-', '-'],
  ['-5', '-5'], // what is pasted keeps its meaning; the form says that it is too little
  ['−5', '-5'],
  ['5-', '5'],
  ['2 kg', '2'],
  ['abc', null],
])('of %j it takes %j', (typed, taken) => {
  expect(typedNumber(typed)).toBe(taken);
});

test.each(['12,5', '1,250', '2,000.50', '₹12,34,567.89', '1.250,50', '12.5'])(
  '%j is the same number, typed or pasted',
  (text) => {
    const { read } = createNumberTyping();
    expect([...text].reduce((stands, sign) => read(stands + sign) ?? stands, '')).toBe(typedNumber(text));
  },
);

test('money without decimals has no point, and a weight no thousands', () => {
  expect(typedNumber('25.000', { whole: true })).toBe('25000');
  expect(typedNumber('1,250', { weight: true })).toBe('1.250');
});

test('a field for whole numbers lets no point in, and doesn’t cut what is pasted', () => {
  expect(typedNumber('12', { whole: true })).toBe('12');
  expect(typedNumber('12.', { whole: true })).toBeNull();
  expect(typedNumber('2.5', { whole: true })).toBeNull();
});

test.each([
  ['', 1, { step: 1 }, '1'],
  ['0.2', 1, { step: 0.1 }, '0.3'],
  ['1250.5', 1, { step: 0.01 }, '1250.51'],
  ['1.25', 1, { step: 1 }, '2.25'],
  ['0.5', -1, { step: 1, min: 0 }, '0'],
  ['99.5', 1, { step: 1, max: 100 }, '100'],
] as const)('%j and a step of %i is %j', (text, by, steps, next) => {
  expect(stepped(text, by, steps)).toBe(next);
});
