import { afterAll, beforeAll, expect, it } from 'vitest';
import { type LoopbackServer, serveHttp } from '../../../test/support/loopback.ts';
import { request } from '../net/httpClient.ts';
import { createHttpRange, type RangeRequest } from './httpRange.ts';

let server: LoopbackServer;
beforeAll(async () => {
  server = await serveHttp(({ url, headers }, response) => {
    if (url === '/hang') return;
    response.writeHead(206, { 'Content-Range': 'bytes 2-4/900' }).end(JSON.stringify(headers));
  });
});
afterAll(() => server.stop());

const fetchRange = createHttpRange(request);
const ask = (change: Partial<RangeRequest>) =>
  fetchRange({ url: `${server.origin}/setup.exe`, allowedOrigin: server.origin, maxBytes: 1000, ...change });

it('a request gets the asked part of a file uncompressed, and the length of the whole file', async () => {
  const { status, total, bytes } = await ask({ start: 2, end: 4 });
  expect([status, total]).toEqual([206, 900]);
  expect(JSON.parse(Buffer.from(bytes).toString())).toMatchObject({
    range: 'bytes=2-4',
    'accept-encoding': 'identity',
    'cache-control': 'no-cache',
  });
  expect(Buffer.from((await ask({})).bytes).toString()).not.toContain('range');
});

it.each<[string, () => Partial<RangeRequest>]>([
  ['BAD_URL', () => ({ url: 'updates/setup.exe' })],
  ['BLOCKED', () => ({ url: `${server.origin}/x`.replace('127.0.0.1', 'localhost') })],
  ['BLOCKED', () => ({ url: `${server.origin}/x`.replace('//', '//user:word@') })],
  ['BLOCKED', () => ({ url: 'http://updates.example/x', allowedOrigin: 'http://updates.example' })],
  ['BLOCKED', () => ({ url: 'ftp://127.0.0.1/x', allowedOrigin: 'ftp://127.0.0.1' })],
  ['TOO_LARGE', () => ({ maxBytes: 20 })],
  ['TIMEOUT', () => ({ url: `${server.origin}/hang`, timeoutMs: 30 })],
])('a request fails with %s (%#)', async (code, change) => {
  await expect(ask(change())).rejects.toMatchObject({ code });
});
