import { expect, test } from 'vitest';
import { accepted, openPageShop } from '../../../../../test/support/pageShop.ts';
import { readProduct } from '../../../../rules/shop/products/productRecord.ts';
import { createCart } from '../cart/cart.ts';
import { prepareProduct } from '../shopData/prepareProduct.ts';
import { createShopData } from '../shopData/shopData.ts';
import { NO_LISTS } from '../shopData/shopLists.ts';
import { createCounterDesk } from './counterDesk.ts';
import { typedValue } from './lines/typedLine.ts';

const MILK = { uuid: 'milk', name: 'Milk', modifierItem: [{ uuid: 'oat', name: 'Oat', price: 10 }] };
const TEA = readProduct({ uuid: 'tea', serverId: 1, title: 'Tea', sellingPrice: 20 });
const BUN = readProduct({ uuid: 'bun', serverId: 2, title: 'Bun', sellingPrice: 15 });
const COFFEE = readProduct({ uuid: 'coffee', serverId: 3, title: 'Coffee', sellingPrice: 40, modifiers: [{ uuid: 'milk' }] });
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

async function openDesk() {
  const lists: Readonly<Record<string, unknown>> = { '/v3/Product/list': [TEA.record], '/v3/Modifier/list': [MILK] };
  const { shop, time } = openPageShop({ answer: ({ url }) => accepted({ data: lists[url] ?? [] }) });
  const shopData = createShopData({ shop, isHidden: () => false });
  shopData.open()();
  await time.advance(0);
  const cart = createCart({ shop, draftTag: 'a', backupTag: 'b' });
  let added = 0;
  const save = { runs: false };
  const desk = createCounterDesk({ cart, shopData, timers: time.timers, isBusy: () => save.runs, onAdded: () => (added += 1) });
  const bill = () => cart.view().items.map(({ name, quantity }) => `${name} ${quantity}`);
  const named = (id: number | null) => cart.view().items.find((item) => item.id === id)?.name;
  return { desk, cart, save, bill, time, addedCount: () => added, selected: () => named(cart.view().selectedLineId), named };
}

test('a second piece is shown by a flash of its line, which is selected; a refused one changes nothing', async () => {
  const { desk, bill, time, addedCount, selected, named } = await openDesk();
  desk.pickProduct(TEA);
  desk.pickProduct(BUN);
  expect([selected(), desk.view().flashingLine]).toEqual(['Bun', null]);
  desk.pickProduct(TEA);
  expect([bill(), selected(), named(desk.view().flashingLine)]).toEqual([['Tea 2', 'Bun 1'], 'Tea', 'Tea']);
  desk.pickProduct(GONE);
  expect([bill(), selected(), addedCount()]).toEqual([['Tea 2', 'Bun 1'], 'Tea', 3]);
  await time.advance(600);
  expect(desk.view().flashingLine).toBeNull();
});

test('what is made to order is asked for first, and what is weighed is weighed; then its own line is selected', async () => {
  const { desk, cart, bill, selected } = await openDesk();
  desk.pickProduct(TEA);
  desk.pickProduct(COFFEE);
  expect(desk.view().asked).toMatchObject({ kind: 'modifiers', groups: [{ name: 'Milk' }] });
  desk.takeModifiers([{ uuid: 'oat', name: 'Oat', price: 10 }]);
  desk.pickProduct(COFFEE);
  desk.takeModifiers([]);
  expect(cart.view().selectedLineId).toBe(cart.view().items[2]!.id);
  desk.pickProduct(RICE);
  expect(desk.view().asked).toMatchObject({ kind: 'weight', product: { title: 'Rice' } });
  desk.takeWeight(0); // the bill takes no nothing, and the question stays
  expect(desk.view().asked).not.toBeNull();
  desk.takeWeight(1.25);
  expect([desk.view().asked, bill(), selected()]).toEqual([null, ['Tea 1', 'Coffee 1', 'Coffee 1', 'Rice 1.25'], 'Rice']);
});

test('a bill is left with no question open, and not while one stands whose answer changes what is paid', async () => {
  const { desk, cart, save } = await openDesk();
  cart.addProduct(prepareProduct(TEA, NO_LISTS));
  const { id } = cart.view().items[0]!;
  for (const asked of [{ kind: 'customer' }, { kind: 'quantity', id: id + 1 }] as const) {
    desk.ask(asked); // the line of the second is gone
    expect([desk.mayLeaveBill(), desk.view().asked]).toEqual([true, null]);
  }
  desk.pickProduct(RICE);
  expect([desk.mayLeaveBill(), desk.view().asked?.kind]).toEqual([false, 'weight']);
  // Who chose credit, and nobody yet to owe it, would have it booked as cash.
  for (const asked of [{ kind: 'quantity', id }, { kind: 'discount' }, { kind: 'customer', forCredit: 0 }] as const) {
    desk.ask(asked);
    expect([desk.mayLeaveBill(), desk.view().asked]).toEqual([false, asked]);
  }
  desk.answered();
  save.runs = true;
  desk.ask({ kind: 'discount' });
  expect(desk.view().asked).toBeNull();
});

test.each([
  ['quantity', '2.7', 0, 2],
  ['quantity', '0.5', 0, null],
  ['quantity', '1.2345', 1, 1.235], // to the gram
  ['quantity', '0', 1, null],
  ['quantity', '', 0, null],
  ['quantity', '-', 0, null],
  ['price', '0', 0, 0],
  ['price', '-1', 0, null],
  ['price', '12.50', 0, 12.5],
  ['price', ' ', 0, null],
] as const)('the %s typed as "%s" (sold by %i) is %s', (part, typed, soldBy, expected) => {
  expect(typedValue(part, typed, { soldBy })).toBe(expected);
});
