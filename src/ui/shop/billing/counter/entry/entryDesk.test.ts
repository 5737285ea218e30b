import { expect, test } from 'vitest';
import { readCategory } from '../../../../../rules/shop/products/optionRecords.ts';
import { changedProduct, type Product, readProduct } from '../../../../../rules/shop/products/productRecord.ts';
import { createPicking } from '../../entry/picking.ts';
import { NO_LISTS } from '../../shopData/shopLists.ts';
import { createEntryDesk } from './entryDesk.ts';
import { createProductFinder, MOST_SUGGESTIONS } from './findProducts.ts';

const product = (title: string, barCode: string, skuCode = '', categoryUUId = 'food') =>
  readProduct({ uuid: title, title, barCode, skuCode, categoryUUId });
const PRODUCTS = [
  product('Rice 120 g', '120', '77'),
  product('Rice 12 kg', '12', 'R-12'),
  product('Soap', '8901', 'S1', 'care'),
  changedProduct(product('Tea', '77', 'T9', 'drinks'), { name: 'Chai', localName: 'चाय' }),
];
const CATEGORIES = [
  { uuid: 'food', name: 'Grains' },
  { uuid: 'care', name: 'Household' },
  { uuid: 'drinks', name: 'Drinks' },
].map(readCategory);

function openEntry(products: readonly Product[] = PRODUCTS) {
  const picked: unknown[] = [];
  const missing: string[] = [];
  const save = { runs: false };
  const shop = { isRead: true, isAsking: false };
  const goods = createPicking({
    cart: {
      view: () => ({ items: [], selectedLineId: null, isSaving: save.runs }),
      addProduct: ({ title }) => picked.push(title) > 0,
    },
    lists: () => ({ ...NO_LISTS, products, isLoaded: shop.isRead }),
    log: () => {},
    asked: () => (shop.isAsking ? 'a question' : null),
    ask: () => {},
    onMissing: (code) => void missing.push(code),
  });
  const desk = createEntryDesk({ finder: createProductFinder(), shelves: () => ({ products, categories: CATEGORIES }), goods });
  return { desk, goods, picked, missing, save, shop };
}

test.each([
  ['a code that others contain', '12', {}, 'Rice 12 kg'],
  ['a SKU, in any letters', 'r-12', {}, 'Rice 12 kg'],
  ['a barcode, also when it is an SKU of something else', '77', {}, 'Tea'],
  ['a code behind half a word', 'ri8901', { scanned: '8901' }, 'Soap'],
  ['a code whose product is of another category', '8901', { category: 0 }, 'Soap'],
  ['the only one of a word', 'soa', {}, 'Soap'],
  ['the only one of a word in the shop’s own language', 'चा', {}, 'Tea'],
  ['its second name', 'chai', {}, 'Tea'],
  ['the only one of a category', 'household', {}, 'Soap'],
  ['none of several', 'rice', {}, null],
  ['nothing that is not there', '4711', {}, null],
  ['the only one of a word when the list was closed', 'soa', { isClosed: true }, null],
  ['a code when the list was closed', '8901', { isClosed: true }, 'Soap'],
])('Enter takes %s', (_, typed, { scanned = '', category, isClosed }: Entry, expected) => {
  const { desk, picked } = openEntry();
  if (category !== undefined) desk.chooseCategory(CATEGORIES[category]!);
  desk.type(typed);
  if (isClosed) desk.closeList();
  expect(desk.enter(typed, scanned)).toBe(expected !== null);
  expect(picked).toEqual(expected === null ? [] : [expected]);
  expect(desk.view().typed).toBe(expected === null ? typed : ''); // a text that was not found stays in the field
});

interface Entry {
  readonly scanned?: string;
  readonly category?: number;
  readonly isClosed?: boolean;
}

test('the arrow keys mark a product in the list, and typing on clears the mark', () => {
  const { desk, picked } = openEntry();
  expect(desk.move(1)).toBe(false); // no list: the arrow is for the lines of the bill
  desk.type('rice');
  const marks = [1, 1, 1, -1, -1].map((by) => desk.move(by as 1 | -1) && desk.view().marked?.title);
  expect(marks).toEqual(['Rice 120 g', 'Rice 12 kg', 'Rice 12 kg', 'Rice 120 g', 'Rice 120 g']);
  desk.type('rice ');
  expect(desk.view().marked).toBeNull();
  desk.move(1);
  desk.enter('rice ', '');
  expect(picked).toEqual(['Rice 120 g']);
});

test('an Enter on an empty field adds nothing, though the category has one product', () => {
  const { desk, picked } = openEntry();
  desk.chooseCategory(CATEGORIES[1]!);
  desk.enter('', '');
  expect(picked).toEqual([]);
});

test.each([
  ['saved: they are the next customer’s', false, [['Soap'], '']],
  ['refused: nobody knows whose they are, and they stand in the field', true, [[], '8901']],
])('goods that are scanned while a bill is %s', (_, isRefused, expected) => {
  const { desk, goods, picked, save, shop } = openEntry();
  save.runs = true;
  desk.enter('8901', '8901');
  desk.take(PRODUCTS[0]!);
  desk.takeWaiting(false);
  expect([picked, goods.isWaiting()]).toEqual([[], true]);
  save.runs = false;
  desk.takeWaiting(isRefused);
  expect([picked, desk.view().typed, goods.isWaiting()]).toEqual([...expected, false]);

  shop.isAsking = true;
  goods.wait('77'); // scanned over the next question, so it belongs to this bill however the save ended
  desk.takeWaiting(isRefused);
  shop.isAsking = false;
  desk.takeWaiting(isRefused);
  expect(picked.at(-1)).toBe('Tea');
});

test('codes scanned before the products are loaded wait until they are, and until no question is open', () => {
  const { desk, picked, missing, shop } = openEntry();
  shop.isRead = false;
  expect(['8901', '4711', '', '77'].map((code) => desk.enter(code, code))).toEqual(Array(4).fill(true));
  expect([picked, desk.view().typed]).toEqual([[], '']);
  Object.assign(shop, { isRead: true, isAsking: true });
  desk.takeWaiting(false);
  expect(picked).toEqual([]);
  shop.isAsking = false;
  desk.takeWaiting(false);
  desk.takeWaiting(false);
  expect([picked, desk.view().typed, missing]).toEqual([['Soap', 'Tea'], '4711', ['4711']]); // an unknown code stays in the field, and is reported
  desk.enter('4712', '4712');
  desk.enter('rice', '');
  expect(missing).toEqual(['4711', '4712']);
});

test('of twenty thousand matching products, the first fifteen are suggested', () => {
  const finder = createProductFinder();
  const products = Array.from({ length: 20_000 }, (_, at) => product(`Item ${at}`, String(at)));
  expect(finder.suggest({ products, categories: [] }, null, 'item')).toEqual(products.slice(0, MOST_SUGGESTIONS));
});
