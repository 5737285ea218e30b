import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import { ApiErrorType, type DesktopRequest, makeApiErrorShape, type RouterReply } from '../../../../contracts/requests.ts';
import { readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { readOnlineOrder, readOnlineOrderDetail, readOrderToBill } from '../../../../rules/shop/online/onlineOrderRecord.ts';
import { utcStamp } from '../../../../rules/values.ts';
import { onlineOrdersSaid } from '../../../locales/features/onlineOrders.ts';
import { acceptSecondsLeft } from '../acceptCountdown.ts';
import { type InboxState, onlineOrdersEmptyState } from './emptyInbox.ts';
import { createInboxDesk } from './inboxDesk.ts';
import { createMakeBillDesk } from './makeBillDesk.ts';
import { matchOnlineOrderCustomer } from './orderCustomerMatch.ts';
import { onlineOrderEventWordKey, quantityText } from './orderItems.ts';

const MEERA = { id: 4, displayName: 'Meera', mobileNumber: '0987654', mobileNumberCountryCode: null };
const FIFTH = readOnlineOrder({ id: 5 }, 0);
const OMAR = { serverId: 9, displayName: 'Omar', mobileNumber: '987654', mobileNumberCountryCode: '+971' };

test.each([
  ['by the server’s word', { customer: { customerId: 9, phoneLocal: '987654' } }, 'Omar'],
  ['by the phone, whatever zeros it has', { customer: { phoneLocal: '00 98 76 54', phoneCc: '+91' } }, 'Meera'],
  ['by what the server suggests', { customer: { phoneLocal: '98765' }, suggestedCustomer: { customerId: '9' } }, 'Omar'],
  ['not by five digits', { customer: { phoneLocal: '98765' } }, undefined],
])('the customer of an online order is recognised %s', (_, cart, name) => {
  expect(matchOnlineOrderCustomer(readOrderToBill(cart, 0).orderedBy, [MEERA, OMAR].map(readCustomer)).match?.displayName).toBe(
    name,
  );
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
])('an empty inbox in the state %o shows the message %s', (part, key) =>
  expect(onlineOrdersEmptyState({ ...READY, ...part }).key).toBe(key),
);

test('quantities are written with their unit, and unknown events get a general name', () => {
  const items = readOnlineOrderDetail(
    { statusId: 20, items: [{ qty: 2 }, { qty: 1.23456, unit: 'KG' }, { qty: 3, unit: 'Ltr' }] },
    0,
  )?.items;
  expect(items?.map(quantityText)).toEqual(['2 ×', '1.235 kg', '3 L']);
  expect(['blocked', 'constructor'].map(onlineOrderEventWordKey)).toEqual(['eventBlocked', 'eventOther']);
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

test('the time left to accept an order is right on a till whose clock is five minutes ahead', async () => {
  const { desk, time } = openInbox(({ url }) => {
    if (!url.endsWith('OnlineOrders')) return accepted({ data: {} });
    const serverMs = time.clock.now() - 300_000;
    const orders = [{ id: 1, statusId: 10, expiresAtUtc: utcStamp(serverMs + 30_000) }];
    return accepted({ data: { serverTimeUtc: utcStamp(serverMs), orders } });
  });
  desk.refresh();
  await time.advance(1);
  const { orders, now } = desk.view();
  expect(acceptSecondsLeft(orders![0]!, now)).toBe(30);
});

test('a double press accepts an order once, and offline nothing is sent', async () => {
  const { desk, page, asked, time } = openInbox(() => accepted({ data: {} }));
  desk.accept(FIFTH);
  desk.accept(FIFTH);
  await time.advance(1);
  expect([asked('/5/accept'), desk.view().busy.size]).toEqual([1, 0]);
  page.online = false;
  desk.accept(FIFTH);
  await time.advance(1);
  expect([asked('/5/accept'), desk.view().toast?.text]).toEqual([1, onlineOrdersSaid('errOffline')]);
});

test('a question closes when it is answered, without waiting for the list to reload', async () => {
  const { desk, time } = openInbox(({ url }) => (url.endsWith('/reject') ? accepted({}) : new Promise(() => undefined)));
  desk.ask('reject', FIFTH);
  void desk.giveReason({ reasonCode: 2, note: '' });
  await time.advance(1);
  expect(desk.view().asked).toBeNull();
  desk.ask('cancel', readOnlineOrder({ id: 6 }, 0));
  await time.advance(1);
  expect(desk.view().asked).toMatchObject({ order: { id: 6 } });
});

test('a customer whom only the server knows yet is matched as soon as a pull brings him', async () => {
  let customers: readonly object[] = [];
  const cart = { customer: { name: 'Meera', phoneLocal: '987654' }, suggestedCustomer: { customerId: 4 } };
  const { shop, time, pulled } = openPageShop({
    answer: ({ url }) => accepted({ data: url.endsWith('/cart') ? cart : customers }),
  });
  const desk = createMakeBillDesk({
    ...shop,
    page: { isOnline: () => true, onLeave: () => () => undefined },
    nowUtcStamp: shop.dates.nowUtcStamp,
    shopCountryCode: () => '91',
    onBill: () => undefined,
  });
  desk.open!();
  await desk.begin(FIFTH);
  await time.advance(9_000);
  expect(desk.view().bill).toMatchObject({ customer: null });
  await time.advance(1_000);
  expect(desk.view().bill).toMatchObject({ customer: { match: null, isOnHisWay: true } }); // the queue must go on
  customers = [MEERA];
  pulled(7);
  await time.advance(1);
  expect(desk.view().bill).toMatchObject({ customer: { match: readCustomer(MEERA), isOnHisWay: false } });
});

test('a pause keeps settings that were changed since the inbox was opened, and is not saved when they can’t be read', async () => {
  let settings: object | null = { takeOrders: true, allowDineIn: true, pauseMessage: '' };
  const saved: unknown[] = [];
  const { desk, time } = openInbox(({ method, url, data }) => {
    if (!url.endsWith('/settings')) return accepted({ data: {} });
    if (method === 'POST') saved.push(data);
    return settings ? accepted({ data: settings }) : offline;
  });
  const close = desk.open!();
  await time.advance(1);
  settings = { takeOrders: true, allowDineIn: false, pauseMessage: 'Back at noon' };
  await desk.pause('30m');
  expect(saved).toMatchObject([{ allowDineIn: false, pauseMessage: 'Back at noon' }]);
  settings = null;
  await desk.pause('1h');
  expect([saved.length, desk.view().toast?.type]).toEqual([1, 'error']);
  close();
});

test('the inbox follows a pause that was begun or ended elsewhere, even when an older answer comes last', async () => {
  let answer: () => RouterReply | Promise<RouterReply> = () => accepted({ data: { isPaused: false } });
  const { desk, time } = openInbox(({ url }) => (url.endsWith('/settings') ? answer() : accepted({ data: {} })));
  const close = desk.open!();
  await time.advance(1);
  const late = Promise.withResolvers<RouterReply>();
  answer = () => late.promise;
  desk.refresh();
  answer = () => accepted({ data: { isPaused: true } });
  desk.refresh();
  await time.advance(1);
  late.resolve(accepted({ data: { isPaused: false } }));
  await time.advance(1);
  expect(desk.view().intake).toMatchObject({ paused: true });
  answer = () => accepted({ data: { isPaused: false } });
  await time.advance(30_000);
  expect(desk.view().intake).toMatchObject({ paused: false });
  close();
});

test('all past orders can be loaded page by page, and stay in the list when it is refreshed', async () => {
  const all = Array.from({ length: 143 }, (_, at) => ({ id: 200 - at, statusId: 50 }));
  const { desk, time } = openInbox(({ url, params }) => {
    if (!url.endsWith('OnlineOrders')) return accepted({ data: {} });
    const from = 100 * (Number(params?.page ?? 1) - 1);
    return accepted({ data: { orders: all.slice(from, from + 100) } });
  });
  const listed = async () => {
    await time.advance(1);
    return desk.view().orders?.length;
  };
  desk.showTab('completed');
  expect(await listed()).toBe(100);
  desk.showMore();
  expect(await listed()).toBe(143);
  all.unshift({ id: 201, statusId: 50 }); // an order moves on to the next page
  desk.refresh();
  expect([await listed(), desk.view().isWhole]).toEqual([144, false]);
  desk.showMore();
  expect([await listed(), desk.view().isWhole]).toEqual([144, true]);
  desk.showTab('cancelled');
  expect(await listed()).toBe(100);
});

test('when the orders of another day fail to load, the previous ones are not shown', async () => {
  let isThere = true;
  const { desk, time } = openInbox(() => (isThere ? accepted({ data: { orders: [{ id: 1, statusId: 50 }] } }) : offline));
  desk.showTab('completed');
  await time.advance(1);
  expect(desk.view().orders).toHaveLength(1);
  isThere = false;
  desk.setDays({ from: '2026-01-02' });
  await time.advance(1);
  expect(desk.view()).toMatchObject({ orders: null, problem: expect.anything() });
});

test.each([
  ['let go when the answer was lost: it may be held for this counter', makeApiErrorShape('', ApiErrorType.NEEDS_INTERNET), 1],
  ['left alone when somebody refused it', makeApiErrorShape('Already billed', ApiErrorType.BUSINESS_ERROR), 0],
])('an order that could not be billed is %s', async (_, error, released) => {
  const { shop, sent, time } = openPageShop({
    answer: ({ url }) => (url.endsWith('/cart') ? { ok: false, error } : accepted({})),
  });
  const desk = createMakeBillDesk({
    ...shop,
    page: { isOnline: () => true, onLeave: () => () => undefined },
    nowUtcStamp: shop.dates.nowUtcStamp,
    shopCountryCode: () => '91',
    onBill: () => undefined,
  });
  desk.open!();
  expect(await desk.begin(FIFTH)).not.toBeNull();
  await time.advance(1);
  expect(sent.filter(({ url }) => url.endsWith('/5/bill-lock'))).toHaveLength(released);
});
