import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../../test/support/pageShop.ts';
import type { RouterReply } from '../../../../../contracts/requests.ts';
import { readReorderReply } from '../../../../../rules/shop/reports/reorderReply.ts';
import { checkReorderSettings, REORDER_DEFAULTS } from '../../../../../rules/shop/reports/reorderSettings.ts';
import { reorderSaid } from '../../../../locales/features/reorder.ts';
import { createTranslations, type Translate } from '../../../../locales/translate.ts';
import { createReorderDesk, reorderView } from './reorderDesk.ts';
import { createReorderSettingsDesk } from './reorderSettingsDesk.ts';
import { lastsText, reorderShareText, reorderWhyText } from './reorderTexts.ts';

const { translate } = createTranslations({ loaders: {}, taxMode: () => 'Tax' });
const t = ((key: string, values, own) => translate('en', key, values, own)) as Translate;

const ITEM = { productId: 7, title: 'Toor dal', unit: ' kg ', stock: 3, suggestQty: 7, lowStockAlert: 5, reason: 'noSales' };
function replyOf(part: object = {}) {
  const reply = readReorderReply({ state: 'ok', items: [ITEM], ...part });
  if (!reply) throw new Error('a reply without a list');
  return reply;
}

test.each([
  [
    {},
    'No sales in the last 28 days, but stock 3 kg is at or below your alert level 5. Buy 7 kg to get back to 2 × the alert level.',
  ],
  [
    { reason: 'belowAlert', unit: '', avgPerDay: 1.5, daysLeft: null, suggestQty: 17 },
    'Sells about 1.5 a day. Buy 17 to cover 11 days (2 to arrive + 7 + 2 extra).',
  ],
  [
    { reason: 'lowStock', avgPerDay: '2', daysLeft: 0.5, stock: 0.1 + 0.2 },
    'Sells about 2 kg a day. 0.3 kg left lasts about 0.5 days. Buy 7 kg to cover 11 days (2 to arrive + 7 + 2 extra).',
  ],
  [
    { reason: 'notEnoughSales', unit: null },
    'Sold only 0 times in the last 28 days, so this is a rough guess. Stock 3 is low. Buy 7.',
  ],
])('an item with %o says why it is on the list', (part, expected) => {
  const { items, settings } = replyOf({ items: [{ ...ITEM, ...part }] });
  expect(items.map((item) => reorderWhyText(t, item, settings, (text) => text))).toEqual([expected]);
});

test('the days that a stock lasts are written out, or as a dash when unknown', () => {
  expect([1, 0.5, 0, null].map((days) => lastsText(t, days))).toEqual(['1 day', '0.5 days', '0 days', '—']);
});

test('the shared message names what to buy, and the costs only if the user may see them', () => {
  const items = [
    { ...ITEM, estCost: 910, estCostDisplay: '₹910.00' },
    { ...ITEM, title: 'Soap', unit: '', suggestQty: 2.5 },
  ];
  const reply = replyOf({ items, canSeeCost: true, totalEstCostDisplay: '₹910.00' });
  expect(reorderShareText(t, reply, ' ', '30-Dec-2026').split('\n')).toEqual([
    'Reorder list - 30-Dec-2026',
    '1. Toor dal - 7 kg (₹910.00)',
    '2. Soap - 2.5',
    'Total: ₹910.00',
  ]);
  expect(reorderShareText(t, { ...reply, canSeeCost: false }, 'Banyan', '')).toBe(
    'Reorder list - Banyan\n1. Toor dal - 7 kg\n2. Soap - 2.5',
  );
});

test.each([
  [{}, null],
  [{ leadDays: 0, coverDays: 60, safetyDays: 14, windowDays: 56 }, null],
  [{ leadDays: '2.5', coverDays: '' }, 'badLead'],
  [{ coverDays: '' }, 'badCover'],
  [{ safetyDays: 15 }, 'badSafety'],
  [{ windowDays: 30 }, 'badWindow'],
  [{ leadDays: 'soon' }, null],
])('the settings %o have the fault %s', (settings, fault) => expect(checkReorderSettings(settings)).toBe(fault));

const NOTHING = { reply: null, failed: null };
test.each([
  ['nobody may see it', false, { reply: replyOf() }, { kind: 'hidden' }],
  ['nothing has come yet', true, {}, { kind: 'loading' }],
  ['there is no network', true, { failed: 'offline' }, { kind: 'offline' }],
  ['no stock is counted, whatever is listed', true, { reply: replyOf({ state: 'stockOff' }) }, { kind: 'stockOff' }],
  ['the shop is new', true, { reply: replyOf({ state: 'littleHistory', items: [] }) }, { kind: 'littleHistory' }],
  ['the shop is new and has a list', true, { reply: replyOf({ state: 'littleHistory' }) }, { kind: 'list', isRough: true }],
  ['there is enough of everything', true, { reply: replyOf({ state: 'ok', items: [] }) }, { kind: 'nothing' }],
] as const)('the reorder list chooses what to show when %s', (_when, canView, part, expected) => {
  expect(reorderView(canView, { ...NOTHING, ...part })).toMatchObject(expected);
});

function openDesk(answer: () => RouterReply | Promise<RouterReply>) {
  const page = openPageShop({ answer });
  const { calls, timers, log } = page.shop;
  return { ...page, calls, desk: createReorderDesk({ ...calls.reports, isOnline: () => true, timers, log }) };
}
const listOf = (title: string) => accepted({ data: { state: 'ok', items: [{ ...ITEM, title }] } });

test('only the newest answer is shown, and a list that fails to reload is removed', async () => {
  const waiting: ((reply: RouterReply) => void)[] = [];
  const { desk, sent, time } = openDesk(() => new Promise((give) => waiting.push(give)));
  desk.begin()();
  desk.begin();
  await time.advance(30);
  void desk.load(true);
  await time.advance(0);
  expect(sent.map(({ params }) => params ?? {})).toEqual([{}, { refresh: true }]);
  waiting[1]?.(listOf('new'));
  await time.advance(0);
  waiting[0]?.(listOf('old'));
  await time.advance(0);
  expect(desk.view()).toMatchObject({ reply: { items: [{ title: 'new' }] }, loading: false });

  void desk.load(true);
  await time.advance(0);
  waiting[2]?.(offline);
  await time.advance(0);
  expect(desk.view()).toMatchObject({ reply: null, failed: 'offline' });
  void desk.load();
  await time.advance(0);
  waiting[3]?.(accepted({ data: { state: 'ok' } }));
  await time.advance(0);
  expect(desk.view()).toMatchObject({ reply: null, failed: 'error' });
});

test('invalid settings are not saved, and valid ones bring the new list', async () => {
  let answer: RouterReply = accepted({ data: { state: 'ok', items: [], settings: { coverDays: 9 } } });
  const { desk, calls, sent, time } = openDesk(() => answer);
  const dialog = createReorderSettingsDesk(calls.reports.saveReorderSettings, REORDER_DEFAULTS);
  dialog.type({ coverDays: '' });
  await dialog.save(desk.settingsSaved);
  expect([dialog.view().problem, sent.length]).toEqual([reorderSaid('badCover'), 0]);

  dialog.type({ coverDays: '9' });
  await Promise.all([dialog.save(desk.settingsSaved), dialog.save(desk.settingsSaved)]);
  expect(sent.map(({ data }) => data)).toEqual([{ leadDays: 2, coverDays: 9, safetyDays: 2, windowDays: 28 }]);
  expect(desk.view()).toMatchObject({ justSaved: true, reply: { settings: { coverDays: 9 } } });
  await time.advance(3000);
  expect(desk.view().justSaved).toBe(false);

  answer = accepted();
  await dialog.save(desk.settingsSaved);
  expect(sent.at(-1)).toMatchObject({ params: { refresh: true } });
  answer = { ok: false, error: { type: 'BUSINESS_ERROR', message: 'Check the days.' } } as RouterReply;
  await dialog.save(desk.settingsSaved);
  expect(dialog.view()).toMatchObject({ saving: false, problem: { words: 'Check the days.' } });
});
