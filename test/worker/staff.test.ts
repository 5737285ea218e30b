// Who may do what, given by the owner on his own pages and held to by worker and cloud: a new cashier signs in at once and may do just
// that; what is taken away again ends with the next sign-in.

import { afterAll, beforeAll, expect, it } from 'vitest';
import { createTestTill } from '../../sandbox/testTill.ts';
import { createEditor, type Editor } from '../../src/ui/frame/lists/desk/editor.ts';
import { createListDesk, type ListDesk, type ListRow } from '../../src/ui/frame/lists/desk/listDesk.ts';
import { paymentTypeForm, paymentTypeList } from '../../src/ui/settings/paymentTypes/paymentTypeSource.ts';
import { createEmployeeDesk } from '../../src/ui/settings/staff/employees/employeeDesk.ts';
import { createRoleDesk } from '../../src/ui/settings/staff/roles/roleDesk.ts';
import { TAX } from '../../src/ui/settings/taxes/taxKind.ts';
import { createOptionEditor, createOptionListDesk } from '../../src/ui/shop/products/options/optionDesks.ts';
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

it('lets a new cashier do what the role says, from the first sign-in to the one after it was changed', async () => {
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
  expect(staff.list.view().done).toMatchObject({ params: { name: 'Kiran' } });

  const mayBill = () => counter.ask('POST', '/v3/Sales/Order/Create', counter.bill([['milk', 2]]));
  expect(await counter.signIn(KIRAN.email, KIRAN)).toMatchObject({ ok: true });
  expect(await mayBill()).toMatchObject({ ok: true });
  const { editor } = createRoleDesk(pageOf(counter));
  editor.edit(helper);
  editor.view().form?.fill({ codes: ['ALL'] });
  await editor.save();
  expect(editor.view().form?.view().reasons).toEqual([expect.stringMatching(/permission/i)]);
  const { passwords } = createEmployeeDesk(pageOf(counter));
  passwords.edit(staff.list.found().find(({ name }) => name === 'Asha') ?? null);
  passwords.view().form?.fill({ newPassword: 'mine-now', confirmPassword: 'mine-now' });
  await passwords.save();
  expect(passwords.view().form?.view().reasons).toEqual([expect.stringMatching(/owner/i)]);

  roles.editor.edit(helper);
  roles.editor.view().form?.fill({ codes: ['ACCESS_PRODUCT_VIEW'] });
  await roles.editor.save();
  expect(await counter.signIn(KIRAN.email, KIRAN)).toMatchObject({ ok: true });
  expect(await mayBill()).toMatchObject(FORBIDDEN);
});

it('makes once what was corrected after its answer got lost, and as it was corrected', async () => {
  const shop = pageOf(office);
  const roles = createRoleDesk(shop);
  const staff = createEmployeeDesk(shop);
  const types = createListDesk(paymentTypeList(shop), shop.log);
  const taxes = createOptionListDesk(TAX, shop);
  const lost = async <Row, Form extends object>(
    editor: Editor<Row, Form>,
    path: string,
    typed: Partial<Form>,
    corrected: Partial<Form>,
  ) => {
    await office.cloud.steer('POST', '/faults', { match: { path }, do: { kind: 'lostAnswer', how: 'reset' } });
    editor.edit(null);
    const { form } = editor.view();
    form?.fill(typed);
    await editor.save();
    expect(form?.view()).toMatchObject({ isUnanswered: true, reasons: [expect.stringMatching(/may have been saved/)] });
    form?.fill(corrected);
    await editor.save();
    expect(editor.view().form).toBeNull();
  };
  const named = async <Row extends ListRow>(list: ListDesk<Row>, name: string) => {
    await list.load();
    return list.found().filter((row) => row.name === name);
  };

  await lost(roles.editor, '/V1/Role/Create', { name: 'Packer' }, { codes: ['ACCESS_PRODUCT_VIEW'] });
  expect(await named(roles.list, 'Packer')).toMatchObject([{ codes: ['ACCESS_PRODUCT_VIEW'] }]);
  await lost(
    createEditor(paymentTypeForm(shop), types, shop.log),
    '/v3/PaymentType/Create',
    { name: 'Voucher' },
    { status: false },
  );
  expect(await named(types, 'Voucher')).toMatchObject([{ status: false }]);
  await lost(createOptionEditor(TAX, taxes, shop), '/v3/Tax/Create', { name: 'Cess', percentage: '5' }, { percentage: '12' });
  expect(await named(taxes, 'Cess')).toMatchObject([{ percentage: 12 }]);
  const noor = { name: 'Noor', email: 'noor@banyan.example', password: 'first', roleId: '3', businessIds: [101] };
  await lost(staff.editor, '/v3/Employee/Create', noor, { password: 'second' });
  expect(await named(staff.list, 'Noor')).toHaveLength(1);
  const phone = createTestTill(office.cloud, 'phone');
  const signIn = { email: noor.email, password: 'second', channelDeviceId: 'phone', fcmToken: '' };
  expect(await phone.send('POST', '/v1/account/logonE', signIn)).toMatchObject({ body: { code: '0' } });
});
