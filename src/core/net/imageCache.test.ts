import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { type LoopbackServer, serveHttp } from '../../../test/support/loopback.ts';
import { request } from './httpClient.ts';
import { createImageCache, IMAGE_MAX_BYTES, type ImageCacheDeps, imageKeyOf } from './imageCache.ts';

const PNG = Buffer.from('89504e470d0a1a0a', 'hex');
const NOW = Date.UTC(2026, 2, 5);

let dataDir: string;
let server: LoopbackServer;
let asked: { url: string | undefined; headers: string[] }[];

beforeEach(async () => {
  dataDir = fs.mkdtempSync(join(tmpdir(), 'images-'));
  asked = [];
  server = await serveHttp((req, res) => {
    asked.push({ url: req.url, headers: req.rawHeaders });
    const status = Number(/status=(\d+)/.exec(req.url ?? '')?.[1] ?? 200);
    const type = req.url?.includes('page') ? 'text/html' : 'Image/PNG';
    const big = req.url?.includes('big');
    res.writeHead(status, { 'Content-Type': type, Location: '/other.png' });
    res.end(req.url?.includes('empty') || status === 304 ? undefined : big ? Buffer.alloc(IMAGE_MAX_BYTES + 1) : PNG);
  });
});
afterEach(async () => {
  await server.stop();
  fs.rmSync(dataDir, { recursive: true, force: true });
});

function cache(deps: Partial<ImageCacheDeps> = {}) {
  return createImageCache({
    dataDir,
    fs,
    origins: () => [server.origin],
    isOnline: () => true,
    request,
    now: () => NOW,
    ...deps,
  });
}

it('fetches a picture once, without credentials, and serves it offline from then on', async () => {
  const url = `${server.origin}/a.png?v=1`;
  const images = cache();
  const [first, second] = await Promise.all([images.get({ url }), images.get({ url: url.replace('http:', 'HTTP:') })]);
  expect([first, second]).toEqual([
    { bytes: new Uint8Array(PNG), cachedAt: NOW },
    { bytes: new Uint8Array(PNG), cachedAt: NOW },
  ]);
  expect(asked).toHaveLength(1);
  expect(asked[0]?.headers.filter((_, at) => at % 2 === 0)).toEqual(['Accept', 'Host', 'Connection']);

  const later = cache({ isOnline: () => false, now: () => NOW + 60_000 });
  expect(await later.get({ url })).toEqual({ bytes: PNG, cachedAt: null });
  await expect.poll(() => fs.statSync(join(later.dir, imageKeyOf(url))).mtimeMs).toBe(NOW + 60_000);
  expect(await later.get({ url: `${server.origin}/b.png` })).toBeNull();
  expect(asked).toHaveLength(1);
});

it.each([
  ['/x.png?status=404', { status: 404, networkError: null }],
  ['/x.png?status=302', { status: 302, networkError: null }],
  ['/x.png?status=304', { status: 304, networkError: null }],
  ['/page.png', { status: 200, networkError: null }],
  ['/empty.png', { status: 200, networkError: null }],
  ['/big.png', { status: null, networkError: 'reset' }],
])('%s is no picture and is not kept', async (path, logged) => {
  const lines: unknown[] = [];
  const images = cache({ log: (event, data) => lines.push([event, data]) });
  expect(await images.get({ url: server.origin + path })).toBeNull();
  expect(lines).toEqual([['image-cache-miss', logged]]);
  expect(asked).toHaveLength(1);
  expect(fs.existsSync(images.dir)).toBe(false);
});

it('sends no request for an address that is not allowed', async () => {
  const urls = [
    `${server.origin}/${'x'.repeat(2_049 - server.origin.length - 1)}`,
    server.origin.replace('://', '://shop@'),
    'file:///etc/hosts',
    'http://127.0.0.1:1/a.png',
    '../../a.png',
  ];
  for (const url of urls) expect(await cache().get({ url }), url).toBeNull();
  expect(server.connections()).toBe(0);
});

it('deletes the pictures unused for longest, and leaves other files alone', async () => {
  const images = cache({ maxTotalBytes: 100 });
  fs.mkdirSync(images.dir);
  const name = (digit: string) => digit.repeat(64);
  ['1', '2', '3', '4'].forEach((digit, age) => {
    fs.writeFileSync(join(images.dir, name(digit)), Buffer.alloc(30));
    fs.utimesSync(join(images.dir, name(digit)), NOW / 1000, NOW / 1000 - age);
  });
  fs.writeFileSync(join(images.dir, `${name('5')}.7.tmp`), Buffer.alloc(500));
  await Promise.all([images.prune(), images.prune()]);
  expect(fs.readdirSync(images.dir).sort()).toEqual([name('1'), name('2'), name('3'), `${name('5')}.7.tmp`]);
});

it('shows a picture that it can not store', async () => {
  fs.writeFileSync(join(dataDir, 'img-cache'), 'a file in the way');
  expect(await cache().get({ url: `${server.origin}/a.png` })).toMatchObject({ cachedAt: NOW });
});
