import { expect, test } from 'vitest';
import { openTestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { CURRENCY_SETTING, DECIMAL_PLACES_SETTING } from '../../../rules/shop/moneyDecimals.ts';
import { createMoneyDecimals } from './moneyDecimals.ts';

test('a changed setting of the money decimals applies at once, and a failing store means two decimals', async () => {
  const shop = await openTestShop();
  const { entities } = shop.repositories;
  const save = (name: string, value: string) =>
    entities.upsertFromServer(Entity.Setting, { uuid: `setting:${name}`, serverId: null, businessId: 1, json: { name, value } });
  const decimals = createMoneyDecimals(shop.repositories, () => 1);
  expect(decimals()).toBe(2);
  save(CURRENCY_SETTING, 'KD');
  expect(decimals()).toBe(3);
  save(DECIMAL_PLACES_SETTING, '1');
  expect(decimals()).toBe(1);
  shop.close();
  expect(decimals()).toBe(2);
});
