import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { RouterReply } from '../../../../contracts/requests.ts';
import { readProduct } from '../../../../rules/shop/products/productRecord.ts';
import { isRecord, numberOf } from '../../../../rules/values.ts';
import { createLabelDesk, labelCountOf, labelledProducts, labelsChosen } from './labelDesk.ts';

const LIST = '/v3/Product/listM';
const products = (page: number) => [1, 2].map((at) => ({ uuid: `${page}-${at}`, title: `Tea ${page}.${at}` }));

async function openLabels(answer: (page: number) => RouterReply | Promise<RouterReply>, categories: readonly object[] = []) {
  const { shop, sent, time, pulled } = openPageShop({
    answer: ({ url, data }) => (url === LIST && isRecord(data) ? answer(numberOf(data.page)) : accepted({ data: categories })),
  });
  const desk = createLabelDesk(shop);
  desk.open?.();
  await time.advance(0);
  return { desk, time, pulled, asked: () => sent.filter(({ url }) => url === LIST).map(({ data }) => data) };
}
const page = (number: number) => accepted({ data: products(number), info: { totalRecords: 6, totalPages: 3 } });

test('the categories come with the first pull', async () => {
  const categories: object[] = [];
  const { desk, time, pulled } = await openLabels(page, categories);
  categories.push({ uuid: 'c', name: 'Drinks' });
  pulled(1);
  await time.advance(0);
  expect(desk.view().categories).toHaveLength(1);
});

test('products stay chosen across pages, and print in the order chosen, each with its number of labels', async () => {
  const { desk, time } = await openLabels(page);
  const [first, second] = products(1).map(readProduct);
  desk.toggle(first!);
  desk.setQuantity(first!, '3');
  desk.setQuantity(second!, '9'); // this product is not chosen
  desk.turnTo(2);
  await time.advance(0);
  desk.togglePage();
  expect(labelsChosen(desk.view().chosen)).toBe(5);
  expect(labelledProducts(desk.view().chosen).map(({ uuid }) => uuid)).toEqual(['1-1', '1-1', '1-1', '2-1', '2-2']);
  desk.togglePage();
  expect([...desk.view().chosen.keys()]).toEqual(['1-1']);
  desk.toggle(first!);
  expect(desk.view()).toMatchObject({ chosen: new Map(), before: 25 });
});

test.each([
  ['0', 1],
  ['250', 100],
  ['', 1],
  ['-4', 1],
  ['2.9', 2],
])('"%s" as the number of labels becomes %d', (typed, count) => expect(labelCountOf(typed)).toBe(count));

test('a late page never replaces a newer one, and a page that fails to load keeps the last one', async () => {
  const given: ((reply: RouterReply) => void)[] = [];
  const { desk, time, asked } = await openLabels(() => new Promise((give) => given.push(give)));
  given[0]?.(page(1));
  await time.advance(0);
  desk.turnTo(2);
  desk.type('te');
  await time.advance(499);
  desk.type('tea');
  await time.advance(500);
  expect(asked()).toMatchObject([{ page: 1 }, { page: 2 }, { page: 1, title: 'tea', pageSize: 25 }]);
  given[2]?.(offline);
  given[1]?.(page(2));
  await time.advance(0);
  expect(desk.view()).toMatchObject({ rows: products(1), problem: { words: expect.any(String) }, isLoading: false });
});
