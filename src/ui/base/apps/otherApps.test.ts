import { expect, test } from 'vitest';
import { appsOf, otherAppsOf } from './otherApps.ts';

const ALL = { phoneAppUrl: 'https://a.example/', webAppUrl: 'https://w.example/', desktopDownloadUrl: 'https://d.example/' };
const NONE = { phoneAppUrl: '', webAppUrl: '', desktopDownloadUrl: '' };

test('each device is offered the apps for the others, but none without an address', () => {
  const ids = (apps: ReturnType<typeof appsOf>) => apps.map(({ id }) => id).join(' ');
  expect(ids(appsOf(ALL, true))).toBe('android windows web');
  expect(ids(otherAppsOf(ALL, true))).toBe('android web');
  expect(ids(otherAppsOf(ALL, false))).toBe('android windows');
  expect(ids(appsOf(NONE, true))).toBe('windows');
  expect(ids(otherAppsOf(NONE, true))).toBe('');
});
