import { beforeAll, describe, expect, it } from 'vitest';
import { recordOf, recordsOf } from '../../../src/rules/values.ts';
import { type Sandbox, startSandbox } from '../../startSandbox.ts';
import { createTestTill, type TestTill } from '../../testTill.ts';

const RAVI = 'ravi@banyan.example';
const NOW = Date.UTC(2026, 11, 29, 19, 5); // just after midnight in the shop

let cloud: Sandbox;
let owner: TestTill;
let till: TestTill;
beforeAll(async () => {
  cloud = await startSandbox({ seed: 0, now: () => NOW });
  [owner, till] = [createTestTill(cloud, 'till-1'), createTestTill(cloud, 'till-2')];
  await owner.signIn();
  await till.signIn(RAVI);
  return () => cloud.stop();
});

const put = async (path: string, body: object) => (await till.send('PUT', `/v1/Manage/${path}`, body)).body;
const codeFor = async (to: string) => recordOf(await cloud.steer('GET', '/codes'))[to];
const askFor = async (path: string, body: object) => recordOf((await put(path, body)).detail).requestId;

describe('own account', () => {
  it.each([
    [{ currentPassword: 'Ravi-1357', newPassword: 'abc123', confirmPassword: 'abc123' }, 'currentPassword'],
    [{ currentPassword: 'Ravi-2468', newPassword: 'abc 123', confirmPassword: 'abc 123' }, 'newPassword'],
    [{ currentPassword: 'Ravi-2468', newPassword: 'abc123', confirmPassword: 'abc124' }, 'confirmPassword'],
  ])('refuses the passwords %j and names the wrong field', async (passwords, field) => {
    expect(await put('ChangePassword', passwords)).toMatchObject({ code: 101, errorList: [{ field }] });
  });

  it('changes the mobile number only with the code sent for it, and only for the user who asked', async () => {
    const requestId = await askFor('ChangeMobileNumber', { mobileNumber: '9000000042' });
    const otp = await codeFor('9000000042');
    expect(await put('ChangeMobileNumberValidotp', { requestId, otp: 'no' })).toMatchObject({ code: -1 });
    expect(await put('ChangeEmailValidotp', { requestId, otp })).toMatchObject({ code: -1 });
    const again = await askFor('ChangeMobileNumber', { mobileNumber: '9000000042' });
    const right = { requestId: again, otp: await codeFor('9000000042') };
    const stolen = await owner.send('PUT', '/v1/Manage/ChangeMobileNumberValidotp', right);
    expect(stolen.body).toMatchObject({ code: -1 });
    expect(await put('ChangeMobileNumberValidotp', right)).toMatchObject({ code: '0' });
    expect((await till.send('GET', '/v1/Manage/Profile')).body.user).toMatchObject({ userMobileNumber: '9000000042' });
  });

  it('refuses the email address of another user', async () => {
    expect(await put('ChangeEmail', { email: 'ASHA@banyan.example' })).toMatchObject({
      code: 101,
      errorList: [{ field: 'email' }],
    });
  });
});

describe('audit log', () => {
  const listed = async (filter: object) =>
    (await owner.send('POST', '/v3/Audit/list', { page: 1, pageSize: 10, ...filter })).body;

  it('holds the old and the new value of a change, but never a password', async () => {
    const passwords = { currentPassword: 'Ravi-2468', newPassword: 'Monsoon26', confirmPassword: 'Monsoon26' };
    expect(await put('ChangePassword', passwords)).toMatchObject({ code: '0' });
    const tax = { serverId: 1, name: 'CGST 3 %', type: 0, percentage: 3 };
    expect((await owner.send('PUT', '/v3/Tax/Update', tax)).body.code).toBe('0');

    const { data, info } = await listed({});
    const [changedTax, changedPassword] = recordsOf(data);
    expect(info).toMatchObject({ totalRecords: 5, totalPages: 1 });
    expect(changedTax).toMatchObject({
      refTypeName: 'Tax',
      typeName: 'Updated',
      type: 17,
      updatedUserDisplayName: 'Asha',
      updatedTime: '30-Dec-2026 12:35 AM',
    });
    const details = async (id: unknown) => (await owner.send('GET', `/v3/Audit/Detail/${id}`)).body.details;
    expect(await details(changedTax?.id)).toContainEqual({ field: 'percentage', oldValue: '2.5', newValue: '3' });
    expect(await details(changedPassword?.id)).toEqual([{ field: 'password', oldValue: '', newValue: '' }]);
  });

  it.each([
    [{ actionType: 19 }, ['Ravi signed in', 'Asha signed in']],
    [{ objectType: 7 }, ['CGST 3 %']],
    [{ fromDate: '2026-12-30', toDate: '2026-12-30', pageSize: 1, page: 5 }, ['Asha signed in']],
    [{ toDate: '2026-12-29' }, []],
  ])('finds entries by %j', async (filter, found) => {
    expect(recordsOf((await listed(filter)).data).map(({ description }) => description)).toEqual(found);
  });

  it('is closed to a cashier', async () => {
    expect((await till.send('POST', '/v3/Audit/list')).http).toBe(403);
  });
});
