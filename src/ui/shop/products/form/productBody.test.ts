import { expect, test } from 'vitest';
import { readProduct } from '../../../../rules/shop/products/productRecord.ts';
import { wholeProductOf } from '../../../../rules/shop/products/wholeProduct.ts';
import { productBodyOf } from './productBody.ts';
import { codeRulesOf, productProblems } from './productProblems.ts';
import { type ProductPicture, type ProductValues, pictureOf, valuesOf } from './productValues.ts';

const START = { barcode: '', turnOnTracking: false, decimals: 2 };
const NOW = '2026-12-30 10:00:00';

const FULL = wholeProductOf(
  readProduct({
    serverId: 7,
    uuid: 'u7',
    title: 'Assam 250 g',
    localName: 'அசாம்',
    categoryUUId: 'tea',
    soldBy: 0,
    unit: { id: 3 },
    sellingPrice: 90,
    purchasePrice: 61.5,
    barCode: '8901',
    skuCode: 'AS-250',
    description: 'Second flush',
    trackStock: true,
    stockInHand: 12.125,
    lowStockReminder: 4,
    preventSaleWhenOutOfStock: true,
    discountUUId: 'week',
    taxes: [{ uuid: 'gst' }],
    listTaxes: [{ uuid: 'gst' }, { uuid: 'cess' }],
    listModifiers: [{ uuid: 'cup' }],
    photo: 'http://cloud/images/assam.webp',
    photoDisplayType: 1,
    color: 'teal',
    photoShape: 4,
  }),
)!;

const bodyOf = (answers: Partial<ProductValues> = {}, picture: Partial<ProductPicture> = {}) =>
  productBodyOf({ ...valuesOf(FULL, START), ...answers }, { ...pictureOf(FULL), ...picture }, NOW);

test('an unchanged product is sent back as it was loaded', () => {
  expect(bodyOf()).toEqual({
    title: 'Assam 250 g',
    categoryId: 'tea',
    soldBy: 0,
    unitId: 3,
    sellingPrice: 90,
    salePrice: 90,
    purchasePrice: 61.5,
    barCode: '8901',
    skuCode: 'AS-250',
    description: 'Second flush',
    trackStock: true,
    openingStockQty: 12.125,
    lowStockReminder: 4,
    preventSaleWhenOutOfStock: true,
    discountId: 'week',
    isTaxFree: true,
    listTaxes: ['gst', 'cess'],
    listModifiers: ['cup'],
    photoDisplayType: 1,
    color: 'teal',
    photoShape: 4,
    image: '',
    imageExtension: '.webp',
    removePhoto: false,
    updatedDate: NOW,
  });
});

const CHOSEN = { base64: 'AAAA', dataUrl: 'data:,', ext: '.jpg' };

test.each<[string, Partial<ProductValues>, Partial<ProductPicture>, object]>([
  ['no taxes', { isTaxed: false }, {}, { isTaxFree: false, listTaxes: [] }],
  ['no options by weight', { byWeight: true }, {}, { soldBy: 1, listModifiers: [] }],
  ['no stock', { trackStock: false }, {}, { openingStockQty: null, lowStockReminder: null, preventSaleWhenOutOfStock: false }],
  ['a reminder at none left', { lowStock: '0' }, {}, { lowStockReminder: 0 }],
  ['the picture is removed', {}, { shown: '', ext: '', isRemoved: true }, { removePhoto: true, photoDisplayType: 0, image: '' }],
  [
    'another one instead',
    {},
    { chosen: CHOSEN, ext: '.jpg', isRemoved: true },
    { removePhoto: false, photoDisplayType: 1, image: 'AAAA', imageExtension: '.jpg' },
  ],
  [
    'a shape again',
    { showsPicture: false },
    { chosen: CHOSEN },
    { photoDisplayType: 0, image: '', imageExtension: '', removePhoto: false },
  ],
])('the saved product follows the form: %s', (_, answers, picture, expected) => {
  expect(bodyOf(answers, picture)).toMatchObject(expected);
});

test('a new product starts with the scanned barcode and the usual colour and shape', () => {
  expect(valuesOf(null, { ...START, barcode: '8902', turnOnTracking: true })).toMatchObject({
    barcode: '8902',
    trackStock: true,
    isTaxed: false,
    colour: 'green',
    shape: 1,
    price: '',
  });
});

test('values that the server doesn’t send stay empty in the form', () => {
  const old = wholeProductOf(readProduct({ title: 'Tea', listTaxes: [{ name: 'Gone' }, { uuid: 'gst' }], listModifiers: [{}] }));
  expect(valuesOf(old, START)).toMatchObject({ price: '', cost: '', taxIds: ['gst'], modifierIds: [] });
});

const WHOLE_ANSWER = valuesOf(FULL, START);

test.each<[Partial<ProductValues>, readonly string[]]>([
  [{}, []],
  [{ name: ` ${'x'.repeat(64)} ` }, []],
  [{ name: 'x'.repeat(65) }, ['catalog.productNameMax64']],
  [
    { name: ' ', categoryId: '', unitId: '', price: '' },
    ['productName', 'category', 'unit', 'sellingPrice'].map((field) => `catalog.${field}Required`),
  ],
  [{ price: '-1' }, ['catalog.sellingPriceMin']],
  [{ price: '.' }, ['catalog.sellingPriceRequired']],
  [{ barcode: ' ', sku: '' }, ['settingsScreens.barcodeRequired', 'settingsScreens.skuRequired']],
])('a product with %j has the problems %j', (answers, keys) => {
  const problems = productProblems({ ...WHOLE_ANSWER, ...answers }, { barcodeRequired: true, skuRequired: true });
  expect(problems.map(({ key }) => key)).toEqual(keys);
});

test('a required code may stay missing on a product that never had one', () => {
  const settings = { settingFlag: () => true };
  expect(codeRulesOf(readProduct({ barCode: ' ', skuCode: 'AS' }), settings)).toEqual({
    barcodeRequired: false,
    skuRequired: true,
  });
  expect(codeRulesOf(null, settings)).toEqual({ barcodeRequired: true, skuRequired: true });
});
