import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import { makeApiErrorShape, type RouterReply } from '../../../../contracts/requests.ts';
import { type BillOption, readModifier } from '../../../../rules/shop/products/optionRecords.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import type { NamedForm } from '../../../frame/lists/desk/formDesk.ts';
import { CATEGORY } from './kinds/categoryKind.ts';
import { CHARGE } from './kinds/chargeKind.ts';
import { DISCOUNT } from './kinds/discountKind.ts';
import type { FormKind } from './kinds/optionKind.ts';
import { createModifierDesk } from './modifiers/modifierDesk.ts';
import { modifierFormKind } from './modifiers/modifierForm.ts';
import { createOptionEditor, createOptionFormDesk, createOptionListDesk } from './optionDesks.ts';

const refused = (shape: object): RouterReply => ({ ok: false, error: { ...makeApiErrorShape('', 'BUSINESS_ERROR'), ...shape } });
const settled = () => new Promise(setImmediate);

/** The problems that a save reports, or the request that it sends. */
async function saved<Row extends BillOption, Form extends NamedForm>(
  kind: FormKind<Row, Form>,
  record: JsonRecord | null,
  typed: Partial<Form>,
) {
  const { shop, sent } = openPageShop();
  const desk = createOptionFormDesk(kind, record && kind.read(record), shop);
  desk.fill(typed);
  const isSaved = (await desk.save()) !== null;
  const { uuid: _uuid, updatedDate: _now, ...body } = (sent.at(-1)?.data ?? {}) as JsonRecord;
  return isSaved
    ? body
    : desk.view().reasons.map((reason) => (typeof reason === 'object' && 'key' in reason ? reason.key : reason));
}

test('a category is saved without blanks around its name, and keeps its colour', async () => {
  const long = 'x'.repeat(64);
  expect(await saved(CATEGORY, null, { name: ` ${long} ` })).toEqual({ name: long, color: 'green' });
  expect(await saved(CATEGORY, { serverId: 7, name: 'Tea', color: 'teal' }, {})).toEqual({
    serverId: 7,
    name: 'Tea',
    color: 'teal',
  });
  expect(await saved(CATEGORY, { serverId: 7, name: 'Tea' }, {})).toMatchObject({ color: 'green' });
  expect(await saved(CATEGORY, null, { name: `${long}y` })).toEqual(['catalog.categoryNameMax64']);
  expect(await saved(CATEGORY, null, { name: '  ' })).toEqual(['catalog.categoryNameRequired']);
});

test.each([
  ['0', { name: 'Staff', type: 0, value: 0 }, ['settings.valueGreaterZero']],
  ['150', { name: 'Staff', type: 0, value: 150 }, { name: 'Staff', type: 0, value: 150, defaultAddToBill: false }],
  ['-1', ['settings.validValue'], ['settings.valueGreaterZero']],
  ['', ['settings.validValue'], ['settings.valueGreaterZero']],
])('"%s" is checked as the value of a discount and of an extra charge', async (value, discount, charge) => {
  expect(await saved(DISCOUNT, null, { name: 'Staff', value })).toEqual(discount);
  expect(await saved(CHARGE, null, { name: 'Staff', value })).toEqual(charge);
});

test('the reason why an extra charge was refused stays until its value is changed', async () => {
  const { shop } = openPageShop();
  const desk = createOptionFormDesk(CHARGE, null, shop);
  desk.fill({ name: 'Service' });
  await desk.save();
  const [reasons, wrong] = [[{ key: 'settings.valueGreaterZero', field: 'value' }], ['value']];
  desk.fill({ defaultAddToBill: true });
  expect(desk.view()).toMatchObject({ reasons, wrong });
  desk.fill({ type: 1 });
  expect(desk.view()).toMatchObject({ reasons, wrong: [] });
  desk.fill({ value: '5' });
  expect(desk.view().reasons).toEqual([]);
});

function openList(answer: Answer) {
  const till = openPageShop({ answer });
  const list = createOptionListDesk(DISCOUNT, till.shop);
  const editor = createOptionEditor(DISCOUNT, list, till.shop);
  return { ...till, list, editor, writes: () => till.sent.filter(({ method }) => method !== 'GET') };
}

test('a double press saves a discount once, and all reasons of a refusal are shown', async () => {
  let answer: RouterReply = refused({
    message: 'no',
    errorList: [{ field: 'name', errors: ['too odd', 'taken'] }, { field: 'Value', errors: ['too much'] }, { errors: [] }],
  });
  const { list, editor, writes, logged } = openList(({ method }) => (method === 'GET' ? accepted({ data: [] }) : answer));
  editor.edit(null);
  const { form } = editor.view();
  form?.fill({ name: 'Staff', value: '5' });
  await Promise.all([editor.save(), editor.save()]);
  expect(writes()).toHaveLength(1);
  expect(form?.view()).toMatchObject({
    reasons: [{ words: 'too odd, taken\ntoo much' }],
    wrong: ['name', 'Value'],
    form: { name: 'Staff' },
  });
  expect([editor.view().form, logged]).toEqual([form, ['list.notSaved']]);

  answer = offline;
  await editor.save();
  expect(form?.view().reasons).toEqual([{ words: expect.stringMatching(/internet/) }]);

  answer = accepted();
  await editor.save();
  expect(new Set(writes().map(({ data }) => (data as JsonRecord).uuid)).size).toBe(1);
  expect([editor.view().form, list.view().done]).toEqual([null, { key: 'settings.discountCreated', values: { name: 'Staff' } }]);
});

test('a save that fails after its dialog was closed is reported in the list, not in the next dialog', async () => {
  let arrive: (reply: RouterReply) => void = () => undefined;
  const { list, editor, writes } = openList(({ method }) =>
    method === 'GET' ? accepted({ data: [] }) : new Promise<RouterReply>((done) => (arrive = done)),
  );
  editor.edit(null);
  editor.view().form?.fill({ name: 'One', value: '1' });
  const first = editor.save();
  editor.close();
  editor.edit(null);
  editor.view().form?.fill({ name: 'Two', value: '2' });
  await editor.save();
  expect(writes()).toHaveLength(1);
  arrive(refused({ message: 'Not today.' }));
  await first;
  expect(list.view().problem).toEqual({ words: 'Not today.' });
  expect(editor.view()).toMatchObject({ saving: false });
  expect(editor.view().form?.view().form.name).toBe('Two');
});

test('a list can be searched, sorted and paged, and goes back a page when its last one becomes empty', async () => {
  let rows = Array.from({ length: 26 }, (_, at) => ({ serverId: at, name: `Deal ${at}`, value: 26 - at }));
  const { list } = openList(({ method, data }) => {
    if (method === 'DELETE') rows = rows.filter(({ serverId }) => serverId !== (data as JsonRecord).serverId);
    return accepted({ data: rows });
  });
  list.open?.();
  await settled();
  const shown = () => {
    const { page, pages, before, rows: some, total } = list.shown();
    return [page, pages, before + 1, before + some.length, total];
  };
  list.setPageSize(25);
  list.turnTo(2);
  expect(shown()).toEqual([2, 2, 26, 26, 26]);
  list.ask(list.view().rows![25]!);
  await Promise.all([list.remove(), list.remove()]);
  await settled();
  expect(shown()).toEqual([1, 1, 1, 25, 25]);

  const first = () => list.shown().rows[0]?.name;
  const seen = [1, 2, 3].map(() => {
    list.sortBy('value');
    return first();
  });
  expect(seen).toEqual(['Deal 24', 'Deal 0', 'Deal 0']);
  list.find('DEAL 7');
  expect(shown()).toEqual([1, 1, 1, 1, 1]);
  list.find('deal 7 ');
  expect(shown().at(-1)).toBe(0);
});

test('a late list doesn’t replace a newer one, and one that fails to load keeps the rows', async () => {
  const asked: ((reply: RouterReply) => void)[] = [];
  const { list } = openList(() => new Promise<RouterReply>((done) => asked.push(done)));
  void list.load();
  const newer = list.load();
  asked[1]?.(accepted({ data: [{ name: 'new' }] }));
  await newer;
  asked[0]?.(accepted({ data: [{ name: 'old' }] }));
  await settled();
  expect(list.view()).toMatchObject({ rows: [{ name: 'new' }], loading: false });
  const failing = list.load();
  asked[2]?.(offline);
  await failing;
  expect(list.view()).toMatchObject({ rows: [{ name: 'new' }], problem: { words: expect.stringMatching(/internet/) } });
});

test('a list opened before the first pull is filled by it', async () => {
  let data: readonly JsonRecord[] = [];
  const { list, pulled } = openList(() => accepted({ data }));
  const close = list.open?.();
  await settled();
  data = [{ name: 'Staff' }];
  pulled(1);
  await settled();
  expect(list.view().rows).toMatchObject(data);
  close?.();
});

test('a list that failed to load is not shown as empty, and loads again when the message is closed', async () => {
  let answer: RouterReply = offline;
  const { list } = openList(() => answer);
  await list.load();
  expect(list.view()).toMatchObject({ rows: null, loading: false, problem: { words: expect.stringMatching(/internet/) } });
  answer = accepted({ data: [] });
  list.forgetProblem();
  await settled();
  expect(list.view()).toMatchObject({ rows: [], problem: null });
});

const CHEESE = { uuid: 'c', serverId: 1, name: 'Cheese', price: 0 };
const group = (...modifierItem: readonly object[]) => ({ serverId: 5, name: 'Extras', modifierItem });

test('a group is saved once, with its items in order, before its page closes', async () => {
  let left = 0;
  const { shop, sent, time } = openPageShop();
  const olives = { uuid: 'o', serverId: 2, name: 'Olives', price: 5 };
  const edited = readModifier(group(CHEESE, olives, { serverId: 3, name: 'Basil', price: 2 }));
  const leave = () => {
    left += 1;
  };
  const desk = createModifierDesk({ ...shop, edited, leave });
  const close = desk.open?.();
  desk.removeItem('o');
  desk.addItem();
  desk.fillItem(desk.form.view().form.items.at(-1)?.uuid ?? '', { name: ' Chilli ', price: '12.50' });
  await Promise.all([desk.save(), desk.save()]);
  await desk.save();
  expect(sent.flatMap(({ method, data }) => (method === 'GET' ? [] : [data]))).toEqual([
    {
      serverId: 5,
      name: 'Extras',
      modifierItem: [
        { uuid: 'c', serverId: 1, name: 'Cheese', price: 0, position: 1 },
        { uuid: expect.stringMatching(/-/), serverId: 3, name: 'Basil', price: 2, position: 2 },
        { uuid: expect.stringMatching(/-/), serverId: 0, name: 'Chilli', price: 12.5, position: 3 },
      ],
      updatedDate: expect.any(String),
    },
  ]);
  await time.advance(599);
  expect(left).toBe(0);
  await time.advance(1);
  expect(left).toBe(1);
  close?.();

  for (const isSaved of [true, false]) {
    const other = createModifierDesk({ ...shop, edited: readModifier(group(CHEESE)), leave });
    const goAway = other.open?.();
    const saving = other.save();
    if (isSaved) await saving;
    goAway?.();
    await saving;
    await time.advance(1000);
  }
  expect(left).toBe(1); // a user who has left the page is not moved again
});

/** What is sent when somebody else has changed the record since it was opened here. */
async function savedOver<Row extends BillOption, Form extends NamedForm>(
  kind: FormKind<Row, Form>,
  opened: object,
  now: object,
  typed: Partial<Form>,
) {
  const { shop, sent } = openPageShop({
    answer: ({ method, params }) => accepted(method === 'GET' && params?.whole ? { data: [{ serverId: 5, ...now }] } : {}),
  });
  const desk = createOptionFormDesk(kind, kind.read({ serverId: 5, ...opened }), shop);
  desk.fill(typed);
  await desk.save();
  return sent.at(-1)?.data;
}

test('two users who edit the same record keep each other’s changes', async () => {
  const tea = { name: 'Tea', color: 'red' };
  expect(await savedOver(CATEGORY, tea, { ...tea, color: 'teal' }, { name: 'Teas' })).toMatchObject({
    name: 'Teas',
    color: 'teal',
  });
  const staff = { name: 'Staff', type: 0, value: 10 };
  const fixed = { ...staff, name: 'Team', type: 1, value: 500 };
  expect(await savedOver(DISCOUNT, staff, fixed, { name: 'Crew' })).toMatchObject({ name: 'Crew', type: 1, value: 500 });
  expect(await savedOver(DISCOUNT, staff, fixed, { value: '15' })).toMatchObject({ name: 'Team', type: 0, value: 15 }); // never 15 rupees

  const olives = { uuid: 'o', serverId: 2, name: 'Olives', price: 5 };
  const basil = { uuid: 'b', serverId: 3, name: 'Basil', price: 2 };
  const chilli = { uuid: 'n', serverId: null, name: 'Chilli', price: '1' };
  const opened = modifierFormKind(() => 'new').formOf(readModifier(group(CHEESE, olives)));
  const items = [...opened.items.slice(1).map((item) => ({ ...item, price: '6' })), chilli];
  const since = group({ ...CHEESE, price: 9 }, { ...olives, name: 'Black olives' }, basil);
  expect(
    await savedOver(
      modifierFormKind(() => 'new'),
      group(CHEESE, olives),
      since,
      { items },
    ),
  ).toMatchObject({
    modifierItem: [
      { serverId: 2, name: 'Black olives', price: 6, position: 1 },
      { serverId: 3, name: 'Basil', price: 2, position: 2 },
      { serverId: 0, name: 'Chilli', price: 1, position: 3 },
    ],
  });
});

test.each<[string, JsonRecord, string[]]>([
  ['nothing typed', { name: '' }, ['modifierNameRequired', 'itemNameRequired', 'itemPriceMinZero']],
  [
    'one name three times, whatever its letters',
    group(CHEESE, { ...CHEESE, uuid: 'd', name: 'cheese ' }, { ...CHEESE, uuid: 'e', name: 'CHEESE' }),
    ['duplicateItemName', 'duplicateItemName'],
  ],
  [
    'two blank rows',
    group({ uuid: 'a', price: 1 }, { uuid: 'b', price: -1 }),
    ['itemNameRequired', 'itemNameRequired', 'itemPriceMinZero'],
  ],
])('a group with %s is not sent', async (_, edited, problems) => {
  const { shop, sent } = openPageShop();
  const desk = createModifierDesk({ ...shop, edited: readModifier(edited), leave: () => undefined });
  await desk.save();
  expect(desk.form.view().reasons).toEqual(problems.map((key) => expect.objectContaining({ key: `catalog.${key}` })));
  expect(sent).toEqual([]);
});
