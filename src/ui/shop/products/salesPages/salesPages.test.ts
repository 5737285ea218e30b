import { expect, test } from 'vitest';
import { accepted, offline, openPageShop, unreadable } from '../../../../../test/support/pageShop.ts';
import { readProduct } from '../../../../rules/shop/products/productRecord.ts';
import { createSalesPagesDesk } from './salesPagesDesk.ts';

const KEY = 'posSalesPageFavourites:12';
const PRODUCTS = [
  { uuid: 'a', title: 'Apple' },
  { uuid: 'b', title: 'Bread', barCode: 2000015 },
  { serverId: 3, title: 'cake' },
  { uuid: 'off', title: 'Old', isActive: false },
  { title: 'Nameless key' },
];

async function openDesk(kept: unknown, businessId = '12', reply = accepted({ data: PRODUCTS })) {
  const { shop } = openPageShop({
    stored: { [KEY]: JSON.stringify(kept), businessId },
    answer: () => reply,
  });
  const desk = createSalesPagesDesk({ ...shop, compare: (a, b) => a.localeCompare(b) });
  desk.open?.();
  await new Promise(setImmediate);
  return { desk, titles: () => desk.tiles().map(({ title }) => title), kept: () => JSON.parse(shop.store.get(KEY) ?? 'null') };
}

test.each([
  ['a', 'id:3', ['b', 'id:3', 'a']],
  ['id:3', 'a', ['id:3', 'a', 'b']],
])('the tile %s moves to the place of %s, and products no longer sold leave the page', async (picked, to, order) => {
  const { desk, kept } = await openDesk(['a', 'off', 'b', 'gone', 'id:3']);
  expect(desk.keep()).toBe(false);
  expect(kept()).toHaveLength(5); // nothing was changed
  desk.press(picked);
  desk.press(to);
  expect([desk.keep(), kept(), desk.view().picked]).toEqual([true, order, null]);
});

test('a picked tile moves by one place within the page, and the page can be emptied', async () => {
  const { desk, titles, kept } = await openDesk(['a', 'b']);
  desk.press('a');
  desk.step(1);
  desk.step(1);
  expect([titles(), desk.view().picked]).toEqual([['Bread', 'Apple'], 'a']);
  desk.remove();
  desk.press('b');
  desk.remove();
  expect([desk.keep(), kept()]).toEqual([true, null]);
});

test('products to add are found by name and barcode, in alphabetical order', async () => {
  const { desk, titles } = await openDesk('not a list');
  expect(desk.candidates('').map(({ title }) => title)).toEqual(['Apple', 'Bread', 'cake', 'Nameless key']);
  expect(desk.candidates(' 0001').map(({ title }) => title)).toEqual(['Bread']);
  desk.type('cake');
  expect(desk.view().search).toBe('cake');
  for (const product of [...desk.candidates('cake'), ...desk.candidates('nameless')]) desk.add(product);
  expect([titles(), desk.candidates('cake'), desk.view().search]).toEqual([['cake'], [], '']);
});

test('without a business the page is empty and keeps nothing', async () => {
  const { desk, titles, kept } = await openDesk(['a'], '');
  expect(titles()).toEqual([]);
  desk.add(readProduct(PRODUCTS[1]!));
  expect([desk.keep(), kept()]).toEqual([false, ['a']]);
});

test.each([
  [offline, { words: expect.stringMatching(/internet/) }],
  [unreadable, 'webParity.salesPageLoadFailed'],
])('the page says why its products failed to load: %#', async (reply, problem) => {
  const { desk } = await openDesk(['a'], '12', reply);
  expect(desk.view()).toMatchObject({ products: [], problem });
});
