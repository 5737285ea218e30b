import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { OffersAudienceItem } from '../../../../rules/shop/online/offersAudience.ts';
import { offersText } from '../../../locales/features/offers.ts';
import type { Translate } from '../../../locales/translate.ts';
import { offerRowStatus } from './offerAudience.ts';
import { createOffersDesk, type OffersDeps } from './offersDesk.ts';
import { offerTemplateTexts, offerTextProblem } from './offerTemplates.ts';
import { readLastOffer, readOpenedMarks } from './whatsAppOffersStore.ts';

const t: Translate = (key: string, _?: unknown, english?: string) => english ?? key;
const DAY_MS = 86_400_000;

const customer = (customerId: number, more: Partial<OffersAudienceItem> = {}): OffersAudienceItem => ({
  ...{ customerId, name: 'Kavya', phone: '+91 98450 11276', waNumber: '919845011276', optedOut: false, birthdayToday: false },
  ...more,
});
const audience = (items: readonly object[], more: object = {}) =>
  accepted({ data: { items, total: items.length, withPhone: items.length, shopName: 'Banyan', storeSlug: 'banyan', ...more } });

function openOffers(options: { answer?: Answer; stored?: Record<string, string>; blocked?: boolean; customerId?: number } = {}) {
  const { answer = () => audience([customer(7)]), stored = {}, blocked = false, customerId = null } = options;
  const { shop, sent, time } = openPageShop({ answer, stored: { zelmar_store_base_url: 'https://s.example', ...stored } });
  const opened: string[] = [];
  const deps: OffersDeps = {
    ...shop,
    getOffersAudience: shop.calls.customers.fetchOffersAudience,
    businessId: '101',
    businessName: 'The shop',
    customerId,
    firstTexts: offerTemplateTexts(t, 'festival'),
    openTab: (link) => opened.push(decodeURIComponent(link)) > 0 && !blocked,
    openLink: (link) => void opened.push(decodeURIComponent(link)),
    isOnline: () => true,
  };
  const desk = createOffersDesk(deps);
  const close = desk.open?.() ?? (() => undefined);
  return { desk, opened, shop, time, close, asked: () => sent.map(({ params }) => params) };
}
const answered = () => new Promise(setImmediate);

test('the first offer is a festival greeting valid for a week, and WhatsApp opens with the text that was shown', async () => {
  const { desk, opened, shop } = openOffers();
  await answered();
  const { general, personalFor } = desk.messages('en');
  expect(general).toBe('Festival greetings from Banyan! 🎉 Enjoy our special offers till 12 Jan 2026.\nhttps://s.example/banyan');
  desk.share('en');
  desk.send(customer(7), 'en');
  expect(opened).toEqual([expect.stringContaining(`?text=${general}`), expect.stringContaining(personalFor('Kavya'))]);
  expect(opened[1]).toMatch(/\/919845011276\?text=Hi Kavya, /);
  expect(desk.view().opened).toEqual({ 7: shop.clock.now() });
  expect(readLastOffer(shop.store, '101')).toMatchObject({ template: 'festival', dateKey: '2026-01-12', addLink: true });
});

test.each([
  ['turned messages off', { optedOut: true }, 'optedOut'],
  ['has no number', { waNumber: '' }, 'skipped'],
])('a customer who %s is sent nothing', async (_, more, statusKey) => {
  const { desk, opened } = openOffers();
  expect(offerRowStatus(customer(7, more))).toEqual({ canSend: false, statusKey });
  desk.send(customer(7, more), 'en');
  expect(opened).toEqual([]);
});

test.each([
  ['names one customer', 'Hi {name}!', true, 'generalHasName'],
  ['is empty', ' ', false, 'emptyText'],
  ['is longer than WhatsApp takes', '🎉'.repeat(501), false, 'tooLong'],
])('a general text that %s is refused and not stored as the last offer', (_, general, addLink, key) => {
  const { desk, opened, shop } = openOffers();
  desk.chooseTemplate('custom', { personal: '', general });
  desk.setAddLink(addLink);
  desk.share('en');
  expect([desk.view().notice, opened]).toEqual([{ problem: expect.objectContaining({ key }) }, []]);
  expect(readLastOffer(shop.store, '101')).toBeNull();
  expect(offerTextProblem('🎉'.repeat(500), '')).toBeNull();
});

test('a chat that the browser blocked counts as opened once its link was used', async () => {
  const { desk, opened } = openOffers({ blocked: true });
  await answered();
  desk.send(customer(7), 'en');
  expect([desk.view().opened, desk.view().notice]).toEqual([{}, { link: expect.any(String), customerId: 7 }]);
  desk.openNotice();
  expect([Object.keys(desk.view().opened), desk.view().notice, opened.length]).toEqual([['7'], null, 2]);
});

test('a search starts when the typing pauses, and a late answer to an older request changes nothing', async () => {
  const late = Promise.withResolvers<ReturnType<typeof audience>>();
  const { desk, time, asked } = openOffers({ answer: ({ params }) => (params?.search ? audience([customer(8)]) : late.promise) });
  for (const typed of ['k', 'ka', 'kav ']) desk.typeSearch(typed);
  await time.advance(299);
  expect(asked()).toHaveLength(1);
  await time.advance(1);
  expect(asked()[1]).toEqual({ filter: 'all', search: 'kav', page: 1, pageSize: 50 });
  late.resolve(audience([customer(9)]));
  await answered();
  expect(desk.view().rows.map(({ customerId }) => customerId)).toEqual([8]);
});

test('the list grows page by page, and starts again when it goes from one customer to all', async () => {
  const { desk, asked } = openOffers({
    customerId: 7,
    answer: ({ params }) => (params?.page === 3 ? audience([]) : audience([customer(Number(params?.page))], { hasMore: true })),
  });
  await answered();
  expect(asked()[0]).toMatchObject({ customerId: 7 });
  desk.showAll();
  await answered();
  for (let more = 0; more < 2; more += 1) {
    desk.showMore();
    desk.showMore();
    await answered();
  }
  expect(asked().slice(1)).toEqual([1, 2, 3].map((page) => ({ filter: 'all', page, pageSize: 50 })));
  expect([desk.view().rows.length, desk.view().list]).toEqual([2, 'ready']); // the third page was empty by then
});

test.each<[what: string, answer: Answer, filter: 'all' | 'birthdaysToday', list: string]>([
  ['the internet is missing', () => offline, 'all', 'offline'],
  ['the answer has no list', () => accepted({ data: {} }), 'all', 'error'],
  ['nobody has a number', () => audience([]), 'all', 'emptyNoPhone'],
  ['nobody has his birthday', () => audience([]), 'birthdaysToday', 'emptyBirthdays'],
])('the list says so when %s', async (_, answer, filter, list) => {
  const { desk } = openOffers({ answer });
  desk.setFilter(filter);
  await answered();
  expect([desk.view().list, desk.view().isLoading]).toEqual([list, false]);
  desk.share('en'); // the offer can be shared all the same
  expect(desk.view().notice).toBeNull();
});

test('the last offer is restored, except for an end date that has passed', () => {
  const last = { template: 'custom', personal: 'Hi {name}', general: 'Sale', dateKey: '2025-12-31', addLink: false };
  const stored = (offer: object) => ({ 'zelmar:lastOffer:101': JSON.stringify(offer) });
  expect(openOffers({ stored: stored(last) }).desk.view()).toMatchObject({ ...last, dateKey: '2026-01-12' });
  const unknown = openOffers({ stored: stored({ ...last, template: 'easter' }) }).desk.view();
  expect(unknown).toMatchObject({ template: 'festival', general: offersText(t, 'text.festival.general') });
});

test('marks of opened chats last for a week, and marks from the future are ignored', () => {
  const { shop } = openOffers();
  const now = shop.clock.now();
  const marks = { 1: now - 7 * DAY_MS + 3_600_000, 2: now - 7 * DAY_MS, 3: now + 2 * DAY_MS, 4: 'yesterday' };
  shop.store.set('zelmar:offersOpened:101', JSON.stringify(marks));
  expect(Object.keys(readOpenedMarks(shop.store, '101', now))).toEqual(['1']);
});

test('a requested customer without a number is listed, not replaced by the message for an empty list', async () => {
  const { desk } = openOffers({ customerId: 7, answer: () => audience([customer(7, { waNumber: '' })], { withPhone: 0 }) });
  await answered();
  expect([desk.view().list, desk.view().rows.length]).toEqual(['ready', 1]);
});

test('a template changes to a language that loads later, and a text that the user wrote stays', () => {
  const { desk } = openOffers();
  const tamil = { personal: 'வணக்கம் {name}', general: 'வணக்கம்' };
  desk.retell(tamil);
  expect(desk.view()).toMatchObject(tamil);
  desk.write({ general: 'Sale!' });
  desk.retell(offerTemplateTexts(t, 'festival'));
  expect(desk.view()).toMatchObject({ ...tamil, general: 'Sale!' });
  const stored = { 'zelmar:lastOffer:101': JSON.stringify({ template: 'festival', ...tamil, dateKey: '' }) };
  const again = openOffers({ stored }).desk;
  again.retell(offerTemplateTexts(t, 'festival'));
  expect(again.view()).toMatchObject(tamil);
});
