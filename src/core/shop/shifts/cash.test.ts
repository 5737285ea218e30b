import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { type JsonRecord, parseRecord } from '../../../rules/values.ts';
import { createCashCreate } from './cash.ts';

let shop: TestShop;
beforeEach(async () => {
  shop = await openTestShop();
});
afterEach(() => shop.close());

const save = (body: unknown) => createCashCreate(shop.deps)(shop.ask({ body }));

function saved(body: JsonRecord) {
  const uuid = randomUUID();
  expect(save({ uuid, type: '1', amount: '2.125', ...body })).toMatchObject({ data: { code: '0' } });
  const [row, ...more] = shop.deps.outbox.rowsOfEntity(uuid);
  expect(more).toEqual([]);
  return {
    stored: parseRecord(shop.deps.repo.getByUuid(Entity.CashTxn, uuid)?.json),
    sent: parseRecord(row?.payloadJson),
    dependsOn: row?.dependsOnUuids,
  };
}

test('cash counts in the shift that the page names, else in the open one, else in none', () => {
  expect(saved({ categoryId: 0 })).toMatchObject({ stored: { amount: '2.125', categoryId: 0, userId: 5 }, dependsOn: '' });
  const open = randomUUID();
  shop.deps.repo.putLocal(Entity.Shift, open, { uuid: open }, { businessId: BUSINESS });
  expect(saved({ shiftUUID: ' ' })).toMatchObject({ stored: { shiftUUID: open }, sent: { shiftUUID: open }, dependsOn: open });
  const named = randomUUID();
  expect(saved({ shiftUUID: named })).toMatchObject({ stored: { shiftUUID: named }, dependsOn: named });
});

test.each([
  [{ uuid: 'x', type: 3 }, 'uuid'],
  [{ type: 3, amount: 0 }, 'type'],
  [{ amount: 0 }, 'amount'],
  [{ amount: -5 }, 'amount'],
  [{ amount: '1e999' }, 'amount'], // infinite: JSON would store null, and the drawer's sum would be lost
  [{ amount: 'five' }, 'amount'],
])('the cash movement %o is refused', (body, field) => {
  const answer = save({ uuid: randomUUID(), type: 1, amount: 5, ...body });
  expect(answer).toMatchObject({ data: { code: 101, errorList: [{ field }] } });
  expect(shop.deps.repo.list(Entity.CashTxn)).toEqual([]);
});
