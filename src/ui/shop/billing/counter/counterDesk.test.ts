import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../test/support/pageShop.ts';
import { readProduct } from '../../../../rules/shop/products/productRecord.ts';
import { createCart } from '../cart/cart.ts';
import { prepareProduct } from '../shopData/prepareProduct.ts';
import { NO_LISTS } from '../shopData/shopLists.ts';
import { createCounterDesk } from './counterDesk.ts';
import { typedValue } from './lines/typedLine.ts';

const TEA = readProduct({ uuid: 'tea', serverId: 1, title: 'Tea', sellingPrice: 20 });
const BUN = readProduct({ uuid: 'bun', serverId: 2, title: 'Bun', sellingPrice: 15 });
const RICE = readProduct({
  uuid: 'rice',
  serverId: 4,
  title: 'Rice',
  sellingPrice: 80,
  soldBy: 1,
});
const GONE = readProduct({
  uuid: 'gone',
  serverId: 5,
  title: 'Gone',
  trackStock: true,
  stockInHand: 0,
  preventSaleWhenOutOfStock: true,
});

function openDesk() {
  const { shop, time } = openPageShop();
  const cart = createCart({ shop, draftTag: 'a', backupTag: 'b' });
  let added = 0;
  const desk = createCounterDesk({
    ...{ cart, lists: () => ({ ...NO_LISTS, isLoaded: true }), timers: time.timers, log: shop.log },
    onMissing: () => {},
    onAdded: () => (added += 1),
  });
  const bill = () => cart.view().items.map(({ name, quantity }) => `${name} ${quantity}`);
  const named = (id: number | null) => cart.view().items.find((item) => item.id === id)?.name;
  return { desk, cart, bill, time, addedCount: () => added, selected: () => named(cart.view().selectedLineId), named };
}

test('adding a second piece selects its line and lets it flash; a refused piece changes nothing', async () => {
  const { desk, bill, time, addedCount, selected, named } = openDesk();
  desk.pick(TEA);
  desk.pick(BUN);
  expect([selected(), desk.view().flashingLine]).toEqual(['Bun', null]);
  desk.pick(TEA);
  expect([bill(), selected(), named(desk.view().flashingLine)]).toEqual([['Tea 2', 'Bun 1'], 'Tea', 'Tea']);
  desk.pick(GONE);
  expect([bill(), selected(), addedCount()]).toEqual([['Tea 2', 'Bun 1'], 'Tea', 3]);
  await time.advance(600);
  expect(desk.view().flashingLine).toBeNull();
});

test('a bill can’t be left while an open question may change what is paid; other questions close', async () => {
  const { desk, cart } = openDesk();
  cart.addProduct(prepareProduct(TEA, NO_LISTS));
  const { id } = cart.view().items[0]!;
  for (const asked of [{ kind: 'customer' }, { kind: 'quantity', id: id + 1 }] as const) {
    desk.ask(asked); // the second question is about a line that is gone
    expect([desk.mayLeaveBill(), desk.view().asked]).toEqual([true, null]);
  }
  desk.pick(RICE);
  expect([desk.mayLeaveBill(), desk.view().asked?.kind]).toEqual([false, 'weight']);
  // Credit was chosen, but nobody yet who owes it: the bill would be booked as cash.
  for (const asked of [{ kind: 'quantity', id }, { kind: 'discount' }, { kind: 'customer', forCredit: 0 }] as const) {
    desk.ask(asked);
    expect([desk.mayLeaveBill(), desk.view().asked]).toEqual([false, asked]);
  }
  desk.ask({ kind: 'customer' });
  desk.wait('8901');
  expect([desk.mayLeaveBill(), desk.view().asked]).toEqual([false, null]); // what was scanned over it comes onto the bill first
  cart.setSaving(true);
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
