// Changes made online at this till, against the sandbox cloud: the tables that the till sells from must follow at once.

import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { openUploadingTill, type UploadingTill } from '../../../../test/support/uploadingTill.ts';
import { Entity } from '../../../contracts/entities.ts';
import type { PaymentTypeRecord } from '../../../contracts/records.ts';
import type { HttpMethod } from '../../../contracts/requests.ts';
import { Purpose } from '../../../contracts/transport.ts';
import { isRecord, type JsonRecord, parseRecord, recordsOf } from '../../../rules/values.ts';
import { createPullApplier } from '../pull/pullApplier.ts';
import { classifyOwnWrite } from './ownWriteKinds.ts';
import { createOwnWrites, type OwnWrites, type OwnWritesDeps, type TakenWrite } from './ownWrites.ts';

let till: UploadingTill;
let echoes: OwnWrites;
let read: string[];
let logged: unknown[];
let fullPulls: number;
/** How often the sale screens were told to read anew. */
let told: number;

beforeAll(async () => {
  till = await openUploadingTill();
});
afterAll(() => till.close());
beforeEach(async () => {
  [read, logged, fullPulls, told] = [[], [], 0, 0];
  echoes = open();
  await pull();
});

function open(more: Partial<OwnWritesDeps> = {}): OwnWrites {
  const { time, repositories, database } = till.shop;
  return createOwnWrites({
    transport: {
      async send(request) {
        read.push(request.path);
        return till.transport.send(request);
      },
    },
    applier: createPullApplier({ driver: database.driver, repos: repositories }),
    repos: repositories,
    uploads: till.shop.deps,
    getSession: () => till.session,
    clock: time.clock,
    timers: time.timers,
    requestFullPull: () => {
      fullPulls += 1;
    },
    onChanged: () => {
      told += 1;
    },
    log: (event, data) => logged.push([event, data]),
    ...more,
  });
}

async function pullData(): Promise<unknown> {
  return (await till.transport.send({ method: 'GET', path: '/v3/Synchronization/MasterDataToMobile', purpose: 'pull' })).details;
}
const businessId = () => till.session?.businessId ?? null;
async function pull(data?: unknown): Promise<void> {
  const { repositories, database } = till.shop;
  const startedAt = till.shop.time.clock.now();
  createPullApplier({ driver: database.driver, repos: repositories }).applyFull(data ?? (await pullData()), {
    businessId: businessId(),
    startedAt,
  });
}

/** A write as the router makes it for a screen. */
async function save(method: HttpMethod, path: string, body: JsonRecord): Promise<TakenWrite> {
  const askedAt = till.shop.time.clock.now();
  const answer = await till.transport.send({ method, path, body, purpose: Purpose.Online });
  if (!answer.ok) throw new Error(answer.message);
  return { method, path, body, raw: answer.raw, askedAt };
}
const rows = <E extends Entity>(entity: E) => till.shop.repositories.entities.list(entity).map(({ json }) => parseRecord(json));
const titled = (title: string) => rows(Entity.Product).find((product) => product.title === title);
const newProduct = (title: string, more: JsonRecord = {}) =>
  save('POST', '/v3/Product/Create', { uuid: crypto.randomUUID(), title, sellingPrice: 5, purchasePrice: 3, ...more });

it.each([
  ['DELETE', '/V3/category/DELETE?x=1', { kind: 'master', key: 'category' }],
  ['PUT', '/v3/OtherCharges/Update', { kind: 'master', key: 'othercharges' }],
  ['POST', '/v3/Product/LocalName', { kind: 'productLocalName' }],
  ['PATCH', '/v3/Category/Update', null],
  ['GET', '/v3/Product/Update', null],
  ['POST', '/v3/Customer/Create', null],
  ['POST', '/v3/toString/Create', null],
  ['POST', '/v3/Category/Create/x', null],
])('knows which records %s %s changes, if any', (method, path, expected) => {
  expect(classifyOwnWrite(method, path)).toEqual(expected);
});

it.each([
  ['category', Entity.Category, '/v3/Category', { name: 'Sweets', color: 'red' }],
  ['taxes', Entity.Tax, '/v3/Tax', { name: 'VAT', type: 1, percentage: 9 }],
  ['otherChargesOnBill', Entity.OtherCharge, '/v3/OtherCharges', { name: 'Gift wrap', type: 1, value: 3 }],
  ['paymentType', Entity.PaymentType, '/v3/PaymentType', { name: 'Voucher', status: true }],
])('reads a list again after one of its entries changed: %s', async (collection, entity, path, fields) => {
  const created = await save('POST', `${path}/Create`, { uuid: crypto.randomUUID(), ...fields });
  expect(await echoes.afterWrite(created)).toBe(collection);
  const stored = () => rows(entity).find(({ name }) => name === fields.name);
  const { serverId, paymentTypeId }: PaymentTypeRecord = stored() ?? {};
  expect(stored()).toMatchObject({ name: fields.name });
  expect(await echoes.afterWrite(await save('DELETE', `${path}/Delete`, { serverId, paymentTypeId }))).toBe(collection);
  expect(stored()).toBeUndefined();
  expect(told).toBe(2);
});

it('keeps a list that the server fails to return, and requests a full pull', async () => {
  const before = rows(Entity.Category);
  const created = await save('POST', '/v3/Category/Create', { uuid: crypto.randomUUID(), name: 'Lost', color: 'red' });
  await till.fault({ path: '/v3/Category/list' }, { kind: 'status', http: 500, body: 'html' });
  expect(await echoes.afterWrite(created)).toBe('noList');
  expect([rows(Entity.Category), told, fullPulls]).toEqual([before, 0, 1]);
  const stock = { uuid: crypto.randomUUID(), productUUId: rows(Entity.Product)[0]?.uuid, type: 1, quantity: 7 };
  const counted = await save('POST', '/v3/Product/AddStockInStockOut', stock);
  await till.fault({ path: '/v3/Product/Get/*' }, { kind: 'status', http: 500, body: 'html' });
  expect([await echoes.afterWrite(counted), fullPulls]).toEqual(['fullPull', 2]);
});

it('requests a full pull after a change without an answer, and another two minutes later for a slow server', async () => {
  const lost = { ...(await newProduct('Plum')), raw: null };
  expect([await echoes.afterWrite(lost), fullPulls]).toEqual(['fullPull', 1]);
  await till.shop.time.advance(120_000);
  expect(fullPulls).toBe(2);
});

it('shows a new product, its new price and its deletion at once', async () => {
  const tax = rows(Entity.Tax)[0];
  const created = await newProduct('Fig jam', { isTaxFree: true, listTaxes: [tax?.uuid], unitId: 1 });
  expect(await echoes.afterWrite(created)).toBe('product');
  expect(read).toEqual([]); // the reply itself told everything
  const fromEcho = titled('Fig jam');
  await pull();
  expect(fromEcho).toEqual(titled('Fig jam'));
  expect(fromEcho).toMatchObject({ taxes: [{ uuid: tax?.uuid }] });

  const serverId = fromEcho?.serverId;
  // An answer without the product.
  const saved = await save('PUT', '/v3/Product/Update', { serverId, title: 'Fig jam', sellingPrice: 6 });
  expect(await echoes.afterWrite({ ...saved, raw: { code: '0' } })).toBe('product');
  expect([titled('Fig jam')?.sellingPrice, read]).toEqual([6, [`/v3/Product/Get/${serverId}`]]);

  const productUUId = fromEcho?.uuid;
  const stock = { uuid: crypto.randomUUID(), productUUId, type: 1, quantity: 7 };
  expect(await echoes.afterWrite(await save('POST', '/v3/Product/AddStockInStockOut', stock))).toBe('product');
  expect(titled('Fig jam')).toMatchObject({ stockInHand: 7 });

  expect(await echoes.afterWrite(await save('DELETE', '/v3/Product/Delete', { serverId }))).toBe('productDeleted');
  expect(titled('Fig jam')).toBeUndefined();
  expect(logged).toContainEqual(['own-write', { kind: 'productDelete', applied: 'productDeleted' }]);
});

it('pauses the uploads while it reads a corrected stock', async () => {
  const holdUploads = async () => {
    read.push('rest');
    return () => read.push('go on');
  };
  const { uuid, serverId } = rows(Entity.Product)[0]!;
  const moved = await save('POST', '/v3/Product/AddStockInStockOut', {
    uuid: crypto.randomUUID(),
    productUUId: uuid,
    type: 2,
    quantity: 1,
  });
  expect(await open({ uploads: { ...till.shop.deps, holdUploads } }).afterWrite(moved)).toBe('product');
  expect(read).toEqual(['rest', `/v3/Product/Get/${serverId}`, 'go on']);
});

it('keeps the stock of a product that was in a bill uploaded while the product was being saved', async () => {
  const { time, repositories, database } = till.shop;
  await echoes.afterWrite(await newProduct('Quince jelly'));
  const { uuid, serverId } = titled('Quince jelly')!;
  const sentAt = time.clock.now() + 500;
  const stockInDoubt = (from: number, to: number) => new Set(from <= sentAt && sentAt <= to ? [String(uuid)] : []);
  const applier = createPullApplier({ driver: database.driver, repos: repositories, stockInDoubt });
  const saved = await save('PUT', '/v3/Product/Update', { serverId, title: 'Quince jelly', sellingPrice: 6 });
  await time.advance(1000);
  const product = { ...parseRecord(parseRecord(saved.raw).product), stockInHand: 3 }; // as it was before the bill
  await open({ applier }).afterWrite({ ...saved, raw: { code: '0', product } });
  expect(titled('Quince jelly')).toMatchObject({ sellingPrice: 6, stockInHand: 0 });
});

it('keeps the cost of a product when a user who may not see costs saves it', async () => {
  const { raw, ...write } = await newProduct('Date syrup');
  await echoes.afterWrite({ ...write, raw });
  const { purchasePrice: _cost, ...product } = parseRecord(parseRecord(raw).product);
  expect(await echoes.afterWrite({ ...write, raw: { code: '0', product: { ...product, sellingPrice: 9 } } })).toBe('product');
  expect(titled('Date syrup')).toMatchObject({ sellingPrice: 9, purchasePrice: 3 });
});

it('reads each changed product once, and requests a full pull when there are too many', async () => {
  const ids = rows(Entity.Product).map(({ serverId }) => serverId);
  const localNames = (productIds: readonly unknown[]): TakenWrite => ({
    method: 'POST',
    path: '/v3/Product/LocalName',
    body: { items: productIds.map((productId) => ({ productId, localName: 'x' })) },
    raw: { code: '0' },
    askedAt: 0,
  });
  expect(await echoes.afterWrite(localNames(Array(30).fill(ids[0])))).toBe('product');
  expect(read).toHaveLength(1);
  expect(await echoes.afterWrite(localNames(ids.slice(0, 21)))).toBe('fullPull');
  expect(await echoes.afterWrite({ ...localNames([]), path: '/v3/Menu/ImportSave' })).toBe('fullPull');
  expect([read.length, fullPulls]).toEqual([1, 2]);
  expect(await echoes.afterWrite(localNames(['x', 0]))).toBe('none');
  expect(told).toBe(1); // a full pull tells the screens itself

  await till.fault({ path: `/v3/Product/Get/${ids[0]}` }, { kind: 'status', http: 500, body: 'html' });
  expect([await echoes.afterWrite(localNames(ids.slice(0, 2))), fullPulls]).toEqual(['product', 3]); // one of them is missing
});

it('removes a deleted customer, but never reads a customer back from the server', async () => {
  const known = recordsOf(rows(Entity.Customer)).find(({ totalOrders }) => totalOrders === 0);
  const write = { method: 'DELETE', path: '/v3/Customer/Delete', raw: { code: '0' }, askedAt: 0 };
  expect(await echoes.afterWrite({ ...write, body: { uuid: known?.uuid } })).toBe('customerDeleted');
  expect(rows(Entity.Customer).map(({ uuid }) => uuid)).not.toContain(known?.uuid);
  expect(await echoes.afterWrite({ ...write, body: { uuid: 'unknown' } })).toBe('noId');
  expect(read).toEqual([]);
});

it('restores a change that an older pull has overwritten', async () => {
  const older = await pullData();
  const startedAt = till.shop.time.clock.now();
  await till.shop.time.advance(1000);
  await echoes.afterWrite(await newProduct('Rose water'));
  const done = { kind: 'full', startedAt, businessId: Number(businessId()) } as const;
  for (const kind of ['delta', 'full'] as const) {
    await pull(older);
    expect(titled('Rose water')).toBeUndefined();
    expect(echoes.afterPull({ ...done, businessId: 102 })).toBe(0);
    expect(echoes.afterPull({ ...done, kind })).toBe(1);
    expect(titled('Rose water')).toMatchObject({ sellingPrice: 5 });
  }
  expect([logged.at(-1), told]).toEqual([['own-write', { kind: 'replay', rows: 1 }], 1]);

  await till.shop.time.advance(1000);
  expect(echoes.afterPull({ ...done, startedAt: till.shop.time.clock.now() })).toBe(0);
  expect(echoes.kept()).toBe(0);
});

it('accepts a newer price after the clock was set back', async () => {
  const { clock, setWall } = till.shop.time;
  const right = clock.now();
  setWall(right + 24 * 60 * 60_000);
  await echoes.afterWrite(await newProduct('Saffron tea'));
  setWall(right);
  const { serverId } = titled('Saffron tea') ?? {};
  const dearer = { method: 'PUT', path: '/v3/Product/Update', body: { serverId, title: 'Saffron tea', sellingPrice: 7 } };
  await till.cloud.steer('POST', '/change', dearer);
  await pull();
  echoes.afterPull({ kind: 'delta', startedAt: right, businessId: Number(businessId()) });
  expect(titled('Saffron tea')).toMatchObject({ sellingPrice: 7 });
});

it('forgets a change after forty minutes', async () => {
  await echoes.afterWrite(await newProduct('Mint'));
  await till.shop.time.advance(40 * 60_000);
  await echoes.afterWrite(await newProduct('Basil'));
  expect(echoes.kept()).toBe(1);
});

it('holds up a screen for four seconds at most, and writes the echoes in the order of the changes', async () => {
  const { promise: arrival, resolve: arrive } = Promise.withResolvers<void>();
  const slow = open({
    transport: {
      async send(request) {
        await arrival;
        return till.transport.send(request);
      },
    },
  });
  const category = await save('POST', '/v3/Category/Create', { uuid: crypto.randomUUID(), name: 'Slow', color: 'red' });
  const first = slow.afterWrite(category);
  const second = slow.afterWrite(await newProduct('Saffron'));
  await till.shop.time.advance(3999);
  expect(logged).toEqual([]);
  await till.shop.time.advance(1);
  expect(await Promise.all([first, second])).toEqual(['background', 'background']);
  arrive();
  while (logged.length < 2) await new Promise(setImmediate);
  expect(logged.map((entry) => Array.isArray(entry) && isRecord(entry[1]) && entry[1].kind)).toEqual(['master', 'productSave']);
});

it('writes nothing once the session has ended, and never throws', async () => {
  const session = till.session;
  const created = await save('POST', '/v3/Category/Create', { uuid: crypto.randomUUID(), name: 'Late', color: 'red' });
  const echo = echoes.afterWrite(created);
  till.session = null;
  expect(await echo).toBe('sessionChanged');
  expect(await echoes.afterWrite(created)).toBeNull();
  till.session = session;
  expect(rows(Entity.Category).map(({ name }) => name)).not.toContain('Late');

  const broken = open({
    applier: {
      moveStock() {},
      applyFull() {
        throw new Error('disk full');
      },
      applyChanges() {
        throw new Error('disk full');
      },
    },
  });
  expect(await broken.afterWrite(created)).toBe('failed');
  expect([logged.at(-1), broken.kept()]).toEqual([['own-write-failed', { kind: 'master', message: 'disk full' }], 0]);
  expect(fullPulls).toBe(1);
  expect(told).toBe(0);
});
