import { afterEach, beforeEach, expect, test } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../test/support/openTestShop.ts';
import { Entity } from '../../contracts/entities.ts';
import { createSyncProblemsHandlers } from './syncProblemsHandlers.ts';

let shop: TestShop;
beforeEach(async () => {
  shop = await openTestShop();
});
afterEach(() => shop.close());

const WINDOWS_NAME = { 'GENERAL.TIMEZONENAME': 'Arab Standard Time' };
const BOTH = { ...WINDOWS_NAME, 'GENERAL.TIMEZONEID': '47' };

test.each<[what: string, kept: string | null, settings: Record<string, string>, time: string]>([
  ['the zone kept at the sign-in', 'Asia/Kolkata', BOTH, '02:30 pm'],
  ["the settings' name of it", null, WINDOWS_NAME, '12:00 pm'],
  ["the settings' number of it first", 'Nowhere/City', BOTH, '09:00 am'],
  ['UTC when nothing tells', null, {}, '09:00 am'],
])('times are shown in %s', async (_what, kept, settings, time) => {
  const { database, repositories, time: clock } = shop;
  for (const [name, value] of Object.entries(settings)) {
    const row = { uuid: `setting:${name}`, serverId: null, businessId: BUSINESS, json: { name, value } };
    repositories.entities.upsertFromServer(Entity.Setting, row);
  }
  shop.sell();
  const handlers = createSyncProblemsHandlers({
    driver: database.driver,
    outbox: repositories.outbox,
    clock: clock.clock,
    moneyDecimals: shop.deps.moneyDecimals,
    timeZone: () => kept,
  });
  const reply = await handlers.desktopHandlers.listSyncProblems?.({ method: 'GET', url: '' }, shop.ask().session);
  expect(reply).toMatchObject({ ok: true, data: { items: [{ createdAtText: `05 Jan, ${time}` }] } });
});
