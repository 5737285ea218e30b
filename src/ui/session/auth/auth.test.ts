import { describe, expect, test } from 'vitest';
import { accepted, offline, openPageShop, type PageShopOptions } from '../../../../test/support/pageShop.ts';
import type { DesktopRequest } from '../../../contracts/requests.ts';
import { readSignInAnswer } from '../../../rules/session/signInAnswer.ts';
import { recordOf } from '../../../rules/values.ts';
import { createAuth } from './auth.ts';

const SHOPS = [
  { businessId: 7, businessName: 'Corner', selected: false },
  { businessId: 9, businessName: 'Bakery', selected: true },
];
const SIGNED_IN = {
  authToken: 't1',
  businesses: JSON.stringify(SHOPS),
  businessId: '7',
  permissions: '["ACCESS_POS"]',
  roleId: '2',
};
const SIGN_IN = accepted({ detail: { token: 't1', listBusiness: SHOPS, permissions: 'ACCESS_POS, ACCESS_BILL_VIEW' } });
const PROFILE = accepted({ user: { userId: 4, roleId: 3, userName: 'Ravi', userEmail: 'r@x.y', userMobileNumber: '' } });
const INR = accepted({ data: [{ name: 'GENERAL.CURRENCYSYMBOL', value: 'INR' }] });

function open(options: PageShopOptions = {}) {
  const { shop, ...rest } = openPageShop(options);
  return { shop, ...rest, ...start(shop) };
}

function start(shop: ReturnType<typeof openPageShop>['shop']) {
  let comeBack = () => {};
  const told: string[] = [];
  const life = {
    onActivity: () => () => undefined,
    onReturn(listener: () => void) {
      comeBack = listener;
      return () => undefined;
    },
  };
  const auth = createAuth({ shop, life, news: { announceSignOut: () => void told.push('signed out') } });
  return { auth, told, comeBack: () => comeBack() };
}

const answerBy =
  (replies: Readonly<Record<string, ReturnType<typeof accepted> | Promise<ReturnType<typeof accepted>>>>) =>
  ({ url }: DesktopRequest) =>
    replies[url] ?? accepted();

test('the screens change only once at a sign-in, when the settings and the role are loaded', async () => {
  const settings = Promise.withResolvers<typeof INR>();
  const { auth, shop } = open({
    answer: answerBy({
      '/v1/account/logonE': SIGN_IN,
      '/v1/Business/Setting': settings.promise,
      '/v1/Manage/Profile': PROFILE,
    }),
  });
  const seen: unknown[] = [];
  auth.subscribe(() => seen.push(auth.view()));
  const signingIn = auth.handleLogin('a@b.c', 'x');
  await new Promise(setImmediate);
  expect(seen).toEqual([]);
  expect(shop.store.get('businessId')).toBe('9');
  settings.resolve(INR);
  await signingIn;
  expect(seen).toEqual([
    {
      user: { token: 't1' },
      permissions: ['ACCESS_POS', 'ACCESS_BILL_VIEW'],
      roleId: 3,
      businesses: SHOPS,
      selectedBusiness: SHOPS[1],
      isSigningOut: false,
    },
  ]);
  expect(shop.settings.readBusinessSetting('GENERAL.CURRENCYSYMBOL')).toBe('INR');
});

test('a refused sign-in leaves nobody signed in', async () => {
  const { auth, shop } = open({ answer: () => offline });
  await expect(auth.handleLogin('a@b.c', 'x')).rejects.toThrow();
  expect(auth.view().user).toBeNull();
  expect(shop.store.keys()).toEqual(['channelDeviceId']);
});

test.each([
  [{ ...SIGNED_IN, permissions: '{' }, [], 7],
  [{ ...SIGNED_IN, businessId: '8' }, ['ACCESS_POS'], 9],
  [{ ...SIGNED_IN, businesses: 'x' }, ['ACCESS_POS'], undefined],
])('the page starts from the stored sign-in %j', (stored, permissions, businessId) => {
  const { auth, shop, logged } = open({ stored });
  expect(auth.view()).toMatchObject({ user: { token: 't1' }, roleId: 2, permissions });
  expect(auth.view().selectedBusiness?.businessId).toBe(businessId);
  if (businessId) expect(shop.store.get('businessId')).toBe(String(businessId));
  expect(logged).toHaveLength(stored.permissions === '{' || stored.businesses === 'x' ? 1 : 0);
});

describe('changing the shop', () => {
  const SWITCHED = accepted({ detail: { token: 't2', permissions: 'ACCESS_A,,ACCESS_B' } });
  const dirhams = accepted({ data: [{ name: 'GENERAL.CURRENCYSYMBOL', value: 'AED' }] });

  test('brings the new shop’s rights, role and currency', async () => {
    const { auth, shop } = open({
      stored: SIGNED_IN,
      settings: { 'GENERAL.CURRENCYSYMBOL': 'INR', 'GENERAL.ROUNDOFF': '1' },
      answer: answerBy({ '/v1/Business/Switch': SWITCHED, '/v1/Business/Setting': dirhams, '/v1/Manage/Profile': PROFILE }),
    });
    await auth.handleSelectBusiness({ businessId: 9, businessName: 'Bakery' });
    const { user, permissions, roleId, selectedBusiness, businesses } = auth.view();
    expect([user, permissions, roleId, selectedBusiness?.businessName]).toEqual([
      { token: 't2' },
      ['ACCESS_A', 'ACCESS_B'],
      3,
      'Bakery',
    ]);
    expect(businesses.map(({ selected }) => selected)).toEqual([false, true]);
    expect(shop.settings.businessSettingsOrEmpty()).toEqual({ 'GENERAL.CURRENCYSYMBOL': 'AED' });
    expect(shop.booksOf('7').money.formatMoney(5)).toBe('₹5.00'); // needed by the bills that are still open there
  });

  test('drops the old shop’s settings even when the new ones can’t be loaded', async () => {
    const { auth, shop } = open({
      stored: SIGNED_IN,
      settings: { 'GENERAL.CURRENCYSYMBOL': 'INR' },
      answer: ({ url }) => (url === '/v1/Business/Switch' ? SWITCHED : offline),
    });
    await auth.handleSelectBusiness({ businessId: 9, businessName: 'Bakery' });
    expect(shop.settings.businessSettingsOrEmpty()).toEqual({});
  });

  test('to the one that is already open sends no request', async () => {
    const { auth, sent } = open({ stored: SIGNED_IN, answer: () => offline });
    await auth.handleSelectBusiness({ businessId: 7, businessName: 'Corner' });
    expect(sent).toEqual([]);
  });

  test('changes nothing when it fails', async () => {
    const { auth, shop } = open({ stored: SIGNED_IN, settings: { 'GENERAL.CURRENCYSYMBOL': 'INR' }, answer: () => offline });
    const before = auth.view();
    await expect(auth.handleSelectBusiness({ businessId: 9, businessName: 'Bakery' })).rejects.toThrow();
    expect(auth.view()).toBe(before);
    expect(shop.store.get('businessId')).toBe('7');
    expect(shop.settings.readBusinessSetting('GENERAL.CURRENCYSYMBOL')).toBe('INR');
  });
});

test('a created shop replaces one with the same id in the list, which is sorted by name', async () => {
  const created = accepted({ business: { businessId: 7, businessName: 'Attic', currency: 'x' } });
  const { auth } = open({ stored: SIGNED_IN, answer: answerBy({ '/v1/Business/Create': created }) });
  await auth.handleCreateBusiness({});
  expect(auth.view().businesses.map(({ businessName }) => businessName)).toEqual(['Attic', 'Bakery']);
  expect(auth.view().selectedBusiness?.businessId).toBe(7);
});

test('renaming the open shop changes its name everywhere, also after a restart', () => {
  const { auth, shop } = open({ stored: SIGNED_IN });
  auth.renameBusiness('Corner Shop');
  expect(auth.view().selectedBusiness?.businessName).toBe('Corner Shop');
  const names = open({ stored: { ...SIGNED_IN, businesses: shop.store.get('businesses') ?? '' } }).auth.view().businesses;
  expect(names.map(({ businessName }) => businessName)).toEqual(['Corner Shop', 'Bakery']);
});

test('a start reads the names of the shops again, and keeps the open one selected', async () => {
  const business = [
    { businessId: 9, businessName: 'Bakery', selected: true },
    { businessId: 7, businessName: 'Corner Shop' },
  ];
  const { auth } = open({ stored: SIGNED_IN, answer: answerBy({ '/v1/Business/list': accepted({ business }) }) });
  const end = auth.open?.();
  await expect.poll(() => auth.view().selectedBusiness).toMatchObject({ businessId: 7, businessName: 'Corner Shop' });
  expect(auth.view().businesses.map(({ selected }) => selected)).toEqual([false, true]);
  end?.();
});

test('a sign-out that fails on the server still ends here, and the other windows are told', async () => {
  const stored = { ...SIGNED_IN, 'heldOrders:7': '[{}]', 'counterPosActiveTab:9': '1' };
  const { auth, shop, told } = open({ stored, answer: () => offline });
  await auth.handleLogout();
  expect(auth.view().user).toBeNull();
  expect(shop.store.keys().sort()).toEqual(['counterPosActiveTab:9', 'heldOrders:7']);
  expect(told).toEqual(['signed out']);
});

test('a sign-out on a slow server shows as running, and a second press starts no other', async () => {
  const told = Promise.withResolvers<ReturnType<typeof accepted>>();
  const { auth, sent } = open({ stored: SIGNED_IN, answer: answerBy({ '/v1/account/Signout': told.promise }) });
  const presses = [auth.handleLogout(), auth.handleLogout()];
  expect(auth.view()).toMatchObject({ isSigningOut: true, user: { token: 't1' } });
  told.resolve(accepted());
  await Promise.all(presses);
  expect(auth.view()).toMatchObject({ isSigningOut: false, user: null });
  expect(sent.filter(({ url }) => url === '/v1/account/Signout')).toHaveLength(1);
});

test.each([
  ['answers', accepted()],
  ['is silent', new Promise<never>(() => undefined)],
])('a sign-out first releases the cashier’s online order, also when the server %s', async (_, released) => {
  const { auth, shop, sent, time } = open({
    stored: SIGNED_IN,
    answer: ({ url, data }) => (url.endsWith('/bill-lock') && recordOf(data).release ? released : accepted()),
  });
  const { renewBillLock, keepBillLock } = shop.calls.onlineOrders;
  for (const id of [5, 6]) await renewBillLock(id);
  keepBillLock(6); // its order is paid, but the bill may not have reached the server yet
  sent.length = 0;
  const leaving = auth.handleLogout();
  await time.advance(2_000);
  await leaving;
  expect(sent.map(({ url }) => url)).toEqual(['/v1/OnlineOrders/5/bill-lock', '/v1/account/Signout']);
});

test('a user who signs in after an unanswered sign-out does not get the last user’s settings', async () => {
  let online = true;
  let currency = 'INR';
  const answer = ({ url }: DesktopRequest) => {
    if (!online) return offline;
    return url === '/v1/Business/Setting'
      ? accepted({ data: [{ name: 'GENERAL.CURRENCYSYMBOL', value: currency }] })
      : accepted();
  };
  const { auth, shop } = open({ stored: SIGNED_IN, answer });
  await shop.calls.settings.refreshBusinessSettings();
  online = false;
  await auth.handleLogout();
  online = true;
  currency = 'AED';
  shop.store.set('authToken', 't2');
  await auth.handleOtpLoginResponse(readSignInAnswer({ detail: { token: 't2', listBusiness: SHOPS } }));
  expect(shop.settings.readBusinessSetting('GENERAL.CURRENCYSYMBOL')).toBe('AED');
});

describe('rights that change meanwhile', () => {
  const rights = (permissions: unknown) => accepted({ permissions, roleId: 2 });

  test('are read again every minute and on a return to the window', async () => {
    let now = 'ACCESS_POS,ACCESS_A';
    const { auth, time, sent, comeBack } = open({
      stored: SIGNED_IN,
      answer: ({ url }) => (url === '/v1/Manage/MyPermissions' ? rights(now) : accepted()),
    });
    const asked = () => sent.filter(({ url }) => url === '/v1/Manage/MyPermissions').length;
    const close = auth.open?.();
    comeBack();
    comeBack();
    await time.advance(1);
    expect([asked(), auth.view().permissions]).toEqual([1, ['ACCESS_POS', 'ACCESS_A']]);
    now = 'access_a, access_pos';
    const before = auth.view();
    await time.advance(60_000);
    expect(asked()).toBe(2);
    expect(auth.view()).toBe(before);
    close?.();
    await time.advance(120_000);
    expect(asked()).toBe(2);
  });

  test('don’t bring back a removed role after a reload', async () => {
    let roleId = 1;
    const { auth, shop, time } = open({
      stored: { ...SIGNED_IN, roleId: '1' },
      answer: ({ url }) =>
        url === '/v1/Manage/Profile'
          ? accepted({ user: { userId: 4, roleId } })
          : accepted({ permissions: 'ACCESS_POS', roleId }),
    });
    auth.open?.();
    await time.advance(1);
    roleId = 3;
    auth.noteStaffChange();
    await time.advance(1);
    expect(auth.hasPermission('ACCESS_ROLE_EDIT')).toBe(false);
    const { auth: reloaded } = start(shop);
    reloaded.open?.();
    await time.advance(1);
    expect([reloaded.view().roleId, reloaded.hasPermission('ACCESS_ROLE_EDIT')]).toEqual([3, false]);
  });

  test('are not given back by a cached answer', async () => {
    const kept = {
      ok: true,
      data: { code: '0', permissions: 'ACCESS_POS,ACCESS_REFUND', roleId: 1 },
      meta: { stale: true },
    } as const;
    const { auth, time } = open({
      stored: SIGNED_IN,
      answer: ({ url }) => (url === '/v1/Manage/MyPermissions' ? kept : accepted()),
    });
    auth.open?.();
    await time.advance(60_000);
    expect([auth.view().permissions, auth.view().roleId]).toEqual([['ACCESS_POS'], 2]);
  });

  test('correct a cached role directly after the sign-in', async () => {
    const kept = { ok: true, data: { code: '0', user: { userId: 4, roleId: 1 } }, meta: { stale: true } } as const;
    const { auth, time } = open({
      answer: answerBy({
        '/v1/account/logonE': SIGN_IN,
        '/v1/Business/Setting': INR,
        '/v1/Manage/Profile': kept,
        '/v1/Manage/MyPermissions': rights('ACCESS_POS'),
      }),
    });
    await auth.handleLogin('a@b.c', 'x');
    await time.advance(1);
    expect([auth.view().roleId, auth.hasPermission('ACCESS_ROLE_EDIT')]).toEqual([2, false]);
  });

  test('are dropped when another account has signed in', async () => {
    const late = Promise.withResolvers<ReturnType<typeof accepted>>();
    const { auth, shop, time } = open({
      stored: SIGNED_IN,
      answer: ({ url }) => (url === '/v1/Manage/MyPermissions' ? late.promise : accepted()),
    });
    auth.open?.();
    await time.advance(60_000);
    shop.store.set('authToken', 't2');
    late.resolve(rights('ACCESS_EVERYTHING'));
    await time.advance(1);
    expect(auth.view().permissions).toEqual(['ACCESS_POS']);
  });
});
