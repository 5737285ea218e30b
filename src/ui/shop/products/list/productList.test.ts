import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { RouterReply } from '../../../../contracts/requests.ts';
import { readProduct } from '../../../../rules/shop/products/productRecord.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { createProductListDesk } from './productListDesk.ts';

const LIST = '/v3/Product/listM';
const PAUSE_MS = 500;

const TEA = { serverId: 7, uuid: 'tea', title: 'Tea' };
const pageOf = (page: number, pages = 3, name = 'p') =>
  accepted({ data: [{ uuid: `${name}${page}` }], info: { totalRecords: pages, totalPages: pages } });

function openList(answer: Answer) {
  const { shop, sent, logged, time, pulled } = openPageShop({ answer });
  const desk = createProductListDesk(shop);
  const close = desk.open?.();
  const asked = (url = LIST) => sent.filter((request) => request.url === url).map(({ data }) => data);
  const names = () => desk.view().rows?.map(({ uuid }) => uuid);
  return { desk, asked, names, logged, time, close, pulled };
}

test('the categories come with the first pull', async () => {
  let categories: readonly JsonRecord[] = [];
  const { desk, time, pulled } = openList(({ url }) => (url === LIST ? pageOf(1) : accepted({ data: categories })));
  await time.advance(0);
  categories = [{ uuid: 'c', name: 'Drinks' }];
  pulled(1);
  await time.advance(0);
  expect([desk.view().categories, desk.categoryOf('c')]).toMatchObject([categories, { name: 'Drinks' }]);
});

/** Each page of the list waits until the test sends it. */
function slowPages() {
  const given: ((reply: RouterReply) => void)[] = [];
  const answer: Answer = ({ url }) => (url === LIST ? new Promise((give) => given.push(give)) : accepted());
  return { answer, give: (at: number, reply: RouterReply) => given[at]?.(reply) };
}

test('each scroll to the end loads one more page, until all products are there', async () => {
  const { desk, asked, names, time } = openList(({ data }) => pageOf(Number((data as JsonRecord | undefined)?.page)));
  await time.advance(0);
  for (const _ of [1, 2, 3, 4]) {
    desk.loadMore();
    desk.loadMore();
    await time.advance(0);
  }
  expect(names()).toEqual(['p1', 'p2', 'p3']);
  expect(asked()).toHaveLength(3);
  expect(desk.view()).toMatchObject({ hasMore: false, totalRecords: 3, isLoadingMore: false });
});

test('typing sends one search after the last letter, and a closed list sends none', async () => {
  const { desk, asked, time, close } = openList(() => pageOf(1));
  for (const typed of ['t', 'te', 'tea', ' tea ']) {
    desk.type(typed);
    await time.advance(PAUSE_MS - 1);
  }
  expect(asked()).toHaveLength(1);
  await time.advance(1);
  expect(asked()[1]).toEqual({ page: 1, pageSize: 25, categoryId: null, title: 'tea' });
  desk.pickCategory('12');
  desk.pickCategory('');
  expect(asked().slice(2)).toMatchObject([{ categoryId: 12 }, { categoryId: null }]);
  desk.type('rice');
  close?.();
  await time.advance(PAUSE_MS);
  expect(asked()).toHaveLength(4);
});

test('late answers to an older search never get among the rows of a newer one', async () => {
  const { answer, give } = slowPages();
  const { desk, names, time } = openList(answer);
  give(0, pageOf(1));
  await time.advance(0);
  desk.loadMore();
  desk.pickCategory('1');
  desk.pickCategory('2');
  give(3, pageOf(1, 1, 'new'));
  await time.advance(0);
  give(1, pageOf(2));
  give(2, offline);
  await time.advance(0);
  expect(names()).toEqual(['new1']);
  expect(desk.view()).toMatchObject({ problem: null, isLoading: false, isLoadingMore: false, hasMore: false });
});

test('a failed search keeps the rows, says why, and loads no further page', async () => {
  let reply: RouterReply = pageOf(1);
  const { desk, asked, names, time, logged } = openList(() => reply);
  await time.advance(0);
  reply = offline;
  desk.pickCategory('1');
  await time.advance(0);
  expect(names()).toEqual(['p1']);
  expect(desk.view().problem).toEqual({ words: expect.stringContaining('internet') });
  expect(logged).toContain('products.notLoaded');
  desk.loadMore();
  expect(asked()).toHaveLength(2);
});

test('a product is deleted once, and then the list and its figures are reloaded', async () => {
  let refused = true;
  const { desk, asked, time } = openList(({ method }) => (method === 'DELETE' && refused ? offline : pageOf(1)));
  await time.advance(0);
  desk.askDelete(readProduct(TEA));
  await desk.remove();
  expect(desk.view()).toMatchObject({
    leaving: readProduct(TEA),
    isDeleting: false,
    deleteProblem: { words: expect.any(String) },
  });
  refused = false;
  await Promise.all([desk.remove(), desk.remove()]);
  await time.advance(0);
  expect(asked('/v3/Product/Delete')).toMatchObject([{ serverId: 7 }, { serverId: 7, updatedDate: expect.any(String) }]);
  expect(desk.view()).toMatchObject({ leaving: null, deleted: { name: 'Tea' } });
  expect([asked().length, asked('/v3/Product/Stats').length]).toEqual([2, 2]);
});
