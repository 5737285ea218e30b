import { expect, test } from 'vitest';
import { memoryPageStore } from '../../../../test/support/memoryPageStore.ts';
import { clearLocalDataKeepingOpenBills } from './signOutCleanup.ts';

const STORED = {
  businessId: '7',
  businesses: '[{"businessId":7},{"businessId":9}]',
  shopDataOwners: '{"7":{"name":"Corner"},"9":{"name":"Bakery"}}',
  authToken: 't',
  permissions: '[]',
  businessSettings: '{}',
  'posSalesPageFavourites:7': '[1]',
  posLanguage: 'hi',
  vqc_corner: '1',
  pos_pin_lock_v1: '{"pins":{"4":"x"},"lockout":{"failedAttempts":2,"lockedAt":null},"idleMinutes":10}',
  'heldOrders:7': '[{"holdId":1}]',
  'counterPosBillData:7': '{}',
  'counterPosBillTabs:7': '[{"id":',
  'counterPosActiveTab:7': '1',
  'posTables:7': '{"T1":{"holdId":1}}',
  'posTables:9': '{}',
  'heldOrders:9': '[]',
  'counterPosActiveTab:9': '1',
};

test('a sign-out deletes everything but the counter’s settings and the open bills', () => {
  const [store, session] = [memoryPageStore(STORED), memoryPageStore({ pos_profile_cache: '{}' })];
  clearLocalDataKeepingOpenBills(store, session);
  expect(store.keys().sort()).toEqual([
    'counterPosActiveTab:9',
    'counterPosBillTabs:7',
    'heldOrders:7',
    'heldOrders:9',
    'posLanguage',
    'posTables:7',
    'pos_pin_lock_v1',
    'shopDataOwners',
    'vqc_corner',
  ]);
  expect(store.get('shopDataOwners')).toBe('{"9":{"name":"Bakery"}}');
  expect(JSON.parse(store.get('pos_pin_lock_v1') ?? '')).toMatchObject({
    pins: {},
    lockout: { failedAttempts: 2 },
    idleMinutes: 10,
  });
  expect(session.keys()).toEqual([]);
});

test('a second window that signs out deletes nothing more', () => {
  const store = memoryPageStore(STORED);
  clearLocalDataKeepingOpenBills(store, memoryPageStore());
  const left = store.keys();
  clearLocalDataKeepingOpenBills(store, memoryPageStore());
  expect(store.keys()).toEqual(left);
});
