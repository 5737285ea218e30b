import { generateKeyPairSync } from 'node:crypto';
import fs, { existsSync, globSync, mkdtempSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { UpdateChannel } from '../../src/contracts/autoUpdate.ts';
import { RELEASE_FILE, SIGNATURE_FILE, verifyReleaseDir } from '../../src/core/updates/releaseFiles.ts';
import { findMakensis } from './installer.ts';
import { packProgram } from './program.ts';
import { readSigningKey, SIGNING_KEY_ENV, signRelease } from './release.ts';
import { readSettings } from './settings.ts';

const { privateKey, publicKey } = generateKeyPairSync('ed25519');
const pem = String(privateKey.export({ type: 'pkcs8', format: 'pem' }));
const key = Buffer.from(publicKey.export({ format: 'jwk' }).x ?? '', 'base64url').toString('base64');
const whole = {
  name: 'prod',
  apiOrigin: 'https://api.example.com',
  accessPair: { username: 'till', password: 'secret' },
  updateUrl: 'https://example.com/releases',
  releaseKeys: [{ id: '2027', key }],
  storeBase: 'https://shops.example.com',
  helpUrl: '',
};

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'package ü '));
});
afterEach(() => rmSync(folder, { recursive: true, force: true }));

describe('settings', () => {
  it.each([
    ['no JSON', '{"name": "prod",', 'This is no JSON record.'],
    ['forgotten lines', { storeBase: undefined, helpUrl: undefined }, 'Missing: storeBase, helpUrl.'],
    ['a name that is mistyped', { graceHours: 24 }, 'There is no setting graceHours.'],
    ['a developer’s profile', { name: 'dev' }, 'Build profile: name must be uat or prod'],
    ['a server in clear', { apiOrigin: 'http://api.example.com' }, 'Build profile: apiOrigin must use https'],
    ['an update folder in clear', { updateUrl: 'http://example.com' }, 'Build profile: updateUrl must use https'],
    ['a grace of no hours', { updateGraceHours: 0 }, 'updateGraceHours must be a number from 1 to 720.'],
    ['half an access pair', { accessPair: { username: 'till' } }, 'accessPair needs a username without a colon and a password.'],
    ['nobody’s releases', { releaseKeys: [] }, 'releaseKeys needs one key at least, or no till ever takes an update.'],
    ['half a key', { releaseKeys: [{ id: 'a', key: 'AAAA' }] }, 'The key a of releaseKeys is no raw Ed25519 key in base64.'],
    ['an address for a domain', { linkHosts: ['https://a.example'] }, 'linkHosts is a list of domains, as "example.com".'],
  ])('with %s are refused with a message that names the mistake', (_, change, words) => {
    const json = typeof change === 'string' ? change : JSON.stringify({ ...whole, ...change });
    expect(() => readSettings(json)).toThrow(words);
  });
});

describe('the packed program', () => {
  it('contains its settings and the files of all threads that it starts', async () => {
    await packProgram(folder, '9.8.7', readSettings(JSON.stringify(whole))); // fails when it reads others
    const starts = globSync('src/**/*.js', { cwd: folder }).flatMap((file) => {
      const text = readFileSync(join(folder, file), 'utf8');
      return [...text.matchAll(/new URL\("(\.[^"]+)", import\.meta\.url\)/g)].map(([, to = '']) => join(dirname(file), to));
    });
    expect(starts.length).toBeGreaterThan(2);
    expect(starts.filter((file) => !existsSync(join(folder, file)))).toEqual([]);
  });
});

describe('a release', () => {
  const release = {
    appId: 'com.zelmar.pos',
    version: '2.0.1',
    channel: UpdateChannel.Stable,
    minimumVersion: null,
    releasedAt: '',
  };
  const rule = { keys: [{ id: '2027', key }], appId: release.appId, channel: release.channel };

  it('is accepted by the till, but not after its installer was changed', async () => {
    const installer = join(folder, 'Zelmar-POS-Setup-2.0.1-x64.exe');
    writeFileSync(installer, 'MZ');
    const [signature = '', manifest = ''] = await signRelease(installer, release, privateKey, rule.keys);
    renameSync(manifest, join(folder, RELEASE_FILE)); // named as the till stores them
    renameSync(signature, join(folder, SIGNATURE_FILE));
    expect(await verifyReleaseDir(fs, folder, rule)).toMatchObject({ ok: true, file: installer, manifest: { version: '2.0.1' } });
    writeFileSync(installer, 'ZM');
    expect(await verifyReleaseDir(fs, folder, rule)).toEqual({ ok: false, reason: 'hash-mismatch' });
  });

  it('needs a signing key that the tills know, which is removed from the environment once it is read', () => {
    const env: NodeJS.ProcessEnv = { [SIGNING_KEY_ENV]: pem };
    expect(readSigningKey(undefined, env, rule.keys).equals(privateKey)).toBe(true);
    expect(env).toEqual({});
    expect(() => readSigningKey(undefined, env, rule.keys)).toThrow('No signing key');
    const other = { id: 'x', key: Buffer.alloc(32, 1).toString('base64') };
    expect(() => readSigningKey(undefined, { [SIGNING_KEY_ENV]: pem }, [other])).toThrow('No till would take this release');
    const spoilt = pem.replace('MC4', 'MC5');
    const told = () => readSigningKey(undefined, { [SIGNING_KEY_ENV]: spoilt }, rule.keys);
    expect(told).toThrow('The signing key must be an Ed25519 key in PEM');
  });

  it('cannot be built without its packaging program, and the error tells how to install it', () => {
    expect(() => findMakensis({ PATH: folder })).toThrow('sudo apt-get install nsis');
  });
});
