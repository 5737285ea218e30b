import { expect, test } from 'vitest';
import { accepted, openPageShop, unanswered } from '../../../../../test/support/pageShop.ts';
import { ApiErrorType, makeApiErrorShape, type RouterReply } from '../../../../contracts/requests.ts';
import { type Discount, readDiscount, readUnit } from '../../../../rules/shop/products/optionRecords.ts';
import { readProduct } from '../../../../rules/shop/products/productRecord.ts';
import { prepareProduct } from './prepareProduct.ts';
import { createShopData } from './shopData.ts';
import { discountsToChoose, productDiscount } from './shopDiscounts.ts';

const TEA = { uuid: 'p1', serverId: 1, title: 'Tea' };
const PACKING = { uuid: 'c1', name: 'Packing', defaultAddToBill: true, value: 5 };
const STOCKED: Readonly<Record<string, object>> = {
  '/v1/Business/Detail': { businessName: 'Corner' },
  '/v3/Product/list': [TEA],
  '/v3/OtherCharges/list': [PACKING],
  '/v3/Tax/list': [{ uuid: 't1', name: 'GST', percentage: 5, type: 1 }],
};
const CATALOG = ['Product', 'Category', 'Discount', 'Tax', 'Modifier', 'PaymentType', 'OtherCharges'].map(
  (name) => `/v3/${name}/list`,
);
const refused: RouterReply = { ok: false, error: makeApiErrorShape('The worker is starting', ApiErrorType.SERVER_BUSY) };

/** `fails` is asked at each request, with how often this list was asked for. */
function openLists(fails: (url: string, times: number) => boolean = () => false) {
  const asked: string[] = [];
  let isHidden = false;
  const page = openPageShop({
    answer({ url }) {
      asked.push(url);
      return fails(url, asked.filter((each) => each === url).length) ? refused : accepted({ data: STOCKED[url] ?? [] });
    },
  });
  const shopData = createShopData({ shop: page.shop, isHidden: () => isHidden });
  return { ...page, shopData, hide: (hidden: boolean) => (isHidden = hidden), sentNow: () => asked.splice(0) };
}

test('the first billing screen loads all lists, the next one none, and after a product change only the catalog', async () => {
  const { shopData, shop, time, sentNow } = openLists();
  const close = shopData.open();
  await time.advance(0);
  expect(shopData.view()).toMatchObject({ isLoaded: true, products: [TEA], charges: [PACKING] });
  const first = sentNow();
  expect([first[0], first.length, new Set(first).size]).toEqual(['/v3/Customer/list', 11, 11]);

  close();
  shopData.open()();
  expect(sentNow()).toEqual([]);
  await shop.calls.catalog.updateProduct({ uuid: 'p1' });
  sentNow();
  shopData.open();
  await time.advance(0);
  expect(sentNow().sort()).toEqual(CATALOG.toSorted());
});

test('after the first sign-in on a computer, the screen waits until the products are downloaded', async () => {
  let hasCome = false;
  const { shop, time } = openPageShop({
    async answer({ url }) {
      if (url === '/v1/Desktop/Changes/Pull') {
        await new Promise((done) => time.timers.setTimeout(() => done(null), 2_000));
        hasCome = true;
      }
      return accepted({ data: (hasCome && STOCKED[url]) || [] });
    },
  });
  const shopData = createShopData({ shop, isHidden: () => false });
  shopData.open();
  await time.advance(1_999);
  expect(shopData.view().isLoaded).toBe(false);
  await time.advance(1);
  expect(shopData.view()).toMatchObject({ isLoaded: true, products: [TEA], charges: [PACKING] });
});

test('a screen opened before the first download shows products and charges soon after they arrive', async () => {
  let hasCome = false;
  const { shop, time } = openPageShop({ answer: ({ url }) => accepted({ data: (hasCome && STOCKED[url]) || [] }) });
  const shopData = createShopData({ shop, isHidden: () => false });
  shopData.open();
  await time.advance(10_000);
  expect(shopData.view()).toMatchObject({ isLoaded: true, products: [], charges: [] });
  hasCome = true;
  await time.advance(3_000);
  expect(shopData.view()).toMatchObject({ products: [TEA], charges: [PACKING] });
});

test.each([
  ['taken', accepted()],
  ['taken without an answer', unanswered],
])('the next receipt has the shop’s new address after the change was %s', async (_, reply) => {
  let address = 'Mill Road 6';
  const { shop, time, sent } = openPageShop({
    answer({ method, url }) {
      if (method === 'GET') return accepted({ data: url === '/v1/Business/Detail' ? { address } : [TEA] });
      address = 'Mill Road 7';
      return reply;
    },
  });
  const shopData = createShopData({ shop, isHidden: () => false });
  shopData.open()();
  await time.advance(0);
  await shop.calls.account.editBusinessProfile({ address }).catch(() => undefined);
  sent.splice(0);
  shopData.open()();
  await time.advance(0);
  expect(shopData.view().business).toMatchObject({ address });
  shopData.open();
  expect(sent.map(({ url }) => url)).toEqual(['/v1/Business/Detail']);
});

test('on a slow connection, the screen opens after a second with the lists stored on this computer', async () => {
  const never = new Promise<RouterReply>(() => undefined);
  const asksServer = /Business|DiningOption|Unit/;
  const { shop, time } = openPageShop({
    answer: ({ url }) => (asksServer.test(url) ? never : accepted({ data: STOCKED[url] ?? [] })),
  });
  const shopData = createShopData({ shop, isHidden: () => false });
  shopData.open();
  await time.advance(0);
  expect(shopData.view().isLoaded).toBe(false);
  await time.advance(1000);
  expect(shopData.view()).toMatchObject({ isLoaded: true, products: [TEA], charges: [PACKING] });
});

test('a list that fails once is asked for again: no bill goes out without its tax', async () => {
  const { shopData, time } = openLists((_, times) => times === 1);
  shopData.open();
  await time.advance(0);
  expect(shopData.view()).toMatchObject({ isLoaded: true, products: [TEA], charges: [PACKING], hasFailed: false });
  expect(shopData.view().taxes.get('t1')).toMatchObject({ percentage: 5 });
});

test('the shop’s details are requested until they arrive, so that receipts have its address', async () => {
  const { shopData, time, sentNow } = openLists((url, times) => url === '/v1/Business/Detail' && times <= 4);
  const close = shopData.open();
  await time.advance(6_000 + 60_000);
  expect(sentNow().filter((url) => url === '/v1/Business/Detail')).toHaveLength(5);
  await time.advance(60_000);
  expect(sentNow()).toEqual([]);
  close();
});

test('a list that keeps failing is requested once a minute', async () => {
  const { shopData, time, sentNow } = openLists((url) => url === '/v1/Business/Detail');
  const close = shopData.open();
  await time.advance(300_000);
  sentNow();
  await time.advance(60_000);
  expect(sentNow()).toEqual(['/v1/Business/Detail', '/v1/Business/Detail']); // each look tries twice
  close();
});

test('a list that fails keeps its old content, except the charges; without any products the screen reports it', async () => {
  let isDown = true;
  const { shopData, time, logged } = openLists(() => isDown);
  shopData.open();
  await time.advance(0);
  expect(shopData.view()).toMatchObject({ isLoaded: true, hasFailed: true, isRefreshing: false });
  expect(logged).toContain('shopData.notRead');

  isDown = false;
  await shopData.refresh();
  expect(shopData.view()).toMatchObject({ hasFailed: false, products: [TEA], charges: [PACKING] });
  isDown = true;
  await shopData.refresh();
  expect(shopData.view()).toMatchObject({ hasFailed: false, products: [TEA], charges: [], isRefreshing: false });
});

test('refreshing the lists also brings changes made elsewhere, including the shop’s settings', async () => {
  let isPulled = false;
  const { shop } = openPageShop({
    settings: { 'GENERAL.DECIMALPLACES': '2' },
    answer({ url }) {
      isPulled ||= url === '/v1/Desktop/Changes/Pull';
      if (url === '/v1/Business/Setting') return accepted({ data: [{ name: 'GENERAL.DECIMALPLACES', value: '3' }] });
      return accepted({ data: (isPulled && STOCKED[url]) || [] });
    },
  });
  const shopData = createShopData({ shop, isHidden: () => false });
  await shopData.refresh();
  expect(shop.money.formatMoney(1)).toContain('1.000');
  expect(shopData.view()).toMatchObject({ products: [TEA], charges: [PACKING], isRefreshing: false });
});

// The first pull of a day often ends while the first billing screen still reads, or waits for a slow server.
test.each([
  ['before the products are there', 0],
  ['after they are', 500],
])('a price that changes during the first loading, %s, is the one on the screen', async (_, comesAt) => {
  const never = new Promise<RouterReply>(() => undefined);
  let sellingPrice = 40;
  const { shop, time } = openPageShop({
    async answer({ url }) {
      if (url === '/v1/Business/Detail') return never;
      const reply = accepted({ data: url === '/v3/Product/list' ? [{ ...TEA, sellingPrice }] : [] });
      await new Promise((done) => time.timers.setTimeout(() => done(null), 100));
      return reply;
    },
  });
  const shopData = createShopData({ shop, isHidden: () => false });
  shopData.open();
  await time.advance(comesAt);
  sellingPrice = 45;
  shop.calls.catalog.bumpCatalogVersion();
  shopData.lookAgain();
  await time.advance(1000);
  expect(shopData.view().products).toMatchObject([{ sellingPrice: 45 }]);
});

test('an open screen reloads its lists when it becomes visible and every five minutes, but not while the cashier types', async () => {
  const { shopData, time, hide, sentNow } = openLists();
  const close = shopData.open();
  await time.advance(30_000);
  sentNow();
  shopData.lookAgain();
  expect(sentNow()).toEqual([]);
  await time.advance(31_000);
  hide(true);
  shopData.lookAgain();
  expect(sentNow()).toEqual([]);
  hide(false);
  shopData.lookAgain();
  await time.advance(0);
  expect(sentNow()).toHaveLength(7);

  await time.advance(5 * 60_000 - 61_000 - 10_000);
  shopData.noteTyping();
  await time.advance(10_000);
  expect(sentNow()).toEqual([]);
  await time.advance(5 * 60_000);
  expect(sentNow()).toEqual(['/v3/Product/list']);
  close();
  expect(time.waiting).toBe(0);
});

test.each([
  ['a percentage', { type: 0, value: 10 }, 10],
  ['one above the price', { type: 0, value: 150 }, 100],
  ['an amount', { type: 1, value: 10 }, null],
  ['one that does not say what it is', { value: 10 }, null],
  ['one that is switched off', { type: 0, value: 10, isActive: false }, null],
  ['one of nothing', { type: 0, value: 0 }, null],
])('a product’s discount lowers its price only when the card shows it: %s', (_, record, percent) => {
  const discount = readDiscount(record);
  const lists = {
    discounts: new Map([['d1', discount]]),
    taxes: new Map(),
    units: new Map([['7', readUnit({ id: 7, name: 'Kilogram' })]]),
  };
  const product = readProduct({ discountUUId: 'd1', unitId: 7, taxes: [{ uuid: 'gone' }] });
  expect(productDiscount(product, lists.discounts)).toBe(percent === null ? null : discount);
  expect(prepareProduct(product, lists)).toMatchObject({
    discountPercent: percent ?? 0,
    unitName: 'Kilogram',
    taxes: [{ uuid: 'gone', taxPercentage: 0, approachType: 0, name: '', enabled: true }],
  });
});

test('a discount that has ended can be chosen only on a line that already has it', () => {
  const [staff, monsoon] = [{ uuid: 'staff' }, { uuid: 'monsoon', isActive: false }].map(readDiscount) as [Discount, Discount];
  const discounts = new Map([staff, monsoon].map((discount) => [discount.uuid, discount]));
  expect(discountsToChoose(discounts, null)).toEqual([staff]);
  expect(discountsToChoose(discounts, 'monsoon')).toEqual([staff, monsoon]);
});
