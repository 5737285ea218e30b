import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../test/support/pageShop.ts';
import { toSell } from '../../../../../test/support/toSell.ts';
import { readHeldBill } from '../../../base/bills/storedBills.ts';
import { createCart } from '../cart/cart.ts';
import { takeOverHeldBill } from './takeOverHeldBill.ts';

const CAKE = toSell({ serverId: 2, title: 'Cake', sellingPrice: 50 });
const HELD = readHeldBill({ holdId: 3, title: 'Table 3', items: [{ id: 1, name: 'Tea', quantity: 2, sellingPrice: 100 }] });

test.each([
  ['an empty bill takes it', { isBusy: false }, 'opened', ['Tea'], 0],
  ['and leads to the payment', { isBusy: false, payNow: true }, 'openedToPay', ['Tea'], 0],
  ['else it gets a tab of its own', { isBusy: true, hasTab: true }, 'opened', ['Tea'], 0],
  ['without one it is held again', { isBusy: true, hasTab: false }, 'heldAgain', ['Cake'], 1],
  ['and nobody says so when it could not be', { isBusy: true, hasTab: false, isFull: true }, 'notKept', ['Cake'], 0],
])('opening a held bill at the counter: %s', (_, { isBusy, hasTab, payNow, isFull }: Counter, outcome, lines, heldCount) => {
  const { shop } = openPageShop({ stored: { businessId: '7' } });
  const cart = createCart({ shop, draftTag: 'a', backupTag: '' });
  if (isBusy) cart.addProduct(CAKE);
  if (isFull) shop.store.set = () => false;
  const openTab = () => {
    if (hasTab) cart.clearCart();
    return hasTab === true;
  };
  const screenData = { resumeOrder: HELD, payNow };
  const take = () => takeOverHeldBill(screenData, { cart, heldBills: shop.heldBills, openTab, log: shop.log });
  expect([take(), take()]).toEqual([outcome, null]);
  expect(cart.view().items.map(({ name }) => name)).toEqual(lines);
  expect(shop.heldBills.loadHeldBills()).toHaveLength(heldCount);
});

interface Counter {
  readonly isBusy: boolean;
  readonly hasTab?: boolean;
  readonly payNow?: boolean;
  readonly isFull?: boolean;
}
