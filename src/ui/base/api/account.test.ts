import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';

test.each([
  ['9876543210', '/v1/account/logonM', { msisdn: '9876543210' }],
  ['a@b.c', '/v1/account/logonE', { email: 'a@b.c' }],
])('the user %s signs in through %s, each time with the same device id', async (name, url, data) => {
  const { shop, sent } = openPageShop({ answer: () => accepted({ detail: { token: 'new' } }), stored: { authToken: 'old' } });
  await shop.calls.account.signIn(name, 'secret');
  await shop.calls.account.signIn(name, 'secret');
  expect(sent[0]).toMatchObject({ method: 'POST', url, data: { ...data, password: 'secret', fcmToken: '' } });
  expect(sent[1]?.data).toEqual(sent[0]?.data);
  expect(shop.store.get('channelDeviceId')).toMatch(/^web-/);
  expect(shop.calls.account.getAuthToken()).toBe('new');
});

test('a change of the business stores the rights in the answer, and keeps the old ones when it has none', async () => {
  const replies = [{ token: 't', permissions: 'ACCESS_POS, ,ACCESS_BACK_OFFICE' }, { token: 'u' }];
  const { shop } = openPageShop({ answer: () => accepted({ detail: replies.shift() }) });
  const kept = () => ['authToken', 'businessId', 'permissions'].map((key) => shop.store.get(key));
  await shop.calls.account.switchBusiness(7);
  expect(kept()).toEqual(['t', '7', '["ACCESS_POS","ACCESS_BACK_OFFICE"]']);
  await shop.calls.account.switchBusiness(9);
  expect(kept()).toEqual(['u', '9', '["ACCESS_POS","ACCESS_BACK_OFFICE"]']);
});

test('a sign-out without internet still signs out on this computer', async () => {
  const stored = { authToken: 't', businessId: '7', posDeviceId: '1', posLanguage: 'hi' };
  const { shop, logged } = openPageShop({ answer: () => offline, stored });
  await shop.calls.account.signOutAccount();
  expect(shop.store.keys()).toEqual(['posLanguage']);
  expect(logged).toEqual(['account.signOutFailed']);
});

test('the user’s profile is read once for each sign-in', async () => {
  let userName = 'Asha';
  const answer = () => accepted({ user: { userName, roleId: '1', userEmail: 'a@b.c' } });
  const { shop, sent } = openPageShop({ answer, stored: { authToken: 'one' } });
  const { getProfile } = shop.calls.account;
  expect(await getProfile()).toEqual({ userName, roleName: '', roleId: 1, userId: null, email: 'a@b.c', mobile: '' });
  await getProfile();
  expect(sent).toHaveLength(1);
  userName = 'Ravi';
  shop.store.set('authToken', 'two');
  expect(await getProfile()).toMatchObject({ userName });
});

test('a profile that arrives after another user has signed in is dropped', async () => {
  const till = openPageShop({
    stored: { authToken: 'owner' },
    answer: () => {
      till.shop.store.set('authToken', 'cashier');
      return accepted({ user: { userName: 'Asha', roleId: 1 } });
    },
  });
  expect(await till.shop.calls.account.getProfile()).toBeNull();
});

const CORNER = { businessName: 'Corner' };
test.each([{ data: CORNER }, { business: CORNER }, CORNER])('the name of the shop is read from the answer %j', async (reply) => {
  const { shop } = openPageShop({ answer: () => accepted(reply) });
  expect(await shop.calls.account.getBusinessDetail()).toMatchObject({ name: 'Corner' });
});

test('a business whose creation got no answer is found at the next try, not created twice', async () => {
  const listed = [{ businessId: 7, businessName: 'Kiosk' }];
  let isLost = true;
  const { shop, sent } = openPageShop({
    stored: { businesses: JSON.stringify(listed) },
    answer({ method }) {
      if (method === 'GET') return accepted({ business: listed });
      listed.push({ businessId: 7 + listed.length, businessName: 'Kiosk' });
      return isLost ? offline : accepted({ business: listed.at(-1) });
    },
  });
  const { createBusiness } = shop.calls.account;
  await expect(createBusiness({ name: 'Kiosk' })).rejects.toThrow();
  isLost = false;
  expect(await createBusiness({ name: 'Kiosk' })).toMatchObject({ businessId: 8 });
  expect(sent.filter(({ method }) => method === 'POST')).toHaveLength(1);
  expect(await createBusiness({ name: 'Mill' })).toMatchObject({ businessId: 9 });
});
