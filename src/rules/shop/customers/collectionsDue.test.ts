import { expect, test } from 'vitest';
import { collectionDueState, collectionsDueSummary } from './collectionsDue.ts';
import { readCustomer } from './customerRecord.ts';

const TODAY = '2026-03-01';

test.each([
  ['owes since yesterday', -500, '2026-02-28', 'overdue', 1, 500],
  ['owes, and the day comes with a time', -500, '2026-03-01 18:30:00', 'today', 0, 500],
  ['owes, to pay in three days', -500, '2026-03-04', 'upcoming', 3, 500],
  ['owes, without a day', -500, null, 'none', 0, 500],
  ['has paid ahead', 500, '2026-03-01', 'none', 0, 0],
  ['has no balance yet', undefined, '2026-02-01', 'none', 0, 0],
])('it is known when to collect from a customer who %s', (_who, totalBalance, nextCollectionDate, state, days, amount) => {
  expect(collectionDueState(readCustomer({ totalBalance, nextCollectionDate }), TODAY)).toMatchObject({ state, days, amount });
});

test('the list starts with the longest overdue, then the larger amount, and leaves out customers who pay later', () => {
  const customer = (displayName: string, totalBalance: number, nextCollectionDate: string) =>
    readCustomer({ displayName, totalBalance, nextCollectionDate });
  const { rows, ...sums } = collectionsDueSummary(
    [
      customer('today', -50, TODAY),
      customer('small', -200, '2026-02-20'),
      customer('large', -700, '2026-02-20'),
      customer('later', -900, '2026-03-02'),
      customer('oldest', -1, '2025-12-31'),
    ],
    TODAY,
  );
  expect(rows.map(({ customer: { displayName } }) => displayName)).toEqual(['oldest', 'large', 'small', 'today']);
  expect(sums).toEqual({ todayCount: 1, overdueCount: 3, todayAmount: 50, overdueAmount: 901, totalAmount: 951 });
});
