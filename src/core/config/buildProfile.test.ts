import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { loadBuildProfile, validateBuildProfile } from './buildProfile.ts';
import { APP_ID, loadProfile } from './runProfile.ts';

const SHOP = {
  name: 'prod',
  apiOrigin: 'https://api.shop.example/',
  apiBasePath: '/pos/',
  pushEnabled: true,
  storeBase: 'https://store.shop.example/',
  updateUrl: 'https://shop.example/updates/',
  helpUrl: '',
  updateGraceHours: 1000,
  appId: APP_ID.prod,
};

let dir: string;
beforeEach(() => {
  dir = mkdtempSync(join(tmpdir(), 'zelmar-build-'));
});
afterEach(() => rmSync(dir, { recursive: true, force: true }));

test('a shop build takes its settings from its package; the environment can change only the data folder', () => {
  const file = join(dir, 'profile.json');
  writeFileSync(file, JSON.stringify(SHOP));
  const profile = loadProfile(
    {
      ZELMAR_USER_DATA_DIR: '/data',
      ZELMAR_PROFILE: 'dev',
      ZELMAR_API_ORIGIN: 'https://evil.example',
      ZELMAR_OWNER_ONLINE_OK: '1',
    },
    { buildProfile: loadBuildProfile(file) },
  );
  expect(profile).toEqual({
    name: 'prod',
    apiOrigin: 'https://api.shop.example',
    apiBasePath: '/pos',
    pushEnabled: true,
    allowedOrigins: ['https://api.shop.example'],
    userDataDir: '/data',
    storeBase: 'https://store.shop.example',
    updateUrl: 'https://shop.example/updates',
    helpUrl: '',
    updateGraceHours: 24,
    appId: APP_ID.prod,
    bundled: true,
  });
});

test('without a build profile the program is a development checkout; an unreadable profile is an error', () => {
  expect(loadBuildProfile(join(dir, 'none.json'))).toBeUndefined();
  expect(() => loadBuildProfile(dir)).toThrow('Build profile: could not be read');
  const file = join(dir, 'profile.json');
  writeFileSync(file, '{"name":');
  expect(() => loadBuildProfile(file)).toThrow('Build profile: bad JSON');
});

test.each([
  [null, 'Build profile: missing'],
  [[SHOP], 'Build profile: missing'],
  [{ ...SHOP, name: 'dev' }, 'Build profile: name must be uat or prod'],
  [{ ...SHOP, apiOrigin: 'https://api.shop.example/pos' }, 'Build profile: apiOrigin must be an origin only'],
  [{ ...SHOP, apiOrigin: 'https://API.shop.example' }, 'Build profile: apiOrigin must be an origin only'],
  [{ ...SHOP, apiOrigin: 'http://api.shop.example' }, 'Build profile: apiOrigin must use https'],
  [{ ...SHOP, appId: APP_ID.uat }, `Build profile: appId must be ${APP_ID.prod}`],
  [{ ...SHOP, apiBasePath: 'pos' }, 'Invalid API base path'],
  [{ ...SHOP, storeBase: 'http://store.shop.example' }, 'Build profile: storeBase must use https'],
  [{ ...SHOP, updateUrl: 'https://me:pw@shop.example' }, 'Build profile: bad updateUrl'],
  [{ ...SHOP, helpUrl: 'help' }, 'Build profile: bad helpUrl'],
])('the build profile %o is refused', (value, message) => {
  expect(() => validateBuildProfile(value)).toThrow(message);
});

test('uploading is on only for the JSON value true, and a server on this computer may be plain http', () => {
  const value = { ...SHOP, pushEnabled: 'true', apiOrigin: 'http://127.0.0.1:5164' };
  expect(validateBuildProfile(value)).toMatchObject({ pushEnabled: false, apiOrigin: 'http://127.0.0.1:5164' });
});
