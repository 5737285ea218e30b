import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../test/support/pageShop.ts';
import { toSell } from '../../../../../test/support/toSell.ts';
import { readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { type Product, readProduct } from '../../../../rules/shop/products/productRecord.ts';
import { wordsOf } from '../../../base/said.ts';
import type { Translate } from '../../../locales/translate.ts';
import { createCart } from '../cart/cart.ts';
import { NO_LINK } from '../held/heldBill.ts';
import { createHeldOnScreen } from '../held/onScreen/heldOnScreen.ts';
import { prepareProduct } from '../shopData/prepareProduct.ts';
import { NO_LISTS } from '../shopData/shopLists.ts';
import { createOnlineOrderTransfer } from './onlineOrderTransfer.ts';

const TEA = { serverId: 1, title: 'Tea', sellingPrice: 100 };
const CAKE = { serverId: 2, title: 'Cake', sellingPrice: 50 };
const SHELF = { products: [TEA, CAKE].map(readProduct), prepare: (product: Product) => prepareProduct(product, NO_LISTS) };
const LATER = { ...SHELF, products: [] };
const MEERA = readCustomer({ displayName: 'Meera' });

const order = (productIds: readonly number[]) => {
  const lines = productIds.map((productId) => ({ productId, quantity: 1 }));
  return { onlineOrderCart: { onlineOrderId: 12, orderNo: 40, orderType: 'pickup' as const, lines, note: '', customer: null } };
};

function openTill(stored: Readonly<Record<string, string>> = { businessId: '7' }) {
  const { shop } = openPageShop({ stored });
  const cart = createCart({ shop, draftTag: 'a', backupTag: '' });
  const { holdAtOnce } = createHeldOnScreen({ shop, cart });
  const released: number[] = [];
  const fetching = Promise.withResolvers<void>();
  const desk = createOnlineOrderTransfer({
    cart,
    holdAtOnce,
    releaseBillLock: async (id) => void released.push(id),
    stock: shop.stock,
    fetchGoods: () => fetching.promise,
  });
  const fetched = async () => {
    fetching.resolve();
    await new Promise(setImmediate);
  };
  const lines = () => cart.view().items.map(({ name }) => name);
  const t: Translate = (key: string, values?: object) => [key, ...Object.values(values ?? {})].join(' ');
  const said = () => wordsOf(desk.view().said!.text, { t, lang: 'en' });
  return { shop, cart, desk, fetched, released, lines, said };
}

test('an online order opens only once, after the products are loaded, and the cashier is told how many are missing', async () => {
  const { cart, desk, fetched, released, lines, said } = openTill();
  const way = order([1, 3]);
  desk.look(way, null);
  desk.look(way, LATER);
  expect(lines()).toEqual([]);
  desk.look(way, SHELF);
  await fetched();
  desk.look(way, SHELF);
  desk.look(way, SHELF);
  expect([lines(), said(), released]).toEqual([['Tea'], 'onlineOrders.itemsMissing 1', []]);
  cart.clearCart();
  desk.look(way, SHELF);
  expect(lines()).toEqual([]);
});

test.each([
  ['made', []],
  ['counted', [{ ...CAKE, trackStock: true, stockInHand: 0, preventSaleWhenOutOfStock: true }]],
])('a product that another till has %s a minute ago is on the online order’s bill', async (_, before) => {
  const { desk, fetched, lines, said } = openTill();
  const way = order([1, 2]);
  const shelf = (goods: readonly object[]) => ({ ...SHELF, products: [TEA, ...goods].map(readProduct) });
  desk.look(way, shelf(before));
  desk.look(way, shelf(before)); // half of the lists are there
  expect([lines(), said()]).toEqual([[], 'onlineOrders.openingBill']);
  await fetched();
  desk.look(way, shelf([CAKE]));
  expect([lines(), said()]).toEqual([['Tea', 'Cake'], 'onlineOrders.billOpened 40']);
});

test('goods scanned while an online order loads its products stay on a separate bill', async () => {
  const { cart, desk, fetched, lines } = openTill();
  const way = order([1, 3]);
  desk.look(way, SHELF);
  cart.addProduct(toSell(CAKE));
  await fetched();
  expect([lines(), desk.view().asked?.onlineOrderId]).toEqual([['Cake'], 12]);
  desk.holdAndContinue();
  desk.look(way, SHELF);
  expect(lines()).toEqual(['Tea']);
});

test('an online order whose products are all missing leaves an empty bill and is released', async () => {
  const { cart, desk, fetched, released, said } = openTill();
  const way = order([3, 4, 5]);
  desk.look(way, SHELF);
  await fetched();
  desk.look(way, SHELF);
  expect([cart.view().items, cart.view().orderCode, released, said()]).toEqual([[], null, [12], 'onlineOrders.itemsMissing 3']);
});

test('opening the same online order again replaces its lines, and keeps the customer whom the cashier chose', () => {
  const { cart, desk, lines, said } = openTill();
  desk.look(order([1]), SHELF);
  cart.setCustomer(MEERA);
  desk.look(order([1, 2]), SHELF);
  expect([lines(), cart.view().customer, desk.view().asked, said()]).toEqual([
    ['Tea', 'Cake'],
    MEERA,
    null,
    'onlineOrders.billOpened 40',
  ]);
});

test('another bill on the screen is held before the online order opens as a new one', () => {
  const { shop, cart, desk, lines, released } = openTill();
  cart.addProduct(toSell(CAKE));
  cart.setHeldBill({ ...NO_LINK, holdId: 3, title: 'Table 3' });
  const way = order([1]);
  desk.look(way, SHELF);
  expect([lines(), desk.view().asked === null]).toEqual([['Cake'], false]);
  desk.holdAndContinue();
  desk.look(way, SHELF);
  expect([lines(), cart.view().heldBill, released]).toEqual([['Tea'], null, []]);
  expect(shop.heldBills.loadHeldBills()).toMatchObject([{ holdId: 3, title: 'Table 3', total: 50 }]);
});

test('a bill that can’t be held stays, and the order waits for the cart to be empty', () => {
  const { cart, desk, lines } = openTill({});
  cart.addProduct(toSell(CAKE));
  const way = order([1]);
  desk.look(way, SHELF);
  desk.holdAndContinue();
  desk.look(way, SHELF);
  expect(lines()).toEqual(['Cake']);
  cart.setOrderNote('of the last customer');
  cart.removeItem(cart.view().items[0]!.id);
  desk.look(way, SHELF);
  expect([lines(), cart.view().orderNote]).toEqual([['Tea'], '']);
});

test.each(['asked about', 'waiting'])('an online order that is %s is released when the screen closes', (how) => {
  const { cart, desk, released } = openTill({});
  const close = desk.open?.();
  cart.addProduct(toSell(CAKE));
  desk.look(order([1]), SHELF);
  if (how === 'waiting') desk.holdAndContinue();
  close?.();
  expect(released).toEqual([12]);
});

test('"Cancel" releases the online order and leaves the bill as it is', () => {
  const { cart, desk, lines, released, shop } = openTill();
  cart.addProduct(toSell(CAKE));
  desk.look(order([1]), SHELF);
  desk.letGo();
  expect([desk.view().asked, lines(), released, shop.heldBills.loadHeldBills()]).toEqual([null, ['Cake'], [12], []]);
});
