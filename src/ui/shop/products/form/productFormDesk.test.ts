import { expect, test } from 'vitest';
import { type Answer, accepted, openPageShop } from '../../../../../test/support/pageShop.ts';
import { ApiErrorType, type DesktopRequest, makeApiErrorShape, type RouterReply } from '../../../../contracts/requests.ts';
import { readCategory, readDiscount } from '../../../../rules/shop/products/optionRecords.ts';
import { readProduct } from '../../../../rules/shop/products/productRecord.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { discountsToOffer } from './choiceLists.ts';
import { createProductFormDesk, type FormOpening } from './productFormDesk.ts';
import type { NewPicture, ProductValues } from './productValues.ts';

const LISTS: Readonly<Record<string, readonly JsonRecord[]>> = {
  '/v3/Category/list': [{ uuid: 'tea', name: 'Tea', color: 'red' }],
  '/v3/Tax/list': [{ uuid: 'gst', name: 'GST', type: 0, percentage: 5 }],
  '/v3/Modifier/list': [],
  '/v3/Discount/list': [],
  '/v1/list/Unit': [{ id: 3, name: 'Pack', code: 'pk' }],
};

/** A row as it comes with a list: without taxes, options and discount. */
const ROW = { serverId: 7, uuid: 'u7', title: 'Assam 250 g', categoryUUId: 'tea', unitId: 3, sellingPrice: 90 };
const WHOLE = {
  ...ROW,
  listTaxes: [{ uuid: 'gst' }],
  isTaxFree: true,
  listModifiers: [{ uuid: 'cup' }],
  discountId: 'week',
  description: 'Second flush',
};

const refused = (message: string, more: object = {}): RouterReply => ({ ok: true, data: { code: -1, message, ...more } });

const PICTURE: NewPicture = { base64: 'AAAA', dataUrl: 'data:image/jpeg;base64,AAAA', ext: '.jpg' };
const TEA: Partial<ProductValues> = { name: ' Nilgiri ', categoryId: 'tea', unitId: '3', price: '120' };

async function open(
  opening: Partial<Omit<FormOpening, 'product'>> & { readonly product?: JsonRecord } = {},
  answer: Answer = () => accepted(),
  isDown: (url: string) => boolean = () => false,
  lists = LISTS,
) {
  const page = openPageShop({
    answer(request) {
      const { url } = request;
      if (isDown(url)) return refused('down');
      return lists[url] ? accepted({ data: lists[url] }) : answer(request);
    },
  });
  const { shop, sent, time } = page;
  const left: number[] = [];
  const desk = createProductFormDesk(
    { barcode: '', turnOnTracking: false, ...opening, product: opening.product ? readProduct(opening.product) : null },
    { ...shop, catalog: shop.calls.catalog, onDone: () => left.push(time.clock.now()) },
  );
  const close = desk.open();
  await expect.poll(() => desk.view().state).not.toBe('loading');
  const writes = () => sent.filter(({ method }) => method !== 'GET');
  const bodyOf = (request: DesktopRequest | undefined) => request?.data as JsonRecord | undefined;
  return { ...page, desk, close, left, writes, lastBody: () => bodyOf(writes().at(-1)) };
}

test('a product from a list is loaded in full before the form shows it, and saved in full', async () => {
  const { desk, lastBody } = await open({ product: ROW }, () => accepted({ product: WHOLE }));
  desk.fill({ price: '95' });
  await desk.save();
  expect(lastBody()).toMatchObject({
    serverId: 7,
    uuid: 'u7',
    sellingPrice: 95,
    isTaxFree: true,
    listTaxes: ['gst'],
    listModifiers: ['cup'],
    discountId: 'week',
    description: 'Second flush',
  });
});

test('only active percentage discounts are offered, besides the one that the product has', () => {
  const [tenth, fixed, ended] = [{}, { type: 1 }, { isActive: false }].map((more, at) =>
    readDiscount({ uuid: `d${at}`, type: 0, value: 10, ...more }),
  );
  const lists = { discounts: [tenth!, fixed!, ended!] };
  expect(discountsToOffer(lists, '')).toEqual([tenth]);
  expect(discountsToOffer(lists, 'd1')).toEqual([tenth, fixed]);
});

test.each([
  ['nobody answers', () => refused('No data found')],
  ['the answer is no better', () => accepted({ product: ROW })],
])('the form doesn’t open for an incomplete product when %s', async (_, answer) => {
  const { desk, writes } = await open({ product: ROW }, answer);
  expect(desk.view().state).toBe('failed');
  await desk.save();
  expect(writes()).toEqual([]);
});

test('the form opens only once all its lists are loaded', async () => {
  let isDown = true;
  const { desk } = await open({}, undefined, (url) => isDown && url === '/v3/Tax/list');
  expect(desk.view().state).toBe('failed');
  isDown = false;
  await desk.load();
  expect(desk.view()).toMatchObject({ state: 'ready', lists: { taxes: LISTS['/v3/Tax/list'] } });
});

const { description: _, ...FROM_HERE } = WHOLE;

test('a description that is not stored on this computer is loaded before the save, so that it is not erased', async () => {
  let whole: RouterReply = refused('The server is slow');
  const answer: Answer = ({ params }) => (params?.whole ? whole : accepted({ product: FROM_HERE }));
  const { desk, writes, lastBody } = await open({ product: FROM_HERE }, answer);
  await desk.save();
  expect(writes()).toEqual([]);
  expect(desk.view()).toMatchObject({ progress: 'typing', reasons: [{ words: 'The server is slow' }] });

  whole = accepted({ product: WHOLE });
  await desk.save();
  expect(lastBody()).toMatchObject({ description: 'Second flush' });
});

test('a save keeps what another till has changed since the form was opened, also a price', async () => {
  let now: JsonRecord = WHOLE;
  const { desk, lastBody } = await open({ product: WHOLE }, () => accepted({ product: now }));
  now = {
    ...WHOLE,
    sellingPrice: 95,
    listTaxes: [{ uuid: 'gst' }, { uuid: 'cess' }],
    photoDisplayType: 1,
    photoExtension: '.png',
  };
  desk.fill({ name: 'Assam 500 g' });
  await desk.save();
  expect(lastBody()).toMatchObject({
    title: 'Assam 500 g',
    sellingPrice: 95,
    listTaxes: ['gst', 'cess'],
    imageExtension: '.png',
  });
});

test('a product is created once, even when "Save" is pressed again before the list opens', async () => {
  const { desk, writes, left, time } = await open();
  desk.fill(TEA);
  await Promise.all([desk.save(), desk.save()]);
  await desk.save();
  expect(writes()).toHaveLength(1);
  expect(desk.view()).toMatchObject({ progress: 'saved', news: { type: 'success' } });
  await time.advance(799);
  expect(left).toEqual([]);
  await time.advance(1);
  await desk.save();
  expect([left.length, writes().length]).toEqual([1, 1]);
});

test('a user who has left the form is not taken to the list', async () => {
  const { desk, close, left, time } = await open();
  desk.fill(TEA);
  await desk.save();
  close();
  await time.advance(10_000);
  expect(left).toEqual([]);
});

test('a retry after a lost answer saves the same product, with the corrections made since', async () => {
  const lost = makeApiErrorShape('May be saved', ApiErrorType.API_ERROR, { code: 'RESULT_UNKNOWN' });
  const answers: RouterReply[] = [{ ok: false, error: lost }];
  const { desk, writes } = await open({}, ({ data }) => {
    const { uuid } = data as JsonRecord;
    return answers.shift() ?? accepted({ product: { serverId: 9, uuid } });
  });
  desk.fill(TEA);
  await desk.save();
  desk.fill({ price: '125' });
  await desk.save();
  const [first, second, third] = writes().map(({ method, data }) => ({ method, ...(data as JsonRecord) }) as JsonRecord);
  expect(second?.uuid).toBe(first?.uuid);
  expect(third).toMatchObject({ method: 'PUT', serverId: 9, uuid: first?.uuid, sellingPrice: 125 });
});

test.each([
  ["An item named 'Nil'giri' already exists.", {}, ['title'], { key: 'catalog.duplicateItemName', values: { name: "Nil'giri" } }],
  ["An item named 'Nilgiri' already exists. Sorry", {}, [], { words: "An item named 'Nilgiri' already exists. Sorry" }],
  ['No', { reason: 'barcodeRequired' }, ['barCode'], { key: 'settingsScreens.barcodeRequired' }],
  [
    'No',
    { code: 101, errorList: [{ field: 'skuCode', errors: ['Too long', 'Taken'] }] },
    ['skuCode'],
    { words: 'Too long, Taken' },
  ],
])('the server’s refusal %j %j is explained, and the form stays open', async (message, more, wrong, reason) => {
  const { desk, left, time } = await open({}, () => refused(message, more));
  desk.fill(TEA);
  await desk.save();
  expect(desk.view()).toMatchObject({ wrong, reasons: [reason], values: TEA, progress: 'typing' });
  await time.advance(5000);
  expect(left).toEqual([]);
});

test('a price of 0 is saved only after a question', async () => {
  const { desk, writes } = await open();
  desk.fill({ ...TEA, price: '0.00' });
  await desk.save();
  expect([desk.view().asks, writes()]).toEqual(['zeroPrice', []]);
  await desk.save({ zeroPrice: true });
  expect([desk.view().asks, writes().length]).toEqual([null, 1]);
});

test('a refused local name is reported, and the product stays saved', async () => {
  const { desk, left, time } = await open({}, ({ url }) =>
    url === '/v3/Product/LocalName' ? refused('Try later') : accepted({ product: { id: 12 } }),
  );
  desk.fill({ ...TEA, localName: 'நீலகிரி' });
  await desk.save();
  expect(desk.view().news).toEqual({ type: 'error', words: ['addons.localNameNotSaved', { words: 'Try later' }] });
  await time.advance(2599);
  expect(left).toEqual([]);
  await time.advance(1);
  expect(left).toHaveLength(1);
});

test('a save waits for the picture that was just chosen, and stops when it can’t be used', async () => {
  const { desk, writes, lastBody } = await open();
  desk.fill({ ...TEA, showsPicture: true });
  const bad = Promise.withResolvers<NewPicture | null>();
  void desk.takePicture(bad.promise);
  const save = desk.save();
  bad.resolve(null);
  await save;
  expect(writes()).toEqual([]);
  expect(desk.view()).toMatchObject({ reasons: [{ key: 'catalog.imageTypeError' }], progress: 'typing', picture: { shown: '' } });

  const slow = Promise.withResolvers<NewPicture | null>();
  void desk.takePicture(slow.promise);
  void desk.takePicture(Promise.resolve(PICTURE));
  slow.resolve({ ...PICTURE, base64: 'older' });
  await desk.save();
  expect(lastBody()).toMatchObject({ photoDisplayType: 1, image: 'AAAA', imageExtension: '.jpg', removePhoto: false });
});

test('a category created in the form is chosen, even when the reloaded list lacks it', async () => {
  const { desk } = await open();
  await desk.takeCategory(readCategory({ uuid: 'new', name: 'Coffee', color: 'green' }));
  const { values, lists } = desk.view();
  expect(values.categoryId).toBe('new');
  expect(lists.categories.map(({ name }) => name)).toEqual(['Tea', 'Coffee']);
});

test('a form opened before the first pull gets its lists from it, and keeps what was typed', async () => {
  const lists = { ...LISTS, '/v3/Category/list': [] as readonly JsonRecord[] };
  const { desk, pulled, close, sent } = await open({}, undefined, undefined, lists);
  desk.fill({ name: 'Nilgiri' });
  lists['/v3/Category/list'] = [{ uuid: 'tea', name: 'Tea' }];
  pulled(1);
  await expect.poll(() => desk.view().lists.categories).toHaveLength(1);
  expect(desk.view()).toMatchObject({ state: 'ready', values: { name: 'Nilgiri' } });
  close();
  const asked = sent.length;
  pulled(2);
  expect(sent).toHaveLength(asked);
});
