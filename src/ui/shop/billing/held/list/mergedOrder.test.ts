import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../../test/support/pageShop.ts';
import { toSell } from '../../../../../../test/support/toSell.ts';
import { PAYMENT_TYPE_ID_CREDIT } from '../../../../../rules/shop/billing/billBody.ts';
import { readCustomer } from '../../../../../rules/shop/customers/customerRecord.ts';
import { needsOnlineCustomerCheck } from '../../../../../rules/shop/online/cartOrder.ts';
import type { JsonRecord } from '../../../../../rules/values.ts';
import { type Cart, createCart } from '../../cart/cart.ts';
import { createHeldOnScreen } from '../onScreen/heldOnScreen.ts';
import { createHeldOrdersDesk } from './heldOrdersDesk.ts';

const ORDER = { onlineOrderId: 7, orderNo: 12 };
const TEA = 9;
const [CREDIT, CARD] = [PAYMENT_TYPE_ID_CREDIT, 4];
const line = (id: number, name: string, productId = 0) => ({ id, productId, name, quantity: 1, sellingPrice: 50 });

function openTables(bills: readonly JsonRecord[]) {
  const { shop } = openPageShop({ stored: { businessId: '7', 'heldOrders:7': JSON.stringify(bills) } });
  const open = (draftTag = 'a') => createCart({ shop, draftTag, backupTag: 'b' });
  const held = (id: number) => shop.heldBills.loadHeldBills().find(({ holdId }) => holdId === id)!;
  return {
    merge(kept: number, gone: number) {
      const desk = createHeldOrdersDesk({ ...shop, cart: open() });
      desk.choose({ mode: 'merge', bill: held(kept) });
      desk.mergeWith(held(gone));
    },
    /** Opens a held bill, holds it again, opens it once more, and restarts after a power cut. */
    takeUp(id: number): Cart {
      const cart = open();
      const onScreen = createHeldOnScreen({ shop, cart });
      const resume = () => onScreen.resume({ resumeOrder: held(id) });
      resume();
      onScreen.hold();
      resume();
      return open('after the restart');
    },
    /** Returns the new bill. */
    split(cart: Cart, wanted: string) {
      const { id } = cart.view().items.find(({ name }) => name === wanted)!;
      createHeldOnScreen({ shop, cart }).split(new Map([[id, new Map([[1, 1]])]]), (number) => `Bill ${number}`);
      return shop.heldBills.loadHeldBills().at(-1);
    },
  };
}

test.each([
  [1, 2],
  [2, 1],
  [3, 2],
])('cancelling an online order leaves the other tables’ goods on the merged bill: bill %i joined by %i', (kept, gone) => {
  const { merge, takeUp } = openTables([
    { holdId: 1, title: 'Table 1', items: [line(1, 'Tea', TEA), line(2, 'Cake')], orderCode: ORDER },
    { holdId: 2, title: 'Table 2', items: [line(1, 'Dosa')] },
    { holdId: 3, title: 'Table 3', items: [line(1, 'Idli')] },
  ]);
  if (kept === 3) merge(2, 1);
  merge(kept, gone);
  const cart = takeUp(kept);
  cart.addProduct(toSell({ serverId: TEA, name: 'Tea' })); // the other table wants one, too
  cart.clearOrder(ORDER);
  expect(cart.view().items.map(({ name }) => name)).toEqual(kept === 3 ? ['Idli', 'Dosa', 'Tea'] : ['Dosa', 'Tea']);
  expect(cart.view().orderCode).toBeNull();
});

const SERVICE = { uuid: 'service', name: 'Service', type: 0, value: 10 };
const PACKING = { uuid: 'packing', name: 'Packing', type: 1, value: 5 };
const [FARIDA, GANESH, HARISH] = ['Farida', 'Ganesh', 'Harish'].map((displayName, at) => ({
  uuid: displayName,
  serverId: at + 1,
  displayName,
}));
const WITH_ORDER = {
  ...{ holdId: 1, title: 'Table 1', items: [{ ...line(1, 'Biryani'), sellingPrice: 300 }], orderCode: ORDER },
  ...{ orderDiscount: { type: 'percentage', value: 20 }, extraCharges: [SERVICE], customer: FARIDA, orderNote: 'no onions' },
};
const PLAIN = { holdId: 2, title: 'Table 2', items: [line(1, 'Dosa'), line(2, 'Idli')] };
const REGULAR = {
  ...{ holdId: 3, title: 'Table 3', items: [line(1, 'Vada'), line(2, 'Puri')], orderDiscount: { type: 'fixed', value: 20 } },
  ...{ extraCharges: [PACKING], customer: GANESH, orderNote: 'window seat' },
};
const billOf = ({ view }: Cart) => {
  const { totals, customer, orderNote } = view();
  return [totals.netPrice, customer?.displayName ?? null, orderNote];
};

test.each([
  ['a plain bill, which joined it', [[1, 2]], [100, null, '']],
  ['a plain bill that it joined', [[2, 1]], [100, null, '']],
  ['a regular’s bill, which joined it', [[1, 3]], [85, 'Ganesh', 'window seat']],
  ['a regular’s bill that it joined', [[3, 1]], [85, 'Ganesh', 'window seat']],
  ['two bills, one after the other', [[1, 2], [1, 3]], [185, 'Ganesh', 'window seat']], // biome-ignore format: a line each
  ['two bills that were one before', [[2, 3], [2, 1]], [185, 'Ganesh', 'window seat']], // biome-ignore format: a line each
  ['two bills, the last of which has kept its name', [[2, 1], [3, 2]], [185, 'Ganesh', 'window seat']], // biome-ignore format: a line each
])('cancelling an online order restores what it was merged with: %s', (_, merges, expected) => {
  const { merge, takeUp } = openTables([WITH_ORDER, PLAIN, REGULAR]);
  for (const [kept, gone] of merges) merge(kept!, gone!);
  const cart = takeUp(merges.at(-1)![0]!);
  cart.clearOrder(ORDER);
  expect(billOf(cart)).toEqual(expected);
});

test('a merged bill returns to the table’s dining option when its delivery order is cancelled', () => {
  const { merge, takeUp } = openTables([
    { ...WITH_ORDER, diningOption: { id: 3, name: 'Delivery' } },
    { ...REGULAR, diningOption: { id: 1, name: 'Dine in' } },
  ]);
  merge(1, 3);
  const cart = takeUp(1);
  cart.clearOrder(ORDER);
  expect(cart.view().diningOption?.name).toBe('Dine in');
});

const UNKNOWN = { ...ORDER, customerConfirmed: false };

test.each([
  ['who was chosen for the bill that joined it', null, GANESH, [1, 3], false],
  ['who was chosen for the bill that it joined', null, GANESH, [3, 1], false],
  ['who was suggested for it, and chosen for the other bill', GANESH, GANESH, [1, 3], false],
  ['who was only suggested for it', FARIDA, null, [3, 1], true],
  ['who was only suggested for it, while another one was chosen', FARIDA, GANESH, [1, 3], true],
])('on a merged bill, only a customer whom nobody chose must be confirmed: %s', (_, ofOrder, ofTable, [kept, gone], isAsked) => {
  const { merge, takeUp } = openTables([
    { ...WITH_ORDER, orderCode: UNKNOWN, customer: ofOrder },
    { ...REGULAR, customer: ofTable },
  ]);
  merge(kept!, gone!);
  const { orderCode, customer } = takeUp(kept!).view();
  expect([customer !== null, needsOnlineCustomerCheck(orderCode)]).toEqual([true, isAsked]);
});

test.each<[string, (cart: Cart) => void, readonly unknown[]]>([
  ['another customer', (cart) => cart.setCustomer(readCustomer(HARISH!)), [85, 'Harish', 'window seat']],
  ['who the order’s customer is', (cart) => cart.setCustomer(readCustomer(FARIDA!)), [85, 'Ganesh', 'window seat']],
  ['another discount', (cart) => cart.setOrderDiscount({ type: 'percentage', value: 50 }), [55, 'Ganesh', 'window seat']],
  ['another note', (cart) => cart.setOrderNote('birthday'), [85, 'Ganesh', 'birthday']],
  [
    'one more charge',
    (cart) => cart.setExtraCharges([...cart.view().extraCharges, { uuid: 'bag', type: 1, value: 3 }]),
    [88, 'Ganesh', 'window seat'],
  ],
  ['no charge at all', (cart) => cart.setExtraCharges([]), [80, 'Ganesh', 'window seat']],
])('after a cashier has chosen %s, cancelling a merged online order removes only what came with it', (_, choose, expected) => {
  const { merge, takeUp } = openTables([WITH_ORDER, REGULAR]);
  merge(1, 3);
  const cart = takeUp(1);
  choose(cart);
  cart.clearOrder(ORDER);
  expect(billOf(cart)).toEqual(expected);
});

test('a customer’s refreshed balance stays on the merged bill when his online order is cancelled', () => {
  const { merge, takeUp } = openTables([{ ...WITH_ORDER, customer: GANESH }, REGULAR]);
  merge(1, 3);
  const cart = takeUp(1);
  cart.setCustomer(readCustomer({ ...GANESH, totalBalance: -50 }), { suggested: true });
  cart.clearOrder(ORDER);
  expect(cart.view().customer?.totalBalance).toBe(-50);
});

test.each([
  ['him who had ordered: nobody else owes it', FARIDA, [CARD]],
  ['a regular who had ordered from his table: he still owes it', GANESH, [CREDIT, CARD]],
])('an order is cancelled after its merged bill was put on the account of %s', (_, customer, expected) => {
  const { merge, takeUp } = openTables([{ ...WITH_ORDER, customer }, REGULAR]);
  merge(1, 3);
  const cart = takeUp(1);
  cart.setPayBy([CREDIT, CARD].map((id) => ({ paymentTypeId: id, method: '', amount: 40, tendered: 40, change: 0 })));
  cart.keepTaken([CREDIT, CARD].map((id) => ({ id, methodId: id, method: '', label: '', amount: 40, note: '' })));
  cart.clearOrder(ORDER);
  const { payBy, taken } = cart.view();
  expect(payBy.map(({ paymentTypeId }) => paymentTypeId)).toEqual(expected);
  expect(taken.map(({ methodId }) => methodId)).toEqual(expected);
});

test('when the order of a split merged bill is cancelled, the rest keeps its share of the table’s discount', () => {
  const { merge, takeUp, split } = openTables([WITH_ORDER, REGULAR]);
  merge(1, 3);
  const cart = takeUp(1);
  split(cart, 'Puri');
  cart.clearOrder(ORDER);
  expect(billOf(cart)).toEqual([45, 'Ganesh', 'window seat']);
});

test.each([
  ['Puri', { customer: GANESH, diningOption: { name: 'Dine in' }, orderNote: 'window seat' }],
  ['Biryani', { customer: FARIDA, diningOption: { name: 'Delivery' }, orderNote: 'no onions' }],
])('when %s is split off a merged bill, the new bill is in the name of the customer who ordered it', (wanted, expected) => {
  const { merge, takeUp, split } = openTables([
    { ...WITH_ORDER, diningOption: { id: 3, name: 'Delivery' } },
    { ...REGULAR, diningOption: { id: 1, name: 'Dine in' } },
  ]);
  merge(1, 3);
  expect(split(takeUp(1), wanted)).toMatchObject(expected);
});

test('when all goods of the online order are split off a merged bill, the rest is in the table’s own name', () => {
  const { merge, takeUp, split } = openTables([
    { ...WITH_ORDER, diningOption: { id: 3, name: 'Delivery' } },
    { ...REGULAR, diningOption: { id: 1, name: 'Dine in' } },
  ]);
  merge(1, 3);
  const cart = takeUp(1);
  cart.keepTaken([CREDIT, CARD].map((id) => ({ id, methodId: id, method: '', label: '', amount: 40, note: '' })));
  split(cart, 'Biryani');
  expect(cart.view()).toMatchObject({
    ...{ customer: GANESH, diningOption: { name: 'Dine in' }, orderNote: 'window seat' },
    taken: [{ methodId: CARD }], // Farida doesn't owe it, and Ganesh was not asked
  });
});

test('an emptied merged bill leaves nothing for the next customer, unless the removal of its last line is undone', () => {
  const emptied = () => {
    const { merge, takeUp } = openTables([WITH_ORDER, REGULAR]);
    merge(1, 3);
    const cart = takeUp(1);
    for (const { id } of cart.view().items) cart.removeItem(id);
    return cart;
  };
  const next = emptied();
  next.addProduct(toSell({ serverId: TEA, name: 'Tea', sellingPrice: 100 }));
  next.clearOrder(ORDER);
  expect(next.view().totals.netPrice).toBe(100);

  const undone = emptied();
  undone.undoRemove();
  undone.clearOrder(ORDER);
  expect(billOf(undone)).toEqual([35, 'Ganesh', 'window seat']);
});
