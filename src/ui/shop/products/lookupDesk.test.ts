import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop, unreadable } from '../../../../test/support/pageShop.ts';
import { readProduct } from '../../../rules/shop/products/productRecord.ts';
import { buildItemLookupCard } from './itemCard.ts';
import { createLookupDesk } from './lookupDesk.ts';

const TEA = { serverId: 1, uuid: 'tea', title: 'Tea', barCode: '890', sellingPrice: 100 };
const RICE = { serverId: 2, uuid: 'rice', title: 'Rice', barCode: '891', skuCode: '890-R' };

function open(answer: Answer) {
  const { shop, sent, logged } = openPageShop({ answer });
  const desk = createLookupDesk({ ...shop, catalog: shop.calls.catalog });
  const scan = (code: string, printed?: string) => {
    desk.type(code);
    return desk.search(printed);
  };
  return { shop, desk, scan, logged, asked: () => sent.map(({ url }) => url) };
}

const shopWith =
  (details: Answer = () => accepted()): Answer =>
  (request) => {
    if (request.url === '/v3/Product/list') return accepted({ data: [TEA, RICE] });
    return request.url === '/v3/Product/listM' ? accepted({ data: [] }) : details(request);
  };

test('a scan shows the product at once, and its details once they are loaded', async () => {
  const { desk, scan, asked } = open(shopWith(() => accepted({ product: { unit: { name: 'Pack' } } })));
  const shown: unknown[] = [];
  desk.subscribe(() => shown.push([desk.view().product, desk.view().detailPending]));
  await scan('890\r');
  expect(shown).toContainEqual([readProduct(TEA), true]);
  expect(shown.at(-1)).toEqual([readProduct({ ...TEA, unit: { name: 'Pack' } }), false]);
  await scan('891');
  expect(asked()).toEqual(['/v3/Product/listM', '/v3/Product/list', '/v3/Product/Get/1', '/v3/Product/Get/2']);
});

test('the answer to an older scan is ignored', async () => {
  const answers: (() => void)[] = [];
  const slow = (url: string) =>
    new Promise<ReturnType<typeof accepted>>((done) => answers.push(() => done(accepted({ product: { description: url } }))));
  const { desk, scan } = open(shopWith(({ url }) => slow(url)));
  const scans = [scan('890')];
  await expect.poll(() => answers.length).toBe(1);
  scans.push(scan('891'));
  await expect.poll(() => answers.length).toBe(2);
  for (const answer of answers.reverse()) answer();
  await Promise.all(scans);
  expect(desk.view().product).toEqual(readProduct({ ...RICE, description: '/v3/Product/Get/2' }));
});

test('a barcode scanned with a Russian keyboard layout is found', async () => {
  const { desk, scan } = open(shopWith());
  await scan('890-К', '890-R');
  expect(desk.view().product).toMatchObject(RICE);
});

test('a product that was changed on another screen is read again', async () => {
  const { shop, scan, asked } = open(shopWith());
  await scan('890');
  shop.calls.catalog.bumpCatalogVersion();
  await scan('890');
  expect(asked().filter((url) => url === '/v3/Product/list')).toHaveLength(2);
});

test.each([
  ['the internet', offline, { words: expect.stringMatching(/internet/) }],
  ['a fault of the page', unreadable, 'itemLookup.loadFailed'],
])('products that can’t be loaded because of %s are reported as a problem, not as an unknown code', async (_, reply, problem) => {
  const { desk, scan } = open(() => reply);
  await scan('890');
  expect(desk.view()).toMatchObject({ result: null, isSearching: false, problem });
});

test.each([
  [{ sellingPrice: 100, purchasePrice: 80 }, true, { cost: 80, marginText: '20%' }],
  [{ sellingPrice: 100, purchasePrice: 80 }, false, { cost: null, marginText: null }],
  [{ sellingPrice: 0, purchasePrice: 80 }, true, { cost: 80, marginText: null }],
  [
    { soldBy: 1, trackStock: true, stockInHand: 2, lowStockReminder: 5 },
    true,
    { stockStatus: 'low', stockText: '2.000', lowAlertText: '5.000' },
  ],
  [{ stockInHand: 2, lowStockReminder: 5 }, true, { stockStatus: 'notTracked', stockText: '', lowAlertText: '' }],
  [{ listTaxes: [{ name: 'GST 5%', price: 5, type: 0 }] }, true, { taxes: [{ name: 'GST 5%', rate: '', included: true }] }],
])('the lookup shows %o as the user may see it (with costs: %s)', (product, canSeeCost, told) => {
  expect(buildItemLookupCard(readProduct(product), { canSeeCost })).toMatchObject(told);
});
