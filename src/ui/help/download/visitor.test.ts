import { expect, test } from 'vitest';
import { deviceKindOf, downloadModeOf, installerTargetOf, latestPlatformOf, signInPathOf } from './visitor.ts';

test.each([
  ['', '#downloadLatest', 'win64', 'win64'],
  ['', '#downloadLatest/ANDROID', 'android', 'android'],
  ['', '#downloadLatest?platform=mac', 'mac', 'apps'],
  ['/pos/download/latest/Win64/', '#dashboard', 'win64', 'win64'],
  ['/pos/download/', '', null, 'apps'],
  ['', '#downloadLatestNews', null, 'apps'],
])('the address %s%s asks for the app for %s', (path, hash, platform, target) => {
  expect(latestPlatformOf({ path, hash })).toBe(platform);
  expect(installerTargetOf(platform)).toBe(target);
});

test.each([
  ['Mozilla/5.0 (Linux; Android 14; Pixel)', 5, 'android', 'play'],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X)', 5, 'ios', 'web'],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X)', 0, 'pc', 'qr'],
  ['Opera/9.80 (J2ME/MIDP; Opera Mini/9)', 0, 'phone', 'play'],
  ['Mozilla/5.0 (Windows NT 10.0; Win64)', 10, 'pc', 'qr'],
] as const)('the browser %s with %i touch points runs on a device of the kind %s', (userAgent, touchPoints, kind, mode) => {
  expect(deviceKindOf(userAgent, touchPoints)).toBe(kind);
  expect(downloadModeOf(kind)).toBe(mode);
});

test.each([
  ['app', '/app/auth/'],
  ['/app/', '/app/auth/'],
  [' ', '/auth/'],
])('with the base path "%s", the sign-in page is at %s', (base, path) => expect(signInPathOf(base)).toBe(path));
