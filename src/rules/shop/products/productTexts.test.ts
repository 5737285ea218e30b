import { expect, test } from 'vitest';
import { readProduct } from './productRecord.ts';
import { shownLocalName, taxChips } from './productTexts.ts';

test.each([
  ['GST', 5, '5%'],
  ['GST 5%', 5, ''],
  ['IVA 2,5 %', 2.5, ''],
  ['GST 5%', 12, '12%'],
  ['VAT', null, ''],
  ['', 0.105, '0.11%'],
])('a tax called %j of %s shows the rate %j', (name, percentage, rate) => {
  expect(taxChips([{ name, percentage, type: 1 }])).toEqual([{ name, rate, included: false }]);
});

test('a tax without a name and a rate is left out', () =>
  expect(
    taxChips([
      { name: '', percentage: null, type: 0 },
      { name: 'VAT', percentage: null, type: 0 },
    ]),
  ).toHaveLength(1));

test('a second name that is the same as the first is not shown', () => {
  const names = [
    { localName: ' Tea ', title: 'Tea' },
    { localName: 'ചായ', name: 'Tea' },
    { title: 'Tea' },
    { localName: 'Tea', name: 'Tea' },
  ];
  expect(names.map((name) => shownLocalName(readProduct(name)))).toEqual(['', 'ചായ', '', '']);
});
