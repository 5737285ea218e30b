import { expect, test } from 'vitest';
import { accepted, openPageShop } from '../../../../../test/support/pageShop.ts';
import { type Product, readProduct } from '../../../../rules/shop/products/productRecord.ts';
import { createCart } from '../cart/cart.ts';
import { createShopData } from '../shopData/shopData.ts';
import { createBillingDesk } from './billingDesk.ts';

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
  const desk = createBillingDesk({ cart, shopData, log: shop.log });
  const bill = () => cart.view().items.map(({ name, quantity, modifierPrice }) => [name, quantity, modifierPrice]);
  return { desk, cart, bill, read };
}

test('what is made to order is asked for first, what is weighed is weighed, and all else is on the bill at once', async () => {
  const { desk, bill } = await openDesk();
  expect([desk.pick(TEA), desk.pick(TEA), desk.pick(COFFEE)]).toEqual([true, true, false]);
  expect(desk.view().asked).toMatchObject({ kind: 'modifiers', groups: [{ name: 'Milk' }] });
  desk.takeModifiers([{ uuid: 'oat', name: 'Oat', price: 10 }]);
  expect([desk.view().asked, desk.pick(RICE)]).toEqual([null, false]);
  expect(desk.view().asked).toMatchObject({ kind: 'weight', product: { title: 'Rice' } });
  desk.takeWeight(0); // the bill takes no nothing, and the question stays
  expect([desk.view().asked === null, desk.isPicking()]).toEqual([false, true]);
  desk.takeWeight(1.25);
  expect([desk.isPicking(), bill()]).toEqual([false, [['Tea', 2, 0], ['Coffee', 1, 10], ['Rice', 1.25, 0]]]); // biome-ignore format: a line each
});

test('a code is the whole barcode or SKU, in any case; whose barcode it is goes before whose SKU it is', async () => {
  const { desk, bill } = await openDesk();
  expect([' 8901\r', 'b7', '890', '', 'tea'].map((code) => desk.enter(code, ''))).toEqual([true, true, false, false, false]);
  expect(bill()).toEqual([['Tea', 1, 0], ['Bun', 1, 0]]); // biome-ignore format: a line each
  expect(desk.enter('te8901', '8901')).toBe(true); // behind half a word
  expect(desk.enter('bun', '')).toBe(true);
  expect(bill()).toEqual([['Tea', 2, 0], ['Bun', 2, 0]]); // biome-ignore format: a line each
});

test('what is scanned while the products are read is looked up once they are there, one question after the other', async () => {
  const { desk, bill, read } = await openDesk(undefined, false);
  desk.wait('b7');
  expect(['4711', 'bun', '', 'c3', '8901', '4712'].map((code) => desk.enter(code, code))).toEqual(Array(6).fill(true));
  expect(bill()).toEqual([]);
  await read();
  expect([desk.pickWaiting(), bill()]).toEqual([['4711'], [['Bun', 2, 0]]]);
  desk.takeModifiers([{ uuid: 'oat', name: 'Oat', price: 10 }]);
  expect([desk.pickWaiting(), bill()]).toEqual([
    ['4712'],
    [
      ['Bun', 2, 0],
      ['Coffee', 1, 10],
      ['Tea', 1, 0],
    ],
  ]);
  expect(desk.pickWaiting()).toEqual([]);
});

test('a bill is not left while something waits that was scanned over a question', async () => {
  const { desk, bill } = await openDesk();
  desk.ask({ kind: 'discount' });
  expect(desk.isPicking()).toBe(false);
  desk.wait('8901');
  expect([desk.isPicking(), desk.pickWaiting(), bill()]).toEqual([true, [], []]);
  desk.answered();
  expect([desk.pickWaiting(), desk.isPicking(), bill()]).toEqual([[], false, [['Tea', 1, 0]]]);
});

test('what was scanned before the till was locked is on no bill after it', async () => {
  const { desk, bill, read } = await openDesk(undefined, false);
  desk.enter('8901', '8901');
  desk.forgetWaiting();
  await read();
  expect([desk.pickWaiting(), bill()]).toEqual([[], []]);
});

test('the selection goes round the bill, and closes the line that is being changed', async () => {
  const { desk, cart } = await openDesk();
  desk.moveSelection(1);
  expect(cart.view().selectedLineId).toBeNull();
  for (const product of [TEA, BUN, TEA]) desk.pick(product);
  const [tea, bun] = cart.view().items.map(({ id }) => id);
  cart.selectLine(null);
  const went = ([-1, 1, 1, -1, 1] as const).map((by) => {
    desk.moveSelection(by);
    return cart.view().selectedLineId;
  });
  expect(went).toEqual([bun, tea, bun, tea, bun]);
  desk.editLine(tea!);
  expect(desk.view().asked).toEqual({ kind: 'line', id: tea });
  desk.moveSelection(1);
  expect([desk.view().asked, cart.view().selectedLineId]).toEqual([null, bun]);
});
