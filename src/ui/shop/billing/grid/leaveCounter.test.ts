import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../test/support/pageShop.ts';
import { readItem } from '../../../base/bills/storedBills.ts';
import { createCart } from '../cart/cart.ts';
import { EMPTY_CART } from '../cart/cartBill.ts';
import { createTabStore } from '../counter/tabs/tabStore.ts';
import { leaveCounter } from './leaveCounter.ts';

const TEA = { id: 1, productId: 1, name: 'Tea', sellingPrice: 100, quantity: 1 };
const waiting = (firstLine: number) => ({
  'counterPosBillTabs:7': '[{"id":1},{"id":2},{"id":3}]',
  'counterPosActiveTab:7': '2',
  'counterPosBillData:7': JSON.stringify({
    1: { items: [{ ...TEA, id: firstLine }] },
    2: { items: [{ ...TEA, id: 2 }] },
    3: { items: [] },
  }),
});

test.each<[string, Readonly<Record<string, unknown>> | null, number | null, string[], number, number?]>([
  ['the bills of the counter are found among the held ones, but for the one on the screen', {}, 2, ['Bill 1'], 0],
  ['after a sign-out that one, too', {}, null, ['Bill 1', 'Bill 2'], 0],
  ['or when another bill lies on the screen by now', {}, 4, ['Bill 1', 'Bill 2'], 0],
  ['the other half of two teas that were split has the same line, and is found, too', {}, 2, ['Bill 1'], 0, 2],
  ['they stay where they are while nobody knows how the shop sells', null, 2, [], 2],
])('when the shop switches from the counter to the grid: %s', (_, settings, line, held, left, firstLine = 1) => {
  const { shop } = openPageShop({ stored: { businessId: '7', ...waiting(firstLine) }, ...(settings && { settings }) });
  const cart = createCart({ shop, draftTag: 'a', backupTag: 'b' });
  const onScreen = line === null ? [] : [readItem({ ...TEA, id: line })];
  cart.restoreHeldOrder({ ...EMPTY_CART, items: onScreen });
  const labelOf = (num: number) => `Bill ${num}`;
  leaveCounter(shop, cart, labelOf);
  expect(shop.heldBills.loadHeldBills().map(({ title, total }) => [title, total])).toEqual(held.map((title) => [title, 100]));
  expect(Object.keys(createTabStore({ ...shop, labelOf }).lineCounts())).toHaveLength(left);
  expect(cart.view().items).toHaveLength(onScreen.length);
});
