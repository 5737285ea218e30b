// Users change their own password and phone number through the till. No secret stays behind: neither in the shop's database, which
// is searched decrypted, nor in the files beside it, nor in any message of the worker.

import fs from 'node:fs';
import { join } from 'node:path';
import { beforeAll, expect, it } from 'vitest';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox.ts';
import { textOf } from '../../sandbox/values.ts';
import { recordOf, recordsOf } from '../../src/rules/values.ts';
import { type Computer, openComputer } from '../support/openComputer.ts';

const RAVI = 'ravi@banyan.example';
const OLD = 'Ravi-2468';
const [WRONG, NEW] = ['Elephant1357', 'Monsoon97531'];

let cloud: Sandbox;
let computer: Computer;
beforeAll(async () => {
  cloud = await startSandbox({ seed: 0 });
  computer = await openComputer(cloud);
  await computer.signIn(RAVI);
  return async () => {
    await computer.close();
    await cloud.stop();
  };
});

const change = (what: string, body: object) => computer.ask('PUT', `/v1/Manage/Change${what}`, body);
const changePassword = (currentPassword: string) =>
  change('Password', { currentPassword, newPassword: NEW, confirmPassword: NEW });
const codeFor = async (to: string) => textOf(recordOf(await cloud.steer('GET', '/codes'))[to]);

/** Everything that the worker has stored or sent, by where it was found. */
function places(): Map<string, string> {
  const { dataDir, runtime, said } = computer;
  const found = new Map([['what was said', JSON.stringify(said)]]);
  for (const entry of fs.readdirSync(dataDir, { recursive: true, withFileTypes: true })) {
    if (entry.isFile()) found.set(entry.name, fs.readFileSync(join(entry.parentPath, entry.name), 'latin1'));
  }
  const driver = runtime.accounts.core()!.driver;
  for (const { name } of driver.all<{ name: string }>("SELECT name FROM sqlite_master WHERE type = 'table'")) {
    found.set(`table ${name}`, JSON.stringify(driver.all(`SELECT * FROM "${name}"`)));
  }
  return found;
}

it('after a change of the password, the session goes on and the old password no longer works', async () => {
  expect(await changePassword(WRONG)).toMatchObject({ ok: true, data: { code: 101, errorList: [{ field: 'currentPassword' }] } });
  expect(await computer.ask('GET', '/v1/Manage/Profile')).toMatchObject({ ok: true, data: { code: '0' } });
  expect(await changePassword(OLD)).toMatchObject({ ok: true, data: { code: '0' } });
  expect(await computer.ask('GET', '/v1/Manage/Profile')).toMatchObject({ ok: true, data: { code: '0' } });

  const kept = places();
  expect([...kept].filter(([, text]) => text.includes('banyan')).map(([place]) => place)).toContain('table kv'); // the search works
  const secrets = [WRONG, NEW, OLD];
  expect([...kept].filter(([, text]) => secrets.some((secret) => text.includes(secret))).map(([place]) => place)).toEqual([]);

  expect(await computer.signIn(RAVI)).toMatchObject({ ok: true, data: { code: 58 } });
  await cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  expect(await computer.signIn(RAVI)).toMatchObject({ ok: false, error: { code: 'NEEDS_INTERNET' } });
  await cloud.steer('DELETE', '/faults');
  expect(await computer.signIn(RAVI, { password: NEW })).toMatchObject({ ok: true, data: { code: '0' } });
});

it('a mobile number is changed with a code that is not stored, and shows at once, also offline', async () => {
  const mobileNumber = '9000000042';
  const asked = await change('MobileNumber', { mobileNumber });
  const { requestId } = recordOf(recordOf(asked.ok && asked.data).detail);
  expect(await change('MobileNumberValidotp', { requestId, otp: 'no' })).toMatchObject({ ok: true, data: { code: -1 } });
  const otp = await codeFor(mobileNumber);
  expect(await change('MobileNumberValidotp', { requestId, otp })).toMatchObject({ ok: true, data: { code: '0' } });
  const profile = { ok: true, data: { user: { userMobileNumber: mobileNumber } } };
  expect(await computer.ask('GET', '/v1/Manage/Profile')).toMatchObject(profile);
  expect([...places()].filter(([, text]) => text.includes(`"${otp}"`)).map(([place]) => place)).toEqual([]);
  await cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  expect(await computer.ask('GET', '/v1/Manage/Profile')).toMatchObject(profile);
  expect(await change('Email', { email: 'r@b.example' })).toMatchObject({ ok: false, error: { code: 'NEEDS_INTERNET' } });
  await cloud.steer('DELETE', '/faults');
});

it('the owner’s audit log shows the old and the new value of a changed field', async () => {
  await computer.signIn('asha@banyan.example');
  const list = await computer.ask('POST', '/v3/Audit/list', { page: 1, pageSize: 10, actionType: 17 });
  const [entry] = recordsOf(recordOf(list.ok && list.data).data);
  expect(await computer.ask('GET', `/v3/Audit/Detail/${entry?.id}`)).toMatchObject({
    ok: true,
    data: {
      audit: { updatedUserDisplayName: 'Ravi' },
      details: [{ field: 'mobileNumber', oldValue: '9000000002', newValue: '9000000042' }],
    },
  });
});
