// Searches everything that leaves the data worker for secrets: every answer, event, log line and error text, and the name and content
// of every file in the shop's data. Before that, everything has happened that can go wrong at a sign-in.

import { randomUUID } from 'node:crypto';
import fs from 'node:fs';
import { join } from 'node:path';
import { beforeAll, expect, it } from 'vitest';
import { PEOPLE } from '../../sandbox/demo/people.ts';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox.ts';
import { textOf } from '../../sandbox/values.ts';
import { accountPaths, readLastAccount, unwrapAccountKey } from '../../src/core/session/accounts/accountKeyring.ts';
import { TOKEN_KEY } from '../../src/core/session/sessionHolder.ts';
import { recordOf } from '../../src/rules/values.ts';
import { type Computer, DEVICE, openComputer } from '../support/openComputer.ts';

const [ASHA, RAVI] = PEOPLE.map(({ email }) => email) as [string, string];
const WRONG_PASSWORD = 'Wrong-password-1357';
const WRONG_CODE = 'code-90817263';
const PIN = '97531';
const FIRST_PASSWORD = 'First-of-Kiran';
const NEW_PASSWORD = 'Next-of-Kiran';

let cloud: Sandbox;
let computer: Computer;
/** The secrets to search for, by their names. */
const secrets = new Map<string, string>();
/** The texts to search, by where they were found. */
const places = new Map<string, string>();

beforeAll(async () => {
  cloud = await startSandbox({ seed: 0 });
  computer = await openComputer(cloud);
  return async () => {
    await computer.close();
    await cloud.stop();
  };
});

function noteKey(what: string, key: Uint8Array): void {
  const bytes = Buffer.from(key);
  for (const encoding of ['hex', 'base64', 'base64url', 'latin1'] as const) {
    secrets.set(`${what} in ${encoding}`, bytes.toString(encoding));
  }
  secrets.set(`${what} as a list`, bytes.join());
  secrets.set(`${what} as JSON`, JSON.stringify(Uint8Array.from(bytes)));
}

/** Collects the open account's secrets, and the files that are written by now. */
function look(when: string): void {
  const { dataDir, deviceKey, runtime } = computer;
  const token = runtime.accounts.core()?.repos.kv.get(TOKEN_KEY) ?? '';
  expect(token).toContain('|');
  secrets.set(`token ${when}`, token.split('|')[1] ?? '');
  const accountId = readLastAccount(fs, dataDir) ?? '';
  const { keyFile } = accountPaths(dataDir, accountId);
  noteKey(`key ${when}`, unwrapAccountKey(deviceKey, fs.readFileSync(keyFile), accountId));
  for (const entry of fs.readdirSync(dataDir, { recursive: true, withFileTypes: true })) {
    const file = join(entry.parentPath, entry.name);
    places.set(`${file} ${when}`, entry.name + (entry.isFile() ? fs.readFileSync(file, 'latin1') : ''));
  }
}

async function liveThroughADay(): Promise<void> {
  const fault = (deed: object, match: object = {}) => cloud.steer('POST', '/faults', { match, do: deed });
  const post = (url: string, data: object) => computer.ask('POST', url, data);
  const customer = () =>
    post('/v3/Customer/Create', {
      uuid: randomUUID(),
      displayName: 'Nila',
      mobileNumberCountryCode: '91',
      mobileNumber: '9812345670',
    });

  await computer.signIn(RAVI, { password: WRONG_PASSWORD });
  await fault({ kind: 'lostAnswer', how: 'reset' });
  await computer.signIn(RAVI);
  await fault({ kind: 'cutBody', how: 'json' });
  await computer.signIn(RAVI);
  await fault({ kind: 'status', http: 401, body: 'envelope' });
  await computer.signIn(RAVI);
  await fault({ kind: 'code', code: 9, message: 'odd' }, { path: '/v1/Manage/Profile' });
  await computer.signIn(RAVI);
  const asked = await post('/v1/account/Register/Email', { email: RAVI });
  const { requestId } = recordOf(recordOf(asked.ok && asked.data).detail);
  await post('/v1/account/Register/verify', { requestId, otp: WRONG_CODE, channelDeviceId: DEVICE });
  const otp = textOf(recordOf(await cloud.steer('GET', '/codes'))[RAVI]);
  secrets.set('one-time code', `"${otp}"`);
  expect(await post('/v1/account/Register/verify', { requestId, otp, channelDeviceId: DEVICE })).toMatchObject({ ok: true });
  look('by code');

  await customer();
  await computer.signIn(ASHA);
  const parked = computer.runtime.gateway.handover.state();
  expect(parked?.reason).toBe('accountSwitch');
  await computer.call('handoverExport');
  await computer.call('handoverUpload');
  look('of the second account');
  await post('/v1/Business/Switch', { businessId: 102, channelDeviceId: DEVICE });
  look('after a switch');
  await computer.call('pinUnlock', { pin: PIN });
  await expect(computer.call('kvWrite', 'nothing')).rejects.toThrow('must be an object');
  for (const call of ['info', 'sessionInfo', 'kvLoad', 'closeCheck', 'handoverState', 'pinStatus', 'syncNow'])
    await computer.call(call);
  await computer.ask('GET', '/v1/Business/Detail');
  await cloud.steer('POST', '/end-session', { userId: 1, how: '1012' });
  await computer.ask('GET', '/v1/Business/Detail');
  await computer.restart();
  await computer.signIn(ASHA);
  look('after a restart');
  const kiran = { displayName: 'Kiran', email: 'kiran@banyan.example', mobileNumber: '', roleId: 3, status: 1, businessIds: '' };
  await fault({ kind: 'lostAnswer', how: 'reset' }, { path: '/v3/Employee/Create' });
  await post('/v3/Employee/Create', { ...kiran, password: FIRST_PASSWORD });
  await post('/v3/Employee/Create', { ...kiran, password: FIRST_PASSWORD });
  await computer.ask('PUT', '/v3/Employee/ResetPassword', { employeeId: 3, newPassword: NEW_PASSWORD });
  look('after new staff');
  await post('/v1/account/Signout', {});

  const { keyFile } = accountPaths(computer.dataDir, readLastAccount(fs, computer.dataDir) ?? '');
  fs.truncateSync(keyFile, 10);
  await computer.restart();
  await computer.signIn(ASHA);
}

it('nothing that leaves the worker contains a token, key, password, code or access pair', async () => {
  await liveThroughADay();
  const { username, password } = cloud.pair!;
  for (const person of PEOPLE) secrets.set(`password of ${person.userName}`, person.password);
  secrets.set('first password', FIRST_PASSWORD).set('new password', NEW_PASSWORD);
  secrets.set('wrong password', WRONG_PASSWORD).set('wrong code', WRONG_CODE).set('PIN', PIN);
  secrets.set('access name', username).set('access password', password);
  secrets.set('access header', Buffer.from(`${username}:${password}`).toString('base64'));
  noteKey('device key', computer.deviceKey);
  places.set('what was said', JSON.stringify(computer.said));

  expect([...places.keys()].filter((place) => place.includes('.db-wal'))).not.toEqual([]);
  expect(places.get('what was said')).toMatch(/"auth-signed-in".*"UNSENT_OTHER_ACCOUNT".*"ACCOUNT_LOCKED"/);
  const found = [...places].flatMap(([place, text]) =>
    [...secrets].filter(([, secret]) => text.includes(secret)).map(([what]) => `${what} in ${place}`),
  );
  expect(found).toEqual([]);
});
