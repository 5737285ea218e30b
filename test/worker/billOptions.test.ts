// The back office's desks change categories, charges, taxes and other options of bills through a real data worker: this till offers them at
// once, a second till after its pull. Offline the owner is told so, and nothing changes.

import { afterAll, beforeAll, expect, it } from 'vitest';
import { RpcEvent } from '../../src/core/rpc.ts';
import { TAX_ON_TOP } from '../../src/rules/shop/billing/linePricing.ts';
import { isRecord, recordsOf } from '../../src/rules/values.ts';
import { createEditor, type Editor } from '../../src/ui/frame/lists/desk/editor.ts';
import type { NamedForm } from '../../src/ui/frame/lists/desk/formDesk.ts';
import { createListDesk, type ListDesk, type ListRow } from '../../src/ui/frame/lists/desk/listDesk.ts';
import { paymentTypeForm, paymentTypeList } from '../../src/ui/settings/paymentTypes/paymentTypeSource.ts';
import { TAX } from '../../src/ui/settings/taxes/taxKind.ts';
import { createShopData } from '../../src/ui/shop/billing/shopData/shopData.ts';
import { CATEGORY } from '../../src/ui/shop/products/options/kinds/categoryKind.ts';
import { CHARGE } from '../../src/ui/shop/products/options/kinds/chargeKind.ts';
import { MODIFIER } from '../../src/ui/shop/products/options/kinds/modifierKind.ts';
import { createModifierDesk } from '../../src/ui/shop/products/options/modifiers/modifierDesk.ts';
import { createOptionEditor, createOptionListDesk } from '../../src/ui/shop/products/options/optionDesks.ts';
import { openPageShop } from '../support/pageShop.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const SOON_MS = 5_000; // far less than the time until the next full pull

let till: WorkerTill;
let second: WorkerTill;
beforeAll(async () => {
  till = await openWorkerTill();
  second = await openWorkerTill({ cloud: till.cloud, time: till.time, device: 'till-2' });
  await till.signIn();
  await second.signIn('ravi@banyan.example'); // one person can't be signed in at two tills
  const isPulled = (one: WorkerTill) => one.payloadsOf(RpcEvent.Pull).some((pull) => isRecord(pull) && pull.result === 'done');
  await till.until(() => isPulled(till) && isPulled(second));
});
afterAll(async () => {
  await second.close();
  await till.close();
});

const pageOf = (one: WorkerTill) =>
  openPageShop({ answer: ({ method, url, data }) => one.ask(String(method), url, data), bridge: {} }).shop;
type PageShop = ReturnType<typeof pageOf>;

/** Opens the form for a new row of this list, and fills in these answers. */
function writeDown<Row extends ListRow, Form extends NamedForm>(
  list: ListDesk<Row>,
  editor: Editor<Row, Form>,
  answers: Partial<Form>,
) {
  editor.edit(null);
  editor.view().form?.fill(answers);
  return { list, save: editor.save, reasons: () => editor.view().form?.view().reasons };
}

function newCategory(shop: PageShop, name: string) {
  const list = createOptionListDesk(CATEGORY, shop);
  return writeDown(list, createOptionEditor(CATEGORY, list, shop), { name, color: 'pink' });
}
function newTax(shop: PageShop, name: string) {
  const list = createOptionListDesk(TAX, shop);
  return writeDown(list, createOptionEditor(TAX, list, shop), { name, type: TAX_ON_TOP, percentage: '18' });
}
function newPaymentType(shop: PageShop, name: string) {
  const list = createListDesk(paymentTypeList(shop), shop.log);
  return writeDown(list, createEditor(paymentTypeForm(shop), list, shop.log), { name });
}

/** Returns a function that waits until the billing screen, opened anew, offers this row (or no longer does). */
async function openSelling(shop: PageShop) {
  const data = createShopData({ shop, isHidden: () => false });
  data.open()();
  await till.until(() => data.view().isLoaded);
  return async (list: 'categories' | 'charges' | 'modifiers' | 'taxes' | 'paymentTypes', name: string, isThere = true) => {
    data.open()();
    const rows = () => recordsOf([...data.view()[list].values()]);
    await till.until(() => rows().some((row) => row.name === name) === isThere, SOON_MS);
  };
}

it('a new option is offered on the next bill here at once, and at the second till after its pull', async () => {
  const shop = pageOf(till);
  const offers = await openSelling(shop);

  const charges = createOptionListDesk(CHARGE, shop);
  const charge = createOptionEditor(CHARGE, charges, shop);
  charge.edit(null);
  charge.view().form?.fill({ name: 'Gift wrap', type: 1, value: '15', defaultAddToBill: true });
  await charge.save();
  await newCategory(shop, 'Sweets').save();
  await newTax(shop, 'Luxury tax').save();
  await newPaymentType(shop, 'Meal card').save();
  const group = createModifierDesk({ ...shop, edited: null, leave: () => undefined });
  group.form.fill({ name: 'Sugar' });
  group.fillItem(group.form.view().form.items[0]?.uuid ?? '', { name: 'Jaggery', price: '5' });
  await group.save();

  await offers('charges', 'Gift wrap');
  await offers('categories', 'Sweets');
  await offers('modifiers', 'Sugar');
  await offers('taxes', 'Luxury tax');
  await offers('paymentTypes', 'Meal card');

  const there = pageOf(second);
  const known = async () => JSON.stringify(await there.calls.catalog.listOtherCharges());
  await second.until(async () => {
    await second.call('syncNow');
    return (await known()).includes('Gift wrap');
  });

  const groups = createOptionListDesk(MODIFIER, shop);
  await groups.load();
  groups.ask(groups.view().rows!.find(({ name }) => name === 'Sugar')!);
  await groups.remove();
  await offers('modifiers', 'Sugar', false);
});

it.each([
  ['category', '/v3/Category/Create', newCategory],
  ['tax', '/v3/Tax/Create', newTax],
  ['payment type', '/v3/PaymentType/Create', newPaymentType],
])('a new %s is created once when its answer got lost and it is saved again', async (_, path, write) => {
  await till.cloud.steer('POST', '/faults', { match: { path }, do: { kind: 'lostAnswer', how: 'reset' } });
  const { list, save, reasons } = write(pageOf(till), 'Herbs');
  await save();
  expect(reasons()).toHaveLength(1);
  await save();
  expect(list.view().done).toMatchObject({ values: { name: 'Herbs' } });
  await list.load();
  expect(list.view().rows?.filter(({ name }) => name === 'Herbs')).toHaveLength(1);
});

it('a failed deletion is explained in the server’s words, or by the missing internet', async () => {
  const shop = pageOf(till);
  const list = createOptionListDesk(CATEGORY, shop);
  await list.load();
  const rows = list.view().rows!;
  list.ask(rows.find(({ name }) => name === 'Dairy')!);
  await list.remove();
  expect(list.view()).toMatchObject({ refused: { words: expect.stringMatching(/Still used by/) }, asked: { name: 'Dairy' } });

  await till.cloud.steer('POST', '/faults', { do: { kind: 'offline', ms: 60_000 } });
  await list.remove();
  expect(list.view().refused).toEqual({ words: expect.stringMatching(/internet/) });
  await list.load();
  expect(list.view().rows).toEqual(rows);
});
