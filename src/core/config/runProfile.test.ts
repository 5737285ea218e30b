import { describe, expect, test } from 'vitest';
import { isLoopbackOrigin, normaliseBasePath, toOrigin, updateUrlFrom } from './addresses.ts';
import { APP_ID, graceFrom, loadProfile, shopDataDir } from './runProfile.ts';

describe('a development checkout', () => {
  test('works against a server on this computer, without uploading, when nothing is set', () => {
    expect(loadProfile({})).toEqual({
      name: 'dev',
      apiOrigin: 'http://localhost:5164',
      apiBasePath: '',
      pushEnabled: false,
      allowedOrigins: ['http://localhost:5164'],
      userDataDir: 'D:/build/dsk-userdata/dev',
      updateUrl: '',
      helpUrl: '',
      updateGraceHours: 24,
      appId: APP_ID.dev,
      bundled: false,
    });
  });

  test.each([
    [{ ZELMAR_PROFILE: 'shop' }, 'Unknown profile: shop'],
    [{ ZELMAR_PROFILE: ' UAT ' }, 'Profile uat needs owner approval'],
    [{ ZELMAR_PROFILE: 'uat', ZELMAR_OWNER_ONLINE_OK: 'true' }, 'Profile uat needs owner approval'],
    [{ ZELMAR_API_ORIGIN: 'http://10.0.0.5' }, 'Non-local server needs owner approval'],
    [{ ZELMAR_API_ORIGIN: 'http://10.0.0.5', ZELMAR_OWNER_ONLINE_OK: '1' }, 'A non-local server must use https'],
    [{ ZELMAR_API_ORIGIN: 'ftp://shop.example' }, 'API origin must be http(s): ftp://shop.example'],
    [{ ZELMAR_API_ORIGIN: 'shop' }, 'Invalid API origin: shop'],
    [{ ZELMAR_API_BASE_PATH: 'pos' }, 'Invalid API base path'],
  ])('does not start with %o', (env, message) => {
    expect(() => loadProfile(env)).toThrow(message);
  });

  test('uses another server when the owner approves it, and uploads when the owner switches that on', () => {
    const profile = loadProfile({
      ZELMAR_PROFILE: 'uat',
      ZELMAR_API_ORIGIN: 'https://Shop.Example:443/path?query',
      ZELMAR_API_BASE_PATH: '/pos/api/',
      ZELMAR_OWNER_ONLINE_OK: '1',
      ZELMAR_OWNER_PUSH_OK: '1',
      ZELMAR_USER_DATA_DIR: '/data',
      ZELMAR_UPDATE_URL: 'https://shop.example/updates/',
    });
    expect(profile).toMatchObject({
      name: 'uat',
      apiOrigin: 'https://shop.example',
      apiBasePath: '/pos/api',
      allowedOrigins: ['https://shop.example'],
      pushEnabled: true,
      userDataDir: '/data',
      updateUrl: 'https://shop.example/updates',
    });
  });
});

test.each([
  ['http://localhost:5164', true],
  ['https://127.0.0.1', true],
  ['http://[::1]:80', true],
  ['http://localhost.evil.example', false],
  ['file://localhost/etc', false],
  ['localhost', false],
])('%s is on this computer: %s', (address, loopback) => {
  expect(isLoopbackOrigin(address)).toBe(loopback);
});

test('an address is reduced to its origin, without user, path, query and default port', () => {
  expect(toOrigin('  HTTP://user:secret@Shop.Example:80/a?b#c ')).toBe('http://shop.example');
});

test.each([null, undefined, '', ' / ', '///'])('the base path %o counts as empty', (value) => {
  expect(normaliseBasePath(value)).toBe('');
});

test.each(['pos/api', '//x', '/a/../b', '/a/./b', '/a//b', '/a b', '/%2e%2e', '/a?b', `/${'a'.repeat(100)}`])(
  'base path %s is refused',
  (value) => {
    expect(() => normaliseBasePath(value)).toThrow('Invalid API base path');
  },
);

test.each([
  ['https://shop.example/help/', true, 'https://shop.example/help'],
  ['https://shop.example/help', false, ''],
  ['http://shop.example/help', true, ''],
  ['http://localhost:5300/help', false, 'http://localhost:5300/help'],
  ['https://user@shop.example', true, ''],
  ['https://shop.example/?version=1', true, ''],
  ['not an address', true, ''],
])('the update address %s, with the owner’s approval %s, is read as "%s"', (value, approved, address) => {
  expect(updateUrlFrom(value, approved)).toBe(address);
});

test.each([
  [0, 24],
  [1, 1],
  [1.5, 2],
  ['48', 48],
  [720, 720],
  [721, 24],
  ['soon', 24],
])('a grace period of %s hours is read as %d', (value, hours) => {
  expect(graceFrom(value)).toBe(hours);
});

test('a shop build keeps its data in the user’s local Windows folder, and does not start without one', () => {
  expect(shopDataDir('prod', { LOCALAPPDATA: 'C:\\Users\\till\\AppData\\Local' })).toBe(
    'C:\\Users\\till\\AppData\\Local\\Zelmar POS',
  );
  expect(shopDataDir('uat', { LOCALAPPDATA: ' ', USERPROFILE: 'C:\\Users\\till' })).toBe(
    'C:\\Users\\till\\AppData\\Local\\Zelmar POS UAT',
  );
  for (const env of [{}, { LOCALAPPDATA: 'AppData\\Local' }]) {
    expect(() => shopDataDir('prod', env)).toThrow('The Windows app data folder is not available');
  }
  expect(() => shopDataDir('dev', { LOCALAPPDATA: 'C:\\x' })).toThrow('No shop data folder for profile dev');
});
