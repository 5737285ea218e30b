import { expect, test } from 'vitest';
import { validateBuildProfile } from './buildProfile.ts';
import { APP_ID, loadProfile, profileFromBuild } from './runProfile.ts';
import { checkImageOrigins, checkWorkerProfile, WorkerProfileRefused } from './workerProfile.ts';

const DEV = { ...loadProfile({ ZELMAR_USER_DATA_DIR: '/data' }) };
const BUILD = validateBuildProfile({
  name: 'uat',
  apiOrigin: 'https://api.shop.example',
  storeBase: 'https://store.shop.example',
  updateGraceHours: 48,
  appId: APP_ID.uat,
});
const SHOP = { ...profileFromBuild(BUILD, { ZELMAR_USER_DATA_DIR: '/data' }) };
const APPROVED = { ZELMAR_OWNER_ONLINE_OK: '1' };

test('the worker accepts a valid profile, and drops its help address', () => {
  const { helpUrl, ...rest } = DEV;
  expect(checkWorkerProfile(DEV, {})).toEqual({ ...rest, storeBase: '' });
});

test('a shop build needs no approval, and its packaged settings overrule the start message', () => {
  const checked = checkWorkerProfile({ ...SHOP, storeBase: 'https://evil.example', updateGraceHours: 1 }, {}, BUILD);
  expect(checked).toMatchObject({ storeBase: 'https://store.shop.example', updateGraceHours: 48, bundled: true });
});

test.each([
  [null, {}, undefined, 'missing'],
  [{ ...DEV, name: 'shop' }, {}, undefined, 'unknown-name'],
  [{ ...DEV, apiOrigin: 'localhost' }, {}, undefined, 'bad-origin'],
  [{ ...DEV, apiOrigin: 'http://localhost:5164/' }, {}, undefined, 'origin-not-clean'],
  [{ ...DEV, allowedOrigins: [DEV.apiOrigin, DEV.apiOrigin] }, {}, undefined, 'allow-list'],
  [{ ...DEV, allowedOrigins: ['https://evil.example'] }, {}, undefined, 'allow-list'],
  [{ ...DEV, apiBasePath: '/../x' }, {}, undefined, 'bad-base-path'],
  [SHOP, {}, undefined, 'build-profile-mismatch'],
  [{ ...SHOP, apiBasePath: '/other' }, APPROVED, BUILD, 'build-profile-mismatch'],
  [{ ...SHOP, bundled: false }, {}, BUILD, 'non-local-server-needs-owner'],
  [
    { ...DEV, apiOrigin: 'http://10.0.0.5', allowedOrigins: ['http://10.0.0.5'] },
    APPROVED,
    undefined,
    'non-local-server-needs-https',
  ],
  [{ ...DEV, name: 'prod' }, {}, undefined, 'profile-needs-owner'],
])('the profile %o with the environment %o is refused', (profile, env, build, reason) => {
  const check = () => checkWorkerProfile(profile, env, build);
  expect(check).toThrow(WorkerProfileRefused);
  expect(check).toThrow(expect.objectContaining({ code: 'WORKER_PROFILE_REFUSED', reason }));
});

test('at most twenty valid image origins are kept, those of other computers only with approval', () => {
  const mixed = ['http://localhost:1', 'http://localhost:1', 'http://localhost:2/a', 'https://img.example', 7, 'nonsense'];
  expect(checkImageOrigins(mixed, {})).toEqual(['http://localhost:1']);
  expect(checkImageOrigins(mixed, APPROVED)).toEqual(['http://localhost:1', 'https://img.example']);
  expect(checkImageOrigins('http://localhost:1', {})).toEqual([]);
  const many = Array.from({ length: 25 }, (_, port) => `http://localhost:${port + 1}`);
  expect(checkImageOrigins(many, {})).toEqual(many.slice(0, 20));
});
