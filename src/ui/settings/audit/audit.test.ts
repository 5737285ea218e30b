import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { recordOf } from '../../../rules/values.ts';
import { createAuditDesk } from './auditDesk.ts';

const pageOf = (page: number, totalRecords = 25): RouterReply =>
  accepted({
    data: totalRecords > (page - 1) * 10 ? [{ id: page }] : [],
    info: { totalRecords, totalPages: Math.ceil(totalRecords / 10) },
  });

/** The test answers the requests for lists, in any order. */
async function openDesk() {
  const waiting: ((reply: RouterReply) => void)[] = [];
  const { shop, sent, time, logged } = openPageShop({
    answer: ({ url }) => (url.endsWith('list') ? new Promise((answer) => waiting.push(answer)) : offline),
  });
  const desk = createAuditDesk(shop);
  desk.open();
  await new Promise(setImmediate);
  const answer = async (reply: RouterReply, at = waiting.length - 1) => {
    waiting[at]?.(reply);
    await new Promise(setImmediate);
  };
  const ids = () => desk.view().entries?.map(({ id }) => id);
  const asked = () => sent.filter(({ url }) => url.endsWith('list')).map(({ data }) => recordOf(data));
  return { desk, answer, ids, asked, time, logged };
}

test('the audit log shows the page that was asked for last, and keeps it when the next one fails to load', async () => {
  const { desk, answer, ids, logged } = await openDesk();
  await answer(pageOf(1));
  void desk.load({ page: 2 });
  void desk.load({ page: 3 });
  await new Promise(setImmediate);
  await answer(pageOf(3), 2);
  await answer(pageOf(2), 1);
  expect([ids(), desk.view().page, desk.view().isLoading]).toEqual([[3], 3, false]);
  void desk.load({ page: 2 });
  await new Promise(setImmediate);
  await answer(offline);
  expect([ids(), desk.view().page]).toEqual([[3], 3]);
  expect(desk.view().problem).toMatchObject({ words: expect.stringMatching(/internet/) });
  expect(logged).toEqual(['audit.noModules']);
});

test('filters apply from the next load on, and a page beyond the end becomes the last one', async () => {
  const { desk, answer, ids, asked } = await openDesk();
  await answer(pageOf(1));
  desk.filter({ module: '7', action: '17' });
  expect(asked()).toHaveLength(1);
  void desk.load({ page: 3 });
  await new Promise(setImmediate);
  await answer(pageOf(3, 12));
  await answer(pageOf(2, 12));
  expect([ids(), desk.view().page]).toEqual([[2], 2]);
  expect(asked().at(-1)).toMatchObject({ page: 2, objectType: 7, actionType: 17, fromDate: null });
  void desk.reset();
  await new Promise(setImmediate);
  expect(asked().at(-1)).toMatchObject({ page: 1, objectType: null, actionType: null });
  await answer(pageOf(1, 0));
  expect(ids()).toEqual([]);
  void desk.load();
  await new Promise(setImmediate);
  await answer(offline);
  expect(ids()).toBeUndefined(); // so the page doesn't say "nothing found"
});

test('a search between two days needs both', async () => {
  const { desk, asked, time } = await openDesk();
  desk.pickFrom('2026-12-01');
  await time.advance(200);
  expect(desk.view().isToOpen).toBe(true);
  await desk.search();
  expect(desk.view().filterProblem).toBe('settings.selectToDate');
  desk.filter({ from: '', to: '2026-12-30' });
  await desk.search();
  expect(desk.view().filterProblem).toBe('settings.selectFromDate');
  expect(asked()).toHaveLength(1);
});

test('an entry whose changes can’t be loaded says so', async () => {
  const { desk, answer } = await openDesk();
  await answer(pageOf(1));
  const [entry] = desk.view().entries ?? [];
  await desk.show(entry!);
  expect(desk.view().shown).toMatchObject({ detail: null, problem: { words: expect.any(String) } });
});
