import { setImmediate as settled } from 'node:timers/promises';
import { describe, expect, test } from 'vitest';
import { accepted, offline, openPageShop, type PageShopOptions } from '../../../../../test/support/pageShop.ts';
import { type Goods, toSell } from '../../../../../test/support/toSell.ts';
import type { RouterReply } from '../../../../contracts/requests.ts';
import { readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { readHeldBill } from '../../../base/bills/storedBills.ts';
import { heldBillOf, NO_LINK } from '../held/heldBill.ts';
import { type Cart, type CartScope, createCart } from './cart.ts';
import { EMPTY_CART } from './cartBill.ts';
import { businessDraftTag, draftTagOf, dropBusinessDrafts } from './cartDrafts.ts';

const ASHA: CartScope = { draftTag: draftTagOf('asha|12'), backupTag: businessDraftTag('12') };
const ONLY_STOCK = { 'GENERAL.ENABLENEGATIVESTOCKALERT': '0' };

const product = (serverId: number, more: Goods = {}) =>
  toSell({ serverId, uuid: `product-${serverId}`, title: `Product ${serverId}`, sellingPrice: 100, ...more });
const TEA = product(1);
const RICE = product(2, { soldBy: 1, sellingPrice: 80 });
const MILK = { uuid: 'milk', name: 'Milk', price: 10 };

function openCart(options: PageShopOptions = {}, scope = ASHA) {
  const { shop, sent } = openPageShop(options);
  const open = (as = scope) => createCart({ shop, ...as });
  const cart = open();
  const lines = () => cart.view().items.map(({ name, quantity }) => [name.slice(-1), quantity]);
  return { shop, sent, cart, lines, open };
}

describe('adding', () => {
  test('a product added twice makes one line, unless it is weighed or has modifiers or a comment', () => {
    const { cart, lines } = openCart();
    cart.addProduct(TEA);
    cart.addProduct(TEA);
    cart.addProduct(TEA, [MILK]);
    cart.addProduct(RICE, [], 0.2004);
    cart.addProduct(RICE, [], 0.3);
    expect(lines()).toEqual([['1', 2], ['1', 1], ['2', 0.2], ['2', 0.3]]); // biome-ignore format: a line each
    expect(cart.addProduct(RICE, [], 0.0004)).toBe(false);
    const { items, totals, selectedLineId } = cart.view();
    expect(new Set(items.map(({ id }) => id)).size).toBe(4);
    expect(selectedLineId).toBe(items[3]!.id);
    expect(totals).toMatchObject({ netPrice: 350, itemCount: 4, totalQuantity: 3.5 });
    cart.updateItemComment(items[0]!.id, 'no sugar');
    cart.addProduct(TEA);
    cart.addProduct(TEA);
    expect(lines()).toEqual([['1', 2], ['1', 1], ['2', 0.2], ['2', 0.3], ['1', 2]]); // biome-ignore format: a line each
  });

  test('order lines of one product are joined only at the same price, and weighed ones never', () => {
    const { cart, lines } = openCart();
    cart.addOrderLine(TEA, 0.1, 90);
    cart.addOrderLine(TEA, 0.2, 90);
    cart.addOrderLine(TEA, 1);
    cart.addOrderLine(RICE, 1);
    cart.addOrderLine(RICE, 1);
    expect(cart.addOrderLine(TEA, 0)).toBe(false);
    expect(lines()).toEqual([['1', 0.3], ['1', 1], ['2', 1], ['2', 1]]); // biome-ignore format: a line each
  });

  test.each([
    ['a shop that sells on', {}, {}, 3],
    ['a shop that sells only what it has', ONLY_STOCK, {}, 2],
    ['a product that is never sold beyond its stock', {}, { preventSaleWhenOutOfStock: true }, 2],
    ['such a product in such a shop', ONLY_STOCK, { preventSaleWhenOutOfStock: true }, 2],
    ['a product that nobody counts', ONLY_STOCK, { trackStock: false }, 3],
  ])('whether a third piece can be added when two are in stock: %s', (_, settings, more, sold) => {
    const { cart, lines } = openCart({ settings });
    const tea = product(1, { trackStock: true, stockInHand: 2, ...more });
    for (let piece = 0; piece < 3; piece += 1) cart.addProduct(tea);
    expect(lines()).toEqual([['1', sold]]);
    const notice = { key: 'billing.itemOutOfStock', name: 'Product 1', isShopsRule: settings === ONLY_STOCK };
    expect(cart.view().cartNotice).toEqual(sold === 3 ? null : notice);
  });

  test('the stock limit counts all lines of a product, and never stops a lower quantity', () => {
    const { cart, lines } = openCart({ settings: ONLY_STOCK });
    const tea = product(1, { trackStock: true, stockInHand: 4 });
    cart.addProduct(tea, [MILK]);
    cart.addProduct(tea);
    const [, plain] = cart.view().items;
    cart.updateItemQuantity(plain!.id, 4);
    cart.updateItemBulk(plain!.id, { quantity: 4, discountPercent: 150, comment: 'hot' });
    expect(lines()).toEqual([['1', 1], ['1', 1]]); // biome-ignore format: a line each
    expect(cart.view().items[1]).toMatchObject({ discountPercent: 100, comment: 'hot', lineTotal: 0 });
    cart.updateItemQuantity(plain!.id, 3);
    cart.updateItemQuantity(plain!.id, 2);
    expect(lines()[1]).toEqual(['1', 2]);
  });
});

describe('removing', () => {
  const SERVICE = { uuid: 'service', type: 0, percentage: 10 };

  test('removing the last line also clears discount, charges and payments, and undo restores them', () => {
    const { cart } = openCart();
    cart.setDefaultCharges([SERVICE]);
    cart.addProduct(TEA);
    cart.setOrderDiscount({ type: 'percentage', value: 50 });
    const payBy = [{ paymentTypeId: 1, method: 'Credit', amount: 55, tendered: 55, change: 0 }];
    cart.setPayBy(payBy);
    const taken = [{ id: 1, method: 'Cash', methodId: 2, label: 'Cash', amount: 20, note: '' }];
    cart.keepTaken(taken);
    const sent = cart.buildOrderPayload([{ paymentTypeId: 100, paymentAmountTendered: 10 }]); // the answer gets lost
    expect(cart.view().totals.netPrice).toBe(55);
    cart.updateItemQuantity(cart.view().items[0]!.id, 0);
    const nothing = { items: [], orderDiscount: null, extraCharges: [], payBy: [], taken: [], sentAs: null };
    expect(cart.view()).toMatchObject({ ...nothing, selectedLineId: null });
    cart.undoRemove();
    expect(cart.view()).toMatchObject({ payBy, taken, totals: { netPrice: 55 } });
    expect(cart.buildOrderPayload().uuid).toBe(sent.uuid);
    cart.undoRemove();
    expect(cart.view().items).toHaveLength(1);
  });

  test('a fixed discount is dropped when it would make the rest of the bill free', () => {
    const { cart } = openCart();
    cart.addProduct(TEA);
    cart.addProduct(product(3, { sellingPrice: 80 }));
    cart.setOrderDiscount({ type: 'fixed', value: 80 });
    expect(cart.view().totals.netPrice).toBe(100);
    cart.removeItem(cart.view().items[0]!.id);
    expect(cart.view()).toMatchObject({ orderDiscount: null, totals: { netPrice: 80 } });
    cart.undoRemove(); // and all is as it was
    expect(cart.view().totals.netPrice).toBe(100);
  });

  test('a new line never gets the id of a removed line that can be restored', () => {
    const { cart, lines } = openCart();
    cart.addProduct(TEA);
    cart.removeItem(cart.view().items[0]!.id);
    cart.addProduct(RICE);
    cart.undoRemove();
    expect(lines()).toEqual([['1', 1], ['2', 1]]); // biome-ignore format: a line each
  });
});

describe('storing the cart', () => {
  function withBill() {
    const opened = openCart();
    const { cart } = opened;
    cart.addProduct(product(1, { taxes: [{ uuid: 'gst', name: 'GST', taxPercentage: 18, approachType: 1, enabled: true }] }), [
      MILK,
    ]);
    cart.setCustomer(readCustomer({ uuid: 'ann', displayName: 'Ann' }));
    cart.setOrderDiscount({ type: 'fixed', value: 10 });
    cart.setExtraCharges([{ uuid: 'bag', name: 'Bag', type: 1, value: 5 }]);
    cart.setOrderNote('to go');
    cart.setHeldBill({ ...NO_LINK, holdId: 7 });
    cart.setOrderCode({ onlineOrderId: 12, customerConfirmed: true });
    return opened;
  }

  test('a bill survives a reload and a restart of the program', () => {
    const { cart, shop, open } = withBill();
    const { undoLine: _undo, selectedLineId: _line, ...bill } = cart.view();
    expect(bill.totals.netPrice).toBe(123);
    expect(open().view()).toMatchObject(bill);
    for (const key of shop.session.keys()) shop.session.remove(key);
    expect(open().view()).toMatchObject(bill);
  });

  test('a bill is shown neither to the next cashier after a sign-out nor in another business', () => {
    const { shop, open } = withBill();
    expect(open({ draftTag: draftTagOf('asha|13'), backupTag: businessDraftTag('13') }).view().items).toEqual([]);
    expect(open().view().items).toHaveLength(1); // back in the first business
    dropBusinessDrafts(shop.store);
    expect(open({ ...ASHA, draftTag: draftTagOf('ravi|12') }).view().items).toEqual([]);
  });

  test('a cart with only a customer is stored, an empty one is not', () => {
    const { cart, shop } = openCart();
    cart.setCustomer(readCustomer({ uuid: 'ann' }));
    expect(shop.store.keys()).toEqual(['pos.cartDraft.biz.13il9vg']);
    const kept = Object.keys(JSON.parse(shop.store.get('pos.cartDraft.biz.13il9vg') ?? ''));
    expect(kept.toSorted()).toEqual(Object.keys(EMPTY_CART).toSorted()); // the totals are not stored
    cart.clearCart();
    expect([...shop.store.keys(), ...shop.session.keys()]).toEqual([]);
  });

  test.each(['{"items":', '{"items":{}}', '[]'])('the stored text %s opens as an empty cart', (draft) => {
    expect(openCart({ stored: { 'pos.cartDraft.biz.13il9vg': draft } }).cart.view().items).toEqual([]);
  });
});

test('a held bill opens under its title, and two lines with the same id get different ones', () => {
  const { cart, lines } = openCart();
  const line = { id: 5, productId: 1, name: 'Tea 1', sellingPrice: 100, quantity: 1, soldBy: 1, modifierPrice: 9 };
  cart.setHeldBill({ ...NO_LINK, holdId: 7 });
  const items = [line, { ...line, name: 'Tea 2' }];
  cart.restoreHeldOrder(readHeldBill({ title: ` ${'x'.repeat(70)}`, items, customer: { uuid: 'ann' } }));
  expect(cart.view()).toMatchObject({ orderTitle: 'x'.repeat(64), customer: { uuid: 'ann' }, heldBill: { holdId: 7 } });
  expect(cart.view().totals.netPrice).toBe(200); // a weighed product has no modifiers to pay for
  cart.removeItem(5);
  expect(lines()).toEqual([['2', 1]]);
  cart.restoreHeldOrder(readHeldBill({ title: '14:05', autoTitle: true }));
  expect(cart.view()).toMatchObject({ orderTitle: '', items: [] });
});

test('only a cashier confirms the customer of an online order', () => {
  const { cart } = openCart();
  cart.setOrderCode({ onlineOrderId: 12, customerConfirmed: false });
  cart.setCustomer(readCustomer({ uuid: 'ann' }), { suggested: true });
  expect(cart.view().orderCode).toMatchObject({ customerConfirmed: false });
  cart.setCustomer(readCustomer({ uuid: 'ann' }));
  expect(cart.view().orderCode).toMatchObject({ customerConfirmed: true });
});

test('a cancelled order or a finished sale clears only its own bill from the cart', () => {
  const { cart } = openCart();
  const order = { onlineOrderId: 12 };
  cart.addProduct(TEA);
  cart.clearOrder(order);
  cart.clearSold(cart.buildOrderPayload().uuid.replace(/^./, 'f'));
  expect(cart.view().items).toHaveLength(1);
  cart.setOrderCode(order);
  cart.clearOrder(order);
  expect(cart.view().items).toEqual([]);
});

test('an open bill is recalculated when the shop’s settings change', () => {
  const { cart, shop } = openCart();
  const close = cart.open?.();
  cart.addProduct(product(1, { sellingPrice: 10.555 }));
  expect(cart.view().totals.netPrice).toBe(10.56);
  shop.settings.storeBusinessSettings({ 'GENERAL.ROUNDOFF': '1', 'GENERAL.DECIMALPLACES': '3' });
  expect(cart.view()).toMatchObject({ items: [{ lineTotal: 10.555 }], totals: { netPrice: 11, roundOff: 0.445 } });
  const [line] = cart.view().items;
  shop.settings.storeBusinessSettings({ ...shop.settings.businessSettingsOrEmpty(), 'RECEIPT.FOOTER': 'Thank you' });
  expect(cart.view().items[0]).toBe(line); // the same object, so that an open line editor keeps what was typed
  close?.();
});

test('a product name that ends with a space is sent unchanged with the bill', () => {
  const { cart } = openCart();
  cart.addProduct(toSell({ serverId: 3, title: 'Chai ', sellingPrice: 20 }));
  expect(cart.buildOrderPayload().listOrderItems[0]?.itemName).toBe('Chai ');
});

test('a bill that is sent again keeps its id and receipt number until its lines change', () => {
  const settings = { 'GENERAL.ENABLEDININGOPTION': '1', 'BUSINESS.TYPEID': '1', 'GENERAL.TIMEZONEID': 'Asia/Kolkata' };
  const { cart, shop, open } = openCart({ settings });
  cart.addProduct(TEA);
  cart.setDiningOption({ id: 3, name: 'Takeaway' });
  cart.setOrderCode({ onlineOrderId: 12 });
  const bill = cart.buildOrderPayload([{ paymentTypeId: 2, paymentAmountTendered: 100 }]);
  expect(bill).toMatchObject({ netPrice: 100, diningOptionId: 3, onlineOrderId: 12, orderedDate: '2026-01-05 09:00:00' });
  expect(bill.receiptNumber).toMatch(/^20260105143000000\d{4}$/);
  shop.settings.storeBusinessSettings({});
  const { uuid, receiptNumber } = bill;
  expect(open().buildOrderPayload()).toMatchObject({ uuid, receiptNumber, diningOptionId: 1 }); // after a restart too
  cart.restoreHeldOrder(heldBillOf(cart.view(), NO_LINK, 0)); // and when it was put aside
  expect(cart.buildOrderPayload()).toMatchObject({ uuid, receiptNumber });
  cart.addProduct(TEA);
  const other = cart.buildOrderPayload();
  expect([other.uuid === uuid, other.receiptNumber === receiptNumber]).toEqual([false, false]);
});

test('a bill sent with points keeps its id when it grows or is held, because the server may have saved it already', () => {
  const { cart: first, open } = openCart();
  const sold = (cart: Cart, paymentTypeId = 100) => cart.buildOrderPayload([{ paymentTypeId, paymentAmountTendered: 10 }]).uuid;
  const putAside = (cart: Cart) => {
    const held = heldBillOf(cart.view(), { ...NO_LINK, holdId: 5 }, 0);
    cart.putAside(5);
    return readHeldBill(JSON.parse(JSON.stringify(held.record)));
  };
  first.addProduct(TEA);
  const uuid = sold(first);
  first.addProduct(TEA);
  const cart = open(); // a power cut while the bill has a new line
  cart.addProduct(TEA);
  expect(sold(cart, 2)).toBe(uuid);
  cart.addProduct(TEA);
  const held = putAside(cart);
  cart.addProduct(TEA);
  expect(sold(cart)).not.toBe(uuid);
  cart.restoreHeldOrder(held);
  expect(sold(cart)).toBe(uuid);
  cart.removeItem(cart.view().items[0]!.id);
  cart.addProduct(TEA);
  cart.restoreHeldOrder(putAside(cart)); // the next customer, at the same table
  expect(sold(cart)).not.toBe(uuid);
});

test.each<[string, (cart: Cart) => void, number]>([
  ['stays while the bill grows', (cart) => cart.addProduct(product(3)), 1],
  ['goes when it is cleared', (cart) => cart.clearCart(), 0],
  ['goes with the last line', (cart) => cart.removeItem(cart.view().items[0]!.id), 0],
  ['goes when another bill comes', (cart) => cart.restoreHeldOrder(readHeldBill({ items: [{ id: 1, productId: 3 }] })), 0],
])('the part payment of a bill %s', (_, change, parts) => {
  const { cart, open } = openCart();
  cart.addProduct(TEA);
  cart.keepTaken([{ id: 1, method: 'Cash', methodId: 2, label: 'Cash', amount: 50, note: '' }]);
  change(cart);
  expect(cart.view().taken).toHaveLength(parts);
  expect(open().view().taken).toEqual([]); // not stored: after a restart nobody knows whether the money was given back
});

test('a part on credit stays only as long as its customer is on the bill', () => {
  const { cart } = openCart();
  cart.addProduct(TEA);
  cart.setCustomer(readCustomer({ uuid: 'ann' }));
  cart.keepTaken([2, 1].map((methodId, id) => ({ id, method: '', methodId, label: '', amount: 50, note: '' })));
  cart.setCustomer(readCustomer({ uuid: 'ann', totalBalance: 50 }), { suggested: true });
  expect(cart.view().taken.map(({ methodId }) => methodId)).toEqual([2, 1]);
  cart.removeItem(cart.view().items[0]!.id);
  cart.setCustomer(readCustomer({ uuid: 'bob' }));
  cart.undoRemove();
  expect(cart.view().taken.map(({ methodId }) => methodId)).toEqual([2]);
});

const BY_DRAFT = (cart: Cart) => cart.open?.();
const BY_TAB = (cart: Cart, bill: object) => cart.restoreHeldOrder(readHeldBill(JSON.parse(JSON.stringify(bill))));

test.each<[string, typeof BY_DRAFT | typeof BY_TAB, RouterReply, object, number?]>([
  [
    'a sold bill that a power cut has left in the cart goes by itself',
    BY_DRAFT,
    accepted({ salesOrder: { receiptNumber: 'R7' } }),
    { items: [], uuid: null, cartNotice: { key: 'counter.billSaved', number: 'R7' } },
  ],
  [
    'so does one that waited in a tab',
    BY_TAB,
    accepted({ salesOrder: { receiptNumber: 'R7' } }),
    { items: [], uuid: null, cartNotice: { key: 'counter.billSaved', number: 'R7' } },
  ],
  ['one that nobody knows stays', BY_DRAFT, accepted(), { items: [{ name: 'Product 1' }], cartNotice: null }],
  ['and so it does without an answer', BY_TAB, offline, { items: [{ name: 'Product 1' }], cartNotice: null }],
  [
    'one with points goes, too',
    BY_TAB,
    accepted({ salesOrder: { receiptNumber: 'R7', netPrice: 100 } }),
    { items: [], cartNotice: { key: 'counter.billSaved' } },
    100,
  ],
  [
    'but not when the server has it with fewer goods',
    BY_TAB,
    accepted({ salesOrder: { receiptNumber: 'R7', netPrice: 60 } }),
    { items: [{ name: 'Product 1' }], cartNotice: null },
    100,
  ],
])('after a restart, the server is asked whether the bill was sold: %s', async (_, take, answer, expected, paymentTypeId = 2) => {
  const { cart, open, sent } = openCart({ answer: () => answer });
  cart.addProduct(TEA);
  const { uuid } = cart.buildOrderPayload([{ paymentTypeId, paymentAmountTendered: 100 }]);
  const restarted = open();
  take(restarted, cart.view());
  await settled();
  expect(sent).toMatchObject([{ url: `/v3/Sales/Order/Get/${uuid}` }]);
  expect(restarted.view()).toMatchObject(expected);
});

test.each([
  [2, 45.678, 45.68, 4568],
  [0, 45.678, 46, 4600],
])('with %i decimals, a typed price of %d becomes %d', (decimals, typed, sellingPrice, netPrice) => {
  const { cart } = openCart({ settings: { 'GENERAL.DECIMALPLACES': String(decimals) } });
  cart.addOrderLine(TEA, 100);
  cart.updateItemPrice(cart.view().items[0]!.id, typed);
  expect(cart.view()).toMatchObject({ items: [{ sellingPrice }], totals: { netPrice } });
});
