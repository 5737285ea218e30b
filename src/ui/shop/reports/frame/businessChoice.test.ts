import { expect, test } from 'vitest';
import { type BusinessFilterKey, businessFilterOf, isReportRangeAllowed, rememberedChoice } from './businessChoice.ts';

const SHOPS = [
  { businessId: 12, businessName: 'Bakery' },
  { businessId: 7, businessName: 'Grocery' },
  { businessId: 9, businessName: 'Annex' },
];
const mayAll = () => true;

test.each<[string, BusinessFilterKey | undefined, string | null, number, unknown]>([
  ['nothing chosen yet', 'salesByItem', null, 7, undefined],
  ['all of them', 'salesByItem', '7|all', 7, 'all'],
  ['all, where a report tells of one at a time', 'stockAlert', '7|all', 7, undefined],
  ['another one', 'stockAlert', '7|12', 7, [12]],
  ['another one, chosen in a third', 'salesByItem', '7|12', 9, undefined],
  ['one that he works for no more', 'salesByItem', '9|15', 9, undefined],
  ['the current one again', 'salesByItem', '7|7', 7, undefined],
  ['a report without the choice', undefined, '7|all', 7, undefined],
])('a report asks for the figures of the chosen businesses: %s', (_what, key, stored, currentId, businessIds) => {
  const businesses = { businesses: SHOPS, currentId, hasPermission: mayAll };
  const filter = businessFilterOf(key, rememberedChoice(stored, currentId), businesses);
  expect([filter.businessIds, filter.isNonCurrent]).toEqual([businessIds, businessIds !== undefined]);
});

test('a user who has one business, or may not see the report, has no businesses to choose from', () => {
  const visible = (businesses: typeof SHOPS, may: boolean) =>
    businessFilterOf('salesByItem', 'all', { businesses, currentId: 7, hasPermission: () => may });
  expect(visible(SHOPS.slice(1, 2), true)).toMatchObject({ visible: false, businessIds: undefined });
  expect(visible(SHOPS, false)).toMatchObject({ visible: false, businessIds: undefined });
  expect(visible(SHOPS, true).options.map(({ name }) => name)).toEqual(['Grocery', 'Annex', 'Bakery']);
});

test.each([
  ['2025-01-01', '2026-01-01', true],
  ['2025-01-01', '2026-01-02', false],
  [null, '2026-01-02', false],
])('a report on all businesses covers a year at most: from %s to %s', (from, to, allowed) => {
  expect([isReportRangeAllowed('all', from, to), isReportRangeAllowed([12], from, to)]).toEqual([allowed, true]);
});
