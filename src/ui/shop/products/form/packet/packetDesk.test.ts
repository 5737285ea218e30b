import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../../test/support/pageShop.ts';
import type { DesktopRequest, RouterReply } from '../../../../../contracts/requests.ts';
import { readProduct } from '../../../../../rules/shop/products/productRecord.ts';
import { createProductFormDesk } from '../productFormDesk.ts';
import type { NewPicture } from '../productValues.ts';
import { createPacketDesk, type PhotoFile } from './packetDesk.ts';

const photoOf = (name = 'front.jpg', size = 1000): PhotoFile => ({
  name,
  size,
  type: '',
  arrayBuffer: async () => new ArrayBuffer(3),
});
const PICTURE: NewPicture = { base64: 'AAAA', dataUrl: 'data:image/jpeg;base64,AAAA', ext: '.jpg' };
const TEA = { name: 'Nilgiri tea', sizeText: '250 g', price: '185', barcode: '89012345' };
const read = (result: object): RouterReply => accepted({ data: { result } });

async function open(answer: (request: DesktopRequest) => RouterReply | Promise<RouterReply>) {
  const page = openPageShop({
    answer: (request) =>
      request.url.includes('PacketRead') || request.url === '/v3/Product/list' ? answer(request) : accepted({ data: [] }),
  });
  const { shop } = page;
  const { catalog } = shop.calls;
  const form = createProductFormDesk(
    { product: null, barcode: '', turnOnTracking: false },
    { ...shop, catalog, onDone: () => undefined },
  );
  await form.load();
  const desk = createPacketDesk<PhotoFile>({
    ...shop,
    form,
    catalog,
    shrink: async (photo) => photo,
    pictureOf: async () => PICTURE,
  });
  return { ...page, form, desk };
}

test('a photo of a packet fills the form and becomes its picture, unless the user decides otherwise', async () => {
  const { form, desk, sent } = await open(({ url }) => (url === '/v3/Product/list' ? accepted({ data: [] }) : read(TEA)));
  await desk.read(photoOf(), 'ar-SA');
  expect(sent.find(({ url }) => url === '/v3/Menu/PacketRead')?.data).toEqual({
    file: { name: 'front.jpg', type: 'application/octet-stream', bytes: new ArrayBuffer(3) },
    fields: { ocrLang: 'ar' },
  });
  expect(form.view()).toMatchObject({
    values: { name: 'Nilgiri tea', description: '250 g', price: '185.00', barcode: '89012345', showsPicture: true },
    picture: { chosen: PICTURE, isFromPacket: true },
  });
  expect(desk.view()).toMatchObject({ reading: null, note: 'filled', problem: null, asks: null });
  expect(desk.needsPhotoConfirm()).toBe(true);

  desk.usePhoto(false);
  expect(form.view()).toMatchObject({ values: { showsPicture: false }, picture: { chosen: null } });
  form.fill({ showsPicture: true });
  await form.takePicture(Promise.resolve({ ...PICTURE, base64: 'own' }));
  desk.usePhoto(true);
  expect(form.view().picture).toMatchObject({ chosen: { base64: 'own' }, isFromPacket: false });
});

test('a product filled in from a photo must be confirmed before it is saved', async () => {
  const { form } = await open(() => accepted());
  form.fill({ name: 'Tea', categoryId: 'c', unitId: '1', price: '5' });
  await form.save({ isUnchecked: true });
  expect(form.view()).toMatchObject({ asks: 'photo', progress: 'typing' });
  await form.save();
  expect(form.view()).toMatchObject({ asks: null, progress: 'saved' });
});

test('what is typed while a photo is read stays', async () => {
  const answers = [
    accepted({ data: { jobId: 17, state: 'queued', queuePosition: 2 } }),
    accepted({ data: { state: 'queued', queuePosition: 1 } }),
    accepted({ data: { state: 'done', result: TEA } }),
  ];
  const { form, desk, time } = await open(({ url }) =>
    url === '/v3/Product/list' ? accepted({ data: [] }) : (answers.shift() ?? offline),
  );
  const reading = desk.read(photoOf(), 'en');
  await time.advance(0);
  expect(desk.view().reading).toMatchObject({ state: 'queued', queuePosition: 2 });
  form.fill({ name: 'My tea' });
  await time.advance(4000);
  await reading;
  expect(form.view().values).toMatchObject({ name: 'My tea', description: '250 g' });
});

test('a photo of a product that exists already offers to open that product', async () => {
  const there = { uuid: 'u', title: 'Old tea', barCode: ' 89012345 ' };
  const { desk } = await open(({ url }) =>
    url === '/v3/Product/list' ? accepted({ data: [there] }) : read({ barcode: '8901 2345' }),
  );
  await desk.read(photoOf(), 'en');
  expect(desk.view().asks).toEqual({ kind: 'exists', product: readProduct(there), code: '89012345' });
});

test('a second photo asks before it replaces the values of the first, and only then reports an existing product', async () => {
  const there = { uuid: 'u', title: 'Assam', barCode: '98765432' };
  const results = [
    { ...TEA, barcode: '' },
    { ...TEA, name: 'Assam tea', barcode: '98765432' },
  ];
  const { form, desk } = await open(({ url }) =>
    url === '/v3/Product/list' ? accepted({ data: [there] }) : read(results.shift() ?? {}),
  );
  await desk.read(photoOf(), 'en');
  await desk.read(photoOf(), 'en');
  expect(desk.view().asks).toMatchObject({ kind: 'replace', fields: ['name'] });
  expect(form.view().values.name).toBe('Nilgiri tea');
  desk.replace();
  expect(form.view().values.name).toBe('Assam tea');
  expect(desk.view().asks).toMatchObject({ kind: 'exists', product: there });
  desk.forgetQuestion();
  expect(desk.view().asks).toBe(null);
});

const refusal = (reason: string): RouterReply => ({ ok: true, data: { code: -1, message: 'No', reason } });

test.each<[string, PhotoFile, RouterReply, string]>([
  ['a PDF', photoOf('menu.pdf'), read(TEA), 'wrongType'],
  ['a photo that stays too large', photoOf('big.jpg', 10 * 1024 * 1024 + 1), read(TEA), 'tooLarge'],
  ['a refusal', photoOf(), refusal('dailyLimit'), 'dailyLimit'],
  ['no internet', photoOf(), offline, 'needsInternet'],
  ['a photo of nothing', photoOf(), read({ name: ' ' }), 'unreadable'],
  ['a job without a proper name', photoOf(), accepted({ data: { jobId: 'a b' } }), 'lost'],
  ['an answer without anything', photoOf(), accepted(), 'lost'],
])('%s fills nothing and says why', async (_, photo, answer, problem) => {
  const { form, desk } = await open(() => answer);
  const before = form.view();
  await desk.read(photo, 'en');
  expect(desk.view()).toMatchObject({ problem, reading: null, note: null });
  expect(form.view()).toBe(before);
});

test('the answer to a cancelled or replaced photo is ignored', async () => {
  const answers: ((reply: RouterReply) => void)[] = [];
  const { form, desk } = await open(({ url }) =>
    url === '/v3/Product/list' ? accepted({ data: [] }) : new Promise<RouterReply>((done) => answers.push(done)),
  );
  const first = desk.read(photoOf(), 'en');
  await expect.poll(() => answers.length).toBe(1);
  const second = desk.read(photoOf(), 'en');
  await expect.poll(() => answers.length).toBe(2);
  answers[0]?.(read({ name: 'First' }));
  answers[1]?.(read({ name: 'Second' }));
  await Promise.all([first, second]);
  expect(form.view().values.name).toBe('Second');

  const third = desk.read(photoOf(), 'en');
  await expect.poll(() => answers.length).toBe(3);
  desk.cancel();
  answers[2]?.(refusal('busy'));
  await third;
  expect(desk.view()).toMatchObject({ reading: null, problem: null });
});
