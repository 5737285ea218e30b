import { expect, test } from 'vitest';
import { openTestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { CURRENCY_SETTING, createMoneyDecimals, DECIMAL_PLACES_SETTING, moneyDecimalsOf } from './moneyDecimals.ts';

test.each([
  ['INR', '3 ', 3],
  ['INR', '03', 3],
  ['INR', '0', 0],
  ['INR', '9', 3],
  ['BHD', '-2', 3],
  ['bhd', null, 3],
  ['د.ك', '', 3],
  [' ر.ع. ', 'two', 3],
  ['USD', null, 2],
  ['₹', '2.5', 2],
  [null, null, 2],
])('currency %s with %s saved decimals has %d', (currency, saved, expected) => {
  expect(moneyDecimalsOf(currency, saved)).toBe(expected);
});

test('a changed setting holds at once, and a store that fails means two decimals', async () => {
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
