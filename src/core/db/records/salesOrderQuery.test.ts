import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { openTestDatabase, type TestDatabase } from '../../../../test/support/openTestDatabase.ts';
import { Entity } from '../../../contracts/entities.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import { createEntityRepo, type EntityRepository } from './entityRepo.ts';
import { createSalesOrderQuery, type SalesOrderQuery } from './salesOrderQuery.ts';

let database: TestDatabase;
let repo: EntityRepository;
let query: SalesOrderQuery;
beforeEach(async () => {
  database = await openTestDatabase();
  repo = createEntityRepo(database.driver);
  query = createSalesOrderQuery(database.driver);
});
afterEach(() => database.close());

function store(json: JsonRecord, businessId: number | null = 1): string {
  const uuid = randomUUID();
  repo.putLocal(Entity.SalesOrder, uuid, json, { businessId });
  return uuid;
}

it('finds the refunds of a bill by its receipt number, but no bill whose number only begins alike', () => {
  for (const receiptNumber of ['R-1', 'R-1-2', 'R-1-3', 'R-1.5', 'R-10', 'R-1 ']) store({ receiptNumber });
  store({ receiptNumber: 'R-1-4' }, 2);
  repo.markDeleted(Entity.SalesOrder, store({ receiptNumber: 'R-1-5' }));
  expect(query.byReceiptPrefix(1, 'R-1').map((row) => row.receiptNumber)).toEqual(['R-1', 'R-1-2', 'R-1-3']);
  expect([query.receiptExists(1, 'R-1-3'), query.receiptExists(1, 'R-1-5'), query.receiptExists(2, 'R-1')]).toEqual([
    true,
    false,
    false,
  ]);
});

it('returns the bills of a shift, including deleted ones, of one business or of none', () => {
  const bills = [store({ shiftUUID: 's' }), store({ shiftUUID: 's' })];
  const homeless = store({ shiftUUID: 's' }, null);
  repo.markDeleted(Entity.SalesOrder, bills[0]!);
  expect(query.ofShift(1, 's').map((row) => row.uuid)).toEqual(bills);
  expect(query.ofShift(null, 's').map((row) => row.uuid)).toEqual([homeless]);
});

it('finds the bills that name an online order, in one business or in all', () => {
  store({ status: 1 });
  const [first, other] = [store({ onlineOrderId: 1 }), store({ onlineOrderId: 2 }, 2)];
  expect(query.withOnlineOrder(1).map((row) => row.uuid)).toEqual([first]);
  expect(query.withOnlineOrder(null).map((row) => row.uuid)).toEqual([first, other]);
});

it.each([
  ['many bills of one second at its end', "'2026-01-01 00:00:' || printf('%02d', i / 200)"],
  ['bills without a time at its end', "CASE WHEN i > 1000 THEN '2026-01-01 00:00:00' END"],
])('counts and adds up only the newest 5,000 bills: %s', (_, orderedUtc) => {
  // Each bill's price is its number, so the sum tells exactly which bills were taken.
  database.driver.run(
    'WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 5500) ' +
      'INSERT INTO entity_sales_order (uuid, businessId, deleted, localOnly, orderedUtc, json) ' +
      `SELECT 'u' || i, 1, 0, 1, ${orderedUtc}, json_object('status', 1 + (i % 50 = 0), 'paymentStatus', 10, 'netPrice', i) FROM n`,
  );
  const newest = Array.from({ length: 5000 }, (__, index) => 5500 - index);
  const sales = newest.filter((price) => price % 50 !== 0);
  const refunds = newest.filter((price) => price % 50 === 0);
  const sum = (prices: number[]) => prices.reduce((total, price) => total + price, 0);
  expect(query.stats(1, { exact: true }, 2)).toEqual({
    netSales: sum(sales) - sum(refunds),
    pendingCount: sales.length,
    refundCount: refunds.length,
  });
  const lastPage = query.find(1, { exact: true, status: 2 }, { offset: 98, limit: 20 });
  expect(lastPage.total).toBe(refunds.length);
  expect(lastPage.rows.map((row) => row.uuid)).toEqual(refunds.slice(98).map((price) => `u${price}`));
  expect(query.recent(1, 9999)).toHaveLength(5000);
  expect(query.recent(1, 0)).toMatchObject([{ uuid: 'u5500' }]);
});
