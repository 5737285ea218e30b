import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import type { RequestListener } from 'node:http';
import type { Socket } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, describe, expect, it } from 'vitest';
import { run, TILL_FLAGS } from '../../../scripts/programs.ts';
import { ROOT, SIGNED } from '../../../test/support/certificates.ts';
import { type LoopbackServer, serveHttp, serveHttps, serveTcp } from '../../../test/support/loopback.ts';
import { type HttpRequest, request } from './httpClient.ts';

const servers: LoopbackServer[] = [];
afterEach(async () => {
  await Promise.all(servers.splice(0).map((server) => server.stop()));
});

async function http(onRequest: RequestListener): Promise<LoopbackServer> {
  const server = await serveHttp(onRequest);
  servers.push(server);
  return server;
}

async function tcp(onSocket: (socket: Socket) => void): Promise<LoopbackServer> {
  const server = await serveTcp(onSocket);
  servers.push(server);
  return server;
}

const call = (origin: string, options: Partial<HttpRequest> = {}) =>
  request({ url: `${origin}/v1/x`, profile: { allowedOrigins: [origin] }, ...options });

describe('a response', () => {
  it('brings back status, headers and text for a request sent with its exact header names', async () => {
    let seen: unknown;
    const { origin } = await http((req, res) => {
      const pieces: Buffer[] = [];
      req.on('data', (piece) => pieces.push(piece));
      req.on('end', () => {
        seen = { method: req.method, url: req.url, raw: req.rawHeaders, body: Buffer.concat(pieces).toString() };
        res.writeHead(503, { 'Retry-After': '7' }).end('\ufeff{"code":1013}');
      });
    });
    const answer = await request({
      method: 'post',
      url: `${origin}/v1/a?q=1#part`,
      headers: { channelType: '101' },
      body: 'tê',
      profile: { allowedOrigins: [origin] },
    });
    expect(seen).toMatchObject({ method: 'POST', url: '/v1/a?q=1', body: 'tê' });
    expect(seen).toHaveProperty('raw', expect.arrayContaining(['channelType', '101', 'Content-Length', '3']));
    expect(answer).toMatchObject({ httpStatus: 503, headers: { 'retry-after': '7' }, bodyText: '{"code":1013}' });
  });

  it('that redirects is returned as it is, and the redirect is not followed', async () => {
    const other = await http((_req, res) => res.end('stolen'));
    const { origin, connections } = await http((_req, res) => res.writeHead(302, { Location: `${other.origin}/x` }).end('moved'));
    expect(await call(origin)).toMatchObject({ httpStatus: 302, bodyText: 'moved' });
    expect([connections(), other.connections()]).toEqual([1, 0]);
  });

  it('asked for as bytes comes unchanged, in a buffer of its own', async () => {
    const bytes = Buffer.from([0xef, 0xbb, 0xbf, 0, 255]);
    const { origin } = await http((_req, res) => res.end(bytes));
    const answer = await call(origin, { binary: true });
    const got = answer.networkError === undefined ? answer.bodyBytes : undefined;
    expect(Buffer.from(got ?? [])).toEqual(bytes);
    expect(got?.buffer.byteLength).toBe(bytes.length);
  });

  it('may be as long as the size limit but not one byte longer, even from an endless server', async () => {
    const exact = await http((_req, res) => res.end('x'.repeat(1000)));
    expect(await call(exact.origin, { maxBodyBytes: 1000 })).toMatchObject({ httpStatus: 200 });
    expect(await call(exact.origin, { maxBodyBytes: 999 })).toEqual({ networkError: 'reset', errorCode: 'BODY_TOO_LARGE' });
    expect(await call(exact.origin, { maxBodyBytes: -1 }), 'a senseless cap is the default').toMatchObject({ httpStatus: 200 });

    const closed = Promise.withResolvers<void>();
    const endless = await http((_req, res) => {
      const more = () => void (res.destroyed || res.write('x'.repeat(65_536), () => setImmediate(more)));
      res.on('close', closed.resolve);
      more();
    });
    expect(await call(endless.origin, { maxBodyBytes: 1_000_000 })).toEqual({
      networkError: 'reset',
      errorCode: 'BODY_TOO_LARGE',
    });
    await closed.promise;
  });
});

// Only on Linux can a test hand a certificate store of its own to Node.
it.runIf(process.platform === 'linux')(
  'the till trusts the certificates that this computer trusts, in its worker threads too',
  async () => {
    const folder = await mkdtemp(join(tmpdir(), 'trust-'));
    const store = join(folder, 'store.pem');
    await writeFile(store, ROOT);
    const server = await serveHttps(SIGNED, (_req, res) => res.end('here'));
    servers.push(server);
    const thread = `import { request } from ${JSON.stringify(new URL('./httpClient.ts', import.meta.url).href)};
    const answer = await request({ url: '${server.origin}/', profile: { allowedOrigins: ['${server.origin}'] } });
    console.log(answer.bodyText ?? answer.networkError);`;
    const start = `new (require('node:worker_threads').Worker)(new URL('data:text/javascript,' + ${JSON.stringify(encodeURIComponent(thread))}));`;
    const answers = [];
    for (const flags of [TILL_FLAGS, []]) {
      const env = { ...process.env, SSL_CERT_FILE: store };
      answers.push((await run(process.execPath, [...flags, '--eval', start], { env })).output.trim());
    }
    await rm(folder, { recursive: true });
    expect(answers).toEqual(['here', 'untrusted']);
  },
);

describe('a failure', () => {
  it.each<[string, (socket: Socket) => void, Partial<HttpRequest>, object]>([
    ['no answer', () => {}, { totalTimeoutMs: 60 }, { networkError: 'timeout', errorCode: 'TOTAL_TIMEOUT' }],
    [
      'half a body, then silence',
      (socket) => socket.write('HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf'),
      { totalTimeoutMs: 60 },
      { networkError: 'timeout', errorCode: 'TOTAL_TIMEOUT' },
    ],
    [
      'half a body, then the end',
      (socket) => socket.end('HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf'),
      {},
      { networkError: 'reset', errorCode: 'ABORTED' },
    ],
    ['a cut connection', (socket) => socket.resetAndDestroy(), {}, { networkError: 'reset', errorCode: 'ECONNRESET' }],
    ['no HTTP at all', (socket) => socket.end('hello\r\n\r\n'), {}, { networkError: 'reset', errorCode: 'HPE_INVALID_CONSTANT' }],
    [
      'an upgrade that nobody asked for',
      (socket) => socket.write('HTTP/1.1 101 Switching Protocols\r\nConnection: Upgrade\r\nUpgrade: x\r\n\r\n'),
      {},
      { networkError: 'reset', errorCode: 'INCOMPLETE_BODY' },
    ],
  ])('of a server with %s ends the call with its error', async (_name, answer, options, expected) => {
    const { origin } = await tcp((socket) => socket.once('data', () => answer(socket)));
    expect(await call(origin, options)).toMatchObject(expected);
  });

  it('by timeout comes from silence alone when the request is patient, not from a long answer', async () => {
    const drip = (pieces: number) =>
      http((_req, res) => {
        res.writeHead(200, { 'Content-Length': 6 });
        const next = (left: number) => {
          if (left > 0) res.write('x', () => setTimeout(next, 150, left - 1));
        };
        next(pieces);
      });
    const [whole, cut] = [await drip(6), await drip(5)];
    const limits = { totalTimeoutMs: 600 };
    const timeout = { networkError: 'timeout', errorCode: 'TOTAL_TIMEOUT' };
    const patient = { ...limits, patient: true };
    const answers = [call(whole.origin, limits), call(whole.origin, patient), call(cut.origin, patient)];
    expect(await Promise.all(answers)).toEqual([timeout, expect.objectContaining({ bodyText: 'xxxxxx' }), timeout]);
  });

  it('to connect is reported as such, also when a TLS handshake never ends', async () => {
    const { origin } = await tcp(() => {});
    const secure = origin.replace('http:', 'https:');
    expect(await call(secure, { connectTimeoutMs: 60 })).toEqual({ networkError: 'timeout', errorCode: 'CONNECT_TIMEOUT' });
    expect(await call(secure, { connectTimeoutMs: 5_000, totalTimeoutMs: 60 })).toMatchObject({ errorCode: 'TOTAL_TIMEOUT' });
  });

  it('is "offline" when there is no way to the server', async () => {
    const gone = await serveHttp(() => {});
    await gone.stop();
    expect(await call(gone.origin)).toEqual({ networkError: 'offline', errorCode: 'ECONNREFUSED' });
    expect(await call(gone.origin.replace('127.0.0.1', 'localhost'))).toMatchObject({ networkError: 'offline' });
    expect(await call('http://no-such-host.invalid')).toMatchObject({ networkError: 'offline' });
  });

  it('while preparing the request reveals no header value', async () => {
    const { origin, connections } = await http((_req, res) => res.end());
    const answer = await call(origin, { headers: { 'x-token': 'secret\n' } });
    expect(answer).toEqual({ networkError: 'reset', errorCode: 'ERR_INVALID_CHAR' });
    expect(connections()).toBe(0);
  });
});

describe('the guard', () => {
  it('refuses a forbidden address before any name look-up or connection', async () => {
    const { origin, connections } = await http((_req, res) => res.end());
    const { host } = new URL(origin);
    const refused: [url: string, allowedOrigins: string[], reason: string][] = [
      [`${origin}/`, [], 'no-allow-list'],
      ['/v1/x', [origin], 'invalid-url'],
      ['file:///etc/hosts', [origin], 'bad-scheme'],
      [`http://shop:secret@${host}/`, [origin], 'userinfo'],
      [`http://${host}@other.example/`, [origin], 'userinfo'],
      [`http://localhost:${new URL(origin).port}/`, [origin], 'origin-not-allowed'],
      [`${origin}/`, ['ftp://a', `http://u:p@${host}`, 'no url'], 'origin-not-allowed'],
      [`${origin}/`, [origin.replace('http:', 'https:')], 'origin-not-allowed'],
    ];
    for (const [url, allowedOrigins, blockedReason] of refused) {
      expect(await request({ url, profile: { allowedOrigins } }), url).toEqual({ networkError: 'blocked', blockedReason });
    }
    expect(connections()).toBe(0);
  });
});
