import { expect, test } from 'vitest';
import { accepted, openPageShop } from '../../../../../test/support/pageShop.ts';
import { type Product, readProduct } from '../../../../rules/shop/products/productRecord.ts';
import { createCart } from '../cart/cart.ts';
import { createShopData } from '../shopData/shopData.ts';
import { createPicking, type ProductQuestion } from './picking.ts';

const MILK = { uuid: 'milk', name: 'Milk', modifierItem: [{ uuid: 'oat', name: 'Oat', price: 10 }] };
const TEA = readProduct({ uuid: 'tea', serverId: 1, title: 'Tea', sellingPrice: 20, barCode: '8901', skuCode: 'B7' });
const BUN = readProduct({ uuid: 'bun', serverId: 2, title: 'Bun', sellingPrice: 15, barCode: 'b7', skuCode: 'BUN' });
const COFFEE = readProduct({
  uuid: 'coffee',
  serverId: 3,
  title: 'Coffee',
  sellingPrice: 40,
  barCode: 'C3',
  modifiers: [{ uuid: 'milk' }],
});
const RICE = readProduct({
  uuid: 'rice',
  serverId: 4,
  title: 'Rice',
  sellingPrice: 80,
  soldBy: 1,
  modifiers: [{ uuid: 'milk' }],
});
const GONE = readProduct({
  uuid: 'gone',
  serverId: 5,
  title: 'Gone',
  trackStock: true,
  stockInHand: 0,
  preventSaleWhenOutOfStock: true,
});

async function openDesk(products: readonly Product[] = [TEA, BUN, COFFEE, RICE, GONE], isRead = true) {
  const lists: Readonly<Record<string, unknown>> = {
    '/v3/Product/list': products.map(({ record }) => record),
    '/v3/Modifier/list': [MILK],
  };
  const { shop, time } = openPageShop({ answer: ({ url }) => accepted({ data: lists[url] ?? [] }) });
  const shopData = createShopData({ shop, isHidden: () => false });
  shopData.open()();
  const read = () => time.advance(0);
  if (isRead) await read();
  const cart = createCart({ shop, draftTag: 'a', backupTag: 'b' });
  const screen: { asked: ProductQuestion | { kind: 'discount' } | null } = { asked: null };
  const missing: string[] = [];
  const desk = createPicking({
    ...{ cart, lists: shopData.view, log: shop.log },
    asked: () => screen.asked,
    ask: (question) => (screen.asked = question),
    onMissing: (code) => missing.push(code),
  });
  const bill = () => cart.view().items.map(({ name, quantity, modifierPrice }) => [name, quantity, modifierPrice]);
  return { desk, screen, cart, bill, missing, read };
}

test('a product with modifiers or a weight opens a question first; any other is added at once', async () => {
  const { desk, screen, bill } = await openDesk();
  expect([desk.pick(TEA), desk.pick(TEA), desk.pick(COFFEE)]).toEqual([true, true, false]);
  expect(screen.asked).toMatchObject({ kind: 'modifiers', groups: [{ name: 'Milk' }] });
  desk.takeModifiers([{ uuid: 'oat', name: 'Oat', price: 10 }]);
  expect([screen.asked, desk.pick(RICE)]).toEqual([null, false]);
  expect(screen.asked).toMatchObject({ kind: 'weight', product: { title: 'Rice' } });
  desk.takeWeight(0); // a weight of 0 is refused, and the question stays
  expect([screen.asked === null, desk.isPicking()]).toEqual([false, true]);
  desk.takeWeight(1.25);
  expect([desk.isPicking(), bill()]).toEqual([false, [['Tea', 2, 0], ['Coffee', 1, 10], ['Rice', 1.25, 0]]]); // biome-ignore format: a line each
});

test('the line that was added or increased last is selected, so that the next key applies to it', async () => {
  const { desk, cart } = await openDesk();
  const selected = () => cart.view().items.findIndex(({ id }) => id === cart.view().selectedLineId);
  desk.pick(TEA);
  for (const milk of [[{ uuid: 'oat', name: 'Oat', price: 10 }], []]) {
    desk.pick(COFFEE);
    desk.takeModifiers(milk);
  }
  expect(selected()).toBe(2);
  desk.pick(RICE);
  desk.takeWeight(1.25);
  expect(selected()).toBe(3);
  desk.pick(TEA);
  expect(selected()).toBe(0);
});

test('a code must match a whole barcode or SKU, in any case, and a barcode goes before a SKU', async () => {
  const { desk, bill } = await openDesk();
  expect([' 8901\r', 'b7', '890', '', 'tea'].map((code) => desk.enter(code, ''))).toEqual([true, true, false, false, false]);
  expect(bill()).toEqual([['Tea', 1, 0], ['Bun', 1, 0]]); // biome-ignore format: a line each
  expect(desk.enter('te8901', '8901')).toBe(true); // scanned behind half a typed word
  expect(desk.enter('bun', '')).toBe(true);
  expect(bill()).toEqual([['Tea', 2, 0], ['Bun', 2, 0]]); // biome-ignore format: a line each
});

test('codes scanned while the products load are looked up afterwards, one question at a time', async () => {
  const { desk, bill, missing, read } = await openDesk(undefined, false);
  desk.wait('b7');
  expect(['4711', 'bun', '', 'c3', '8901', '4712'].map((code) => desk.enter(code, code))).toEqual(Array(6).fill(true));
  expect(bill()).toEqual([]);
  await read();
  expect([desk.pickWaiting(), bill()]).toEqual(['4711', [['Bun', 2, 0]]]);
  desk.takeModifiers([{ uuid: 'oat', name: 'Oat', price: 10 }]);
  expect([desk.pickWaiting(), bill()]).toEqual([
    '4712',
    [
      ['Bun', 2, 0],
      ['Coffee', 1, 10],
      ['Tea', 1, 0],
    ],
  ]);
  expect([desk.pickWaiting(), missing]).toEqual(['', ['4711', '4712']]);
});

test('a bill counts as unfinished while a code that was scanned over a question waits', async () => {
  const { desk, screen, bill } = await openDesk();
  screen.asked = { kind: 'discount' };
  expect(desk.isPicking()).toBe(false);
  desk.wait('8901');
  expect([desk.isPicking(), desk.pickWaiting(), bill()]).toEqual([true, '', []]);
  screen.asked = null;
  expect([desk.pickWaiting(), desk.isPicking(), bill()]).toEqual(['', false, [['Tea', 1, 0]]]);
});

test('a product that waits is named once, however often it was scanned', async () => {
  const { desk, cart } = await openDesk();
  desk.wait('8901');
  desk.wait('8901');
  cart.setSaving(true);
  desk.enter('te8901', '8901'); // scanned behind half a typed word
  desk.enter('4711', '4711');
  expect(desk.waitingNames()).toEqual(['Tea', '4711']);
});

test('waiting codes are dropped when the till is locked, unless a question is open', async () => {
  const { desk, screen, bill, read } = await openDesk(undefined, false);
  desk.enter('8901', '8901');
  desk.forgetWaiting();
  await read();
  expect([desk.pickWaiting(), bill()]).toEqual(['', []]);
  screen.asked = { kind: 'discount' };
  desk.wait('8901');
  desk.forgetWaiting(); // a question is open, so the bill is still the same
  expect(desk.isWaiting()).toBe(true);
});
