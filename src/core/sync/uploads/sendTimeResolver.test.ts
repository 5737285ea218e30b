import { afterAll, beforeAll, expect, test } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { CASH_CATEGORIES_KEY, createResolver } from './sendTimeResolver.ts';

let shop: TestShop;
beforeAll(async () => {
  shop = await openTestShop();
});
afterAll(() => shop.close());

test('the server id of a record is known as soon as its upload is answered', () => {
  const resolver = createResolver(shop.repositories);
  const bill = shop.sell();
  expect(resolver.serverIdOf(Entity.SalesOrder, bill)).toBeNull();
  const id = shop.deliver(bill);
  expect(resolver.serverIdOf(Entity.SalesOrder, bill)).toBe(id);
  expect(resolver.serverIdOf(Entity.SalesOrder, '')).toBeNull();
  const { entities, idMap } = shop.repositories;
  entities.upsertFromServer(Entity.Shift, { uuid: 'shift', serverId: 31, businessId: BUSINESS, json: {} });
  expect(resolver.shiftIdOf('shift')).toBe(31);
  idMap.put(Entity.Shift, 'unseen', 32); // an upload answered before any pull brought the record
  expect(resolver.shiftIdOf('unseen')).toBe(32);
});

test('a customer is read as stored now, and a deleted one is not found', () => {
  const resolver = createResolver(shop.repositories);
  const uuid = shop.addCustomer({ displayName: 'Asha', serverId: 9 });
  expect(resolver.customerRowOf(uuid)).toEqual({ uuid, displayName: 'Asha', serverId: 9 });
  shop.repositories.entities.markDeleted(Entity.Customer, uuid);
  expect(resolver.customerRowOf(uuid)).toBeNull();
  expect(resolver.customerRowOf('nobody')).toBeNull();
});

test.each([
  [undefined, []],
  ['{"id":1}', []],
  ['[{"id', []],
  ['[{"id":1,"type":2}]', [{ id: 1, type: 2 }]],
])('the stored value %s gives a list of cash categories', (stored, expected) => {
  if (stored) shop.repositories.kv.set(CASH_CATEGORIES_KEY, stored);
  expect(createResolver(shop.repositories).cashCategories()).toEqual(expected);
});
