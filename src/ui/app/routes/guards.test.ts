import { expect, test } from 'vitest';
import { guard, type Visit } from './guards.ts';
import { publicRouteOf, screenFromUrl } from './screenOfUrl.ts';

const owner: Visit = { screen: '', isFirst: false, isCounterShop: false, isSignedIn: true, maySell: true, canOpen: () => true };
const guest: Visit = { ...owner, isSignedIn: false, maySell: false, canOpen: () => false };
const cook: Visit = { ...owner, maySell: false, canOpen: (screen) => screen !== 'reports' };

test.each<[string, Visit, ReturnType<typeof guard>]>([
  ['a guest is led to the sign-in', { ...guest, screen: 'customerList' }, { screen: 'customerList', redirect: 'login' }],
  ['a guest reads the public pages', { ...guest, screen: 'download' }, { screen: 'download' }],
  ['who is signed in begins at home', { ...owner, screen: 'login', isFirst: true }, { screen: 'login', redirect: 'dashboard' }],
  ['and may come back to the sign-in later', { ...owner, screen: 'login' }, { screen: 'login' }],
  ['no screen has this name', { ...owner, screen: 'nothing?x' }, { screen: 'nothing', redirect: 'dashboard' }],
  ['a question behind the name is the screen’s own', { ...owner, screen: 'reports?day=1' }, { screen: 'reports' }],
  [
    'both billing screens are the one that the shop has chosen',
    { ...owner, screen: 'billing', isCounterShop: true },
    { screen: 'counterBilling' },
  ],
  ['selling needs its right', { ...cook, screen: 'payment' }, { screen: 'payment', refusal: 'common.noPosPermission' }],
  ['so does the office', { ...cook, screen: 'reports' }, { screen: 'reports', refusal: 'common.noScreenPermission' }],
])('opening a screen: %s', (_, visit, shown) => expect(guard(visit)).toEqual(shown));

test.each([
  ['/pos/download/latest/android', '', 'downloadLatest'],
  ['/pos/download/', '', 'download'],
  ['/pos/release-notes', '', 'releaseNotes'],
  ['/pos/download', '#dashboard', 'dashboard'],
  ['/index.html', '#releaseNotes?x', 'releaseNotes'],
  ['/index.html', '', 'login'],
])('the address %s%s opens the screen %s', (path, hash, screen) => expect(screenFromUrl({ path, hash })).toBe(screen));

test('the download address with the hash of the dashboard is no public page', () => {
  expect(publicRouteOf({ path: '/download', hash: '#dashboard' })).toBeNull();
});
