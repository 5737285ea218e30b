import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, it, test, vi } from 'vitest';
import { appImgUrlFor } from '../core/net/appImageAddress.ts';
import type { SchemeHandler } from '../platform/index.ts';
import { createAppScheme, createImageScheme, imageTypeOf, mimeOf, remoteOfAppImg } from './schemes.ts';

const get = async (handler: SchemeHandler, url: string) => {
  const { status, headers, body } = await handler({ url, method: 'GET', headers: {} });
  return { status, type: headers['content-type'], text: Buffer.from(body).toString(), headers };
};

describe('files of the program', () => {
  let dir: string;
  let serve: SchemeHandler;

  beforeAll(async () => {
    dir = await mkdtemp(join(tmpdir(), 'pages-'));
    await mkdir(join(dir, 'pages/assets.js'), { recursive: true });
    await mkdir(join(dir, 'problems'));
    await writeFile(join(dir, 'key.txt'), 'secret');
    await writeFile(join(dir, 'pages/index.html'), 'till');
    await writeFile(join(dir, 'pages/main.JS'), 'run()');
    await writeFile(join(dir, 'problems/index.html'), 'problems');
    serve = createAppScheme({
      pagesDir: join(dir, 'pages'),
      syncProblemsDir: join(dir, 'problems'),
      policy: "default-src 'none'",
    });
  });
  afterAll(() => rm(dir, { recursive: true, force: true }));

  test.each([
    ['app://zelmar/?a=1#b', 'text/html; charset=utf-8', 'till'],
    ['app://zelmar/main.JS', 'text/javascript; charset=utf-8', 'run()'],
    ['app://zelmar/sync-problems/index.html', 'text/html; charset=utf-8', 'problems'],
    ['app://zelmar/sync-problems', 'text/html; charset=utf-8', 'problems'],
  ])('%s is served with its type and the content policy', async (url, type, text) => {
    const answer = await get(serve, url);
    expect(answer).toMatchObject({ status: 200, type, text });
    expect(answer.headers).toMatchObject({
      'content-security-policy': "default-src 'none'",
      'x-content-type-options': 'nosniff',
    });
  });

  test('a font for the shop’s languages comes from its package, and may be cached', async () => {
    const { status, type, text, headers } = await get(serve, 'app://zelmar/faces/noto-sans-tamil-tamil-wght-normal.woff2');
    expect([status, type, text.slice(0, 4)]).toEqual([200, 'font/woff2', 'wOF2']);
    expect(headers['cache-control']).toMatch(/max-age=[1-9]/);
  });

  test.each([
    'app://zelmar/faces/index.css',
    'app://zelmar/../key.txt',
    'app://zelmar/sync-problems/../../key.txt',
    'app://zelmar/sync-problems/%2e%2e/key.txt',
    'app://zelmar/missing.html',
    'app://zelmar/assets.js',
    'app://elsewhere/index.html',
  ])('%s is not found', async (url) => {
    expect(await get(serve, url)).toMatchObject({ status: 404, type: 'text/plain', text: 'Not found' });
  });

  test.each([
    ['a.WOFF2', 'font/woff2'],
    ['a.tar.gz', 'application/octet-stream'],
    ['LICENCE', 'application/octet-stream'],
    ['a.constructor', 'application/octet-stream'],
  ])('%s has the type %s', (file, type) => {
    expect(mimeOf(file)).toBe(type);
  });
});

describe('a picture of the web', () => {
  const ORIGINS = ['https://api.shop.example/', 'nonsense', 'https://photos.example'];
  const PHOTO = 'https://photos.example/a%20b.png?w=1';
  const PNG = Buffer.from('89504e470d0a1a0a', 'hex');
  const address = (remote: string) => `app-img://img/${Buffer.from(remote).toString('base64url')}`;

  it('is requested at an address that the program made for it', () => {
    expect(remoteOfAppImg(appImgUrlFor(`${PHOTO}#part`) ?? '', ORIGINS)).toBe(PHOTO);
    expect(remoteOfAppImg(`${address(PHOTO)}/more?x#y`.replace('app-img://img', 'APP-IMG://IMG'), ORIGINS)).toBe(PHOTO);
  });

  test.each([
    address('https://Photos.example/a.png'), // not as the program writes it
    address('https://photos.example'),
    address('https://tracker.example/a.png'),
    address('https://u:p@photos.example/a.png'),
    address('file:///etc/passwd'),
    address('javascript:alert(1)'),
    `app-img://img/${'a'.repeat(2736)}`,
    'app-img://img/',
    'app-img://img/a+b=',
    'app-img://other/abc',
    PHOTO,
  ])('is not found at %s, and the worker is not asked', async (url) => {
    const call = vi.fn(async () => ({ bytes: PNG }));
    const serve = createImageScheme({ origins: ORIGINS, call });
    expect(await get(serve, url)).toMatchObject({ status: 404, text: 'Not found', headers: { 'cache-control': 'no-store' } });
    expect(call).not.toHaveBeenCalled();
  });

  it('is served with the type that its bytes show, or not at all', async () => {
    const served = (call: () => Promise<unknown>) => get(createImageScheme({ origins: ORIGINS, call }), address(PHOTO));
    const png = await served(async () => ({ bytes: PNG, cachedAt: null }));
    expect(png).toMatchObject({ status: 200, type: 'image/png' });
    expect(png.headers['content-security-policy']).toContain('sandbox');
    expect((await served(async () => ({ bytes: Buffer.from('<!doctype html><script>') }))).status).toBe(404);
    expect((await served(async () => null)).status).toBe(404);
    expect((await served(() => Promise.reject(new Error('no worker')))).status).toBe(404);
  });

  const big = (size: number) => Buffer.concat([PNG, Buffer.alloc(size - PNG.length)]);
  test.each<[string | null, Uint8Array | null]>([
    ['image/png', big(5_242_880)],
    [null, big(5_242_881)],
    [null, PNG.subarray(0, 3)],
    ['image/jpeg', Buffer.from('ffd8ffe0', 'hex')],
    ['image/gif', Buffer.from('GIF89a')],
    ['image/webp', Buffer.from('RIFF0000WEBP')],
    [null, Buffer.from('RIFF0000WAVE')],
    ['image/bmp', Buffer.from('BM00')],
    ['image/x-icon', Buffer.from('00000100', 'hex')],
    ['image/svg+xml', Buffer.from('\ufeff \n<SVG xmlns=""/>')],
    ['image/svg+xml', Buffer.from(`<?xml version="1.0"?>${' '.repeat(400)}<svg/>`)],
    [null, Buffer.from(`<?xml version="1.0"?>${' '.repeat(500)}<svg/>`)],
    [null, Buffer.from('<html><svg/></html>')],
    [null, null],
  ])('has the type %s by its bytes (%#)', (type, bytes) => {
    expect(imageTypeOf(bytes)).toBe(type);
  });

  it('is recognised also when it is only a part of a larger buffer', () => {
    expect(imageTypeOf(Buffer.concat([Buffer.from('BM'), PNG]).subarray(2))).toBe('image/png');
  });
});
