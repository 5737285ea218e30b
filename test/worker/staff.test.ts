// The owner sets the rights of his staff, and the worker and the cloud enforce them: a new cashier can sign in at once and do only what his
// role allows; a right that is taken away ends with his next sign-in.

import { afterAll, beforeAll, expect, it } from 'vitest';
import { createEmployeeDesk } from '../../src/ui/settings/staff/employees/employeeDesk.ts';
import { createRoleDesk } from '../../src/ui/settings/staff/roles/roleDesk.ts';
import { openPageShop } from '../support/pageShop.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const KIRAN = { email: 'kiran@banyan.example', password: 'k' };
const FORBIDDEN = { ok: false, error: { reason: 'permission', accessCode: 'ACCESS_POS' } };

let office: WorkerTill;
let counter: WorkerTill;
beforeAll(async () => {
  office = await openWorkerTill();
  counter = await openWorkerTill({ cloud: office.cloud, time: office.time, device: 'till-2' });
  await office.signIn();
});
afterAll(async () => {
  await counter.close();
  await office.close();
});

const pageOf = (till: WorkerTill) =>
  openPageShop({ answer: ({ method, url, data }) => till.ask(String(method), url, data), bridge: {} }).shop;

it('a new cashier can do what his role allows, and loses a removed right at the next sign-in', async () => {
  const shop = pageOf(office);
  const roles = createRoleDesk(shop);
  await roles.list.load();
  expect(roles.view().groups.flatMap(({ rights }) => rights)).toContainEqual({ code: 'ACCESS_POS', title: 'Make bills' });
  roles.editor.edit(null);
  roles.editor.view().form?.fill({ name: 'Helper', codes: ['ACCESS_POS', 'ACCESS_EMPLOYEE_EDIT'] });
  await roles.editor.save();
  await office.until(() => roles.list.found().some(({ name }) => name === 'Helper'));
  const helper = roles.list.found().find(({ name }) => name === 'Helper') ?? null;

  const staff = createEmployeeDesk(shop);
  staff.edit(null);
  staff.editor.view().form?.fill({ name: 'Kiran', ...KIRAN, roleId: String(helper?.roleId), businessIds: [101] });
  await staff.editor.save();
  expect(staff.list.view().done).toMatchObject({ values: { name: 'Kiran' } });

  const mayBill = () => counter.ask('POST', '/v3/Sales/Order/Create', counter.bill([['milk', 2]]));
  expect(await counter.signIn(KIRAN.email, KIRAN)).toMatchObject({ ok: true });
  expect(await mayBill()).toMatchObject({ ok: true });
  const { editor } = createRoleDesk(pageOf(counter));
  editor.edit(helper);
  editor.view().form?.fill({ codes: ['ALL'] });
  await editor.save();
  expect(editor.view().form?.view().reasons).toEqual([{ words: expect.stringMatching(/permission/i) }]);
  const { passwords } = createEmployeeDesk(pageOf(counter));
  passwords.edit(staff.list.found().find(({ name }) => name === 'Asha') ?? null);
  passwords.view().form?.fill({ newPassword: 'mine-now', confirmPassword: 'mine-now' });
  await passwords.save();
  expect(passwords.view().form?.view().reasons).toEqual([{ words: expect.stringMatching(/owner/i) }]);

  roles.editor.edit(helper);
  roles.editor.view().form?.fill({ codes: ['ACCESS_PRODUCT_VIEW'] });
  await roles.editor.save();
  expect(await counter.signIn(KIRAN.email, KIRAN)).toMatchObject({ ok: true });
  expect(await mayBill()).toMatchObject(FORBIDDEN);
});
