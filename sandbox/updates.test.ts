import { createHash, generateKeyPairSync, randomBytes, verify } from 'node:crypto';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { recordOf } from '../src/rules/values.ts';
import { type Sandbox, startSandbox } from './startSandbox.ts';
import { createTestTill } from './testTill.ts';

const { publicKey, privateKey } = generateKeyPairSync('ed25519');
const installer = randomBytes(100_000);
let sandbox: Sandbox;

beforeAll(async () => {
  sandbox = await startSandbox({ seed: 0, signingKey: privateKey });
});
afterAll(() => sandbox.stop());

const publish = (more: object) =>
  sandbox.steer('POST', '/release', { version: '2.1.0', installer: installer.toString('base64'), ...more });
const file = (name: string, headers: Record<string, string> = {}) => fetch(`${sandbox.origin}/updates/${name}`, { headers });
const bytesOf = async (answer: Response) => Buffer.from(await answer.arrayBuffer());
const isSigned = async (channel: string) => {
  const [manifest, signature] = await Promise.all([file(`${channel}.json`), file(`${channel}.json.sig`)]);
  return verify(null, await bytesOf(manifest), publicKey, Buffer.from(await signature.text(), 'base64'));
};

it('the sandbox offers a signed release, and sends its installer in ranges', async () => {
  expect((await file('stable.json')).status).toBe(404);
  await publish({ minimumVersion: '2.0.0', notes: [{ version: '2.1.0', title: 'Faster' }] });
  const rawKey = publicKey.export({ format: 'der', type: 'spki' }).subarray(-32);
  expect(sandbox.updateKey).toBe(rawKey.toString('base64'));
  expect(await isSigned('stable')).toBe(true);
  const manifest = recordOf(await (await file('stable.json')).json());
  expect(manifest).toMatchObject({ version: '2.1.0', size: 100_000, channel: 'stable' });

  const name = String(manifest.file);
  const parts = await Promise.all(['0-65535', '65536-131071'].map((range) => file(name, { Range: `bytes=${range}` })));
  expect(parts.map(({ status, headers }) => [status, headers.get('content-range')])).toEqual([
    [206, 'bytes 0-65535/100000'],
    [206, 'bytes 65536-99999/100000'],
  ]);
  const whole = Buffer.concat(await Promise.all(parts.map(bytesOf)));
  expect(createHash('sha512').update(whole).digest('base64')).toBe(manifest.sha512);
  expect((await file(name, { Range: 'bytes=100000-' })).status).toBe(416);

  const { body } = await createTestTill(sandbox, 'till-1').send('GET', '/v1/AppUpdate/Desktop?version=2.0.4&channel=stable');
  expect(body.data).toEqual({
    latestVersion: '2.1.0',
    minimumVersion: '2.0.0',
    forceUpdate: false,
    downloadUrl: `${sandbox.origin}/updates/${name}`,
    releaseNotes: [{ version: '2.1.0', title: 'Faster' }],
  });
});

it('a test can publish a release that tills must refuse', async () => {
  await publish({ channel: 'beta', manifest: { product: 'com.other.shop' } });
  expect([await isSigned('beta'), recordOf(await (await file('beta.json')).json()).product]).toEqual([true, 'com.other.shop']);
  await publish({ channel: 'beta', signature: randomBytes(64).toString('base64') });
  expect(await isSigned('beta')).toBe(false);
});
