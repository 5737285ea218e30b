import { expect, test } from 'vitest';
import { memoryPageStore } from '../../../../test/support/memoryPageStore.ts';
import { type BannerAudience, hideDesktopBanner, shouldShowDesktopBanner } from './bannerRest.ts';

const OWNER: BannerAudience = {
  hasPermission: (code) => code === 'ACCESS_BACK_OFFICE',
  desktopUrl: 'https://get.example/',
  isDesktop: false,
  isOnline: true,
  width: 1024,
  userId: 7,
};

test.each<[string, Partial<BannerAudience>, boolean]>([
  ['an owner in a browser', {}, true],
  ['a cashier', { hasPermission: () => false }, false],
  ['the program itself', { isDesktop: true }, false],
  ['a build without an address', { desktopUrl: '' }, false],
  ['a computer without internet', { isOnline: false }, false],
  ['a narrow window', { width: 1023 }, false],
  ['somebody unknown', { userId: null }, false],
])('who is offered the program for Windows: %s, case %#', (_who, change, isShown) => {
  expect(shouldShowDesktopBanner({ ...OWNER, ...change }, memoryPageStore(), 0)).toBe(isShown);
});

test('a hidden banner stays hidden until the chosen time, and only for that user', () => {
  const store = memoryPageStore();
  hideDesktopBanner(store, 7, 1000);
  const shown = (now: number, userId = 7) => shouldShowDesktopBanner({ ...OWNER, userId }, store, now);
  expect([shown(999), shown(1000), shown(999, 8)]).toEqual([false, true, true]);
});
