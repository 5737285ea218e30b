import { expect, test } from 'vitest';
import { readProduct } from './productRecord.ts';
import { createProductSearch, exactCodeMatches } from './productSearch.ts';

const tea = readProduct({ title: 'Masala 8901 tea', localName: 'ചായ', barCode: ' 77 ', skuCode: 'T-1', categoryUUId: 'drinks' });
const rice = readProduct({ title: 'Rice', barCode: '8901', categoryUUId: 'food' });
const bread = readProduct({ name: 'Bread', skuCode: '8901', barCode: null, categoryUUId: 'food' });
const cake = readProduct({ title: '', name: 'Cake 8901', categoryUUId: 'food' });
const all = [tea, rice, bread, cake];

test.each([
  ['exact codes first', null, ' 8901 ', [rice, bread, tea, cake]],
  ['within a category', 'food', '8901', [rice, bread, cake]],
  ['any letters, also of the second name', null, 'ചാ', [tea]],
  ['a part of a code', null, 't-', [tea]],
  ['nothing typed', 'drinks', '  ', [tea]],
  ['nothing found', null, 'xyz', []],
])('the grid shows %s', (_, category, query, found) => {
  expect(createProductSearch().filterProducts(all, category, query)).toEqual(found);
});

test('a scanned code is found without the scanner’s control characters, barcodes first', () => {
  expect(exactCodeMatches(all, '\u001d8901\r\n')).toEqual([rice, bread]);
  expect(exactCodeMatches([bread, { ...rice, skuCode: '8901' }], '8901').length).toBe(2);
  expect(exactCodeMatches([readProduct({ barCode: '' })], ' ')).toEqual([]);
});

test.each([
  ['\u0000 ', 'empty', 0],
  ['77', 'one', 1],
  ['8901', 'many', 2],
  ['e', 'list', 2],
  ['xyz', 'none', 0],
])('a lookup of %j has the result %s', (code, kind, found) => {
  const { kind: told, items } = createProductSearch().resolveScannedCode(all, code, 2);
  expect([told, items.length]).toEqual([kind, found]);
});
