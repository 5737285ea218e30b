// Imports a menu through the page's desk, a real data worker and the cloud: what is read, added, refused, and left after a restart.

import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { workbookOf } from '../../sandbox/workbook.ts';
import type { RouterReply } from '../../src/contracts/requests.ts';
import { isRecord, recordsOf } from '../../src/rules/values.ts';
import { checkPageRequest } from '../../src/shell/checks/pageRequest.ts';
import type { Shop } from '../../src/ui/base/shop.ts';
import { createMenuImportDesk, type MenuFile } from '../../src/ui/shop/products/menuImport/menuImportDesk.ts';
import { openPageShop, unreadable } from '../support/pageShop.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

let till: WorkerTill;
let shop: Shop;
let time: ReturnType<typeof openPageShop>['time'];
let lastReply: (reply: RouterReply) => RouterReply | Promise<RouterReply> = (reply) => reply;

beforeAll(async () => {
  till = await openWorkerTill();
  await till.signIn();
});
afterAll(() => till.close());
beforeEach(() => {
  lastReply = (reply) => reply;
  ({ shop, time } = openPageShop({
    stored: { businessId: '101' },
    answer: async (request) => {
      const checked = checkPageRequest({ ...request, data: asTheBridge(request.data) });
      if (!checked.ok) throw new Error(checked.reason);
      const { method, url, data } = checked.value;
      return lastReply(await till.ask(method, url, data));
    },
  }));
});

/** Turns a file's bytes into text, as the page bridge does. */
function asTheBridge(data: unknown): unknown {
  if (!isRecord(data) || !isRecord(data.file)) return data;
  const { bytes } = data.file;
  if (!(bytes instanceof ArrayBuffer)) throw new TypeError('A file travels as an ArrayBuffer');
  return { ...data, file: { ...data.file, bytes: { base64: Buffer.from(bytes).toString('base64') } } };
}

const openPage = () => {
  const desk = createMenuImportDesk({ ...shop, language: 'en' });
  const close = desk.open?.();
  return { desk, close: () => close?.() };
};
const file = (name: string, content: Uint8Array | string, type = ''): MenuFile => {
  const bytes = typeof content === 'string' ? new TextEncoder().encode(content) : content;
  return { name, type, size: bytes.length, arrayBuffer: async () => Uint8Array.from(bytes).buffer };
};
const TITLES = ['Category', 'Item', 'Price', 'Description', 'Barcode', 'Tax', 'Opening stock', 'SKU'];
const onCloud = async () => {
  const products = await till.ask('GET', '/v3/Product/list');
  return products.ok && isRecord(products.data) ? recordsOf(products.data.data) : [];
};
const countOf = async (title: string) => (await onCloud()).filter((product) => product.title === title).length;

it('the ticked rows of an Excel file are added, and can be sold at this till at once', async () => {
  const { desk } = openPage();
  const sheet = workbookOf([
    TITLES,
    ['Sweets', 'Barfi', 45, '', '', 'CGST 2.5% + SGST 2.5%', 12, ''],
    ['Dairy', 'Toned milk 500 ml', 27],
    ['Sweets', 'Kheer', ''],
  ]);
  await desk.read(file('menu.xlsx', sheet));
  expect(desk.view().rows.map(({ cells, chosen, issues }) => [cells.name, chosen, issues])).toEqual([
    ['Barfi', true, []],
    ['Toned milk 500 ml', false, ['Already in your menu']],
    ['Kheer', false, ['Price not found']],
  ]);
  const kheer = desk.view().rows[2]?.id ?? 0;
  desk.choose(kheer, true);
  await desk.save();
  expect(desk.view()).toMatchObject({ step: 'rows', faulty: { id: kheer, cell: 'price' } });
  desk.correct(kheer, { price: '60' });
  await Promise.all([desk.save(), desk.save()]);
  expect(desk.view()).toMatchObject({ step: 'done', result: { added: 2, categoriesAdded: 1, errors: [] } });
  await till.until(async () => (await countOf('Barfi')) === 1 && (await countOf('Kheer')) === 1);
  const barfi = (await onCloud()).find(({ title }) => title === 'Barfi');
  expect(barfi).toMatchObject({ sellingPrice: 45, stockInHand: 12, taxes: [expect.anything(), expect.anything()] });
});

it.each<[string, MenuFile, object]>([
  [
    'a table that is none',
    file('menu.xlsx', 'PK not really'),
    { refusal: { message: expect.stringMatching(/no items|no table/) } },
  ],
  [
    'a broken workbook',
    file('menu.xlsx', workbookOf([TITLES]).subarray(0, 300)),
    { refusal: { message: expect.stringMatching(/no table/) } },
  ],
  ['a table without rows', file('menu.csv', TITLES.join(',')), { refusal: { message: 'There are no items in this file.' } }],
  ['another kind of file', file('menu.docx', 'x'), { refusal: { reason: 'wrongType' } }],
  ['a file of 11 MB', file('menu.pdf', new Uint8Array(11 * 1024 * 1024)), { key: 'menuImport.fileTooLarge' }],
])('%s is refused with a reason, and another can be chosen', async (_, bad, problem) => {
  const { desk } = openPage();
  await desk.read(bad);
  expect(desk.view()).toMatchObject({ step: 'file', problem });
  expect(openPage().desk.view().step).toBe('file');
});

it('a photo of nine megabytes is taken, and its reading goes on after the page was left', async () => {
  const ocr = { pagesRead: 3, pagesTotal: 8 };
  await till.cloud.steer('POST', '/reading', { menu: { rows: [{ name: 'Soup', price: 90, confidence: 88 }], ocr }, looks: 3 });
  const first = openPage();
  const photo = file('menu.jpg', new Uint8Array(9 * 1024 * 1024).fill(7), 'image/jpeg');
  const reading = first.desk.read(photo);
  await till.until(() => first.desk.view().status !== null);
  expect(first.desk.view().status).toMatchObject({ state: 'queued' });
  first.close();
  await reading;

  const { desk } = openPage();
  expect(desk.view()).toMatchObject({ step: 'reading', fileName: 'menu.jpg' });
  await till.until(async () => {
    await time.advance(2000);
    return desk.view().step === 'rows';
  });
  expect(desk.view().rows).toMatchObject([{ cells: { name: 'Soup', price: '90' }, accuracy: 88, chosen: true }]);
  expect([desk.view().firstPages, openPage().desk.view().firstPages], 'and says it still after a look at another page').toEqual([
    ocr,
    ocr,
  ]);
});

const MANY = Array.from({ length: 150 }, (_, at) => `Bulk,Bulk item ${at},${at + 1}`);

it('an import that was interrupted goes on with the remaining rows, and adds nothing twice', async () => {
  const first = openPage();
  await first.desk.read(file('bulk.csv', [TITLES.slice(0, 3).join(','), ...MANY].join('\n')));
  let saves = 0;
  lastReply = (reply) => {
    saves += 1;
    return saves === 2 ? new Promise<never>(() => undefined) : reply; // the second batch is saved, but its answer never comes
  };
  void first.desk.save();
  await till.until(() => saves === 2);

  lastReply = (reply) => reply;
  const { desk } = openPage();
  expect(desk.view()).toMatchObject({
    step: 'rows',
    fileName: 'bulk.csv',
    problem: { key: 'catalog.importStopped', values: { added: 100 } },
  });
  expect(desk.view().rows).toHaveLength(50);
  await desk.save();
  expect(desk.view()).toMatchObject({ step: 'done', result: { added: 100, skipped: 50 } });
  await till.until(async () => (await countOf('Bulk item 149')) === 1);
  expect((await onCloud()).filter(({ title }) => String(title).startsWith('Bulk item'))).toHaveLength(150);
  expect(openPage().desk.view().step).toBe('file');
});

it('a fault of the page during the import is told in the words of the screen', async () => {
  const { desk } = openPage();
  await desk.read(file('one.csv', 'Category,Item,Price\nNew,Jalebi,9'));
  lastReply = () => unreadable;
  await desk.save();
  expect(desk.view()).toMatchObject({
    step: 'rows',
    problem: { key: 'catalog.importStopped', reason: 'menuImport.addFailed' },
  });
  desk.startAnew();
});

it('without the internet, the import says so and keeps the rows', async () => {
  const { desk } = openPage();
  await desk.read(file('one.csv', 'Category,Item,Price\nNew,Offline pie,9'));
  await till.cloud.steer('POST', '/faults', { do: { kind: 'offline', ms: 600_000 } });
  await desk.save();
  expect(desk.view()).toMatchObject({ step: 'rows', rows: [{ cells: { name: 'Offline pie' } }] });
  expect(desk.view().problem).toMatchObject({ values: { added: 0 }, reason: { words: expect.stringMatching(/internet/) } });
  desk.startAnew();
  await desk.read(file('two.csv', 'x'));
  expect(desk.view().problem).toMatchObject({ refusal: { message: expect.stringMatching(/internet/) } });
});
