import { afterEach, beforeEach, expect, test } from 'vitest';
import { openTestDatabase, type TestDatabase } from '../../../test/support/openTestDatabase.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { withSlowSqlLog } from './slowSql.ts';

let database: TestDatabase;
let lines: Record<string, unknown>[];
let clock: number;

beforeEach(async () => {
  database = await openTestDatabase();
  lines = [];
  clock = 0;
});
afterEach(() => database.close());

/** The real driver whose statements take as long as their text says, as in "SELECT 1 -- 120 ms". */
function timedDriver(options = {}): StorageDriver {
  const spend = (sql: string) => {
    clock += Number(/-- (\d+) ms/.exec(sql)?.[1] ?? 0);
  };
  const slow: StorageDriver = {
    ...database.driver,
    exec(sql) {
      spend(sql);
      database.driver.exec(sql);
    },
    get(sql, params) {
      spend(sql);
      return database.driver.get(sql, params);
    },
  };
  return withSlowSqlLog(slow, (event, data) => lines.push({ event, ...data }), { now: () => clock, ...options });
}

test('only calls longer than the threshold are logged, with the head of the statement and without its values', () => {
  const driver = timedDriver();
  driver.get('SELECT 1 -- 100 ms');
  expect(lines).toEqual([]);
  driver.get(`SELECT ?\n     AS   secret, '${'x'.repeat(80)}' -- 101 ms`, ['card 4242']);
  expect(lines).toEqual([
    { event: 'slow-sql', kind: 'get', ms: 101, sql: `SELECT ? AS secret, '${'x'.repeat(59)}`, inTx: false },
  ]);
  expect(() => driver.get('SELECT x FROM nowhere -- 300 ms')).toThrow(/no such table/);
  expect(lines[1]).toMatchObject({ ms: 300 });
});

test('a slow transaction is logged in one line after its own slow statements, and nested ones are not timed', () => {
  const driver = timedDriver();
  const result = driver.transaction(() => {
    driver.exec('SELECT 1 -- 60 ms');
    driver.transaction(() => driver.get('SELECT 1 -- 200 ms'));
    return 'done';
  });
  expect(result).toBe('done');
  expect(lines).toMatchObject([
    { kind: 'get', ms: 200, inTx: true },
    { kind: 'transaction', ms: 260, sql: 'BEGIN IMMEDIATE ... COMMIT', inTx: false },
  ]);
  driver.get('SELECT 1 -- 150 ms');
  expect(lines[2]).toMatchObject({ inTx: false });
});

test('a wrapped driver keeps its file and spec, is never wrapped twice, and survives a log that throws', () => {
  const driver = timedDriver();
  expect(withSlowSqlLog(driver, () => {})).toBe(driver);
  expect(driver.file).toBe(database.file);
  expect(driver.maintenanceSpec()).toEqual(database.driver.maintenanceSpec());
  const loud = withSlowSqlLog(
    { ...database.driver },
    () => {
      throw new Error('log is gone');
    },
    { thresholdMs: -1 },
  );
  expect(loud.get('SELECT 5 AS five')).toEqual({ five: 5 });
});
