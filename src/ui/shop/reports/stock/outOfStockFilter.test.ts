import { expect, test } from 'vitest';
import { readCategory } from '../../../../rules/shop/products/optionRecords.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { createReportDesk } from '../frame/reportDesk.ts';
import { categoryOptions, createOutOfStockFilter, isNarrowed, outOfStockQuery } from './outOfStockFilter.ts';

test('the filters are used from the next search on, and a category is dropped when the business changes', async () => {
  const asked: Readonly<JsonRecord>[] = [];
  const answer = async (body: Readonly<JsonRecord>) => {
    asked.push(body);
    return { data: [] };
  };
  const dates = { todayKey: () => '2026-12-30' };
  const desk = createReportDesk({ fetch: answer, dates, saveFile: () => undefined }, () => null, { datesOptional: true });
  const filter = createOutOfStockFilter(desk);
  desk.askFor(undefined);
  filter.narrow({ title: '  eggs ' });
  filter.narrow({ categoryId: '4' });
  expect(asked).toHaveLength(1);
  await desk.search();
  filter.leaveBusiness();
  desk.askFor([102]);
  filter.narrow({ title: '   ' });
  expect(isNarrowed(filter.view())).toBe(false);
  await desk.search();
  filter.clear();

  const days = { page: 1, pageSize: 10_000, fromDate: '2026-11-30', toDate: '2026-12-30' };
  expect(asked).toEqual([
    days,
    { ...days, title: 'eggs', categoryId: 4 },
    { ...days, title: 'eggs', businessIds: [102] },
    { ...days, businessIds: [102] },
  ]);
});

test('a title that is too long is cut, and blank filters are left out', () => {
  expect(outOfStockQuery({ title: ` ${'x'.repeat(70)}`, categoryId: '12' })).toEqual({ title: 'x'.repeat(64), categoryId: 12 });
  expect(outOfStockQuery({ title: '  ', categoryId: '' })).toEqual({});
});

test('only categories that have a name and are uploaded are offered', () => {
  const categories = [
    { serverId: 3, name: 'Tea' },
    { serverId: -1, name: 'New' },
    { serverId: 2, name: 'Bread' },
    { serverId: 4 },
  ];
  expect(categoryOptions(categories.map(readCategory))).toEqual([
    { value: '2', label: 'Bread' },
    { value: '3', label: 'Tea' },
  ]);
});
