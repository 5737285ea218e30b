import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, describe, expect, it, test } from 'vitest';
import { type Counter, counterOf } from '../../../../test/support/counterOf.ts';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import type { Session } from '../../../contracts/session.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import { createProductQuery } from '../../db/records/productQuery.ts';
import { COST_VIEW, createProductListPaged, filterOf } from './productListPaged.ts';

const nothing = { page: 1, pageSize: 20, title: null, categoryId: null };
test.each<[unknown, object]>([
  [null, nothing],
  [[{ page: 3 }], nothing],
  [
    { page: '2', pageSize: '50' },
    { page: 2, pageSize: 50 },
  ],
  [{ page: 0, pageSize: 0 }, nothing],
  [
    { page: -3, pageSize: -5 },
    { page: 1, pageSize: 1 },
  ],
  [
    { page: 'x', pageSize: 1000 },
    { page: 1, pageSize: 500 },
  ],
  [
    { page: Number.POSITIVE_INFINITY, pageSize: 7.9 },
    { page: 1, pageSize: 7 },
  ],
  [{ title: `  ${'t'.repeat(100)}` }, { title: 't'.repeat(64) }],
  [{ title: '   ', categoryId: '' }, nothing],
  [{ title: { $gt: '' }, categoryId: 1.5 }, nothing],
  [{ categoryId: '12' }, { categoryId: 12 }],
  [{ categoryId: -4 }, { categoryId: -4 }],
  [{ categoryId: 1e300 }, nothing],
])('the page request %j is read as a valid filter', (body, filter) => expect(filterOf(body)).toEqual({ ...nothing, ...filter }));

let shop: TestShop;
let counter: Counter;
beforeEach(async () => {
  shop = await openTestShop();
  counter = counterFor();
});
afterEach(() => shop.close());

const counterFor = (user: Partial<Session> = {}): Counter =>
  counterOf(shop, { productListPaged: createProductListPaged(shop.deps) }, user);

let lastServerId = 100;
function add(json: JsonRecord, { businessId = BUSINESS, made = false } = {}): string {
  const uuid = randomUUID();
  lastServerId += 1;
  const row = { uuid, serverId: made ? null : lastServerId, businessId, json: { uuid, ...json } };
  shop.repositories.entities.upsertFromServer(Entity.Product, row);
  return uuid;
}

const page = (body: JsonRecord = {}, asked = counter) => asked.ask('POST', '/v3/Product/listM', body);
const titlesOf = (answer: JsonRecord) => (answer.data as JsonRecord[]).map(({ title }) => title);

it('products are listed newest first, with those made here last', async () => {
  add({ title: 'made here' }, { made: true });
  for (let number = 1; number <= 44; number += 1) add({ title: `p${number}` });
  add({ title: 'elsewhere' }, { businessId: 2 });
  shop.repositories.entities.markDeleted(Entity.Product, add({ title: 'gone' }));
  const info = { pageSize: 20, totalRecords: 45, totalPages: 3, desktopLocal: true };
  const first = await page();
  expect(first).toMatchObject({ code: '0', info: { ...info, page: 1, pageNumber: 1 } });
  expect(titlesOf(first).slice(0, 2)).toEqual(['p44', 'p43']);
  expect(titlesOf(await page({ page: 3 }))).toEqual(['p4', 'p3', 'p2', 'p1', 'made here']);
  for (const beyond of [4, 1e15]) expect(await page({ page: beyond })).toMatchObject({ data: [], info });
});

describe('a search', () => {
  const TITLES = [
    'Tea 50% off',
    'Tea 500 g',
    'a_b',
    'aXb',
    'back\\slash',
    '5" screen',
    'tab\there',
    'Äpfel',
    'äpfel',
    '🍎 apple',
  ];
  beforeEach(() => {
    for (const title of TITLES) add({ title });
    add({ title: 'coded', skuCode: 'SKU-7', barCode: '6291', localName: 'شاي' });
    add({ name: 'only a name', note: 'Tea' });
  });

  it.each<[string, string[]]>([
    ['tea', ['Tea 500 g', 'Tea 50% off']],
    ['50%', ['Tea 50% off']],
    ['%', ['Tea 50% off']],
    ['A_B', ['a_b']],
    ['k\\s', ['back\\slash']],
    ['5"', ['5" screen']],
    ['b\th', ['tab\there']],
    ['äpfel', ['äpfel']],
    ['🍎', ['🍎 apple']],
    ['sku-7', ['coded']],
    ['6291', ['coded']],
    ['شاي', ['coded']],
    ['a name', ['only a name']],
    ['\0', []],
    ['tea\0', []],
    ["' OR 1=1 --", []],
    ['*', []],
    ['"title"', []],
  ])('for %j finds %j', async (title, found) => {
    const answer = await page({ title });
    expect(titlesOf(answer)).toEqual(found);
    expect(answer.info).toMatchObject({ totalRecords: found.length });
  });
});

it('the list can show one category, and is empty for an unknown or deleted one', async () => {
  const uuid = randomUUID();
  const row = { uuid, serverId: 12, businessId: BUSINESS, json: { uuid, name: 'Drinks' } };
  shop.repositories.entities.upsertFromServer(Entity.Category, row);
  add({ title: 'Tea', categoryUUId: uuid.toUpperCase() });
  add({ title: 'Bread', categoryUUId: randomUUID() });
  expect(titlesOf(await page({ categoryId: '12', title: 'e' }))).toEqual(['Tea']);
  const none = { data: [], info: { totalRecords: 0, totalPages: 0 } };
  expect(await page({ categoryId: 13 })).toMatchObject(none);
  shop.repositories.entities.markDeleted(Entity.Category, uuid);
  expect(await page({ categoryId: 12 })).toMatchObject(none);
});

it('the list shows the stock that is left, and the cost only to users who may see it', async () => {
  const uuid = add({ title: 'Tea', purchasePrice: 5, sellingPrice: 9, stockInHand: 10, taxes: ['x'] });
  shop.sell({ listOrderItems: [{ uuid: randomUUID(), productUUID: uuid, quantity: 4 }] });
  const [full] = (await page()).data as JsonRecord[];
  expect(full).toEqual({
    uuid,
    serverId: lastServerId,
    title: 'Tea',
    localName: '',
    soldBy: 0,
    categoryUUId: null,
    trackStock: false,
    barCode: null,
    skuCode: null,
    purchasePrice: 5,
    sellingPrice: 9,
    stockInHand: 6,
    lowStockReminder: 0,
    preventSaleWhenOutOfStock: false,
    photoDisplayType: 0,
    color: null,
    photoShape: 0,
    photo: null,
    modifiedDate: null,
  });
  const costOf = async (permissions: string[]) => {
    const { data } = await page({}, counterFor({ roleId: 2, permissions }));
    return (data as JsonRecord[])[0]?.purchasePrice;
  };
  expect([await costOf(['ACCESS_POS']), await costOf([COST_VIEW])]).toEqual([undefined, 5]);
});

it('the page comes from the server while it answers', async () => {
  add({ title: 'Tea' });
  const answer = { code: '0', data: [{ title: 'fresh' }], info: { totalRecords: 1 } };
  counter.cloud = () => answer;
  expect(await page({ title: 'x' })).toEqual(answer);
  expect(counter.sent).toMatchObject([{ path: '/v3/Product/listM', body: { title: 'x' } }]);
  counter.cloud = () => null;
  expect(await page()).toMatchObject({ data: [{ title: 'Tea' }], info: { desktopLocal: true } });
});

it('reads its rows in index order, without sorting a catalog', () => {
  const request = { businessId: BUSINESS, search: 'tea', categoryUuid: randomUUID(), offset: 40, limit: 20 };
  const { page: rows, count } = createProductQuery(shop.database.driver).sqlOf(request);
  for (const { sql, params } of [rows, count]) {
    const plan = shop.database.driver.all<{ detail: string }>(`EXPLAIN QUERY PLAN ${sql}`, params);
    expect(plan.map(({ detail }) => detail)).toEqual([expect.stringContaining('USING INDEX ix_product_server (businessId=?)')]);
  }
});
