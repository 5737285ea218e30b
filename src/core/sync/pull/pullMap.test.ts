import { expect, it } from 'vitest';
import { ENTITY_SPECS } from './pullMap.ts';

it.each([
  ['product', { uuid: ' p ', serverId: '12.0' }, 'p', 12],
  ['product', { uuid: ' ', serverId: 7 }, null, 7],
  ['category', { uuid: 'c', serverId: '0', id: 5 }, 'c', null],
  ['category', { uuid: 'c', id: 5 }, 'c', 5],
  ['taxes', { uuid: 't', serverId: 2 ** 53 }, 't', null],
  ['paymentType', { paymentTypeId: '12' }, 'payment_type:101:12', 12],
  ['paymentType', { uuid: 'own', id: 12 }, 'own', 12],
  ['paymentType', { name: 'Cash', paymentTypeId: 'x', id: 3 }, null, null],
  ['setting', { name: ' GENERAL.TIMEZONEID ', serverId: 4 }, 'setting:101:GENERAL.TIMEZONEID', null],
  ['setting', { settingKey: 'OLD' }, 'setting:101:OLD', null],
  ['setting', { name: '', settingKey: 'OLD' }, null, null],
])('reads the key and the server id of a %s row: %o', (name, row, key, serverId) => {
  const spec = ENTITY_SPECS.find((known) => known.name === name)!;
  expect([spec.keyOf(row, 101), spec.serverIdOf(row)]).toEqual([key, serverId]);
});
