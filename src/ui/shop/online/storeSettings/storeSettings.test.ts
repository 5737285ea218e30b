import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import { ApiErrorType } from '../../../../contracts/requests.ts';
import { readStorePreview } from '../../../../rules/shop/online/store/storePreview.ts';
import { isRecord, type JsonRecord } from '../../../../rules/values.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import { onlineOrdersSaid } from '../../../locales/features/onlineOrders.ts';
import { createIntakeDesk } from './intakeDesk.ts';
import { storeSaveErrorKey } from './storefront.ts';
import { createStorefrontDesk } from './storefrontDesk.ts';
import { previewGroupsOf } from './storePreview.ts';

const settled = () => new Promise(setImmediate);

/** Opens a desk at a server with one record, which the test can change and disconnect. */
async function open<Desk extends { open(): () => void }>(
  record: JsonRecord,
  make: (shop: ReturnType<typeof openPageShop>['shop']) => Desk,
  isOnline = true,
) {
  const server = { record, isOnline, isReadable: true, saved: [] as JsonRecord[] };
  const { shop, heard } = openPageShop({
    answer({ method, data }) {
      if (!server.isOnline || (method === 'GET' && !server.isReadable)) return offline;
      if (method === 'POST' && isRecord(data)) {
        server.saved.push(data);
        server.record = { ...server.record, ...data };
      }
      return accepted({ data: server.record });
    },
  });
  const desk = make(shop);
  desk.open();
  await settled();
  return { desk, server, heard };
}

const STORE = {
  slug: 'mill',
  storeUrl: 'https://s.example/mill',
  storeBaseUrl: 'https://s.example',
  deliveryFee: 0,
  tags: 'Bread',
};

test('saving the store keeps its QR design and what another till has changed meanwhile', async () => {
  const { desk, server, heard } = await open(STORE, createStorefrontDesk);
  server.record = { ...STORE, qrDesignJson: '{"fg":"#1d2321"}', tags: 'Bread · Cakes' };
  desk.fill({ about: ' Since 1960 ', hours: ' Fri 6 PM - 2 AM \n\n  Sunday 10 AM - 9 PM' });
  expect(await desk.save()).toBe(true);
  expect(server.saved).toEqual([
    {
      slug: 'mill',
      isEnabled: false,
      orderMode: 'whatsapp',
      orderHandling: 'whatsapp-only',
      whatsappNumber: '',
      themeColor: '#111827',
      tags: 'Bread · Cakes',
      about: 'Since 1960',
      deliveryTime: '',
      deliveryFee: 0,
      minOrder: null,
      hoursJson: '["Fri 6 PM - 2 AM","Sunday 10 AM - 9 PM"]',
      messageFooter: '',
      messageStyle: 1,
      qrDesignJson: '{"fg":"#1d2321"}',
      storePageLabel: 0,
    },
  ]);
  expect(desk.view()).toMatchObject({ isChanged: false, store: { tags: 'Bread · Cakes', about: 'Since 1960' } });
  expect(heard).toContainEqual(['zelmar:online-orders-poke', { settings: true }]);
});

test('the store is not saved when it can’t be read again first, because another till may have changed it', async () => {
  const { desk, server } = await open(STORE, createStorefrontDesk);
  server.isReadable = false;
  desk.fill({ about: 'Since 1960' });
  expect(await desk.save()).toBe(false);
  expect([desk.view().refusal, desk.view().store?.about, server.saved]).toEqual([expect.anything(), 'Since 1960', []]);
});

test('the store’s web address follows its link name as it is typed', async () => {
  const { desk } = await open({ ...STORE, storeUrl: 'https://own.example/bakery' }, createStorefrontDesk);
  const addressOf = (slug: string) => {
    desk.fill({ slug });
    return desk.view().address;
  };
  expect([' /new mill/ ', '', 'mill'].map(addressOf)).toEqual(['https://s.example/new%20mill', '', 'https://own.example/bakery']);
});

test('a store that was never loaded can’t be saved', async () => {
  const { desk, server } = await open(STORE, createStorefrontDesk, false);
  server.isOnline = true;
  desk.fill({ slug: '' });
  expect(await desk.save()).toBe(false);
  expect(desk.view()).toMatchObject({ store: null, notLoaded: expect.anything() });
  await desk.load();
  expect(desk.view()).toMatchObject({ store: { slug: 'mill' }, notLoaded: null });
  expect(server.saved).toEqual([]);
});

test.each([
  ['This store link is ALREADY TAKEN.', ApiErrorType.BUSINESS_ERROR, '-1', 'settings.storeLinkTaken'],
  ['The slug field is required', ApiErrorType.API_ERROR, '7', 'settings.storeSaveCheckDetails'],
  ['Please enter the valid inputs', ApiErrorType.API_ERROR, '7', 'settings.storeSaveCheckDetails'],
  ['', ApiErrorType.VALIDATION_ERROR, '101', 'settings.storeSaveCheckDetails'],
  ['Odd', ApiErrorType.API_ERROR, '100', 'settings.storeSaveFailed'],
  ['The shop is closed for good', ApiErrorType.BUSINESS_ERROR, '-1', null],
])('the server’s refusal "%s" (%s, %s) is shown as %s', (message, type, code, key) => {
  expect(storeSaveErrorKey(new ApiError(message, type, { code }))).toBe(key);
});

test('the preview shows thirty products of each category, or of all when there are no categories', () => {
  const products = Array.from({ length: 45 }, (_, at) => ({ productId: at, title: `Loaf ${at}`, price: at, categoryId: 4 }));
  const categories = [
    { categoryId: '4', categoryName: 'Bread' },
    { categoryId: 5, categoryName: 'Empty' },
  ];
  const preview = readStorePreview({ products, categories, features: { label: '2' } });
  expect(preview).toMatchObject({ label: 2, products: { length: 45 } });
  expect(previewGroupsOf(preview)).toMatchObject([{ name: 'Bread', products: { length: 30 } }]);
  expect(previewGroupsOf(readStorePreview({ products }))).toMatchObject([{ name: '', products: { length: 30 } }]);
});

const INTAKE = { takeOrders: true, allowPickup: true, allowDineIn: true, allowDelivery: false, pauseMessage: 'Back at 6' };

test('order settings that fail to load say so and can’t be changed', async () => {
  const { desk, server } = await open(INTAKE, createIntakeDesk, false);
  server.isOnline = true;
  desk.set({ takeOrders: false });
  expect(await desk.save()).toBe(false);
  expect(desk.view()).toMatchObject({ intake: null, problem: onlineOrdersSaid('errOffline') });
  await desk.load();
  expect(desk.view()).toMatchObject({ intake: INTAKE, problem: null });
  expect(server.saved).toEqual([]);
});

test('at least one kind of order must stay on, even when another till has switched off the others', async () => {
  const { desk, server } = await open(INTAKE, createIntakeDesk);
  desk.set({ allowPickup: false, allowDineIn: false });
  expect(await desk.save()).toBe(false);
  desk.set({ allowDineIn: true });
  server.record = { ...INTAKE, allowDineIn: false, pauseMessage: 'Closed' };
  expect(await desk.save()).toBe(false);
  expect(desk.view()).toMatchObject({ problem: onlineOrdersSaid('orderTypesNeedOne'), intake: { allowDineIn: false } });
  expect(server.saved).toEqual([]);

  desk.set({ allowDelivery: true });
  expect(await desk.save()).toBe(true);
  expect(server.saved).toEqual([
    { takeOrders: true, allowPickup: false, allowDineIn: false, allowDelivery: true, pauseMessage: 'Closed' },
  ]);
});

test('the page says when the store is published but the server is not ready for orders', async () => {
  const { desk } = await open({ ...INTAKE, serverReady: false, published: true }, createIntakeDesk);
  expect(desk.view().isServerNotReady).toBe(true);
});
