import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import type { Log } from '../../../contracts/log.ts';
import { EntityType, Op } from '../../../contracts/outbox.ts';
import { type JsonRecord, parseRecord } from '../../../rules/values.ts';
import { settingKeyOf } from '../../db/records/settings.ts';
import { createMaintenanceThread } from '../../maintenance/maintenanceThread.ts';
import { createSaleFlag } from '../../maintenance/saleFlag.ts';
import { createStockView } from '../../shop/products/stockView.ts';
import { createResolver } from '../uploads/sendTimeResolver.ts';
import { createPullApplier, type PullApplierDeps } from './pullApplier.ts';
import type { PullChunkAnswer, PullChunkJob } from './pullChunk.ts';

const OTHER_BUSINESS = 2;
const EMPTY = { written: 0, skipped: 0, deleted: 0, invalid: 0 };

let shop: TestShop;
let logged: unknown[];
beforeEach(async () => {
  shop = await openTestShop();
  logged = [];
});
afterEach(() => shop.close());

const applier = (more: Partial<PullApplierDeps> = {}) =>
  createPullApplier({
    driver: shop.database.driver,
    repos: shop.repositories,
    log: (event, data) => logged.push([event, data]),
    sleep: async () => {},
    ...more,
  });
const now = () => shop.time.clock.now();
const ofPull = (more = {}) => ({ businessId: BUSINESS, startedAt: now(), ...more });
const stored = (entity: Entity, uuid: string): JsonRecord | undefined => {
  const row = shop.repositories.entities.getByUuid(entity, uuid);
  return row && { ...parseRecord(row.json), deleted: row.deleted };
};
const customer = (uuid: string, serverId: number | null, name = 'of the server') => ({ uuid, serverId, displayName: name });
const product = (uuid: string, serverId: number, stockInHand: unknown = 10) => ({ uuid, serverId, stockInHand });

/** A customer as the server knows it, changed here and not uploaded. */
function editedCustomer(): string {
  const uuid = shop.addCustomer({ displayName: 'edited here' });
  shop.queue(EntityType.Customer, Op.Update, uuid, {});
  return uuid;
}

describe('settings that a page has read', () => {
  const decimals = (value: string) => [{ name: 'GENERAL.DECIMALPLACES', value }];
  const shown = () => stored(Entity.Setting, settingKeyOf(BUSINESS, 'GENERAL.DECIMALPLACES'))?.value;

  it('are not overwritten by a pull that began earlier', async () => {
    const pulls = applier();
    const older = ofPull();
    await shop.time.advance(1000);
    pulls.keepSettings(decimals('3'), BUSINESS, now());
    pulls.applyFull({ setting: decimals('2') }, older);
    await pulls.applyFull({ setting: decimals('2') }, { ...older, chunked: true });
    pulls.applyChanges({ setting: decimals('2') }, older);
    expect(shown()).toBe('3');

    await shop.time.advance(1000);
    pulls.applyFull({ setting: decimals('0') }, ofPull());
    expect(shown()).toBe('0');
  });
});

describe('a full snapshot', () => {
  it('replaces the records that the server knows, and keeps those with unsent changes', () => {
    const known = shop.addCustomer();
    const gone = shop.addCustomer();
    const edited = editedCustomer();
    const editedAndGone = editedCustomer();
    const { entities } = shop.repositories;
    entities.putLocal(Entity.Customer, 'never-sent', {}, { businessId: BUSINESS });
    entities.upsertFromServer(Entity.Customer, { uuid: 'kiosk', serverId: 9, businessId: OTHER_BUSINESS, json: {} });
    entities.upsertFromServer(Entity.Category, { uuid: 'tea', serverId: 1, businessId: BUSINESS, json: {} });

    const report = applier().applyFull(
      {
        customer: [customer(known, 1), customer(edited, 2), customer('new', 3), 'half a row', { serverId: 5 }],
        taxes: [],
        unit: [{ id: 1 }],
        user: null,
        expensesCategory: [{ id: '4', type: 1 }, { expensesCategoryId: 5, type: 'x' }, { name: 'no id' }],
      },
      ofPull(),
    );
    expect(report).toEqual({
      kind: 'full',
      entities: { taxes: EMPTY, customer: { written: 2, skipped: 1, deleted: 1, invalid: 2 } },
      snapshots: ['unit', 'expensesCategory', 'user'],
      protectedCount: 2,
    });
    const deleted = [known, gone, edited, editedAndGone, 'new', 'never-sent', 'kiosk'].map(
      (uuid) => stored(Entity.Customer, uuid)?.deleted,
    );
    expect(deleted).toEqual([0, 1, 0, 0, 0, 0, 0]);
    expect(stored(Entity.Customer, edited)).toMatchObject({ displayName: 'edited here' });
    expect(stored(Entity.Category, 'tea')).toMatchObject({ deleted: 0 }); // the collection was absent
    expect(applier().snapshot(BUSINESS, 'unit')).toEqual([{ id: 1 }]);
    expect([applier().snapshot(BUSINESS, 'user'), applier().snapshot(OTHER_BUSINESS, 'unit')]).toEqual([undefined, undefined]);
    expect(createResolver(shop.repositories).cashCategories()).toEqual([
      { id: 4, type: 1 },
      { id: 5, type: 0 },
    ]);
  });

  it('does not overwrite a record whose upload ended after the pull had begun', async () => {
    const uploads = ['before', 'after'].map(() => editedCustomer());
    const [before, after] = uploads as [string, string];
    shop.deliver(before, Op.Update);
    await shop.time.advance(1000);
    const startedAt = now();
    shop.deliver(after, Op.Update);
    applier().applyFull({ customer: uploads.map((uuid, index) => customer(uuid, index + 1)) }, ofPull({ startedAt }));
    expect(uploads.map((uuid) => stored(Entity.Customer, uuid)?.displayName)).toEqual(['of the server', 'edited here']);
  });

  it('brings the missing server id of a customer whose edit is still unsent', () => {
    const { entities, idMap, outbox } = shop.repositories;
    entities.putLocal(Entity.Customer, 'asha', { displayName: 'Asha' }, { businessId: BUSINESS });
    outbox.markDelivered(shop.queue(EntityType.Customer, Op.Create, 'asha', {}), { needsId: true });
    shop.queue(EntityType.Customer, Op.Update, 'asha', {});
    const resolver = createResolver(shop.repositories);
    expect(resolver.serverIdOf(Entity.Customer, 'asha')).toBeNull();
    const report = applier().applyFull({ customer: [customer('asha', 77)] }, ofPull());
    expect(report.entities.customer).toMatchObject({ skipped: 1, written: 0 });
    expect(resolver.serverIdOf(Entity.Customer, 'asha')).toBe(77);
    expect(stored(Entity.Customer, 'asha')).toMatchObject({ displayName: 'Asha' });

    idMap.put(Entity.Customer, 'ravi', 88);
    const meena = editedCustomer();
    applier().applyFull({ customer: [customer('asha', 77), customer(meena, 88)] }, ofPull());
    expect(idMap.serverIdOf(Entity.Customer, meena)).toBeNull();
  });

  it('skips a row whose server id belongs to another record, and counts it as invalid', () => {
    applier().applyFull({ product: [product('tea', 1), product('milk', 2)] }, ofPull());
    const report = applier().applyFull({ product: [product('tea', 1), { ...product('milk', 1), title: 'x' }] }, ofPull());
    expect(report.entities.product).toEqual({ written: 1, skipped: 0, deleted: 0, invalid: 1 });
    expect(logged).toEqual([['pull-row-skipped', { entity: 'product', reason: 'ID_MAP_CLASH' }]]);
    expect(stored(Entity.Product, 'milk')).toEqual({ ...product('milk', 2), deleted: 0 });
  });

  it('changes nothing at all when the disk is full', () => {
    const { driver } = shop.database;
    applier().applyFull({ category: [{ uuid: 'tea', serverId: 1 }] }, ofPull());
    const pages = driver.get<{ page_count: number }>('PRAGMA page_count')?.page_count;
    driver.exec(`PRAGMA max_page_count = ${pages}`);
    const products = Array.from({ length: 500 }, (_, index) => ({ ...product(`p${index}`, index + 1), text: 'x'.repeat(900) }));
    expect(() => applier().applyFull({ category: [], product: products }, ofPull())).toThrow(/full/);
    expect(stored(Entity.Category, 'tea')).toMatchObject({ deleted: 0 });
    expect(shop.repositories.entities.list(Entity.Product)).toEqual([]);
  });

  it('must be an object', () => {
    for (const data of [[], null, 'x']) {
      expect(() => applier().applyFull(data, ofPull())).toThrow('applyFull: snapshot data must be an object');
      expect(() => applier().applyChanges(data, ofPull())).toThrow('applyChanges: delta data must be an object');
    }
  });
});

describe('the changes of other devices', () => {
  it('delete records by server id, except those changed here or of another business', () => {
    const { entities } = shop.repositories;
    const edited = editedCustomer();
    const rows = [customer('gone', 1), customer(edited, 2), customer('stays', 3)];
    applier().applyFull({ customer: [rows[0], rows[2]] }, ofPull());
    entities.upsertFromServer(Entity.Customer, { uuid: 'kiosk', serverId: 4, businessId: OTHER_BUSINESS, json: {} });
    shop.repositories.idMap.put(Entity.Customer, edited, 2);
    const changes = { customer: { upsert: [customer('new', 5)], delete: ['1', 2, 4, 99, 'abc'] }, unit: [{ id: 1 }], taxes: {} };
    const report = applier().applyChanges(changes, ofPull());
    expect(report).toMatchObject({
      kind: 'delta',
      snapshots: [],
      entities: { customer: { written: 1, skipped: 2, deleted: 1, invalid: 1 } },
    });
    expect(Object.keys(report.entities)).toEqual(['customer']);
    expect(['gone', edited, 'stays', 'kiosk'].map((uuid) => stored(Entity.Customer, uuid)?.deleted)).toEqual([1, 0, 0, 0]);
    expect(applier().applyChanges({ customer: { delete: [1] } }, ofPull()).entities.customer).toEqual(EMPTY);
    expect(applier().snapshot(BUSINESS, 'unit')).toBeUndefined();
  });

  it('never count a delivered bill twice in the stock that the screens show', async () => {
    const { driver } = shop.database;
    const view = createStockView({ driver, repos: shop.repositories });
    const { applyFull, applyChanges } = applier({ stockBase: view.doneDeltasBefore, stockInDoubt: view.onTheWay });
    applyFull({ product: [product('tea', 1, 13), product('milk', 2, 5)] }, ofPull());
    const line = { uuid: 'line', productUUID: 'tea', quantity: 3 };
    shop.deliver(shop.sell({ listOrderItems: [line] }));
    await shop.time.advance(1000);
    applyChanges({ product: [product('tea', 1, '10'), product('milk', 2, 4)] }, ofPull());
    expect(stored(Entity.Product, 'tea')).toMatchObject({ stockInHand: 13 });
    const shown = (uuid: string) => view.stockOf(stored(Entity.Product, uuid) ?? {}, uuid);
    expect([shown('tea'), shown('milk')]).toEqual([10, 4]);

    const asked = ofPull();
    await shop.time.advance(1000);
    shop.deliver(shop.sell({ listOrderItems: [{ ...line, quantity: 2 }] }));
    applyChanges({ product: [product('tea', 1, 8), product('milk', 2, 3)] }, { ...asked, readBy: shop.time.clock.now() });
    expect([shown('tea'), shown('milk')]).toEqual([8, 3]);

    const broken = applier({
      stockBase: () => {
        throw new Error('no stock');
      },
    });
    broken.applyChanges({ product: [product('tea', 1, 10)] }, ofPull());
    expect(stored(Entity.Product, 'tea')).toMatchObject({ stockInHand: 10 });
  });
});

describe('a snapshot in chunks', () => {
  const products = (count: number) => Array.from({ length: count }, (_, index) => product(`p${index}`, index + 1));
  const uuids = () => shop.repositories.entities.list(Entity.Product).map(({ uuid }) => uuid);

  it('keeps a stock that was corrected here after the pull had begun', async () => {
    const { applyFull, applyChanges, moveStock, forgetFuture } = applier();
    applyFull({ product: [product('tea', 1, 10)] }, ofPull());
    const asked = ofPull();
    await shop.time.advance(1);
    moveStock('tea', -4, shop.time.clock.now());
    applyChanges({ product: [product('tea', 1, 10)] }, asked);
    expect(stored(Entity.Product, 'tea')).toMatchObject({ stockInHand: 6 });
    await applyFull({ product: [product('tea', 1, 10)] }, { ...asked, chunked: true });
    expect(stored(Entity.Product, 'tea')).toMatchObject({ stockInHand: 6 });
    await shop.time.advance(1);
    await applyFull({ product: [product('tea', 1, 5)] }, { ...ofPull(), chunked: true });
    expect(stored(Entity.Product, 'tea')).toMatchObject({ stockInHand: 5 });

    moveStock('tea', 1, now() + 60_000); // by a clock that has been put back since
    forgetFuture(now());
    applyChanges({ product: [product('tea', 1, 4)] }, ofPull());
    expect(stored(Entity.Product, 'tea')).toMatchObject({ stockInHand: 4 });
  });

  it('keeps its chunk size at a normal speed, and skips records changed here between two chunks', async () => {
    let ms = 0;
    const sizes: number[] = [];
    let pauses = 0;
    const { applyFull } = applier({ now: () => (ms += 15), checkpoint: async () => sizes.push(uuids().length) });
    const { product: counts } = (
      await applyFull(
        { product: products(450) },
        {
          ...ofPull(),
          chunked: true,
          async pause() {
            pauses += 1;
            if (pauses === 3) shop.queue(EntityType.Customer, Op.Update, 'p449', {});
          },
        },
      )
    ).entities;
    expect(sizes).toEqual([400]);
    expect(counts).toEqual({ written: 449, skipped: 1, deleted: 0, invalid: 0 });
    expect(pauses).toBe(5); // three chunks, the list of what is gone, the whole lists
  });

  it('retries a chunk while the maintenance thread is busy, and writes the rest itself when that thread has closed', async () => {
    const answers: PullChunkAnswer[] = [
      { ran: false, reason: 'busy' },
      { ran: false, reason: 'locked' },
    ];
    const sizes: number[] = [];
    const waits: number[] = [];
    const { writeChunk } = applier();
    const { applyFull } = applier({
      sleep: async (ms) => waits.push(ms),
      async chunkWriter(job: PullChunkJob) {
        sizes.push(job.items.length);
        if (sizes.length > 4) return { ran: false, reason: 'closed' };
        return answers.shift() ?? { ran: true, ms: 1, ...writeChunk(job) };
      },
    });
    const { entities } = await applyFull({ product: products(100) }, { ...ofPull(), chunked: true });
    expect([sizes, waits]).toEqual([
      [25, 25, 25, 50, 25],
      [250, 250],
    ]);
    expect(entities.product).toEqual({ written: 100, skipped: 0, deleted: 0, invalid: 0 });
    expect(logged).toEqual([['pull-chunk-thread-failed', { reason: 'closed', message: '' }]]);
  });

  it('is written by the maintenance thread on its own connection', async () => {
    const { driver } = shop.database;
    const spec = driver.maintenanceSpec();
    if (!spec) throw new Error('a file database has a spec');
    const told: unknown[] = [];
    const log: Log = (event, data) => told.push([event, data]);
    const thread = createMaintenanceThread({ spec, flag: createSaleFlag(0), quietMs: 0, log });
    const { applyFull } = applier({ chunkWriter: thread.pullChunk });
    await applyFull({ product: products(300) }, { ...ofPull(), chunked: true });
    expect(uuids()).toHaveLength(300);
    const edited = editedCustomer();
    const customers = [customer(edited, 1), customer('new', 2)];
    const report = await applyFull({ product: products(10), customer: customers }, { ...ofPull(), chunked: true });
    expect(report).toMatchObject({
      entities: { product: { written: 10, deleted: 290 }, customer: { written: 1, skipped: 1 } },
      protectedCount: 1,
    });
    expect(logged).toEqual([]);
    const twin = { op: 'upsert', entity: 'product', items: [product('twin', 1)], businessId: BUSINESS } as const;
    expect(await thread.pullChunk(twin)).toMatchObject({ rep: { invalid: 1 } });
    expect(told).toEqual([['pull-row-skipped', { entity: 'product', reason: 'ID_MAP_CLASH' }]]);
    expect(await thread.pullChunk({ op: 'upsert', entity: 'unit', items: [] })).toMatchObject({
      ran: false,
      reason: 'error',
      message: 'writeChunk: unknown entity unit',
    });
    await thread.close();
  });
});
