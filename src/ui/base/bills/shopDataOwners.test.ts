import { expect, test } from 'vitest';
import { memoryPageStore } from '../../../../test/support/memoryPageStore.ts';
import { readBusinesses } from '../../../rules/session/businesses.ts';
import { updateShopDataOwners } from './shopDataOwners.ts';

const ASHA = { userId: 1, email: 'asha@b.c', mobile: '' };
const RAVI = { ...ASHA, userId: 2 };

test.each([
  ['the same shop, whoever signs in', 'Corner', RAVI, []],
  ['a new name and a new address, the same account', 'Corner Shop', { ...ASHA, email: 'asha@new.c' }, []],
  ['a new name, an account without address', 'Corner Shop', { ...ASHA, email: '' }, []],
  ['a new name, another account', 'Bakery', RAVI, [7]],
])('stored bills and tables are deleted only when a new shop has the same id: %s', (_what, businessName, account, wiped) => {
  const store = memoryPageStore({ 'heldOrders:7': '[{}]', 'posTables:7': '{}', 'heldOrders:8': '[{}]' });
  updateShopDataOwners(store, [{ businessId: 7, businessName: 'Corner' }], ASHA);
  expect(updateShopDataOwners(store, readBusinesses([{ businessId: '7', businessName }]), account)).toEqual(wiped);
  expect(store.get('posTables:7')).toBe(wiped.length > 0 ? null : '{}');
  expect(store.get('heldOrders:8')).toBe('[{}]');
});
