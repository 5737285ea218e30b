import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../../test/support/pageShop.ts';
import { toSell } from '../../../../../../test/support/toSell.ts';
import { readCustomer } from '../../../../../rules/shop/customers/customerRecord.ts';
import { openBillsOf } from '../../../../base/bills/openBills.ts';
import { readHeldBill } from '../../../../base/bills/storedBills.ts';
import { type Cart, createCart } from '../../cart/cart.ts';
import { takeOverHeldBill } from '../../held/takeOverHeldBill.ts';
import { createCounterTabs, MAX_COUNTER_TABS } from './counterTabs.ts';
import { createTabStore } from './tabStore.ts';

const product = (serverId: number, title: string, sellingPrice: number) => toSell({ serverId, uuid: title, title, sellingPrice });
const TEA = product(1, 'Tea', 100);
const BUN = product(2, 'Bun', 50);
const CAKE = product(3, 'Cake', 30);

/** `start` restarts the program. Without `keepsCart` the cart's drafts are gone, as after a sign-out. */
function openCounter(stored: Readonly<Record<string, string>> = {}) {
  const { shop, time } = openPageShop({ stored: { businessId: '7', ...stored } });
  const start = (keepsCart = true, used?: Cart) => {
    if (!keepsCart) for (const key of shop.store.keys()) if (key.startsWith('pos.cartDraft')) shop.store.remove(key);
    const cart =
      used ?? createCart({ shop: { ...shop, session: openPageShop().shop.session }, draftTag: 'a', backupTag: 'biz.b' });
    const tabStore = createTabStore({ ...shop, labelOf: (num) => `Bill ${num}` });
    const tabs = createCounterTabs({ cart, tabStore, now: time.clock.now, timers: time.timers });
    const close = tabs.open!();
    const bill = () => cart.view().items.map(({ name, quantity }) => `${name} ${quantity}`);
    const selected = () => cart.view().items.find(({ id }) => id === cart.view().selectedLineId)?.name;
    const names = () => tabs.view().tabs.map(({ id, num }) => `${num}${id === tabs.view().activeTab ? '*' : ''}`);
    return { cart, tabs, close, bill, selected, names };
  };
  return { shop, time, start };
}

test('three open bills keep their tabs over a restart and a sign-out', async () => {
  const { shop, time, start } = openCounter();
  const first = start();
  first.cart.addProduct(TEA);
  first.cart.addProduct(BUN);
  first.tabs.moveSelection(-1);
  first.tabs.createBillTab();
  first.cart.addProduct(CAKE);
  first.cart.setCustomer(readCustomer({ displayName: 'Arjun' }));
  await time.advance(5);
  first.tabs.createBillTab();
  first.cart.addProduct(BUN);
  await time.advance(300); // the scanner rests
  expect([first.names(), openBillsOf(shop.store, 7)]).toEqual([['1', '2', '3*'], { held: 0, counter: 3 }]);

  const restarted = start();
  expect([restarted.names(), restarted.bill()]).toEqual([['1', '2', '3*'], ['Bun 1']]);
  restarted.tabs.switchBillTab(1);
  expect([restarted.bill(), restarted.selected()]).toEqual([['Tea 1', 'Bun 1'], 'Tea']);
  restarted.close();

  shop.store.remove('counterPosActiveTab:7');
  const nextDay = start(false);
  expect([nextDay.names(), nextDay.bill()]).toEqual([
    ['1*', '2', '3'],
    ['Tea 1', 'Bun 1'],
  ]);
  nextDay.tabs.switchBillTab(nextDay.tabs.view().tabs[1]!.id);
  expect([nextDay.bill(), nextDay.cart.view().customer]).toEqual([['Cake 1'], readCustomer({ displayName: 'Arjun' })]);
});

test('after a sign-out, the bill on the screen belongs to the first tab that is left', () => {
  const { start } = openCounter({ 'counterPosBillTabs:7': '[{"id":1700000000000,"label":"Rechnung 4"}]' });
  const { tabs, cart, bill } = start();
  cart.addProduct(TEA);
  tabs.createBillTab();
  tabs.switchBillTab(1_700_000_000_000);
  expect(bill()).toEqual(['Tea 1']);
});

test('a bill begun on the grid gets its own tab at the counter, and replaces none that waits there', async () => {
  const { shop, time, start } = openCounter();
  const { cart, close } = start();
  cart.addProduct(TEA);
  close();
  await time.advance(5);
  const onTiles = createCart({ shop, draftTag: 'b', backupTag: '' });
  onTiles.addProduct(BUN);
  const { tabs, names, bill } = start(true, onTiles);
  expect([names(), bill()]).toEqual([['1', '2*'], ['Bun 1']]);
  tabs.switchBillTab(1);
  expect(bill()).toEqual(['Tea 1']);
});

test('a sixth tab can’t be opened, and switching to a missing tab does nothing', async () => {
  const { start, time } = openCounter();
  const { tabs, names } = start();
  const opened = [];
  for (let at = 0; at < MAX_COUNTER_TABS; at++) opened.push(tabs.createBillTab());
  tabs.switchBillTab(99);
  expect([opened, names()]).toEqual([
    ['opened', 'opened', 'opened', 'opened', 'full'],
    ['1', '2', '3', '4', '5*'],
  ]);
  expect(new Set(tabs.view().tabs.map(({ id }) => id)).size).toBe(MAX_COUNTER_TABS); // all opened in one moment
  await time.advance(0);
});

test.each([
  ['a saved bill makes room for the first customer who waits', 'finish', [['1*', '2'], ['Tea 1']]],
  ['a bill that was emptied does not come back', 'empty', [['1', '2*', '3'], []]],
  ['nor does one whose last line was removed', 'removeLast', [['1', '2*', '3'], []]],
  ['a tab with lines closes for who may remove them', 'close', [['1*', '2'], ['Tea 1']]],
  ['and for nobody else', 'closeDenied', [['1', '2*', '3'], ['Bun 1']]],
  ['also when it lies behind', 'closeBehindDenied', [['1', '2*', '3'], ['Bun 1']]],
  ['an empty one closes for everybody', 'closeEmpty', [['1', '2*'], ['Bun 1']]],
])('ending the bill of a tab: %s', (_, deed, expected) => {
  const { start } = openCounter();
  const { tabs, cart } = start();
  cart.addProduct(TEA);
  tabs.createBillTab();
  cart.addProduct(BUN);
  tabs.createBillTab();
  const [first, second, third] = tabs.view().tabs.map(({ id }) => id) as [number, number, number];
  tabs.switchBillTab(second);
  const deeds: Readonly<Record<string, () => unknown>> = {
    finish: tabs.finishActiveTab,
    empty: cart.clearCart,
    removeLast: () => cart.removeItem(cart.view().items[0]!.id),
    close: () => tabs.closeBillTab(second, true),
    closeDenied: () => tabs.closeBillTab(second, false),
    closeBehindDenied: () => tabs.closeBillTab(first, false),
    closeEmpty: () => tabs.closeBillTab(third, false),
  };
  expect(deeds[deed]!()).toBe(
    { finish: true, close: true, closeDenied: false, closeBehindDenied: false, closeEmpty: true }[deed],
  );
  const reopened = start(false);
  expect([reopened.names(), reopened.bill()]).toEqual(expected);
});

test('a new tab takes the number and the place of a closed one', () => {
  const { tabs, names } = openCounter().start();
  tabs.createBillTab();
  tabs.createBillTab();
  tabs.closeBillTab(tabs.view().tabs[1]!.id, true);
  tabs.createBillTab();
  expect(names()).toEqual(['1', '2*', '3']);
});

test('a held bill that is opened at the counter can be stored in its tab at once', () => {
  const { shop, start } = openCounter({ 'heldOrders:7': '[]' });
  const { cart, tabs, names } = start();
  cart.addProduct(TEA);
  const screenData = {
    resumeOrder: readHeldBill({ holdId: 3, title: 'Table 3', items: [{ id: 1, name: 'Soup', quantity: 2, sellingPrice: 9 }] }),
  };
  takeOverHeldBill(screenData, {
    cart,
    heldBills: shop.heldBills,
    openTab: () => tabs.createBillTab() === 'opened',
    log: shop.log,
  });
  tabs.stashTabBill();
  expect([names(), openBillsOf(shop.store, 7)]).toEqual([['1', '2*'], { held: 0, counter: 2 }]);
});

test('a bill too long to be stored beside the others stays on the screen, and no bill loses a line', () => {
  const { start } = openCounter();
  const { tabs, cart, close } = start();
  const taxes = [{ uuid: 'gst', name: 'GST', taxPercentage: 18, approachType: 1, enabled: true }];
  const items = Array.from({ length: 400 }, (_, at) => ({
    id: at + 1,
    productId: at + 1,
    name: `Line ${at}`,
    photo: 'x'.repeat(200), // its address
    quantity: 1,
    taxes,
  }));
  let opened = 'opened';
  while (opened === 'opened') {
    cart.restoreHeldOrder(readHeldBill({ items }));
    opened = tabs.createBillTab();
  }
  const { length: open } = tabs.view().tabs;
  expect([opened, open < MAX_COUNTER_TABS, tabs.switchBillTab(1)]).toEqual(['notKept', true, false]);
  close();

  const again = start();
  const lines = [again.bill().length];
  while (again.tabs.finishActiveTab()) lines.push(again.bill().length);
  expect(lines).toEqual(Array(open).fill(400));
});

test('while a save runs no tab opens, closes or changes', () => {
  const { start } = openCounter();
  const { tabs, cart, bill, names } = start();
  cart.addProduct(TEA);
  tabs.createBillTab();
  cart.addProduct(BUN);
  cart.setSaving(true);
  tabs.switchBillTab(1);
  tabs.closeBillTab(1, true);
  tabs.createBillTab();
  tabs.moveSelection(-1);
  expect([names(), bill()]).toEqual([['1', '2*'], ['Bun 1']]);
  expect([tabs.finishActiveTab(), names(), bill()]).toEqual([true, ['1*'], ['Tea 1']]);
});

test('a sale that ends after its screen was left removes only its own bill, and opens no other', () => {
  const { start } = openCounter();
  const left = start();
  left.cart.addProduct(TEA);
  left.tabs.createBillTab();
  left.cart.addProduct(BUN);
  left.close();
  const next = start(true, left.cart);
  next.tabs.createBillTab();
  next.cart.addProduct(CAKE);
  next.tabs.switchBillTab(next.tabs.view().tabs[1]!.id);
  expect([left.tabs.finishActiveTab(), next.bill()]).toEqual([false, []]);
  const restarted = start(false);
  restarted.tabs.switchBillTab(1);
  expect([restarted.names(), restarted.bill()]).toEqual([['1*', '2', '3'], ['Tea 1']]);
  restarted.tabs.switchBillTab(restarted.tabs.view().tabs[2]!.id);
  expect(restarted.bill()).toEqual(['Cake 1']);
});

test('when the selected line is removed, the next one is selected', () => {
  const { start } = openCounter();
  const { tabs, cart, selected } = start();
  for (const each of [TEA, BUN, CAKE]) cart.addProduct(each);
  tabs.moveSelection(-1);
  const removeSelected = () => cart.removeItem(cart.view().selectedLineId!);
  const seen = [selected()];
  for (let at = 0; at < 2; at++) {
    removeSelected();
    seen.push(selected());
  }
  tabs.moveSelection(1); // there is no further one
  expect([...seen, selected()]).toEqual(['Bun', 'Cake', 'Tea', 'Tea']);
});
