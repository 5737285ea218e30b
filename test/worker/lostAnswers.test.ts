// An owner's change is saved, but the answer gets lost. He is told so, looks at the list, corrects his entry and saves again.

import { randomUUID } from 'node:crypto';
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

let till: WorkerTill;
beforeAll(async () => {
  till = await openWorkerTill();
  await till.signIn();
});
afterAll(() => till.close());

const openShop = () => openPageShop({ answer: ({ method, url, data }) => till.ask(String(method), url, data), bridge: {} }).shop;
const loseAnswer = (path: string) =>
  till.cloud.steer('POST', '/faults', { match: { path }, do: { kind: 'lostAnswer', how: 'reset' } });

async function named<Row extends ListRow>(list: ListDesk<Row>, name: string) {
  await list.load();
  return list.found().filter((row) => row.name === name);
}

it('an entry that is corrected after its answer got lost is created once, with the correction', async () => {
  const shop = openShop();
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
    await loseAnswer(path);
    editor.edit(null);
    const { form } = editor.view();
    form?.fill(typed);
    await editor.save();
    expect(form?.view()).toMatchObject({
      isUnanswered: true,
      reasons: [{ words: expect.stringMatching(/may have been saved/) }],
    });
    form?.fill(corrected);
    await editor.save();
    expect(editor.view().form).toBeNull();
  };

  await lost(roles.editor, '/V1/Role/Create', { name: 'Packer' }, { codes: ['ACCESS_PRODUCT_VIEW'] });
  expect(await named(roles.list, 'Packer')).toMatchObject([{ codes: ['ACCESS_PRODUCT_VIEW'] }]);
  await lost(
    createEditor(paymentTypeForm(shop), types, shop.log),
    '/v3/PaymentType/Create',
    { name: 'Voucher' },
    { status: false },
  );
  expect(await named(types, 'Voucher')).toMatchObject([{ isActive: false }]);
  await lost(createOptionEditor(TAX, taxes, shop), '/v3/Tax/Create', { name: 'Cess', percentage: '5' }, { percentage: '12' });
  expect(await named(taxes, 'Cess')).toMatchObject([{ percentage: 12 }]);
  const noor = { name: 'Noor', email: 'noor@banyan.example', password: 'first', roleId: '3', businessIds: [101] };
  await lost(staff.editor, '/v3/Employee/Create', noor, { password: 'second' });
  expect(await named(staff.list, 'Noor')).toHaveLength(1);
  const phone = createTestTill(till.cloud, 'phone');
  const signIn = { email: noor.email, password: 'second', channelDeviceId: 'phone', fcmToken: '' };
  expect(await phone.send('POST', '/v1/account/logonE', signIn)).toMatchObject({ body: { code: '0' } });
});

it('a deleted entry leaves the list even when the answer to its deletion got lost', async () => {
  const taxes = createOptionListDesk(TAX, openShop());
  await till.ask('POST', '/v3/Tax/Create', { uuid: randomUUID(), name: 'Old', type: 0, percentage: 1 });
  const [tax] = await named(taxes, 'Old');
  await loseAnswer('/v3/Tax/Delete');
  taxes.ask(tax!);
  await taxes.remove();
  expect(taxes.view().refused).toEqual({ words: expect.stringMatching(/look at the list/) });
  await till.until(() => !taxes.view().loading);
  expect([tax?.name, taxes.found().filter(({ name }) => name === 'Old')]).toEqual(['Old', []]);
});
