import { expect, test } from 'vitest';
import { accepted, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { DesktopRequest, RouterReply } from '../../../../contracts/requests.ts';
import { createBillDesk } from './billDesk.ts';
import { emptyInboxOf, type InboxState } from './emptyInbox.ts';
import { createInboxDesk } from './inboxDesk.ts';
import { matchOnlineOrderCustomer } from './orderCustomerMatch.ts';
import { eventWordOf, quantityText } from './orderItems.ts';

const MEERA = { id: 4, displayName: 'Meera', mobileNumber: '0987654', mobileNumberCountryCode: null };
const OMAR = { serverId: 9, displayName: 'Omar', mobileNumber: '987654', mobileNumberCountryCode: '+971' };

test.each([
  ['by the server’s word', { customer: { customerId: 9, phoneLocal: '987654' } }, 'Omar'],
  ['by the phone, whatever zeros it has', { customer: { phoneLocal: '00 98 76 54', phoneCc: '+91' } }, 'Meera'],
  ['by what the server suggests', { customer: { phoneLocal: '98765' }, suggestedCustomer: { customerId: '9' } }, 'Omar'],
  ['not by five digits', { customer: { phoneLocal: '98765' } }, undefined],
])('the customer of an order is known %s', (_, cart, name) => {
  expect(matchOnlineOrderCustomer(cart, [MEERA, OMAR]).match?.displayName).toBe(name);
});

const READY: InboxState = {
  isOnline: true,
  tab: 'waiting',
  otherCount: 0,
  published: true,
  setUp: true,
  takeOrders: true,
  serverReady: true,
  paused: false,
  pausedUntil: '',
};

test.each<[Partial<InboxState>, string]>([
  [{}, 'emptyNoOrders'],
  [{ otherCount: 2 }, 'emptyWaiting'],
  [{ tab: 'ready' }, 'emptyTab'],
  [{ paused: true, pausedUntil: '02:30 PM' }, 'emptyPaused'],
  [{ setUp: false }, 'emptyNotSetUp'],
  [{ setUp: null, serverReady: false }, 'emptyServerNotReady'],
  [{ published: false, serverReady: false }, 'emptyNotPublished'],
  [{ tab: 'cancelled', published: false }, 'emptyCancelled'],
  [{ tab: 'cancelled', isOnline: false }, 'emptyOffline'],
])('an inbox that is empty with %o says %s', (part, key) => expect(emptyInboxOf({ ...READY, ...part }).key).toBe(key));

test('amounts and events read as people say them', () => {
  expect([{ qty: 2 }, { qty: 1.23456, unit: 'KG' }, { qty: 3, unit: 'Ltr' }].map(quantityText)).toEqual([
    '2 ×',
    '1.235 kg',
    '3 L',
  ]);
  expect(['blocked', 'constructor'].map(eventWordOf)).toEqual(['eventBlocked', 'eventOther']);
});

function openInbox(answer: (request: DesktopRequest) => RouterReply | Promise<RouterReply>) {
  const { shop, sent, time } = openPageShop({ answer });
  const page = { online: true };
  const desk = createInboxDesk({
    ...shop,
    page: { isOnline: () => page.online, isVisible: () => true, onNetwork: () => () => undefined },
    canView: true,
    today: shop.dates.todayKey,
  });
  const asked = (ending: string) => sent.filter(({ url }) => url.endsWith(ending)).length;
  return { desk, page, asked, time };
}

test('a late list never replaces a newer one', async () => {
  const late = Promise.withResolvers<RouterReply>();
  const listOf = (id: number, statusId: number) => accepted({ data: { orders: [{ id, statusId }] } });
  const { desk, time } = openInbox(({ url, params }) => {
    if (!url.endsWith('OnlineOrders')) return accepted({ data: {} });
    return params?.tab === 'completed' ? late.promise : listOf(1, 10);
  });
  desk.showTab('completed');
  desk.showTab('waiting');
  await time.advance(1);
  late.resolve(listOf(2, 50));
  await time.advance(1);
  expect(desk.view().orders).toMatchObject([{ id: 1 }]);
});

test('two presses are one step, and without a line there is none', async () => {
  const { desk, page, asked, time } = openInbox(() => accepted({ data: {} }));
  desk.accept({ id: 5 });
  desk.accept({ id: 5 });
  await time.advance(1);
  expect([asked('/5/accept'), desk.view().busy.size]).toEqual([1, 0]);
  page.online = false;
  desk.accept({ id: 5 });
  await time.advance(1);
  expect([asked('/5/accept'), desk.view().toast?.said]).toEqual([1, { key: 'errOffline' }]);
});

test('a question is closed by its answer, not by the list that is read behind it', async () => {
  const { desk, time } = openInbox(({ url }) => (url.endsWith('/reject') ? accepted({}) : new Promise(() => undefined)));
  desk.ask('reject', { id: 5 });
  void desk.giveReason({ reasonCode: 2, note: '' });
  await time.advance(1);
  expect(desk.view().asked).toBeNull();
  desk.ask('cancel', { id: 6 });
  await time.advance(1);
  expect(desk.view().asked).toMatchObject({ order: { id: 6 } });
});

test('a customer whom only the server knows yet is waited for, and never saved a second time', async () => {
  let customers: readonly object[] = [];
  const cart = { customer: { name: 'Meera', phoneLocal: '987654' }, suggestedCustomer: { customerId: 4 } };
  const { shop, time, pulled } = openPageShop({
    answer: ({ url }) => accepted({ data: url.endsWith('/cart') ? cart : customers }),
  });
  const desk = createBillDesk({
    ...shop,
    page: { isOnline: () => true, onLeave: () => () => undefined },
    nowUtcStamp: shop.dates.nowUtcStamp,
    shopCountryCode: () => '91',
    onBill: () => undefined,
  });
  desk.open!();
  await desk.begin({ id: 5 }, 0);
  await time.advance(9_000);
  expect(desk.view().bill).toMatchObject({ customer: null });
  await time.advance(1_000);
  expect(desk.view().bill).toMatchObject({ customer: { match: null, isOnHisWay: true } }); // the queue goes on
  customers = [MEERA];
  pulled(7);
  await time.advance(1);
  expect(desk.view().bill).toMatchObject({ customer: { match: MEERA, isOnHisWay: false } });
});
