import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { type Counter, counterOf } from '../../../../test/support/counterOf.ts';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import { snapshotKey } from '../../db/pullSnapshots.ts';
import { createEntityGet, createEntityList, createProductGet, createProductList, STOCK_IN_DOUBT } from './catalogReads.ts';

let shop: TestShop;
let counter: Counter;
beforeEach(async () => {
  shop = await openTestShop();
  const { deps } = shop;
  counter = counterOf(shop, {
    productList: createProductList(deps),
    productGet: createProductGet(deps),
    modifierGet: createEntityGet(deps, Entity.Modifier),
    paymentTypeList: createEntityList(deps, Entity.PaymentType),
    taxList: createEntityList(deps, Entity.Tax),
  });
});
afterEach(() => shop.close());

let lastServerId = 100;
function pulled(entity: Entity, json: JsonRecord, uuid: string = randomUUID(), businessId = BUSINESS) {
  lastServerId += 1;
  shop.repositories.entities.upsertFromServer(entity, { uuid, serverId: lastServerId, businessId, json: { uuid, ...json } });
  return { uuid, id: lastServerId };
}

const sell = (productUUID: string, quantity: number) =>
  shop.sell({ listOrderItems: [{ uuid: randomUUID(), productUUID, quantity }] });
const read = async (id: number) => (await counter.ask('GET', `/v3/Product/Get/${id}`)).product as JsonRecord;

it('lists the records of this business in stored order', async () => {
  const [vat, gst] = [pulled(Entity.Tax, { name: 'VAT' }), pulled(Entity.Tax, { name: 'GST' })];
  shop.repositories.entities.markDeleted(Entity.Tax, pulled(Entity.Tax, {}).uuid);
  pulled(Entity.Tax, {}, randomUUID(), 2);
  const { code, data } = await counter.ask('GET', '/v3/Tax/list');
  expect({ code, data }).toEqual({
    code: '0',
    data: [
      { uuid: vat.uuid, name: 'VAT', serverId: vat.id },
      { uuid: gst.uuid, name: 'GST', serverId: gst.id },
    ],
  });
});

it('a list for a screen that sends whole records back comes only from the server', async () => {
  const { id } = pulled(Entity.Tax, { percentage: 5 });
  const ask = () => counter.ask('GET', '/v3/Tax/list?whole=true');
  expect((await ask()).error).toMatchObject({ type: 'NEEDS_INTERNET', message: expect.stringMatching(/^Changing items/) });
  const data = [{ serverId: id, percentage: 12 }];
  counter.cloud = () => ({ code: '0', data });
  expect(await ask()).toMatchObject({ data });
});

it('a payment type, which has no uuid on the server, is listed with its local key as uuid', async () => {
  const json = { paymentTypeId: 2, name: 'Cash' };
  const row = { uuid: 'payment_type:2', serverId: 2, businessId: BUSINESS, json };
  shop.repositories.entities.upsertFromServer(Entity.PaymentType, row);
  const { data } = await counter.ask('GET', '/v3/PaymentType/list');
  expect(data).toEqual([{ ...json, uuid: 'payment_type:2', serverId: 2 }]);
});

it('a modifier is read by its server id, and a deleted or unknown one is not found', async () => {
  const { id, uuid } = pulled(Entity.Modifier, { name: 'Milk' });
  expect(await counter.ask('GET', `/v3/Modifier/Get/${id}`)).toMatchObject({ code: '0', data: { name: 'Milk' } });
  shop.repositories.entities.markDeleted(Entity.Modifier, uuid);
  for (const unknown of [id, -5, 0, "1'--"]) {
    expect(await counter.ask('GET', `/v3/Modifier/Get/${unknown}`)).toEqual({ code: -1, message: 'No data found' });
  }
});

describe('a product', () => {
  it('shows the stock less what this counter has sold, in the list and in the detail', async () => {
    const boxes = pulled(Entity.Product, { stockInHand: 5 });
    const cheese = pulled(Entity.Product, { stockInHand: 1.2 });
    sell(boxes.uuid, 2);
    shop.deliver(sell(cheese.uuid, 0.35));
    const { data } = await counter.ask('GET', '/v3/Product/list');
    expect((data as JsonRecord[]).map(({ stockInHand }) => stockInHand)).toEqual([3, 0.85]);
    expect([(await read(boxes.id)).stockInHand, (await read(cheese.id)).stockInHand]).toEqual([3, 0.85]);
  });

  it('is completed with the taxes, modifiers, category, discount and unit from the pull', async () => {
    const vat = pulled(Entity.Tax, { name: 'VAT', approachType: '1', percentage: '5' });
    const city = pulled(Entity.Tax, { type: 0, price: 2 });
    const gone = pulled(Entity.Tax, { name: 'old' });
    shop.repositories.entities.markDeleted(Entity.Tax, gone.uuid);
    const modifierItem = [{ uuid: 'm1', name: 'Large', price: '15' }, { uuid: 'm2', price: 'free' }, null];
    const size = pulled(Entity.Modifier, { name: 'Size', modifierItem });
    const drinks = pulled(Entity.Category, { name: 'Drinks', color: '#00f' });
    const happyHour = pulled(Entity.Discount, { name: 'Happy hour', type: '1', value: '10' });
    const units = { data: [{ id: '3', name: 'Litre', code: 'l' }] };
    shop.repositories.kv.set(snapshotKey(BUSINESS, 'unit'), JSON.stringify(units));
    const { uuid, id } = pulled(Entity.Product, {
      title: 'Tea',
      taxes: [vat.uuid, { uuid: city.uuid }, { uuid: gone.uuid }, null, '%'],
      modifiers: [{ uuid: size.uuid }],
      categoryUUId: drinks.uuid,
      discountUUId: happyHour.uuid,
      unitId: 3,
    });
    expect(await read(id)).toMatchObject({
      listTaxes: [
        { productUUID: uuid, uuid: vat.uuid, name: 'VAT', type: 1, price: 5 },
        { productUUID: uuid, uuid: city.uuid, name: '', type: 0, price: 2 },
      ],
      isTaxFree: true,
      listModifiers: [
        {
          productUUID: uuid,
          uuid: size.uuid,
          name: 'Size',
          item: [
            { uuid: 'm1', name: 'Large', price: 15 },
            { uuid: 'm2', name: '', price: 0 },
          ],
        },
      ],
      categoryId: drinks.uuid,
      category: { id: drinks.id, uuid: drinks.uuid, name: 'Drinks', color: '#00f' },
      discountId: happyHour.uuid,
      discount: { id: happyHour.id, uuid: happyHour.uuid, name: 'Happy hour', type: 1, value: 10 },
      unit: { id: 3, name: 'Litre', code: 'l' },
    });
  });

  it('keeps details that its record already has, and shows unknown ones as null or empty', async () => {
    const told = {
      listTaxes: [],
      isTaxFree: true,
      listModifiers: [{ uuid: 'm' }],
      category: null,
      discount: { id: 1 },
      unit: { id: 9 },
    };
    const full = pulled(Entity.Product, { ...told, taxes: [pulled(Entity.Tax, {}).uuid], categoryId: 7, unitId: 3 });
    expect(await read(full.id)).toMatchObject({ ...told, categoryId: 7 });
    const bare = await read(pulled(Entity.Product, { categoryUUId: randomUUID(), unitId: 3 }).id);
    expect(bare).toMatchObject({
      listTaxes: [],
      isTaxFree: false,
      listModifiers: [],
      category: null,
      discount: null,
      unit: null,
    });
    expect(bare).not.toHaveProperty('discountId');
  });

  it('comes from the server when it can be reached, with the stock less unsent sales', async () => {
    const { uuid, id } = pulled(Entity.Product, { title: 'old', stockInHand: 50 });
    counter.cloud = () => ({ code: '0', product: { uuid, title: 'new', stockInHand: 10 }, more: 1 });
    const bill = sell(uuid, 3);
    expect(await counter.ask('GET', `/v3/Product/Get/${id}`)).toEqual({
      code: '0',
      product: { uuid, title: 'new', stockInHand: 7 },
      more: 1,
    });
    expect(counter.sent).toMatchObject([{ path: `/v3/Product/Get/${id}`, timeoutMs: 2500 }]);
    shop.deliver(bill);
    expect((await read(id)).stockInHand).toBe(10);
  });

  it.each<[string, (bill: string) => void, number]>([
    ['delivered after the server had read its stock', (bill) => shop.deliver(bill), 50],
    [
      'on its way, and counted there already',
      (bill) => shop.repositories.outbox.markInFlight(shop.repositories.outbox.rowsOfEntity(bill)[0]!.id),
      47,
    ],
  ])('counts a bill once, and marks the stock as in doubt, when the bill is %s', async (_, goesUp, stockInHand) => {
    const { uuid, id } = pulled(Entity.Product, { stockInHand: 50 });
    const bill = sell(uuid, 3);
    await shop.time.advance(1);
    counter.cloud = () => {
      shop.time.setWall(shop.time.clock.now() + 1);
      goesUp(bill);
      return { code: '0', product: { uuid, stockInHand } };
    };
    expect(await read(id)).toMatchObject({ stockInHand: 47, stockInDoubt: STOCK_IN_DOUBT });
  });

  it('comes only from the server, without a time limit, for a form that sends the whole record back', async () => {
    const { uuid, id } = pulled(Entity.Product, { title: 'Tea' });
    const ask = () => counter.ask('GET', `/v3/Product/Get/${id}?whole=true`);
    expect((await ask()).error).toMatchObject({ type: 'NEEDS_INTERNET' });
    counter.cloud = () => ({ code: '0', product: { uuid, description: '250 g' } });
    expect(await ask()).toMatchObject({ product: { description: '250 g' } });
    expect(counter.sent[0]).not.toHaveProperty('timeoutMs');
    counter.cloud = () => null;
    expect(await ask()).toHaveProperty('error');
  });

  it('is read from this computer when the server does not send it', async () => {
    const { id } = pulled(Entity.Product, { title: 'Tea' });
    const refusal = { code: -1, message: 'from the server' };
    for (const cloud of [() => null, () => refusal, () => ({ code: '0' })]) {
      counter.cloud = cloud;
      expect((await read(id)).title).toBe('Tea');
    }
    counter.cloud = () => refusal;
    expect(await counter.ask('GET', '/v3/Product/Get/424242')).toEqual(refusal);
    counter.cloud = undefined;
    expect(await counter.ask('GET', '/v3/Product/Get/424242')).toEqual({ code: -1, message: 'No data found' });
  });
});
