import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';
import type { DesktopRequest, RouterReply } from '../../../contracts/requests.ts';
import { readEmployee } from '../../../rules/shop/staff/employeeRecord.ts';
import { readRightGroup, readRole } from '../../../rules/shop/staff/roleRecord.ts';
import { createEmployeeDesk } from './employees/employeeDesk.ts';
import type { EmployeeForm } from './employees/employees.ts';
import { createRoleDesk } from './roles/roleDesk.ts';
import { codesOf, withCodes, withoutCodes } from './roles/roles.ts';

const settled = () => new Promise(setImmediate);
const RAVI = {
  employeeId: 2,
  displayName: 'Ravi',
  email: 'ravi@banyan.example',
  mobileNumber: ' 12-34 ',
  roleId: 2,
  roleName: 'Cashier',
};
const KIRAN = { name: ' Kiran ', email: 'kiran@banyan.example', password: ' k ', roleId: '3' };

/** What is sent, or why nothing is. */
async function saved(record: object | null, typed: Partial<EmployeeForm>) {
  const { shop, sent } = openPageShop();
  const { edit, editor } = createEmployeeDesk(shop);
  edit(record && readEmployee({ ...record }));
  const { form } = editor.view();
  form?.fill(typed);
  await editor.save();
  const reasons = form?.view().reasons ?? [];
  return reasons.length > 0
    ? reasons.map((reason) => (typeof reason === 'object' && 'key' in reason ? reason.key.split('.')[1] : reason))
    : sent.find(({ method }) => method !== 'GET')?.data;
}

test.each<[string, object | null, Partial<EmployeeForm>, unknown]>([
  ['nothing typed', null, {}, ['employeeNameRequired', 'emailRequired', 'roleRequired', 'passwordRequired']],
  ['a blank password', null, { ...KIRAN, password: '  ' }, ['passwordRequired']],
  ['a wrong address and number', null, { ...KIRAN, email: 'kiran@shop', mobileNumber: '12' }, ['emailInvalid', 'mobileCountry']],
  ['a name that was stored too long', { ...RAVI, displayName: 'x'.repeat(101) }, {}, ['nameMax100']],
  [
    'a new one with a password of one letter, as it was typed',
    null,
    { ...KIRAN, mobileNumber: '98450 11276', businessIds: [7, 3] },
    {
      displayName: 'Kiran',
      email: 'kiran@banyan.example',
      mobileNumber: '9845011276',
      password: ' k ',
      roleId: 3,
      status: 1,
      businessIds: '7,3',
    },
  ],
  [
    'an old number that today’s rules refuse, untouched',
    { ...RAVI, status: 2, businessIds: '3,,7, ' },
    { name: 'Ravi K' },
    {
      employeeId: 2,
      displayName: 'Ravi K',
      email: 'ravi@banyan.example',
      mobileNumber: '12-34',
      roleId: 2,
      status: 2,
      businessIds: '3,7',
    },
  ],
])('an employee’s form is checked and sent: %s', async (_, record, typed, result) => {
  expect(await saved(record, typed)).toEqual(result);
});

test.each([
  ['', '', ['newPasswordRequired']],
  ['12345', '12345', ['passwordMin6']],
  ['123456', '123456 ', ['passwordsNoMatch']],
  ['123456', '123456', []],
])('the new password "%s", confirmed as "%s", is sent only when it is valid', async (newPassword, confirmPassword, problems) => {
  const { shop, sent } = openPageShop();
  const { passwords } = createEmployeeDesk(shop);
  passwords.edit(readEmployee(RAVI));
  const { form } = passwords.view();
  form?.fill({ newPassword, confirmPassword });
  await passwords.save();
  expect(form?.view().reasons).toEqual(problems.map((key) => expect.objectContaining({ key: `security.${key}` })));
  expect(sent.map(({ data }) => data)).toEqual(problems.length > 0 ? [] : [{ employeeId: 2, newPassword }]);
});

test('a new employee gets the only business by himself; where there are two, the owner has to choose', async () => {
  let business: readonly object[] = [{ businessId: 5, businessName: 'Kiosk' }];
  const arrived: (() => void)[] = [];
  const answer = ({ url }: DesktopRequest) =>
    new Promise<RouterReply>((done) =>
      url.includes('Business') ? arrived.push(() => done(accepted({ business }))) : done(accepted()),
    );
  const chosen = async () => {
    const desk = createEmployeeDesk(openPageShop({ answer }).shop);
    desk.open?.();
    desk.edit(null);
    await settled();
    arrived.pop()?.();
    await settled();
    return desk.editor.view().form?.view().form.businessIds;
  };
  expect(await chosen()).toEqual([5]);
  business = [...business, { businessId: 6, businessName: 'Café' }];
  expect(await chosen()).toEqual([]);
});

test('roles and businesses that failed to load are told, and loaded again with the next form', async () => {
  let reply: RouterReply = offline;
  const desk = createEmployeeDesk(openPageShop({ answer: () => reply }).shop);
  desk.open?.();
  await settled();
  expect(desk.view()).toMatchObject({ roles: null, businesses: null, missing: { words: expect.stringMatching(/internet/) } });
  reply = accepted({ role: [{ roleId: 2, roleName: 'Cashier' }], business: [] });
  desk.edit(null);
  await settled();
  expect(desk.view()).toEqual({ roles: [{ id: 2, name: 'Cashier' }], businesses: [], missing: null });
});

test('a saved role keeps the order of its rights, and those that no list shows', async () => {
  const { shop, sent } = openPageShop();
  const { editor } = createRoleDesk(shop);
  const groups = [
    {
      name: 'Bills',
      listActions: [
        { functionCode: 'A', title: 'Make' },
        { functionCode: 'B', title: 'Refund' },
      ],
    },
    { name: 'Stock', listActions: [{ functionCode: 'C', title: 'Count' }] },
  ].map(readRightGroup);
  editor.edit(readRole({ roleId: 4, roleName: 'Helper', functionCode: ' B , OLD,, A' }));
  const { form } = editor.view();
  const codes = form?.view().form.codes ?? [];
  const turned = withCodes(withoutCodes(codes, ['B']), ['B']);
  form?.fill({ codes: withCodes(turned, codesOf(groups)) });
  await editor.save();
  expect(sent.find(({ method }) => method === 'PUT')?.data).toEqual({
    roleId: 4,
    name: 'Helper',
    description: '',
    functionCode: 'OLD,A,B,C',
  });
});

test.each([
  ['  ', 'roleNameRequired'],
  ['x'.repeat(65), 'nameMax64'],
])('a role named "%s" is not sent', async (name, key) => {
  const { shop, sent } = openPageShop();
  const { editor } = createRoleDesk(shop);
  editor.edit(readRole({ roleId: 4, roleName: name }));
  await editor.save();
  expect(editor.view().form?.view()).toMatchObject({ reasons: [{ key: `security.${key}` }], wrong: ['name'] });
  expect(sent).toEqual([]);
});

test('renaming an employee does not restore what another owner has taken from him meanwhile', async () => {
  const data = [{ ...RAVI, status: 2, mobileNumber: '9000000002', businessIds: '3' }];
  const role = [{ roleId: 4, roleName: 'Helper', functionCode: 'A' }];
  const { shop, sent } = openPageShop({ answer: ({ method }) => accepted(method === 'GET' ? { data, role } : {}) });
  const people = createEmployeeDesk(shop);
  people.edit(readEmployee({ ...RAVI, status: 1, businessIds: '3,7' }));
  people.editor.view().form?.fill({ name: 'Ravi K' });
  await people.editor.save();
  const roles = createRoleDesk(shop);
  roles.editor.edit(readRole({ roleId: 4, roleName: 'Helper', functionCode: 'A,B' }));
  roles.editor.view().form?.fill({ description: 'Helps' });
  await roles.editor.save();
  expect(sent.filter(({ method }) => method === 'PUT').map((request) => request.data)).toMatchObject([
    { displayName: 'Ravi K', status: 2, mobileNumber: '9000000002', businessIds: '3' },
    { name: 'Helper', description: 'Helps', functionCode: 'A' },
  ]);
});
