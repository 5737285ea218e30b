import { expect, test } from 'vitest';
import type { Profile } from '../../contracts/profile.ts';
import { loadBasicPair, validPair } from './basicPair.ts';
import { loadProfile } from './runProfile.ts';

const DEV = loadProfile({});
const FAR: Profile = { ...DEV, apiOrigin: 'https://api.shop.example' };
const SHOP: Profile = { ...FAR, name: 'prod' };

const OWN = { ZELMAR_API_BASIC_USER: 'dev', ZELMAR_API_BASIC_PASS: 'p:w' };
const IN_FILE = { ZELMAR_API_BASIC_FILE: '/pair.json' };
const packaged = { origin: 'https://api.shop.example', username: 'shop', password: 'secret' };

function fail(): never {
  throw new Error('EACCES');
}

test.each([
  ['no profile', null, {}, 'none', 'no-profile'],
  ['a far server', FAR, { env: OWN }, 'none', 'dev-pair-loopback-only'],
  ['the own pair', DEV, { env: { ...OWN, ...IN_FILE } }, 'env', null],
  ['nothing set', DEV, { env: { ZELMAR_API_BASIC_USER: 'dev' } }, 'none', 'not-set'],
  ['a pair file', DEV, { env: IN_FILE, readFile: () => '{"username":"dev","password":"p:w"}' }, 'file', null],
  ['a file without a pair', DEV, { env: IN_FILE, readFile: () => '{"username":"dev"}' }, 'none', 'bad-pair-file'],
  ['a broken file', DEV, { env: IN_FILE, readFile: () => '{' }, 'none', 'pair-file-unreadable'],
  ['a file that is not there', DEV, { env: IN_FILE, readFile: fail }, 'none', 'pair-file-unreadable'],
  ['a shop build', SHOP, { env: OWN, readPackaged: () => packaged }, 'bundle', null],
  ['a shop build without a pair', SHOP, { env: OWN }, 'none', 'not-bundled'],
  ['an unreadable record', SHOP, { readPackaged: fail }, 'none', 'bundle-error'],
  [
    'the pair of another server',
    SHOP,
    { readPackaged: () => ({ ...packaged, origin: 'https://uat.example' }) },
    'none',
    'origin-mismatch',
  ],
  ['a record without a pair', SHOP, { readPackaged: () => ({ origin: packaged.origin }) }, 'none', 'bad-bundled-pair'],
])('the access pair is loaded, or the reason is told why there is none: %s', (_case, profile, readers, source, reason) => {
  const loaded = loadBasicPair(profile, readers);
  expect([loaded.source, loaded.reason, loaded.get() !== null]).toEqual([source, reason, source !== 'none']);
});

test('changing the pair that was handed out does not change the loaded pair', () => {
  const loaded = loadBasicPair(DEV, { env: OWN });
  Object.assign(loaded.get() ?? {}, { password: 'changed' });
  expect(loaded.get()).toEqual({ username: 'dev', password: 'p:w' });
});

test.each([
  ['', 'x'],
  ['a:b', 'x'],
  ['a', ''],
  ['a', 'x'.repeat(257)],
  ['a', 'x\n'],
  ['a\x7f', 'x'],
  ['a', 5],
])('the user name %j with the password %j is no access pair', (username, password) => {
  expect(validPair(username, password)).toBeNull();
});
