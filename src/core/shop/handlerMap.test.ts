import { expect, test } from 'vitest';
import { openTestShop } from '../../../test/support/openTestShop.ts';
import { ROUTES } from '../../rules/routes/routeTable.ts';
import { createHandlers } from './handlerMap.ts';

test('every handler that a route asks for is built', async () => {
  const shop = await openTestShop();
  const built = Object.keys(createHandlers(shop.deps)).sort();
  const asked = ROUTES.flatMap(({ handler, guard }) => [handler, guard]).filter((name) => name !== undefined);
  expect(built).toEqual([...new Set(asked)].sort());
  const { writeTx: _, ...incomplete } = shop.deps;
  expect(() => Reflect.apply(createHandlers, null, [incomplete])).toThrow('createHandlers: writeTx is required');
  shop.close();
});
