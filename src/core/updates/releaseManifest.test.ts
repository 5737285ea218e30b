import { generateKeyPairSync, sign } from 'node:crypto';
import { expect, it } from 'vitest';
import { createReleases } from '../../../sandbox/http/releases.ts';
import { MAX_MANIFEST_LENGTH } from '../../rules/updates/releaseFile.ts';
import { type ReleaseRule, verifyManifest } from './releaseManifest.ts';

const { privateKey } = generateKeyPairSync('ed25519');
const releases = createReleases(privateKey);
const ours = { id: 'shop', key: releases.publicKey };
const stranger = { id: 'stranger', key: createReleases().publicKey };
const rule: ReleaseRule = { keys: [ours], appId: 'com.zelmar.pos.dev', channel: 'stable' };

const base64 = (bytes: number) => Buffer.alloc(bytes).toString('base64');
const signatureOf = (bytes: Uint8Array) => sign(null, bytes, privateKey).toString('base64');
const check = (bytes: Uint8Array, changes: Partial<ReleaseRule> = {}, signature = signatureOf(bytes)) => {
  const checked = verifyManifest(bytes, signature, { ...rule, ...changes });
  return checked.ok ? checked.manifest : checked.reason;
};
function manifest(changes: object = {}): Buffer {
  const installer = Buffer.from('setup').toString('base64');
  return Buffer.from(JSON.stringify(releases.publish({ version: '2.0.5', installer, manifest: changes }, 0)));
}

it('takes a release that one of the trusted keys signed', () => {
  const broken = { id: 'broken', key: base64(31) };
  expect(check(manifest({ minimumVersion: '2.0.0', graceHours: 1.6, secret: 1 }), { keys: [broken, stranger, ours] })).toEqual({
    product: 'com.zelmar.pos.dev',
    channel: 'stable',
    version: '2.0.5',
    minimumVersion: '2.0.0',
    file: 'Zelmar-POS-Setup-2.0.5-x64.exe',
    size: 5,
    sha512: expect.stringMatching(/^.{86}==$/),
    releasedAt: '1970-01-01T00:00:00.000Z',
    graceHours: 2,
    keyId: 'shop',
  });
  for (const graceHours of [0.4, 0, 721, 'abc', null]) {
    expect(check(manifest({ graceHours, releasedAt: 5 })), String(graceHours)).toMatchObject({
      graceHours: null,
      releasedAt: '',
    });
  }
});

it.each<[string, object]>([
  ['manifest-format', { format: 'zelmar-desktop-release/2' }],
  ['other-product', { product: 'com.zelmar.pos' }],
  ['other-channel', { channel: 'beta' }],
  ['bad-version', { version: '2.0' }],
  ['bad-minimum', { minimumVersion: '' }],
  ['bad-file-name', { file: '../setup.exe' }],
  ['bad-file-name', { file: 'folder/setup.exe' }],
  ['bad-file-name', { file: '.setup.exe' }],
  ['bad-file-name', { file: 'setup.exe\n' }],
  ['bad-file-name', { file: 'setup.msi' }],
  ['bad-size', { size: 0 }],
  ['bad-size', { size: 2 ** 30 + 1 }],
  ['bad-size', { size: '5' }],
  ['bad-hash', { sha512: base64(63) }],
])('refuses a signed release for its %s (%o)', (reason, change) => {
  expect(check(manifest(change))).toBe(reason);
});

it('a manifest without a valid signature is refused before it is read', () => {
  const good = manifest();
  const changed = Buffer.from(good.toString().replace('2.0.5', '2.0.6'));
  const signature = signatureOf(good);
  expect(check(good, { keys: [stranger] })).toBe('bad-signature');
  expect(check(good, { keys: [] })).toBe('bad-signature');
  expect(check(changed, {}, signature)).toBe('bad-signature');
  const signed = Buffer.from(signature, 'base64');
  for (const other of [signed.subarray(1), Buffer.concat([signed, Buffer.alloc(1)])]) {
    expect(check(good, {}, other.toString('base64'))).toBe('bad-signature');
  }
  expect(check(good, {}, ` ${signature}\r\n`)).toMatchObject({ keyId: 'shop' });
  expect(check(Buffer.from('{'))).toBe('manifest-json');
});

it('takes a manifest of 16 KiB and not a byte more', () => {
  const room = MAX_MANIFEST_LENGTH - manifest({ pad: '' }).length;
  expect(check(manifest({ pad: 'x'.repeat(room) }))).toMatchObject({ version: '2.0.5' });
  expect(check(manifest({ pad: 'x'.repeat(room + 1) }))).toBe('manifest-size');
  expect(check(Buffer.alloc(0))).toBe('manifest-size');
});
