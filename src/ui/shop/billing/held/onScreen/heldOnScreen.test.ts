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
  /** As the list of held bills does it: out of the list, and along with the way to the screen. */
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

test('a bill is put aside whole, and each further hold writes the same one under the same name', async () => {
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

test('what was paid of a bill already is found again when it was put aside, and after others have paid their part', () => {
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

test.each(['', '   '])('without a name (%j) it gets the time of day, which is nobody’s name on the bill', (typed) => {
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

test('a held bill never takes the place of another one: the cashier holds that, or keeps at it', () => {
  const { desk, sell, held, resume, lines } = openTill();
  sell(TEA);
  desk.holdAs('Table 1');
  sell(CAKE);
  const [first] = held();
  resume(first, true);
  expect(lines()).toEqual(['1 Cake']);
  expect(held()).toEqual([first]); // nowhere else while the question stands
  desk.keepThisBill();
  expect([desk.view().asked, lines(), held()]).toEqual([null, ['1 Cake'], [first]]);

  resume(first, true);
  desk.holdAndOpen();
  expect([lines(), desk.view().isPayWanted]).toEqual([['1 Tea'], true]);
  expect(held().map(({ total }) => total)).toEqual([50]);
});

test('a bill that was cleared while its question stood leaves no empty one behind, and room for the other', () => {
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

test('what came with the way to the screen is opened once, though the screen comes again with it', () => {
  const { shop, cart, desk, sell, held, resume } = openTill();
  sell(TEA);
  desk.holdAs('Table 1');
  const screenData = resume(held()[0]);
  cart.clearCart(); // paid
  createHeldOnScreen({ shop, cart }).resume(screenData);
  expect(cart.view().items).toEqual([]);
});

test.each([false, true])('with saving bills switched off (%s) nothing is held', (isOff) => {
  const { desk, sell } = openTill({ settings: { 'GENERAL.ENABLESAVEORDER': isOff ? '0' : '1' } });
  desk.hold();
  expect(desk.view().dialog).toBeNull(); // there is nothing on the screen
  sell(TEA);
  desk.hold();
  expect(desk.view().dialog).toBe(isOff ? null : 'name');
});

test('a table that pays apart: the bills keep together under letters, the order’s code and the fixed charge stay with the first', () => {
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

test('guests without table or name: their bills are called by their numbers, and nothing is split that leaves no bill', () => {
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

test('after a restart the bill on the screen still knows which held bill it is', () => {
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
