import { expect, test } from 'vitest';
import { checkReleaseManifest, resolveLatestInstaller } from './newestInstaller.ts';

const MANIFEST = { format: 'zelmar-desktop-release/1', channel: 'stable', version: '2.1.0', file: 'Zelmar-2.1.0.exe' };
const manifest = (changes: object = {}) => JSON.stringify({ ...MANIFEST, ...changes });

test.each([
  ['  ', 'empty'],
  [manifest({ pad: 'x'.repeat(16 * 1024) }), 'empty'],
  ['<!doctype html>', 'json'],
  ['[]', 'format'],
  [manifest({ format: 'zelmar-desktop-release/2' }), 'format'],
  [manifest({ channel: 'nightly' }), 'format'],
  [manifest({ version: '2.1.0-beta' }), 'version'],
  [manifest({ version: 'v2.1.0' }), 'version'],
  [manifest({ file: '../Setup.exe' }), 'file'],
  [manifest({ file: '.exe' }), 'file'],
])('a wrong manifest is refused: %s', (text, reason) => expect(checkReleaseManifest(text)).toEqual({ ok: false, reason }));

/** A web host with these files; a plain text is served as an HTML page. */
const host = (files: Readonly<Record<string, string | Response>>) =>
  (async (url: string) => {
    const file = files[url];
    if (file === undefined) return new Response('', { status: 404 });
    return typeof file === 'string' ? new Response(file, { headers: { 'content-type': 'text/html; charset=utf-8' } }) : file;
  }) as typeof fetch;
const STABLE = '/pos/desktop/stable.json';
const FIXED = '/pos/desktop/Zelmar-POS-Setup-latest.exe';
const program = () => new Response(null, { headers: { 'content-type': 'application/octet-stream' } });

test('the newest installer is the one in the manifest, also when that names no channel', async () => {
  const { channel: _channel, ...rest } = MANIFEST;
  expect(await resolveLatestInstaller(host({ [STABLE]: JSON.stringify(rest) }))).toEqual({
    status: 'ready',
    version: '2.1.0',
    url: '/pos/desktop/Zelmar-2.1.0.exe',
    fixedName: false,
  });
});

test.each([
  ['stands under its fixed name', { [FIXED]: program() }, { status: 'ready', version: '', url: FIXED, fixedName: true }],
  ['is a page that the host gives for everything', { [STABLE]: '<p>', [FIXED]: '<p>' }, { status: 'none', reason: 'json' }],
  ['is nowhere', {}, { status: 'none', reason: 'http' }],
])('without a manifest the installer %s', async (_what, files, found) => {
  expect(await resolveLatestInstaller(host(files))).toEqual(found);
});

test('without a connection no installer is found', async () => {
  const cut: typeof fetch = () => Promise.reject(new TypeError('offline'));
  expect(await resolveLatestInstaller(cut)).toEqual({ status: 'none', reason: 'network' });
});
