// A till must be as fast after years as on its first day. So no statement of a sale, a refund, a payment, an upload or a pull may read a
// whole table that grows with the shop's trade. The test records all statements of a working day, and asks SQLite for their query plans.
// A search by the business alone finds nearly every row, and counts as a whole read.

import { randomUUID } from 'node:crypto';
import fs from 'node:fs';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox.ts';
import { createBillMaker, createTestTill, demoUuid } from '../../sandbox/testTill.ts';
import type { Profile } from '../../src/contracts/profile.ts';
import type { SqlParams, StorageDriver } from '../../src/contracts/storageDriver.ts';
import { createDataCore, type DataCore } from '../../src/core/app/dataCore.ts';
import { createSalesOrderQuery } from '../../src/core/db/records/salesOrderQuery.ts';
import { createTransport } from '../../src/core/net/apiTransport.ts';
import { isRecord, type JsonRecord } from '../../src/rules/values.ts';
import { openTestDatabase, type TestDatabase } from '../support/openTestDatabase.ts';
import { signInTo } from '../support/signInTo.ts';

const GROWING = ['sales_order', 'ledger_entry', 'cash_txn', 'shift'].map((name) => `entity_${name}`);
GROWING.push('outbox', 'id_map', 'id_alias');
const ROWS = 3_000;

let database: TestDatabase;
let cloud: Sandbox;
let core: DataCore;
const asked = new Map<string, SqlParams>();

function listening(driver: StorageDriver): StorageDriver {
  const heard = (sql: string, params?: SqlParams): [string, SqlParams?] => {
    asked.set(sql, params);
    return [sql, params];
  };
  return {
    ...driver,
    run: (...call) => driver.run(...heard(...call)),
    get: <T>(...call: [string, SqlParams?]) => driver.get<T>(...heard(...call)),
    all: <T>(...call: [string, SqlParams?]) => driver.all<T>(...heard(...call)),
  };
}

async function ask(method: string, url: string, data?: unknown): Promise<JsonRecord> {
  const reply = await core.router.handle({ method, url, data });
  const answer = reply.ok && isRecord(reply.data) ? reply.data : {};
  if (String(answer.code) !== '0') throw new Error(`${method} ${url}: ${JSON.stringify(reply)}`);
  return answer;
}

async function workingDay(): Promise<void> {
  const profile: Profile = {
    name: 'dev',
    apiOrigin: cloud.origin,
    apiBasePath: '',
    pushEnabled: true,
    allowedOrigins: [cloud.origin],
    userDataDir: '',
  };
  const driver = listening(database.driver);
  core = createDataCore({ driver, profile, getBasicAuth: () => cloud.pair, maintenanceThread: false, migrate: false, fs });
  let token = '';
  const transport = createTransport({ profile, credentials: { getToken: () => token, getBasicAuth: () => cloud.pair } });
  const session = await signInTo(transport, (granted) => {
    token = granted;
  });
  core.start();
  await core.session.signIn(session, token, { timeZone: 'Asia/Kolkata' });
  await vi.waitFor(() => expect(core.pull.status().lastFull).toBeTruthy(), 20_000);

  const bill = createBillMaker();
  const customerUUID = demoUuid('customer', 'lakshmi');
  await ask('POST', '/v3/Shift/Create', { uuid: randomUUID(), cashOnStart: 50 });
  const sale = bill([['milk', 2]]);
  await ask('POST', '/v3/Sales/Order/Create', sale);
  await ask('POST', '/v3/Sales/Order/Create', { ...bill([['milk', 1]], { paid: [{ paymentTypeId: 1 }] }), customerUUID });
  const [line] = sale.listOrderItems as JsonRecord[];
  const items = [{ orderItemUUID: line?.uuid, refundQuantity: 1 }];
  await ask('POST', '/v3/Sales/Order/Refund', { uuid: randomUUID(), originalOrderUUID: sale.uuid, reason: 'sour', items });
  const payment = { amount: 3, type: 1, comment: 'for March', paymentTypeId: 2 };
  await ask('POST', '/v3/Ledger/Create', { ...payment, uuid: randomUUID(), customerUUId: customerUUID });
  await ask('GET', '/v3/Shift/GetActiveDetail');

  await core.services.syncNow();
  await vi.waitFor(() => expect(core.services.unsentCount()).toBe(0), 20_000);

  const otherCounter = createTestTill(cloud, 'till-2');
  await otherCounter.signIn('ravi@banyan.example');
  await otherCounter.deliver('POST', '/v3/Sales/Order/Create', bill([['milk', 1]], { receiptNumber: '2' }));
  await vi.waitFor(async () => {
    await core.recentBills().run({ force: true });
    expect(createSalesOrderQuery(database.driver).receiptExists(session.businessId, '2')).toBe(true);
  }, 20_000);
}

beforeAll(async () => {
  [cloud, database] = await Promise.all([startSandbox({ seed: 0 }), openTestDatabase()]);
  await workingDay();
}, 60_000);
afterAll(async () => {
  await core.close();
  await cloud.stop();
  database.close();
});

/** The statements that read a whole growing table, each with the step of its query plan. */
function wholeReads(): string[] {
  const { driver } = database;
  const small = driver.all<{ name: string }>("SELECT name FROM sqlite_master WHERE type = 'index' AND sql LIKE '%) WHERE %'");
  const isSmall = (step: string) => small.some(({ name }) => step.includes(` ${name} `)); // a partial index holds only some of the rows
  return [...asked].flatMap(([sql, params]) => {
    const steps = driver.all<{ detail: string }>(`EXPLAIN QUERY PLAN ${sql}`, params).map(({ detail }) => detail);
    return steps
      .filter((step) => GROWING.some((table) => step.includes(` ${table}`)) && !isSmall(step))
      .filter((step) => /^SCAN/.test(step) || /\(businessId=\?( AND deleted=\?)?\)$/.test(step))
      .map((step) => `${step} <- ${sql}`);
  });
}

/** Allowed: opening a register, once a day, reads all shifts; the search for records that the server no longer sends reads in pages. */
const AGREED = [/^SCAN entity_shift <- SELECT \* FROM entity_shift /, / WHERE rowid >= \? ORDER BY rowid LIMIT \d+$/];

const NO_STATISTICS = 'without statistics';
it.each([NO_STATISTICS, 'with those of a full database'])(
  'no SQL statement of a working day reads a whole table that grows, %s',
  (statistics) => {
    if (statistics !== NO_STATISTICS) {
      database.driver.run(
        `WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < ${ROWS}) ` +
          'INSERT INTO entity_sales_order (uuid, businessId, deleted, localOnly, receiptNumber, shiftUuid, orderedUtc, json) ' +
          "SELECT 'u' || i, 101, 0, 0, i, i / 100, datetime(1700000000 + i * 100, 'unixepoch'), '{}' FROM n",
      );
      database.driver.exec('ANALYZE');
    }
    expect(asked.size).toBeGreaterThan(60);
    expect(wholeReads().filter((found) => !AGREED.some((agreed) => agreed.test(found)))).toEqual([]);
  },
);
