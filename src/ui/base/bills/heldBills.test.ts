import { expect, test } from 'vitest';
import { openPageShop } from '../../../../test/support/pageShop.ts';
import { MAX_KV_VALUE_CHARS } from '../../../contracts/pageStorage.ts';
import { readHeldBill } from './storedBills.ts';

const bills = (...ids: number[]) => JSON.stringify(ids.map((holdId) => ({ holdId })));
const idsOf = (list: readonly { readonly holdId?: unknown }[]) => list.map(({ holdId }) => holdId);

test('held bills that were stored without a business move to the current one', () => {
  const stored = { businessId: '12', heldOrders: bills(1, 2), 'heldOrders:12': bills(2), 'heldOrders:undefined': bills(3) };
  const { heldBills, store } = openPageShop({ stored }).shop;
  expect(idsOf(heldBills.loadHeldBills())).toEqual([2, 1, 3]);
  expect(store.keys()).toEqual(['businessId', 'heldOrders:12']);
});

test('held bills that can’t be read are moved, not deleted', () => {
  const { heldBills, store } = openPageShop({ stored: { businessId: '12', heldOrders: '[{"holdId":1' } }).shop;
  expect(heldBills.loadHeldBills()).toEqual([]);
  expect(store.get('heldOrders:12')).toBe('[{"holdId":1');
});

test('a list of held bills that is too long to be stored is refused, and the stored one stays', () => {
  const { heldBills } = openPageShop({ stored: { businessId: '12' } }).shop;
  heldBills.saveHeldBills([readHeldBill({ holdId: 1 })]);
  const note = 'x'.repeat(MAX_KV_VALUE_CHARS);
  expect(() => heldBills.saveHeldBills([{ holdId: 1 }, { holdId: 2, note }].map(readHeldBill))).toThrow('Too many held bills');
  expect(idsOf(heldBills.loadHeldBills())).toEqual([1]);
});

test.each([
  [{ businessId: '12.5', businesses: '[{"businessId":3},{"businessId":4,"selected":true}]' }, '4'],
  [{ businessId: '0', businesses: '[{"businessId":3}]' }, '3'],
  [{ businesses: '[]' }, ''],
  [{ businesses: 'x' }, ''],
])('with %j stored, the current business is "%s"', (stored, id) => {
  const { businessKeys, heldBills, store } = openPageShop({ stored }).shop;
  expect(businessKeys.currentBusinessId()).toBe(id);
  if (id === '') expect(() => heldBills.saveHeldBills([])).toThrow('No business selected');
  else expect(store.get('businessId')).toBe(id);
});
