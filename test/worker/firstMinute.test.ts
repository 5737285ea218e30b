// The first minute after a sign-in, a change of the business and a restart on a bad line, with the page's real desks and a real data
// worker. The till asks for the data that it needs to sell until it has them, and never opens a second register while one is open.

import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { KIOSK_ID } from '../../sandbox/demo/people.ts';
import type { RouterReply } from '../../src/contracts/requests.ts';
import { RpcType } from '../../src/core/rpc.ts';
import { createAuth } from '../../src/ui/session/auth/auth.ts';
import { createShopData } from '../../src/ui/shop/billing/shopData/shopData.ts';
import { createOpeningDesk } from '../../src/ui/shop/shifts/openingDesk.ts';
import { createShift } from '../../src/ui/shop/shifts/shift.ts';
import { fastTime, runTime } from '../support/fastTime.ts';
import { openPageShop } from '../support/pageShop.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const COUNTING_MS = 5_000; // a cashier needs this long to count the drawer
const SETTINGS = '/v1/Business/Setting';
const ASKED = [
  '/v1/Manage/Profile',
  '/v1/Manage/MyPermissions',
  '/v1/Business/Detail',
  '/v3/Shift/GetActiveDetail',
  '/v3/Synchronization/*',
  '/v3/list/DiningOption',
  '/v1/list/Unit',
];
const BUSY = { kind: 'status', http: 503, body: 'envelope' };

const LINES = {
  'each request takes 8 s': [{ times: 0, do: { kind: 'slow', ms: 8_000 / fastTime().speed, when: 'before' } }],
  'each question fails once, and the settings three times': [
    ...ASKED.map((path) => ({ match: { path }, do: BUSY })),
    { match: { path: SETTINGS }, times: 3, do: BUSY },
  ],
  'nothing is answered': [{ times: 0, do: { kind: 'hang' } }],
};

async function breakLine({ cloud }: WorkerTill, faults: readonly object[]): Promise<void> {
  await cloud.steer('DELETE', '/faults');
  for (const fault of faults) await cloud.steer('POST', '/faults', fault);
}

function openPage(till: WorkerTill, stored: Readonly<Record<string, string>> = {}) {
  const { shop } = openPageShop({
    stored,
    running: runTime(till.time),
    answer: (req) => till.call(RpcType.Request, { req, confirmed: false }) as Promise<RouterReply>,
  });
  const life = { isOnline: () => true, onActivity: () => () => undefined, onReturn: () => () => undefined };
  const auth = createAuth({ shop, life, news: { announceSignOut: () => undefined } });
  const shift = createShift({ calls: shop.calls.shifts, money: shop.money, log: shop.log });
  return {
    shop,
    auth,
    shift,
    kept: () => Object.fromEntries(shop.store.keys().map((key) => [key, shop.store.get(key) ?? ''])),
    /** Opens a billing screen; each business has its own lists. */
    sellIn() {
      const lists = createShopData({ shop, isHidden: () => false });
      const close = lists.open();
      const knows = () => ({
        currency: shop.settings.readBusinessSetting('GENERAL.CURRENCYSYMBOL'),
        address: lists.view().business?.address ?? null,
        sells: lists.view().products.length > 0,
      });
      return { close, knows };
    },
  };
}

const ASHA = ['asha@banyan.example', 'Asha-2468'] as const;
const GROCERY = { currency: 'INR', address: '14 Banyan Circle, Jayanagar', sells: true };
const KIOSK = { currency: 'BHD', address: 'Kiosk 7, Pearl Walk', sells: true };

test.for(Object.entries(LINES))(
  'when %s, the till still gets to know its shop and its register',
  async ([line, faults], { onTestFinished }) => {
    const other = await openWorkerTill();
    onTestFinished(other.close);
    const { cloud, time } = other;
    await other.signIn();
    const register = { uuid: randomUUID(), cashOnStart: 700, openedDate: new Date(other.clock.now()).toISOString() };
    await other.ask('POST', '/v3/Shift/Create', register);
    await other.uploaded();

    const till = await openWorkerTill({ cloud, time, device: 'till-2' });
    onTestFinished(till.close);
    const isDead = line === 'nothing is answered'; // then neither a sign-in nor a change of the business would succeed
    if (!isDead) await breakLine(till, faults);
    const page = openPage(till);
    await page.auth.handleLogin(...ASHA);
    await page.shift.refreshShiftDetail(); // as the register's screen does when it opens
    const opening = createOpeningDesk(page.shift);
    await runTime(time).sleep(COUNTING_MS);
    opening.type('500');
    await opening.openRegister(() => undefined);
    expect(page.shift.view().activeShift).toMatchObject({ uuid: register.uuid });
    const grocery = page.sellIn();
    await expect.poll(grocery.knows).toEqual(GROCERY);
    grocery.close();

    if (!isDead) await breakLine(till, faults);
    await page.auth.handleSelectBusiness({ businessId: KIOSK_ID, businessName: 'Kiosk' });
    const kiosk = page.sellIn();
    await expect.poll(kiosk.knows).toEqual(KIOSK);
    kiosk.close();

    await till.quit();
    await breakLine(till, faults);
    const again = await openWorkerTill({ cloud, time, device: 'till-2', home: till.home });
    onTestFinished(again.quit);
    const nextDay = openPage(again, page.kept()).sellIn();
    await expect.poll(nextDay.knows).toEqual(KIOSK);
    nextDay.close();
  },
);

test('a server that never answers delays neither the list of products nor cash taken from the drawer', async ({
  onTestFinished,
}) => {
  const till = await openWorkerTill();
  onTestFinished(till.close);
  const page = openPage(till);
  await page.auth.handleLogin(...ASHA);
  await page.shift.handleOpenShift(500);
  await till.uploaded();
  await till.until(() => till.payloadsOf('pull').length > 0);
  await breakLine(till, LINES['nothing is answered']);
  const startedAt = Date.now(); // the limits of single requests are in real time
  const [list] = await Promise.all([
    page.shop.calls.catalog.listProductsPaged({ page: 1, pageSize: 20 }),
    page.shift.handleCashOut({ amount: 50, comment: 'Milk' }),
  ]);
  expect(Date.now() - startedAt).toBeLessThan(10_000);
  expect(list.rows).toHaveLength(20);
});
