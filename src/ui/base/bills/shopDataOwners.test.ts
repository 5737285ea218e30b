import { expect, test } from 'vitest';
import { memoryPageStore } from '../../../../test/support/memoryPageStore.ts';
import { updateShopDataOwners } from './shopDataOwners.ts';

const ASHA = { userId: 1, email: 'Asha@b.c', mobile: '' };

test.each([
  ['the same shop, whoever signs in', 'Corner', { userId: 2, email: 'x@y.z', mobile: '1' }, []],
  ['a new name, the same account', 'Corner Shop', { userId: 1, email: 'asha@b.c ', mobile: '' }, []],
  ['a new name, another account', 'Bakery', { userId: 2, email: 'asha@b.c', mobile: '' }, [7]],
  ['a new name, an account without address', 'Bakery', { userId: 1, email: '', mobile: '' }, [7]],
])('%s', (_what, businessName, account, wiped) => {
  const store = memoryPageStore({ 'heldOrders:7': '[{}]', 'posTables:7': '{}', 'heldOrders:8': '[{}]' });
  updateShopDataOwners(store, [{ businessId: 7, businessName: 'Corner' }], ASHA);
  expect(updateShopDataOwners(store, [{ businessId: '7', businessName }], account)).toEqual(wiped);
  expect(store.get('posTables:7')).toBe(wiped.length > 0 ? null : '{}');
  expect(store.get('heldOrders:8')).toBe('[{}]');
});
