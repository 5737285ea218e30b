import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../../test/support/pageShop.ts';
import type { RouterReply } from '../../../../../contracts/requests.ts';
import type { DailySummary } from '../../../../../rules/shop/reports/dashboard/dailySummaryRecord.ts';
import { dailySummaryView, screenOfLine, withoutOnlineOrderLinks } from './dailySummary.ts';
import { createDailySummaryDesk } from './dailySummaryDesk.ts';

const line = (icon: string, link: string | null = null) => ({ key: icon, icon, text: 'Said', link });
const RECORD = { state: 'ready', lines: [line('sales')], dateLocal: '28-Feb-2026', generatedAtUtc: '2026-03-01 00:30:00' };
const SUMMARY: DailySummary = { state: 'ready', lines: [line('sales')], dateLocal: '28-Feb-2026', record: RECORD };
const STORED = { data: SUMMARY, savedAtMs: 5 };
const NOTHING = { mayView: true, loading: false, reply: null, failed: null, stored: null };

test.each([
  ['nobody may see it', { mayView: false, reply: SUMMARY }, { kind: 'hidden' }],
  ['the shop is new', { reply: { ...SUMMARY, state: 'firstDay' } }, { kind: 'firstDay', lines: [] }],
  ['nothing was sold', { reply: { ...SUMMARY, state: 'noSales' } }, { kind: 'noSales', lines: SUMMARY.lines }],
  ['it is here', { reply: SUMMARY, stored: STORED }, { kind: 'ready', dateLocal: '28-Feb-2026' }],
  ['it is on its way', { loading: true, stored: STORED }, { kind: 'cached', offline: false, savedAtMs: 5 }],
  ['there is no network', { failed: 'offline', stored: STORED }, { kind: 'cached', offline: true }],
  ['there is nothing yet', { loading: true }, { kind: 'loading' }],
  ['it never came', { failed: 'error' }, { kind: 'error', offline: false }],
] as const)('the daily summary chooses what to show when %s', (_when, part, expected) => {
  expect(dailySummaryView({ ...NOTHING, ...part })).toMatchObject(expected);
});

test('a line links to its screen, and lines about online orders are hidden from users who may not see them', () => {
  const lines = [line('dues', 'reports/outstanding'), line('online'), line('star', 'onlineOrders'), line('x', 'constructor')];
  expect(lines.map(screenOfLine)).toEqual(['reportOutstandingCredit', null, 'onlineOrders', null]);
  expect(withoutOnlineOrderLinks(lines, false)).toEqual([lines[0], lines[3]]);
  expect(withoutOnlineOrderLinks(lines, true)).toEqual(lines);
});

function openCard(answer: () => RouterReply | Promise<RouterReply>, businessId = 101) {
  const page = openPageShop({ answer });
  const open = (id = businessId) => createDailySummaryDesk({ ...page.shop, isOnline: () => true }, id);
  return { ...page, open };
}

test('a language that is left at once is not requested, and a late answer in an earlier one is ignored', async () => {
  const waiting: ((reply: RouterReply) => void)[] = [];
  const { open, sent, time } = openCard(() => new Promise((give) => waiting.push(give)));
  const desk = open();
  desk.readFor({ lang: 'en', mayView: true })();
  const endHindi = desk.readFor({ lang: 'hi', mayView: true });
  await time.advance(50);
  endHindi();
  desk.readFor({ lang: 'ta', mayView: true });
  await time.advance(50);
  expect(sent.map(({ params }) => params)).toEqual([{ lang: 'hi' }, { lang: 'ta' }]);
  waiting[1]?.(accepted({ data: { ...RECORD, dateLocal: 'ta' } }));
  await time.advance(0);
  waiting[0]?.(accepted({ data: { ...RECORD, dateLocal: 'hi' } }));
  await time.advance(0);
  expect(desk.view()).toMatchObject({ loading: false, reply: { dateLocal: 'ta' } });
});

test('the last good summary is kept when a later answer is unusable or there is no connection', async () => {
  let reply = accepted({ data: RECORD });
  const { open, time, shop } = openCard(() => reply);
  const read = async () => {
    const desk = open();
    desk.readFor({ lang: 'en', mayView: true });
    await time.advance(50);
    return desk.view();
  };
  expect(await read()).toMatchObject({ reply: SUMMARY });
  expect(shop.store.get('zelmar:dailySummary:101')).toBe(JSON.stringify({ data: RECORD, savedAtMs: shop.clock.now() }));
  reply = accepted({ data: { state: 'ready' } });
  expect(await read()).toMatchObject({ reply: null, failed: 'error', stored: { data: SUMMARY } });
  reply = offline;
  expect(await read()).toMatchObject({ failed: 'offline', stored: { data: SUMMARY } });

  const desk = open();
  desk.close();
  expect([open().view().closedOn, open(102).view().closedOn]).toEqual([shop.dates.todayKey(), null]);
});
