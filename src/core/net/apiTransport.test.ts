import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { type LoopbackServer, serveHttp } from '../../../test/support/loopback.ts';
import { Purpose, type TransportRequest } from '../../contracts/transport.ts';
import type { TransportAnswer } from './apiAnswer.ts';
import { createTransport, type TransportDeps } from './apiTransport.ts';
import { UPLOAD_MAX_BYTES } from './multipart.ts';

const TOKEN = 'orgKey|top-secret-token';
const PAIR = { username: 'shop-app', password: 'pair-secret' };
const PAIR_BASE64 = 'c2hvcC1hcHA6cGFpci1zZWNyZXQ=';

interface Seen {
  readonly method: string | undefined;
  readonly url: string | undefined;
  readonly headers: Record<string, string>;
  readonly body: string;
}

let server: LoopbackServer;
let seen: Seen[];
/** Status and body of the next answers; the last one repeats. */
let answers: [status: number, body: string][];

beforeEach(async () => {
  seen = [];
  answers = [[200, '{"code":"0","message":"Success"}']];
  server = await serveHttp((req, res) => {
    const pieces: Buffer[] = [];
    req.on('data', (piece) => pieces.push(piece));
    req.on('end', () => {
      const raw = req.rawHeaders;
      const headers = Object.fromEntries(raw.flatMap((name, at) => (at % 2 === 0 ? [[name, raw[at + 1] ?? '']] : [])));
      seen.push({ method: req.method, url: req.url, headers, body: Buffer.concat(pieces).toString('latin1') });
      const [status, body] = (answers.length > 1 ? answers.shift() : answers[0]) ?? [500, ''];
      res.writeHead(status).end(body);
    });
  });
});
afterEach(() => server.stop());

function transport({ profile, ...deps }: Partial<TransportDeps> = {}) {
  return createTransport({
    profile: { apiOrigin: server.origin, apiBasePath: '', pushEnabled: true, allowedOrigins: [server.origin], ...profile },
    credentials: { getToken: () => TOKEN, getBasicAuth: () => PAIR },
    sleep: async () => {},
    ...deps,
  });
}

const profileWith = (changes: object) => ({
  apiOrigin: server.origin,
  apiBasePath: '',
  pushEnabled: true,
  allowedOrigins: [server.origin],
  ...changes,
});

const read = (changes: Partial<TransportRequest> = {}): TransportRequest => ({
  method: 'GET',
  path: '/v1/Business/Detail',
  purpose: Purpose.Online,
  ...changes,
});

describe('a request', () => {
  it('passes its time limit and its patience to the HTTP client', async () => {
    const asked: unknown[] = [];
    const { send } = transport({
      async httpRequest({ totalTimeoutMs, patient }) {
        asked.push([totalTimeoutMs, patient]);
        return { networkError: 'timeout' };
      },
    });
    await send(read());
    await send(read({ purpose: Purpose.Pull, timeoutMs: 120_000, patient: true }));
    expect(asked).toEqual([
      [30_000, false],
      [120_000, true],
    ]);
  });

  it('is sent with the headers that the cloud expects, in the exact spelling', async () => {
    expect(await transport().send(read())).toMatchObject({ ok: true, code: 0 });
    expect(seen[0]).toMatchObject({ method: 'GET', url: '/v1/Business/Detail', body: '' });
    expect(seen[0]?.headers).toEqual({
      'Content-Type': 'application/json',
      Accept: 'application/json, text/plain, */*',
      Authorization: `Basic ${PAIR_BASE64}`,
      'X-POS-Loyalty': '1',
      channelType: '101',
      language: '1',
      usageType: '1',
      'zelm-pos-vq-authorization': TOKEN,
      Host: new URL(server.origin).host,
      Connection: 'close',
    });
  });

  it('has no token header without a token, and always a body unless it is a GET', async () => {
    const guest = transport({ credentials: { getToken: () => '', getBasicAuth: () => PAIR } });
    // The transport gets the method as the page has spelled it.
    await guest.send(read({ method: 'delete' as 'DELETE' }));
    expect(seen[0]).toMatchObject({ method: 'DELETE', body: '{}' });
    expect(seen[0]?.headers).not.toHaveProperty('zelm-pos-vq-authorization');
    await guest.send(read({ method: 'POST', body: { name: 'Café' } }));
    expect(JSON.parse(Buffer.from(seen[1]?.body ?? '', 'latin1').toString())).toEqual({ name: 'Café' });
  });

  it('gets the base path before its own path and the parameters behind it', async () => {
    const params = { a: null, b: [1, null, 'x y'], c: new Date(0), d: false, e: undefined };
    await transport({ profile: profileWith({ apiBasePath: '/cloud/api' }) }).send(read({ path: '/v1/x?q=%20', params }));
    expect(seen[0]?.url).toBe('/cloud/api/v1/x?q=+&b=1&b=x+y&c=1970-01-01T00%3A00%3A00.000Z&d=false');
    await transport().send(read({ path: '/v1/x?q=%20', params: { a: null } }));
    expect(seen[1]?.url, 'left alone').toBe('/v1/x?q=%20');
  });

  it('with a file is sent as a form, and repeated byte for byte after a 401', async () => {
    answers = [
      [401, ''],
      [200, '{"code":0}'],
    ];
    const file = { name: 'menu.png', type: 'image/png', bytes: Uint8Array.from([0, 255, 10]) };
    await transport().send(read({ method: 'POST', path: '/v3/Menu/ImportRead', body: { file, fields: { lang: 'en' } } }));
    expect(seen).toHaveLength(2);
    expect(seen[0]?.headers['Content-Type']).toMatch(/^multipart\/form-data; boundary=----ZelmarDesktop[0-9a-f]{24}$/);
    expect(seen[0]?.body).toContain('\r\n\r\n\u0000\u00ff\n\r\n--');
    expect(seen[1]).toEqual(seen[0]);
  });
});

describe('what is refused', () => {
  it.each<[string, Partial<TransportRequest>, object, object]>([
    ['an unknown method', { method: 'TRACE' as 'GET' }, {}, { networkError: 'blocked', errorCode: 'BAD_METHOD' }],
    [
      'an upload while uploading is off',
      { purpose: 'push', path: '//x' },
      { pushEnabled: false },
      { networkError: 'pushDisabled' },
    ],
    ['another host', { path: '//other.example/x' }, {}, { errorCode: 'NOT_RELATIVE' }],
    ['a whole address', { path: 'http://other.example/x' }, {}, { errorCode: 'NOT_RELATIVE' }],
    ['a host behind an at-sign', { path: '@other.example/x' }, {}, { errorCode: 'NOT_RELATIVE' }],
    ['a backslash', { path: '/\\other.example/x' }, {}, { errorCode: 'NOT_RELATIVE' }],
    ['a line break', { path: '/v1/x\r\nHost: a' }, {}, { errorCode: 'NOT_RELATIVE' }],
    ['a climbing base path', {}, { apiBasePath: '/api/..' }, { errorCode: 'BAD_BASE_PATH' }],
    ['a base path that names a host', {}, { apiBasePath: '@other.example' }, { errorCode: 'BAD_BASE_PATH' }],
    [
      'an origin outside the allowed ones',
      {},
      { allowedOrigins: ['https://a.example'] },
      { networkError: 'blocked', errorCode: null },
    ],
    [
      'a file beyond the limit of the server',
      { method: 'POST', path: '/v3/menu/importread', body: { file: { bytes: new Uint8Array(UPLOAD_MAX_BYTES + 1) } } },
      {},
      { networkError: 'blocked', errorCode: 'UPLOAD_TOO_LARGE' },
    ],
  ])('%s opens no connection, but is logged and reported', async (_name, request, profile, expected) => {
    const told: unknown[] = [];
    const refusing = transport({
      profile: profileWith(profile),
      onAnswer: (answer) => told.push(answer),
      log: (line) => told.push(line),
    });
    expect(await refusing.send(read(request))).toMatchObject({ ok: false, ...expected });
    expect(told).toHaveLength(2);
    expect(server.connections()).toBe(0);
  });

  it('a build without the access pair sends nothing', async () => {
    const bare = transport({ credentials: { getToken: () => TOKEN, getBasicAuth: () => ({ username: 'a', password: '' }) } });
    expect(await bare.send(read())).toMatchObject({
      errorCode: 'NO_BASIC_AUTH',
      message: 'App setup error: the server access pair is missing in this build.',
    });
    expect(server.connections()).toBe(0);
  });
});

describe('a 401 answer', () => {
  const cases: [name: string, first: [number, string], tokens: (string | null)[], retryMs: number, calls: number][] = [
    ['is tried once more with the token of that moment', [401, ''], ['old|1', 'new|2'], 2_000, 2],
    ['in an envelope too', [200, '{"code":401}'], ['old|1', 'new|2'], 2_000, 2],
    ['stands when the session ended during the pause', [401, ''], ['old|1', null], 2_000, 1],
    ['of a call without a token stands: a password never goes out twice', [401, ''], [null, 'new|2'], 2_000, 1],
    ['stands when the retry is off', [401, ''], ['old|1', 'new|2'], 0, 1],
    ['is no sign-in elsewhere, which is final', [401, '{"code":1012}'], ['old|1', 'new|2'], 2_000, 1],
  ];
  it.each(cases)('%s', async (_name, first, tokens, unauthorizedRetryMs, calls) => {
    answers = [first, [200, '{"code":"0"}']];
    const pauses: number[] = [];
    let paused = false;
    const heard: TransportAnswer[] = [];
    const answer = await transport({
      unauthorizedRetryMs,
      credentials: { getToken: () => tokens[paused ? 1 : 0], getBasicAuth: () => PAIR },
      sleep: async (ms) => {
        pauses.push(ms);
        paused = true;
      },
      onAnswer: (final) => heard.push(final),
    }).send(read());
    expect(seen).toHaveLength(calls);
    expect(answer.ok).toBe(calls === 2);
    expect(heard, 'only the final answer is told').toEqual([answer]);
    if (calls === 2) expect([pauses, seen[1]?.headers['zelm-pos-vq-authorization']]).toEqual([[2_000], 'new|2']);
  });

  it('stands when another shop was opened during the pause, because a retry would change that shop', async () => {
    answers = [
      [401, ''],
      [200, '{"code":"0"}'],
    ];
    let shop = 101;
    const { send } = transport({
      credentials: { getToken: () => TOKEN, businessId: () => shop, getBasicAuth: () => PAIR },
      sleep: async () => (shop = 102),
    });
    expect(await send({ ...read(), method: 'PUT', path: '/v3/Manage/EditGeneralSetting' })).toMatchObject({ httpStatus: 401 });
    expect(seen).toHaveLength(1);
  });

  it('that comes a second time is returned', async () => {
    answers = [[401, '']];
    expect(await transport().send(read())).toMatchObject({ ok: false, httpStatus: 401 });
    expect(seen).toHaveLength(2);
  });
});

it.each([
  ['a catalog', 200, '{"code":"0","data":{"product":[{"title":"₹"}]}}'],
  ['half of one', 200, '{"code":"0","data":{"product":[{"tit'],
  ['an error page', 502, `<html>${'₹'.repeat(3_000)}</html>`],
  ['nothing', 200, ''],
])('reads %s from a pull like any other answer', async (_what, status, body) => {
  answers = [[status, body]];
  const pulled = await transport().send(read({ purpose: Purpose.Pull }));
  expect(pulled).toEqual({ ...(await transport().send(read())), serverDateMs: pulled.serverDateMs });
});

it('remembers when a probe last reached the server, and ignores other requests', async () => {
  let elapsed = 0;
  const clock = { now: () => 0, elapsed: () => elapsed };
  const probing = transport({ clock, unauthorizedRetryMs: 0 });
  const after = async (purpose: Purpose, status: number, body = '') => {
    answers = [[status, body]];
    elapsed += 1;
    await probing.send(read({ purpose }));
    return probing.lastReachedAt();
  };
  expect(await after('online', 200)).toBeNull();
  expect(await after('probe', 503)).toBeNull();
  expect(await after('probe', 200, '{"code":1013}')).toBeNull();
  expect(await after('probe', 404)).toBe(4);
  expect(await after('probe', 500)).toBe(4);
  expect(await after('probe', 408)).toBe(4); // a proxy sends 408 when the server behind it has not answered
});

it('keeps token and access pair out of answers and log lines, and survives failing listeners', async () => {
  const told: unknown[] = [];
  const talkative = transport({
    onAnswer: () => {
      throw new Error('listener');
    },
    log: (line) => {
      told.push(line);
      throw new Error('log');
    },
  });
  answers = [[401, '{"code":401,"message":"Sign in again"}']];
  told.push(await talkative.send(read({ path: '/v1/x?q=search-text', params: { otp: '1234' } })));
  // A token that no header can carry fails inside the platform, whose message quotes the header.
  const broken = transport({ credentials: { getToken: () => `${TOKEN}\n`, getBasicAuth: () => PAIR } });
  told.push(await broken.send(read()));
  const circular: Record<string, unknown> = { secret: TOKEN };
  circular.self = circular;
  told.push(await talkative.send(read({ method: 'POST', body: circular })));
  await server.stop();
  told.push(await talkative.send(read()));

  expect(told).toContainEqual(expect.objectContaining({ path: '/v1/x', httpStatus: 401, code: 401, ms: expect.any(Number) }));
  expect(told).toContainEqual(expect.objectContaining({ networkError: 'reset', errorCode: 'TRANSPORT_ERROR' }));
  expect(told).toContainEqual(expect.objectContaining({ networkError: 'offline', errorCode: 'ECONNREFUSED' }));
  expect(JSON.stringify(told)).not.toMatch(/top-secret|pair-secret|shop-app|c2hvcC1hcHA6|search-text|1234/);
});
