import { randomBytes } from 'node:crypto';
import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { scannedFiles } from '../../../test/support/scannedFiles.ts';
import type { KeyStore } from '../../platform/index.ts';
import { createKeyProvider, KEY_FILE_NAME, type KeyProviderDeps, type KeyResult } from './keyProvider.ts';

let dir: string;
let keyFile: string;
let store: { available: boolean; backend: string | null; broken: boolean };
let logged: string[];
beforeEach(() => {
  dir = fs.mkdtempSync(join(tmpdir(), 'device-key-'));
  keyFile = join(dir, 'data', KEY_FILE_NAME);
  store = { available: true, backend: 'secret_service', broken: false };
  logged = [];
});
afterEach(() => fs.rmSync(dir, { recursive: true, force: true }));

const seal = (text: string) => Buffer.from(`sealed ${Buffer.from(text).toString('base64')}`);
const unusable = () => Promise.reject(new Error('key store'));
const keyStore: KeyStore = {
  available: async () => store.available,
  backend: async () => store.backend ?? unusable(),
  encrypt: async (text) => (store.broken ? unusable() : seal(text)),
  decrypt: async (bytes) => {
    const [mark, text = ''] = Buffer.from(bytes).toString().split(' ');
    return store.broken || mark !== 'sealed' ? unusable() : Buffer.from(text, 'base64').toString();
  },
};

const provider = (deps: Partial<KeyProviderDeps> = {}) =>
  createKeyProvider({
    keyStore,
    fs,
    keyFile,
    randomBytes,
    platform: 'linux',
    log: (event, data) => logged.push(`${event} ${JSON.stringify(data)}`),
    ...deps,
  });

function keyOf(result: KeyResult): string {
  if (result.state !== 'ready') throw new Error(result.reason);
  return Buffer.from(result.key).toString('hex');
}

it('one key is made for good, also when two callers ask at once', async () => {
  const first = provider();
  const [made, again] = await Promise.all([first.load(), first.load()]);
  expect([made, again]).toMatchObject([{ created: true }, { created: false }]);
  const key = keyOf(made);
  if (made.state === 'ready') made.key.fill(0);
  expect([keyOf(again), keyOf(await first.load())]).toEqual([key, key]);

  // On Windows, only the user can read the folder.
  if (process.platform !== 'win32') expect(fs.statSync(keyFile).mode & 0o777).toBe(0o600);
  expect(fs.readdirSync(join(dir, 'data'))).toEqual([KEY_FILE_NAME]);
  const restarted = await provider().load();
  expect([keyOf(restarted), restarted]).toMatchObject([key, { created: false }]);
  expect(fs.readFileSync(keyFile).includes(Buffer.from(key, 'hex')) || logged.join().includes(key)).toBe(false);
});

it('the key file is read once a virus scanner lets go of it', async () => {
  const key = keyOf(await provider().load());
  expect(keyOf(await provider({ fs: scannedFiles() }).load())).toBe(key);
});

it('a key that could not be saved is not used', async () => {
  store.broken = true;
  const keys = provider();
  await expect(keys.load()).rejects.toThrow('key store');
  store.broken = false;
  expect(await keys.load()).toMatchObject({ state: 'ready', created: true });
});

describe('a key store', () => {
  it.each<[string, Partial<typeof store>, Partial<KeyProviderDeps>, object]>([
    ['none', { available: false }, {}, { state: 'refused', reason: 'encryption-unavailable' }],
    ['a plain file', { backend: 'basic_text' }, {}, { state: 'refused', reason: 'linux-backend-basic_text' }],
    ['one without a name', { backend: null }, {}, { state: 'refused', reason: 'linux-backend-unknown' }],
    ['a plain file that the owner allows', { backend: 'basic_text' }, { ownerAllowsBasicText: true }, { state: 'ready' }],
    ['another system', { backend: 'basic_text' }, { platform: 'darwin' }, { state: 'ready' }],
  ])('is accepted or refused, and the key file stays unchanged: %s', async (_case, state, deps, expected) => {
    await provider().load();
    const before = fs.readFileSync(keyFile);
    Object.assign(store, state);
    expect(await provider(deps).load()).toMatchObject(expected);
    expect(fs.readFileSync(keyFile)).toEqual(before);
  });
});

describe('a key file that can not be read', () => {
  const cases: [string, Buffer | null][] = [
    ['read-failed', null],
    ['empty-key-file', Buffer.alloc(0)],
    ['unwrap-failed', Buffer.from('of another computer')],
    ['bad-key-format', seal('AB'.repeat(32))],
  ];
  it.each(cases)('stays as it is: %s', async (reason, content) => {
    fs.mkdirSync(join(dir, 'data'));
    if (content) fs.writeFileSync(keyFile, content);
    else fs.mkdirSync(keyFile);
    expect(await provider().load()).toMatchObject({ state: 'locked', reason, keyFile });
    expect(await provider().load()).toMatchObject({ state: 'locked', reason });
    if (content) expect(fs.readFileSync(keyFile)).toEqual(content);
  });

  it('is set aside with its database when the user starts afresh', async () => {
    const keys = provider();
    const dbFile = join(dir, 'data', 'pos.db');
    const now = new Date('2026-01-05T09:08:07Z');
    fs.mkdirSync(join(dir, 'data'));
    fs.writeFileSync(keyFile, 'lost');
    fs.writeFileSync(dbFile, 'bills');
    fs.writeFileSync(`${dbFile}-wal`, 'newest bills');

    const { kept, result } = await keys.startFresh({ dbFile, now });
    expect(result).toMatchObject({ state: 'ready', created: true });
    expect(kept).toEqual([
      join(dir, 'data', 'pos.locked-20260105-090807.db'),
      join(dir, 'data', 'pos.locked-20260105-090807.db-wal'),
      `${keyFile}.locked-20260105-090807`,
    ]);
    expect(kept.map((file) => fs.readFileSync(file, 'utf8'))).toEqual(['bills', 'newest bills', 'lost']);
    await expect(keys.startFresh({ dbFile, now })).rejects.toThrow('only allowed when locked (state=ready)');

    fs.writeFileSync(keyFile, 'lost again');
    fs.writeFileSync(dbFile, 'more');
    await expect(provider().startFresh({ dbFile, now })).rejects.toThrow('time stamp already exists');
    expect(fs.readFileSync(dbFile, 'utf8')).toBe('more');
  });
});
