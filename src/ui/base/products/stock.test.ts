import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';

const sellsOnlyStock = { 'GENERAL.ENABLENEGATIVESTOCKALERT': '0' };
const line = (productId: number, quantity: number, trackStock = true) => ({
  productId,
  quantity,
  trackStock,
  preventSaleWhenOutOfStock: false,
});
const ONE = { trackStock: true, stockInHand: 1, preventSaleWhenOutOfStock: false };

const IN_STOCK: Readonly<Record<string, object>> = {
  '/v3/Product/Get/1': { product: { title: 'Rice', trackStock: true, stockInHand: 4.5 } },
  '/v3/Product/Get/2': { data: { title: 'Tea', trackStock: true, stockInHand: 0.3 } },
  '/v3/Product/Get/3': { product: { title: 'Advice', trackStock: false, stockInHand: 0 } },
};
const answer = ({ url }: { readonly url: string }) => (IN_STOCK[url] ? accepted(IN_STOCK[url]) : offline);

test.each([
  ['two lines of one product', [line(1, 3), line(1, 2)], { productId: 1, name: 'Rice', quantity: 5, stock: 4.5 }],
  ['the first one that is short', [line(2, 1), line(1, 9)], { productId: 2, name: 'Tea', quantity: 1, stock: 0.3 }],
  ['weighed to the last gram', [line(2, 0.1), line(2, 0.2)], null],
  ['what isn’t counted', [line(3, 9), line(1, 99, false)], null],
  ['what can’t be read', [line(7, 9)], null],
])('the stock check of a shop that sells only what it has: %s', async (_, lines, shortfall) => {
  const { shop } = openPageShop({ answer, settings: sellsOnlyStock });
  expect(await shop.stock.checkStockBeforeSale(lines)).toEqual(shortfall);
});

test('a shop that may sell without stock does not check the stock', async () => {
  const { shop, sent } = openPageShop({ answer });
  expect(await shop.stock.checkStockBeforeSale([line(1, 99)])).toBeNull();
  expect(shop.stock.isOverStock(ONE, 2)).toBe(false);
  expect(sent).toEqual([]);
  const strict = openPageShop({ settings: sellsOnlyStock }).shop;
  expect([1, 2].map((quantity) => strict.stock.isOverStock(ONE, quantity))).toEqual([false, true]);
});

test('a product that must not be sold without stock is checked in every shop', async () => {
  const { shop, sent } = openPageShop({ answer });
  const lines = [line(2, 9), { ...line(1, 5), preventSaleWhenOutOfStock: true }];
  expect(await shop.stock.checkStockBeforeSale(lines)).toMatchObject({ name: 'Rice', stock: 4.5 });
  expect(sent).toHaveLength(1);
  expect(shop.stock.isOverStock({ ...ONE, preventSaleWhenOutOfStock: true }, 2)).toBe(true);
});

test('the shown stock is reduced by what was sold here, until the list is read again', () => {
  const { unsentStockOut } = openPageShop().shop.stock;
  unsentStockOut.add([line(1, 0.1), line(1, 0.2), line(2, 1)]);
  const rice = { serverId: 1, stockInHand: 5 };
  expect(unsentStockOut.shownStockOf(rice)).toBe(4.7);
  unsentStockOut.clear();
  expect(unsentStockOut.shownStockOf(rice)).toBe(5);
});
