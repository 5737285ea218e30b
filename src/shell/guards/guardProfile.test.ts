import { describe, expect, it, test } from 'vitest';
import type { Profile } from '../../contracts/profile.ts';
import type { Environment } from '../../core/config/runProfile.ts';
import { cspFor } from './contentPolicy.ts';
import { externalConfig, imageOriginsOf, windowHardening, withExternal } from './guardProfile.ts';

const dev: Profile = {
  name: 'dev',
  apiOrigin: 'https://api.shop.example',
  apiBasePath: '',
  pushEnabled: false,
  allowedOrigins: ['https://api.shop.example'],
  userDataDir: '/data',
};
const shop: Profile = { ...dev, name: 'prod', bundled: true, storeBase: 'https://store.example/s' };
const ONLINE = { ZELMAR_OWNER_ONLINE_OK: '1' };

describe('origins that the owner has set', () => {
  it('are reduced to clean origins, each once, and used only with the owner’s approval', () => {
    const ZELMAR_IMAGE_ORIGINS =
      ' https://Photos.example/a?b=c ,, https://photos.example, http://old.example:80/x, https://u:p@x.example, ftp://x, nonsense';
    expect(externalConfig({ ...ONLINE, ZELMAR_IMAGE_ORIGINS }, dev).imageOrigins).toEqual([
      'https://photos.example',
      'http://old.example',
    ]);
    expect(externalConfig({ ZELMAR_IMAGE_ORIGINS, ZELMAR_OWNER_ONLINE_OK: 'yes' }, dev).imageOrigins).toEqual([]);
  });

  it('must use https for payments and downloads, except on this computer', () => {
    const list = 'http://pay.example, http://localhost:5400/x, http://[::1]:1, https://pay.example:8443';
    const config = (env: Environment) =>
      externalConfig({ ...env, ZELMAR_PAYMENT_ORIGINS: list, ZELMAR_DOWNLOAD_ORIGINS: list }, dev);
    expect(config(ONLINE).paymentOrigins).toEqual(['http://localhost:5400', 'http://[::1]:1', 'https://pay.example:8443']);
    expect(config({}).downloadOrigins).toEqual(['http://localhost:5400', 'http://[::1]:1']);
  });

  test.each<[Environment, Profile, string]>([
    [{}, dev, 'http://localhost:5300'],
    [{}, { ...dev, name: 'uat' }, ''],
    [{ ZELMAR_STORE_BASE_URL: ' ' }, shop, 'https://store.example/s'],
    [{ ...ONLINE, ZELMAR_STORE_BASE_URL: 'https://other.example/a//?q=1#x' }, shop, 'https://other.example/a'],
    [{ ZELMAR_STORE_BASE_URL: 'https://other.example' }, shop, ''],
    [{ ZELMAR_STORE_BASE_URL: 'nonsense' }, dev, ''],
  ])('set the address of the store (%#)', (env, profile, storeBase) => {
    expect(externalConfig(env, profile).storeBase).toBe(storeBase);
  });
});

it('the API comes first among the picture origins, in the list and in the content policy', () => {
  const env = { ...ONLINE, ZELMAR_IMAGE_ORIGINS: 'https://photos.example,https://api.shop.example' };
  const origins = imageOriginsOf(withExternal(dev, externalConfig(env, dev)));
  expect(origins).toEqual(['https://api.shop.example', 'https://photos.example']);
  expect(cspFor(origins)).toContain(
    "; img-src 'self' app-img: data: blob: https://api.shop.example https://photos.example; font",
  );
});

it('every page has the same content policy, which an invalid picture origin cannot widen', () => {
  expect(cspFor()).toBe(
    "default-src 'none'; script-src 'self'; style-src 'self' 'unsafe-inline'; img-src 'self' app-img: data: blob:; " +
      "font-src 'self'; connect-src 'self'; frame-src 'none'; object-src 'none'; base-uri 'none'; form-action 'none'",
  );
  expect(cspFor(["https://x.example; script-src 'unsafe-eval'", 'data:x', 'https://*.example', 'x'])).toBe(cspFor());
});

it('a shop has no developer tools, and only a development copy has the port for tests', () => {
  expect([dev, { ...shop, name: 'uat' as const }, shop].map(windowHardening)).toMatchObject([
    { devTools: true, devPort: true },
    { devTools: true, devPort: false },
    { devTools: false, devPort: false },
  ]);
});
