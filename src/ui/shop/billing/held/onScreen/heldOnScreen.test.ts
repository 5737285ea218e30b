import { expect, test } from 'vitest';
import { openPageShop, type PageShopOptions } from '../../../../../../test/support/pageShop.ts';
import { toSell } from '../../../../../../test/support/toSell.ts';
import { readCustomer } from '../../../../../rules/shop/customers/customerRecord.ts';
import type { HeldBill } from '../../../../base/bills/storedBills.ts';
import { createCart } from '../../cart/cart.ts';
import { createHeldOnScreen } from './heldOnScreen.ts';

const TEA = toSell({ serverId: 1, uuid: 'tea', title: 'Tea', sellingPrice: 100 });
const CAKE = toSell({ serverId: 2, uuid: 'cake', title: 'Cake', sellingPrice: 50 });
const BUSINESS = { businessId: '7' };
const partTitle = (num: number) => `Bill ${num}`;

function openTill({ stored = BUSINESS, ...options }: PageShopOptions = {}) {
  const { shop, time, logged } = openPageShop({ stored, ...options });
  const cart = createCart({ shop, draftTag: 'a', backupTag: 'b' });
  const desk = createHeldOnScreen({ shop, cart });
  const sell = (...products: (typeof TEA)[]) => {
    for (const product of products) cart.addProduct(product);
  };
  const held = () => shop.heldBills.loadHeldBills();
  /** Does what the list of held bills does: removes the bill there, and opens the screen with it. */
  const resume = (bill: HeldBill | undefined, payNow = false) => {
    shop.heldBills.saveHeldBills(held().filter((other) => other.holdId !== bill?.holdId));
    const screenData = { ...(bill && { resumeOrder: bill }), payNow };
    desk.resume(screenData);
    return screenData;
  };
  const said = () => desk.view().said?.text ?? null;
  const lines = () => cart.view().items.map(({ name, quantity }) => `${quantity} ${name}`);
  return { shop, time, logged, cart, desk, sell, held, resume, said, lines };
}

test('a bill is held with all that is on it, and holding it again updates the same held bill', async () => {
  const { cart, desk, sell, held, resume, said, time, lines } = openTill();
  sell(TEA, TEA, CAKE);
  cart.setCustomer(readCustomer({ displayName: 'Meera' }));
  cart.setOrderNote('no sugar');
  cart.setOrderDiscount({ type: 'percentage', value: 10 });
  desk.hold();
  expect([desk.view().dialog, held()]).toEqual(['name', []]);
  desk.holdAs('Table 5');
  expect([desk.view().dialog, desk.view().heldCount, said(), lines()]).toEqual([null, 1, 'billing.cartSaved', []]);
  const [first] = held();
  expect(first).toMatchObject({ title: 'Table 5', total: 225, customerName: 'Meera', orderNote: 'no sugar' });
  expect(first?.record).not.toHaveProperty('autoTitle');

  await time.advance(60_000);
  resume(first);
  expect(lines()).toEqual(['2 Tea', '1 Cake']);
  expect(cart.view()).toMatchObject({ orderTitle: 'Table 5', orderNote: 'no sugar', totals: { netPrice: 225 } });
  sell(CAKE);
  desk.hold();
  expect([desk.view().dialog, said()]).toEqual([null, 'billing.cartUpdated']);
  expect(held()).toHaveLength(1);
  expect(held()[0]).toMatchObject({ holdId: first?.holdId, title: 'Table 5', total: 270 });
  expect(held()[0]?.heldAt).not.toBe(first?.heldAt);
});

test('a held bill is cleared only after a question, because it is in no list while it is on the screen', () => {
  const { cart, desk, sell, held, resume, lines } = openTill();
  sell(TEA);
  desk.clear();
  expect([lines(), desk.view().dialog]).toEqual([[], null]);

  sell(CAKE);
  desk.holdAs('Table 9');
  resume(held()[0]);
  desk.clear();
  expect([lines(), desk.view().dialog]).toEqual([['1 Cake'], 'discard']);
  desk.discard();
  expect([lines(), cart.view().heldBill, desk.view().dialog]).toEqual([[], null, null]);

  sell(CAKE);
  desk.holdAs('Table 9');
  resume(held()[0]);
  cart.removeItem(cart.view().items[0]!.id);
  desk.clear();
  expect([cart.view().heldBill, desk.view().dialog]).toEqual([null, null]); // nothing could be lost
});

test('part payments stay with their bill when it is held or split', () => {
  const { cart, desk, sell, held, resume } = openTill();
  const taken = [{ id: 1, method: 'Cash', methodId: 2, label: 'Cash', amount: 50, note: '' }];
  sell(TEA, CAKE);
  cart.keepTaken(taken);
  desk.holdAs('Kumar');
  sell(CAKE);
  expect(cart.view().taken).toEqual([]);
  desk.holdAs('Meera');
  const [kumar, meera] = held();
  resume(kumar);
  expect(cart.view().taken).toEqual(taken);
  desk.split(new Map([[cart.view().items[1]!.id, new Map([[1, 1]])]]), partTitle);
  expect(cart.view()).toMatchObject({ taken, totals: { netPrice: 100 } });
  desk.hold();
  resume(meera);
  expect(cart.view().taken).toEqual([]);
});

test.each(['', '   '])('a bill held without a name (%j) is listed under its time, and opens without a title', (typed) => {
  const { cart, desk, sell, held, resume } = openTill({ settings: { 'GENERAL.TIMEZONENAME': 'Asia/Kolkata' } });
  sell(TEA);
  desk.holdAs(typed);
  const [first] = held();
  expect(first).toMatchObject({
    title: expect.stringMatching(/^\d\d-[A-Z][a-z]{2}-\d{4} \d\d:\d\d:\d\d [AP]M$/),
    autoTitle: true,
  });
  resume(first);
  expect(cart.view().orderTitle).toBe('');
  desk.hold();
  expect(held()[0]).toMatchObject({ title: first?.title, autoTitle: true, holdId: first?.holdId });
});

test.each([
  ['no business is chosen', { stored: {} }, '', 'billing.saveNoBusiness'],
  ['the list has grown too long', {}, 'x'.repeat(1024 * 1024), 'billing.cartSaveFailed'],
])('when %s, the bill stays on the screen and the cashier is told', (_, options, note, problem) => {
  const { cart, desk, sell, held, said, lines, logged } = openTill(options);
  sell(TEA, TEA);
  cart.setOrderNote(note);
  desk.hold();
  desk.holdAs('Table 5');
  expect([said(), lines(), held(), desk.view().dialog]).toEqual([problem, ['2 Tea'], [], 'name']);

  const [tea] = cart.view().items;
  desk.split(new Map([[tea!.id, new Map([[1, 1]])]]), partTitle);
  expect([said(), lines(), held()]).toEqual([problem, ['2 Tea'], []]);
  expect(logged).toEqual(expect.arrayContaining(['held.notSaved', 'held.notSplit']));
});

test('opening a held bill never replaces the bill on the screen: the cashier holds that one first, or keeps it', () => {
  const { desk, sell, held, resume, lines } = openTill();
  sell(TEA);
  desk.holdAs('Table 1');
  sell(CAKE);
  const [first] = held();
  resume(first, true);
  expect(lines()).toEqual(['1 Cake']);
  expect(held()).toEqual([first]); // the bill stays held while the question is open
  desk.keepThisBill();
  expect([desk.view().asked, lines(), held()]).toEqual([null, ['1 Cake'], [first]]);

  resume(first, true);
  desk.holdAndOpen();
  expect([lines(), desk.view().isPayWanted]).toEqual([['1 Tea'], true]);
  expect(held().map(({ total }) => total)).toEqual([50]);
});

test('a bill that is cleared while a dialog is open is not held as an empty bill', () => {
  const { cart, desk, sell, held, resume, lines } = openTill();
  sell(TEA);
  desk.holdAs('Table 1');
  sell(CAKE);
  desk.hold();
  cart.clearCart();
  desk.holdAs('Table 2');
  expect([desk.view().dialog, held().length]).toEqual([null, 1]);
  sell(CAKE);
  resume(held()[0]);
  cart.clearCart();
  desk.holdAndOpen();
  expect([lines(), held()]).toEqual([['1 Tea'], []]);
});

test('a held bill in the screen’s data opens only once, even when the screen opens again with the same data', () => {
  const { shop, cart, desk, sell, held, resume } = openTill();
  sell(TEA);
  desk.holdAs('Table 1');
  const screenData = resume(held()[0]);
  cart.clearCart(); // paid
  createHeldOnScreen({ shop, cart }).resume(screenData);
  expect(cart.view().items).toEqual([]);
});

test.each([false, true])('a bill can be held unless saving bills is switched off (%s)', (isOff) => {
  const { desk, sell } = openTill({ settings: { 'GENERAL.ENABLESAVEORDER': isOff ? '0' : '1' } });
  desk.hold();
  expect(desk.view().dialog).toBeNull(); // there is nothing on the screen
  sell(TEA);
  desk.hold();
  expect(desk.view().dialog).toBe(isOff ? null : 'name');
});

test('the bills of a split table share its name and get letters; the order code and the fixed charge stay with the first', () => {
  const { cart, desk, sell, held, resume, lines, said } = openTill();
  sell(TEA, TEA, CAKE);
  cart.setOrderCode({ code: 'AB12' });
  cart.setOrderDiscount({ type: 'amount', value: 25 });
  cart.setExtraCharges([
    { name: 'Service', type: 0, value: 10 },
    { name: 'Delivery', type: 1, value: 30 },
  ]);
  const before = cart.view().totals.netPrice;
  desk.holdAs('Table 5');
  resume(held()[0]);
  const [tea, cake] = cart.view().items.map(({ id }) => id);
  desk.startSplit();
  desk.split(
    new Map([
      [tea!, new Map([[1, 1]])],
      [cake!, new Map([[3, 1]])],
    ]),
    partTitle,
  );
  expect([said(), desk.view().dialog, desk.view().heldCount, lines()]).toEqual(['billing.billSplit', null, 2, ['1 Tea']]);
  expect(cart.view()).toMatchObject({
    orderTitle: 'Table 5',
    orderCode: { code: 'AB12' },
    orderDiscount: { value: 10 },
    heldBill: { billLetter: 'A' },
  });
  expect(held()).toMatchObject([
    { title: 'Table 5', billLetter: 'B', orderDiscount: { value: 10 }, extraCharges: [{ name: 'Service' }], total: 99 },
    { title: 'Table 5', billLetter: 'C', orderDiscount: { value: 5 }, extraCharges: [{ name: 'Service' }], total: 49.5 },
  ]);
  expect(held().some(({ orderCode }) => orderCode !== null)).toBe(false);
  expect(cart.view().totals.netPrice + 99 + 49.5).toBe(before);

  sell(TEA);
  const [again] = cart.view().items.map(({ id }) => id);
  desk.split(new Map([[again!, new Map([[1, 1]])]]), partTitle);
  expect(held().map(({ billLetter }) => billLetter)).toEqual(['B', 'C', 'D']);
  expect(new Set([...held().map(({ splitGroup }) => splitGroup), cart.view().heldBill?.splitGroup]).size).toBe(1);
  expect(new Set(held().map(({ holdId }) => holdId)).size).toBe(3);
  desk.hold();
  expect(held().at(-1)).toMatchObject({ billLetter: 'A', title: 'Table 5' });
});

test('a bill without a title splits into numbered bills, and a split that moves no line or all lines does nothing', () => {
  const { cart, desk, sell, held } = openTill();
  sell(TEA, CAKE);
  const [tea, cake] = cart.view().items.map(({ id }) => id);
  const all = new Map([
    [tea!, new Map([[1, 1]])],
    [cake!, new Map([[1, 1]])],
  ]);
  for (const moves of [new Map(), all]) desk.split(moves, partTitle);
  expect(held()).toEqual([]);
  desk.split(new Map([[tea!, new Map([[1, 1]])]]), partTitle);
  expect(held()).toMatchObject([{ title: 'Bill 2' }]);
  expect([held()[0]?.splitGroup, cart.view().heldBill]).toEqual([null, null]);
});

test('after a restart, an opened held bill is held again under the same name and number', () => {
  const first = openTill();
  first.sell(TEA);
  first.desk.holdAs('Table 5');
  const holdId = first.held()[0]?.holdId;
  first.resume(first.held()[0]);
  const { store } = first.shop;
  const stored = Object.fromEntries(store.keys().map((key) => [key, store.get(key) ?? '']));

  const second = openTill({ stored });
  expect(second.lines()).toEqual(['1 Tea']);
  second.desk.hold();
  expect(second.held()).toMatchObject([{ holdId, title: 'Table 5' }]);
});
