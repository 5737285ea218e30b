import { expect, test } from 'vitest';
import { readCategory } from '../../../../../rules/shop/products/optionRecords.ts';
import { type ProductValues, valuesOf } from '../productValues.ts';
import { mergePhotoFields, type PhotoContext, type PhotoResult, photoConfirmRows, readPacket } from './packetFields.ts';

const CONTEXT: PhotoContext = {
  decimals: 2,
  units: [
    { id: 1, name: 'Grams', code: 'GRM.' },
    { id: 2, name: 'Packet', code: 'pkt' },
    { id: 3, name: 'Litres', code: 'x' },
  ],
  categories: [
    { uuid: 'tea', serverId: 11, name: 'Tea' },
    { uuid: 'rice', serverId: 12, name: 'Rice' },
  ].map(readCategory),
  shopCurrency: 'INR',
};
const EMPTY = valuesOf(null, { barcode: '', turnOnTracking: false, decimals: 2 });
const form = (values: Partial<ProductValues>): ProductValues => ({ ...EMPTY, ...values });

test.each<[string, PhotoResult, object | null]>([
  ['a size as it stands', { sizeText: ' 500 g ' }, { description: '500 g', unitId: '1' }],
  ['a size in two parts', { sizeValue: 1.5, sizeUnit: 'ltr' }, { description: '1.5 ltr', unitId: '3' }],
  ['a bundle, which has no unit', { sizeText: '2 x 100pkt' }, { unitId: '' }],
  ['a unit by its code', { sizeText: '1 PKT' }, { unitId: '2' }],
  ['a price', { price: ' 185.5 ' }, { price: '185.50' }],
  ['no price of 0', { name: 'Tea', price: '0' }, { price: '' }],
  ['no price with a comma', { name: 'Tea', price: '12,5' }, { price: '' }],
  ['no price in another currency', { name: 'Tea', price: 5, currencyCode: 'usd' }, { price: '' }],
  ['a barcode with blanks', { barcode: '8 901234 567894' }, { barcode: '8901234567894' }],
  ['no barcode of six digits', { name: 'Tea', barcode: '123456' }, { barcode: '' }],
  ['a category by its number', { categoryId: 12, categoryName: 'Tea' }, { categoryId: 'rice' }],
  ['a category by its name', { categoryId: 99, categoryName: ' TEA ' }, { categoryId: 'tea' }],
  ['nothing', { name: ' ', price: -1 }, null],
])('the photo of a packet gives %s', (_, result, expected) => {
  const read = readPacket(result, CONTEXT);
  if (expected === null) expect(read).toBeNull();
  else expect(read?.values).toMatchObject(expected);
});

test('a photo without a usable price has a reason for it', () => {
  const reasonOf = (result: PhotoResult, context = CONTEXT) => readPacket({ name: 'Tea', ...result }, context)?.priceReason;
  expect([reasonOf({}), reasonOf({ price: 5, currencyMismatch: true }), reasonOf({ price: 5, currencyCode: 'USD' })]).toEqual([
    'notFound',
    'currencyMismatch',
    'currencyMismatch',
  ]);
  expect(reasonOf({ price: 5, currencyCode: 'USD' }, { ...CONTEXT, shopCurrency: '' })).toBeNull();
});

test('a photo fills only empty fields, and replaces the values of an earlier photo only when told to', () => {
  const read = { name: 'Nilgiri', description: '250 g', unitId: '', price: '185.00', barcode: '', categoryId: 'tea' };
  const first = mergePhotoFields(form({ price: '190' }), {}, read, false);
  expect(first).toEqual({
    filled: { name: 'Nilgiri', description: '250 g', categoryId: 'tea' },
    fromPhoto: { name: 'Nilgiri', description: '250 g', categoryId: 'tea' },
    conflicts: [],
  });

  const filled = form({ ...first.filled, price: '190', description: '250 g, loose' }); // corrected by hand
  const other = { ...read, name: 'Nilgiri tea', description: '500 g' };
  const second = mergePhotoFields(filled, first.fromPhoto, other, false);
  expect(second).toEqual({ filled: {}, fromPhoto: { name: 'Nilgiri', categoryId: 'tea' }, conflicts: ['name'] });
  expect(mergePhotoFields(filled, first.fromPhoto, other, true)).toEqual({
    filled: { name: 'Nilgiri tea' },
    fromPhoto: { name: 'Nilgiri tea', categoryId: 'tea' },
    conflicts: [],
  });
});

test('the confirmation lists every value and marks those from the photo', () => {
  const now = form({ name: 'Nilgiri', unitId: '2', price: '185', categoryId: 'tea' });
  const rows = photoConfirmRows(now, { name: 'Nilgiri', price: '180.00', unitId: '2' }, true, CONTEXT);
  expect(rows.map(({ row, value, isFromPhoto }) => [row, value, isFromPhoto])).toEqual([
    ['name', 'Nilgiri', true],
    ['size', 'Packet', true],
    ['price', '185.00', false],
    ['barcode', '', false],
    ['category', 'Tea', false],
    ['picture', 'yes', true],
  ]);
});
