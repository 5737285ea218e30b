import { afterEach, beforeEach, expect, it } from 'vitest';
import { openTestDatabase, type TestDatabase } from '../../../../test/support/openTestDatabase.ts';
import type { KvStore } from '../../../contracts/entities.ts';
import { createKvStore } from '../../db/kvStore.ts';
import { BUSINESS_NAMES_KEY, businessNameOf, rememberBusinessNames } from './businessNames.ts';

let database: TestDatabase;
let kv: KvStore;
beforeEach(async () => {
  database = await openTestDatabase();
  kv = createKvStore(database.driver);
});
afterEach(() => database.close());

it('adds the business names of a sign-in to those remembered before', () => {
  rememberBusinessNames(kv, [{ businessId: 1, businessName: ' Corner shop ' }]);
  rememberBusinessNames(kv, [{ businessId: '2', businessName: ' ', name: 'x'.repeat(150) }, { businessId: 0, name: 'None' }, 5]);
  expect([1, 2, 0, null].map((id) => businessNameOf(kv, id))).toEqual(['Corner shop', 'x'.repeat(120), null, null]);
  const many = Array.from({ length: 250 }, (_, index) => ({ businessId: 1000 + index, name: 'Stall' }));
  rememberBusinessNames(kv, many);
  expect([1199, 1200, 1].map((id) => businessNameOf(kv, id))).toEqual(['Stall', null, 'Corner shop']);
});

it("falls back to the page's own list, and returns null when that is unreadable", () => {
  kv.set(BUSINESS_NAMES_KEY, '[broken');
  kv.set('ls:businesses', JSON.stringify([{ businessId: '7', name: 'Kiosk' }]));
  expect([businessNameOf(kv, 7), businessNameOf(kv, 8)]).toEqual(['Kiosk', null]);
  kv.set('ls:businesses', 'broken');
  expect(businessNameOf(kv, 7)).toBeNull();
  database.driver.close();
  rememberBusinessNames(kv, [{ businessId: 7, name: 'Kiosk' }]);
  expect(businessNameOf(kv, 7)).toBeNull();
});
