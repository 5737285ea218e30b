import { expect, test } from 'vitest';
import type { AmountStyle } from '../../base/amountStyle.ts';
import { type AmountEntry, amountKeyOf, keyedAmount, keyedText, keypadKeyOf } from './keypadText.ts';
import { NOTHING_TYPED, type NumberKind, rulesOf, standing, stepped, type Typing, typedNumber, typedOn } from './typedNumber.ts';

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
])('a number field reads %j as %j', (typed, taken) => {
  expect(typedNumber(typed)).toBe(taken);
  const byHand = [...typed].reduce((before, sign) => typedOn(before, before.number + sign, {}) ?? before, NOTHING_TYPED);
  expect(byHand.number).toBe(taken ?? '');
});

const ENGLISH = { decimals: 2, point: '.' } as const;
const GERMAN = { decimals: 2, point: ',' } as const;
const YEN = { decimals: 0, point: '.' } as const;
const DINAR = { decimals: 3, point: '.' } as const;
const TUNIS = { decimals: 3, point: ',' } as const;

test.each<[text: string, style: AmountStyle, number: number, kind?: NumberKind]>([
  ['2,000', ENGLISH, 2000],
  ['1,250.50', ENGLISH, 1250.5],
  ['12,34,567.89', ENGLISH, 1234567.89],
  ['1,250,000', ENGLISH, 1250000],
  ['1.250.000', ENGLISH, 1250000],
  ['1.250,50', ENGLISH, 1250.5],
  ['12,5', ENGLISH, 12.5],
  ['12.345', ENGLISH, 12.34],
  ['0,500', ENGLISH, 0.5],
  ['2.000', GERMAN, 2000],
  ['2,000', GERMAN, 2000],
  ['1.250,50', GERMAN, 1250.5],
  ['1.250.000,5', GERMAN, 1250000.5],
  ['12,50', GERMAN, 12.5],
  ['12.50', GERMAN, 12.5],
  ['٢٬٠٠٠', ENGLISH, 2000],
  ['١٬٢٥٠٫٥٠', ENGLISH, 1250.5],
  ['١٢٫٥٠٠', TUNIS, 12.5],
  ['150.50', YEN, 150],
  ['25.000', YEN, 25000],
  ['25,000', YEN, 25000],
  ['٢٥٬٠٠٠', YEN, 25000],
  ['1.250', DINAR, 1.25],
  ['1,250', DINAR, 1250],
  ['1,250.125', DINAR, 1250.125],
  ['1.250', TUNIS, 1250],
  ['1,250', TUNIS, 1.25],
  ['1.250,125', TUNIS, 1250.125],
  ['1,250', ENGLISH, 1.25, 'weight'],
  ['1.250', GERMAN, 1.25, 'weight'],
  ['12,3456', GERMAN, 12.345, 'weight'],
  ['١٫٢٥٠', DINAR, 1.25, 'weight'],
  ['1,250', ENGLISH, 1250, 'stock'],
  ['1,250', GERMAN, 1.25, 'stock'],
  ['8,875', ENGLISH, 8.875, 'measure'],
  ['1,250', GERMAN, 1250, 'count'],
  ['2.7', ENGLISH, 2, 'count'],
])('%s with %o is %d, whether it is typed, pasted or entered on the pad', (text, style, number, kind = 'money') => {
  const rules = rulesOf(kind, style);
  const typed = [...text].reduce((before, sign) => typedOn(before, before.number + sign, rules) ?? before, NOTHING_TYPED);
  expect([Number(typed.number), Number(typedNumber(text, rules))]).toEqual([number, number]);

  const onPad = {
    money: () => {
      const keys = [...text].map((sign) => amountKeyOf(sign, style)).filter((key) => key !== null);
      return keys.reduce<AmountEntry>((before, key) => keyedAmount(before, key, style), { entry: '', signs: null }).entry;
    },
    weight: () => {
      const keys = [...text].map(keypadKeyOf).filter((key) => key !== null);
      return keys.reduce((before, key) => keyedText(before, key, { decimals: 3 }), '');
    },
  };
  if (kind === 'money' || kind === 'weight') expect(Number(onPad[kind]())).toBe(number);
});

test('further typing keeps the decimal point of an amount, and does not split digits that were grouped', () => {
  const rules = rulesOf('money', GERMAN);
  const typeAll = (before: Typing, signs: string) =>
    [...signs].reduce((now, sign) => typedOn(now, now.number + sign, rules) ?? now, before);
  expect(typeAll(standing('12.50'), '0').number).toBe('12.50');
  expect(typeAll(NOTHING_TYPED, '2,0005').number).toBe('20005');
  const typed = typeAll(NOTHING_TYPED, '2,009');
  expect(typedOn(typeAll(NOTHING_TYPED, '2,09'), '2.0', rules)?.signs).toBe('2,0'); // a digit was deleted
  expect(typedOn(typed, '200', rules)?.number).toBe('200');
});

test.each([
  ['', 1, { step: 1 }, '1'],
  ['0.2', 1, { step: 0.1 }, '0.3'],
  ['1250.5', 1, { step: 0.01 }, '1250.51'],
  ['1.25', 1, { step: 1 }, '2.25'],
  ['0.5', -1, { step: 1, min: 0 }, '0'],
  ['99.5', 1, { step: 1, max: 100 }, '100'],
] as const)('the arrow keys change %j by %i step with the rules %j', (text, by, steps, next) => {
  expect(stepped(text, by, steps)).toBe(next);
});
