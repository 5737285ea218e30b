import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { RouterReply } from '../../../../contracts/requests.ts';
import { readDashboardSummary } from '../../../../rules/shop/reports/dashboard/summaryRecord.ts';
import { type Audience, createDashboardDesk } from './dashboardDesk.ts';

const SUMMARY = '/v1/Dashboard/Summary';
const FIRST = { businessId: 101, mayAnalyse: true };
const SECOND = { businessId: 102, mayAnalyse: true };

const nobody = { onActivity: () => () => undefined, onReturn: () => () => undefined };
const sales = (grossSales: number) => accepted({ data: { today: { grossSales } } });
const showing = (grossSales: number) => ({ state: 'ready', data: readDashboardSummary({ today: { grossSales } }) });

/** The test itself answers the request for the summary; any other request gets an empty list. */
function openShop() {
  const waiting: ((reply: RouterReply) => void)[] = [];
  const page = openPageShop({
    answer: ({ url }) => (url === SUMMARY ? new Promise<RouterReply>((give) => waiting.push(give)) : accepted({ data: [] })),
    stored: { 'bizFilter:7:dashboard': '[1]', 'bizFilter:7:dayWise': '[1]' },
  });
  const { shop, time } = page;
  let press = () => {};
  const onActivity = (listener: () => void) => {
    press = listener;
    return () => undefined;
  };
  return {
    ...page,
    press: () => press(),
    open(audience: Audience = FIRST) {
      const desk = createDashboardDesk({ ...shop, life: { ...nobody, onActivity } }, audience);
      const atOnce = desk.view().summary;
      return { desk, atOnce, close: desk.open() };
    },
    /** Answers the request of this number. */
    async answer(question: number, reply: RouterReply) {
      await time.advance(0);
      waiting[question]?.(reply);
      await time.advance(0);
    },
  };
}

test('the sales of one shop are never shown in another, however late they arrive', async () => {
  const { open, answer, shop } = openShop();
  const { desk, close } = open();
  desk.turnTo(SECOND);
  await answer(1, sales(20));
  await answer(0, sales(10));
  expect(desk.view().summary).toEqual(showing(20));
  expect(shop.session.keys()).toEqual(['dashSummary:102']);

  desk.retry();
  close();
  await answer(2, sales(30));
  expect(desk.view().summary).toEqual({ state: 'loading' });
});

test('the dashboard opens with its last figures, until new ones arrive or fail to load', async () => {
  const { open, answer, shop, time } = openShop();
  open().close();
  await answer(0, sales(10)); // the page is closed by now
  expect(open().atOnce).toEqual({ state: 'loading' });
  await answer(1, sales(20));
  expect(open(SECOND).atOnce).toEqual({ state: 'loading' });
  expect(open({ ...FIRST, mayAnalyse: false }).atOnce).toEqual({ state: 'loading' });

  const { desk, atOnce } = open();
  expect(atOnce).toEqual(showing(20));
  await answer(3, offline);
  expect(desk.view().summary).toEqual({ state: 'failed' });

  await time.advance(6 * 60 * 60_000);
  expect(open().atOnce).toEqual(showing(20));
  await time.advance(1);
  expect(open().atOnce).toEqual({ state: 'loading' });
  expect(shop.store.keys()).toEqual(['bizFilter:7:dayWise']);
});

test('a dashboard left open overnight loads the new day when somebody uses it again', async () => {
  const { open, answer, press, time } = openShop();
  const { desk } = open();
  await answer(0, sales(10));
  press();
  await time.advance(10 * 60 * 60_000);
  expect(desk.view().summary).toEqual(showing(10));
  press();
  await answer(1, sales(0));
  expect(desk.view().summary).toEqual(showing(0));
});

test('a card that could not be read says so, and the others don’t wait for it', async () => {
  const { shop, logged, time } = openPageShop({
    answer: ({ url }) => (url.endsWith('StockAlerts') ? offline : accepted({ data: [] })),
  });
  const desk = createDashboardDesk({ ...shop, life: nobody }, FIRST);
  desk.open();
  await time.advance(0);
  expect(desk.view()).toMatchObject({ stock: { state: 'failed' }, bills: { state: 'ready' }, toCollect: { state: 'ready' } });
  expect(logged).toContain('dashboard.notRead');
});

test('no figures are requested for a user who may not see them', async () => {
  const { open, sent, time } = openShop();
  open({ ...FIRST, mayAnalyse: false });
  await time.advance(0);
  expect(sent).toEqual([]);
});

test('the dashboard reloads once when the connection returns', async () => {
  const { shop, time, sent, tell } = openPageShop({ answer: () => accepted({ data: [] }) });
  createDashboardDesk({ ...shop, life: nobody }, FIRST).open();
  await time.advance(0);
  const asked = () => sent.filter(({ url }) => url === SUMMARY).length;
  for (const connectivity of ['Offline', 'Offline', 'Online', 'Online']) tell({ connectivity });
  await time.advance(0);
  expect(asked()).toBe(2);
});

test('the dashboard reloads as soon as the last waiting bills are uploaded', async () => {
  const { open, tell, answer } = openShop();
  tell({ unsent: 2 });
  const { desk } = open();
  await answer(0, sales(10));
  tell({ unsent: 1 });
  tell({ unsent: 0 });
  await answer(1, sales(30));
  expect(desk.view().summary).toEqual(showing(30));
});

test('right after a sign-in, the amounts to collect are reloaded once the customers are here', async () => {
  const customers = [{ displayName: 'Asha', totalBalance: -50, nextCollectionDate: '2026-01-02' }];
  let isHere = false;
  const { shop, time } = openPageShop({
    answer: ({ url }) => accepted({ data: url.endsWith('/Customer/list') && isHere ? customers : [] }),
  });
  let tell: Parameters<typeof shop.status.subscribe>[0] = () => undefined;
  const status = {
    ...shop.status,
    subscribe(listener: typeof tell) {
      tell = listener;
      return () => undefined;
    },
  };
  const desk = createDashboardDesk({ ...shop, status, life: nobody }, FIRST);
  desk.open();
  await time.advance(0);
  isHere = true;
  tell({ ...status.getSnapshot(), catalogChangedAt: 5 });
  await time.advance(0);
  expect(desk.view().toCollect).toMatchObject({ state: 'ready', data: { overdueAmount: 50 } });
});
