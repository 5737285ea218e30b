// The data worker's requests to a cloud that works, is busy or is gone.

import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox.ts';
import type { TransportRequest } from '../../src/contracts/transport.ts';
import { createTransport } from '../../src/core/net/apiTransport.ts';
import { request } from '../../src/core/net/httpClient.ts';
import { createImageCache } from '../../src/core/net/imageCache.ts';
import { createReachability, probeOnce } from '../../src/core/net/reachability.ts';
import { orgKeyFromToken } from '../../src/core/session/accounts/accountKeyring.ts';
import {
  permissionsFromMyPermissions,
  profileOf,
  rewriteReply,
  signInFromReply,
  timeZoneOf,
} from '../../src/core/session/authReplies.ts';

const RAVI = { email: 'ravi@banyan.example', password: 'Ravi-2468', channelDeviceId: 'till-1', fcmToken: '' };

let cloud: Sandbox;
let token: string | null;
const logged: unknown[] = [];

beforeAll(async () => {
  cloud = await startSandbox({ seed: 0 });
});
afterAll(() => cloud.stop());
beforeEach(() => {
  token = null;
});

function transport() {
  return createTransport({
    profile: { apiOrigin: cloud.origin, apiBasePath: '', pushEnabled: true, allowedOrigins: [cloud.origin] },
    credentials: { getToken: () => token, getBasicAuth: () => cloud.pair },
    sleep: async () => {},
    log: (line) => logged.push(line),
  });
}

const get = (path: string): TransportRequest => ({ method: 'GET', path, purpose: 'online' });
const post = (path: string, body: object): TransportRequest => ({ method: 'POST', path, body, purpose: 'online' });

async function signIn(): Promise<string> {
  const { raw } = await transport().send(post('/v1/account/logonE', RAVI));
  token = signInFromReply('logon', RAVI, raw)?.token ?? null;
  if (token === null) throw new Error('no token');
  return token;
}

it('a sign-in reads the user’s profile and rights, and no token reaches the page or the log', async () => {
  const reply = await transport().send(post('/v1/account/logonE', RAVI));
  const info = signInFromReply('logon', RAVI, reply.raw);
  expect(info).toMatchObject({ businessId: 101, channelDeviceId: 'till-1' });
  expect(info?.permissions).toContain('ACCESS_POS');
  token = info?.token ?? '';
  expect(orgKeyFromToken(token)).toMatch(/^\S+$/);

  const [profile, codes, settings] = await Promise.all(
    ['/v1/Manage/Profile', '/v1/Manage/MyPermissions', '/v1/Business/Setting'].map((path) => transport().send(get(path))),
  );
  expect(profileOf(profile?.raw)?.userId).toBeGreaterThan(0);
  expect(permissionsFromMyPermissions(codes?.raw)?.list).toEqual(info?.permissions);
  expect(timeZoneOf(settings?.raw)).toBe('Asia/Kolkata');
  expect(JSON.stringify([rewriteReply(reply.raw, 'dsk:ref'), logged])).not.toContain(token);

  const wrong = await transport().send(post('/v1/account/logonE', { ...RAVI, password: 'x' }));
  expect(wrong).toMatchObject({ ok: false, code: 58 });
  expect(signInFromReply('logon', RAVI, wrong.raw)).toBeNull();
});

it('a single 401 is retried, but not one that tells of a sign-in elsewhere', async () => {
  await signIn();
  const path = '/v1/Business/Detail';
  await cloud.steer('POST', '/faults', { match: { path }, times: 1, do: { kind: 'status', http: 401, body: 'empty' } });
  expect(await transport().send(get(path))).toMatchObject({ ok: true });
  await cloud.steer('POST', '/faults', { match: { path }, times: 1, do: { kind: 'code', code: 1012, http: 401 } });
  expect(await transport().send(get(path))).toMatchObject({ ok: false, code: 1012, httpStatus: 401 });
});

it('a truncated answer counts neither as accepted nor as refused', async () => {
  await signIn();
  const path = '/v1/Business/Detail';
  await cloud.steer('POST', '/faults', { match: { path }, times: 1, do: { kind: 'cutBody', how: 'json' } });
  expect(await transport().send(get(path))).toMatchObject({ ok: false, code: null, httpStatus: 200, networkError: null });
  await cloud.steer('POST', '/faults', { match: { path }, times: 1, do: { kind: 'cutBody', how: 'length' } });
  expect(await transport().send(get(path))).toMatchObject({ ok: false, networkError: 'reset' });
});

it('the cloud counts as unreachable when it is busy or fails twice, and as online once it answers', async () => {
  const reachability = createReachability();
  const probe = () => probeOnce(transport(), reachability);
  expect([await probe(), reachability.state]).toEqual([true, 'Online']);
  await cloud.steer('POST', '/faults', { times: 1, do: { kind: 'code', code: 1013, http: 503, retryAfter: 40 } });
  expect([await probe(), reachability.state]).toEqual([false, 'ServerUnreachable']);
  expect([await probe(), reachability.state]).toEqual([true, 'Online']);
  await cloud.steer('POST', '/faults', { do: { kind: 'offline' } });
  expect([await probe(), reachability.state, reachability.isDoubtful]).toEqual([false, 'Online', true]);
  expect([await probe(), reachability.state]).toEqual([false, 'ServerUnreachable']);
  await cloud.steer('DELETE', '/faults');
  expect([await probe(), reachability.state]).toEqual([true, 'Online']);
});

it('a product’s picture is cached for when the cloud can’t be reached', async () => {
  await signIn();
  const { details } = await transport().send(get('/v3/Synchronization/MasterDataToMobile'));
  const photo = /https?:[^"]+\/[^"]+\.svg/.exec(JSON.stringify(details))?.[0] ?? '';
  const dataDir = fs.mkdtempSync(join(tmpdir(), 'pictures-'));
  let online = true;
  const images = createImageCache({ dataDir, fs, origins: () => [cloud.origin], isOnline: () => online, request });
  const fetched = await images.get({ url: photo });
  expect(Buffer.from(fetched?.bytes ?? []).toString()).toContain('<svg');
  online = false;
  expect(await images.get({ url: photo })).toMatchObject({ cachedAt: null });
  fs.rmSync(dataDir, { recursive: true });
});
