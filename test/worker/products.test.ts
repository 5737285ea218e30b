// A product that is created at one till is sold there at once, and at another till after its pull. Saving it again never loses a field.

import { expect, onTestFinished, test } from 'vitest';
import { demoUuid } from '../../sandbox/testTill.ts';
import type { RouterReply } from '../../src/contracts/requests.ts';
import type { Product } from '../../src/rules/shop/products/productRecord.ts';
import { isRecord, type JsonRecord, recordsOf } from '../../src/rules/values.ts';
import { createPacketDesk, type PhotoFile } from '../../src/ui/shop/products/form/packet/packetDesk.ts';
import { createProductFormDesk } from '../../src/ui/shop/products/form/productFormDesk.ts';
import type { ProductValues } from '../../src/ui/shop/products/form/productValues.ts';
import { openPageShop } from '../support/pageShop.ts';
import { openWorkerTill, type WorkerTill, type WorkerTillOptions } from './workerTill.ts';

async function openTill(email?: string, options?: WorkerTillOptions) {
  const till = await openWorkerTill(options);
  onTestFinished(till.close);
  const answer = (req: object) => till.call('request', { req, confirmed: false }) as Promise<RouterReply>;
  const { shop } = openPageShop({ answer });
  await till.signIn(email);
  const { catalog } = shop.calls;
  await till.until(async () => (await catalog.listProducts()).length > 0);

  /** The product form, as a screen opens it. */
  async function openForm(product: Product | null = null) {
    const opening = { product, barcode: '', turnOnTracking: false };
    const desk = createProductFormDesk(opening, { ...shop, catalog, onDone: () => undefined });
    await desk.load();
    expect(desk.view().state).toBe('ready');
    return desk;
  }
  const find = async (barCode: string) => (await catalog.listProducts()).find((product) => product.barCode === barCode);
  return { till, shop, catalog, openForm, find };
}

const BARCODE = '8901234567894';
const PICTURE = { base64: 'aGVsbG8=', dataUrl: 'data:image/jpeg;base64,aGVsbG8=', ext: '.jpg' };

const EVERYTHING: Partial<ProductValues> = {
  name: 'Nilgiri tea 250 g',
  localName: 'நீலகிரி தேயிலை',
  categoryId: demoUuid('category', 'drinks'),
  unitId: '4',
  price: '185.5',
  cost: '142',
  barcode: BARCODE,
  sku: 'NT-250',
  description: 'Second flush',
  trackStock: true,
  stock: '24',
  lowStock: '6',
  preventSale: true,
  discountId: demoUuid('discount', 'regular'),
  isTaxed: true,
  taxIds: ['cgst6', 'sgst6'].map((tax) => demoUuid('tax', tax)),
  modifierIds: [demoUuid('modifier', 'extras')],
  showsPicture: true,
};

async function makeTea({ openForm, find }: Awaited<ReturnType<typeof openTill>>): Promise<Product> {
  const form = await openForm();
  form.fill(EVERYTHING);
  void form.takePicture(Promise.resolve(PICTURE));
  await Promise.all([form.save(), form.save()]);
  expect(form.view()).toMatchObject({ progress: 'saved', reasons: [] });
  const made = await find(BARCODE);
  if (!made) throw new Error('The till does not know its new product');
  return made;
}

/** A bill of the demo shop, for this product. */
const billOf = (till: WorkerTill, { uuid }: Product, quantity: number): JsonRecord => {
  const bill = till.bill([['milk', quantity]]);
  return { ...bill, listOrderItems: recordsOf(bill.listOrderItems).map((line) => ({ ...line, productUUID: uuid })) };
};

test('a new product can be sold here at once, and at another till after its pull', async () => {
  const asha = await openTill();
  const { cloud, time } = asha.till;
  const ravi = await openTill('ravi@banyan.example', { cloud, time, device: 'till-2' });
  const sell = async ({ till }: typeof asha, product: Product, quantity: number) => {
    expect(await till.ask('POST', '/v3/Sales/Order/Create', billOf(till, product, quantity))).toMatchObject({ ok: true });
    await till.uploaded();
  };

  const tea = await makeTea(asha);
  expect(tea).toMatchObject({ title: EVERYTHING.name, localName: EVERYTHING.localName, sellingPrice: 185.5, stockInHand: 24 });
  await sell(asha, tea, 3);
  expect(await asha.find(BARCODE)).toMatchObject({ stockInHand: 21 });

  expect(await ravi.find(BARCODE)).toBeUndefined();
  await ravi.catalog.pullChanges();
  await ravi.till.until(() => ravi.find(BARCODE));
  const there = await ravi.find(BARCODE);
  expect(there).toMatchObject({ uuid: tea.uuid, title: EVERYTHING.name, sellingPrice: 185.5, taxes: tea.taxes });
  await sell(ravi, there!, 2);
  expect(await asha.till.onCloud('product', String(tea.uuid))).toMatchObject({ fields: { stockInHand: 19 } });
  expect((await asha.catalog.listProducts()).filter(({ title }) => title === EVERYTHING.name)).toHaveLength(1);
});

test('a photo of a packet is read by the cloud, and fills in the product form', async () => {
  const { till, shop, catalog, openForm } = await openTill();
  const form = await openForm();
  const photo: PhotoFile = {
    name: 'front.jpg',
    type: 'image/jpeg',
    size: 3,
    arrayBuffer: async () => new Uint8Array([255, 216, 255]).buffer,
  };
  await till.cloud.steer('POST', '/reading', {
    looks: 0,
    packet: { name: 'Rock salt', sizeText: '1 kg', price: '28', categoryName: 'staples' },
  });
  const packet = createPacketDesk<PhotoFile>({
    ...shop,
    catalog,
    form,
    shrink: async (same) => same,
    pictureOf: async () => PICTURE,
  });
  await packet.read(photo, 'en');
  expect(packet.view()).toMatchObject({ problem: null, note: 'filled' });
  const staples = demoUuid('category', 'staples');
  expect(form.view().values).toMatchObject({
    name: 'Rock salt',
    description: '1 kg',
    unitId: '2',
    price: '28.00',
    categoryId: staples,
  });
});

test('saving a product loses none of its fields, whichever screen opened it and however slow the server is', async () => {
  const shop = await openTill();
  const { till, catalog, openForm } = shop;
  const tea = await makeTea(shop);
  const fieldsNow = async () => {
    const stored = await till.onCloud('product', String(tea.uuid));
    return isRecord(stored?.fields) ? stored.fields : {};
  };
  const before = await fieldsNow();
  expect(before).toMatchObject({ description: 'Second flush', localName: EVERYTHING.localName, lowStockReminder: 6 });
  const id = Number(tea.serverId);
  const noAnswer = () => till.cloud.steer('POST', '/faults', { match: { path: '/v3/Product/Get*' }, do: { kind: 'hang' } }); // only once

  const openings: Readonly<Record<string, () => Promise<Product | null | undefined>>> = {
    'its own page': () => catalog.getProduct(id),
    'the list of products': async () =>
      (await catalog.listProductsPaged({ page: 1, pageSize: 25, categoryId: null, title: 'Nilgiri' })).rows[0],
    'the item lookup, before its details came': () => shop.find(BARCODE),
    'the item lookup, while the server is slow': async () => {
      await noAnswer();
      return shop.find(BARCODE);
    },
    'its own page, while the server is slow': async () => {
      await noAnswer();
      return catalog.getProduct(id);
    },
  };
  for (const [from, product] of Object.entries(openings)) {
    const form = await openForm((await product()) ?? null);
    await form.save();
    expect(form.view(), from).toMatchObject({ progress: 'saved', reasons: [] });
    expect(await fieldsNow(), from).toEqual(before);
  }
});
