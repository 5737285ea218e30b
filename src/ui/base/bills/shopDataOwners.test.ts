import { expect, test } from 'vitest';
import { memoryPageStore } from '../../../../test/support/memoryPageStore.ts';
import { updateShopDataOwners } from './shopDataOwners.ts';

const ASHA = { userId: 1 };

test.each([
  ['the same shop, whoever signs in', 'Corner', { userId: 2 }, []],
  ['a new name, the same account', 'Corner Shop', ASHA, []],
  ['a new name, another account', 'Bakery', { userId: 2 }, [7]],
])('%s', (_what, businessName, account, wiped) => {
  const store = memoryPageStore({ 'heldOrders:7': '[{}]', 'posTables:7': '{}', 'heldOrders:8': '[{}]' });
  updateShopDataOwners(store, [{ businessId: 7, businessName: 'Corner' }], ASHA);
  expect(updateShopDataOwners(store, [{ businessId: '7', businessName }], account)).toEqual(wiped);
  expect(store.get('posTables:7')).toBe(wiped.length > 0 ? null : '{}');
  expect(store.get('heldOrders:8')).toBe('[{}]');
});
