// Compares saving a bill (checks, lookup columns, ids, and exactly one upload row) with inserting the same two rows alone. A
// second comparison shows the cost of the tables' indexes: two rows of the same length without any.

import type { Bench } from '../../scripts/runBenches.ts';
import { Entity } from '../../src/contracts/entities.ts';
import { EntityType, Op } from '../../src/contracts/outbox.ts';
import type { StorageDriver } from '../../src/contracts/storageDriver.ts';
import { createRepositories } from '../../src/core/db/repositories.ts';
import { type CartBody, sampleBill } from '../support/cart.ts';
import { openTestDatabase } from '../support/openTestDatabase.ts';

const SHOP = 7;
const LINES = 8;
const ROUNDS = 1_000;
const MOST = 1.5;

type SaveBill = (bill: CartBody) => void;

function throughTheStore(driver: StorageDriver): SaveBill {
  const { entities, outbox } = createRepositories(driver);
  return (bill) => {
    outbox.writeWithOutbox(() => {
      entities.putLocal(Entity.SalesOrder, bill.uuid, bill, { businessId: SHOP });
      const row = { entityType: EntityType.Order, entityUuid: bill.uuid, op: Op.Create, userId: 1, businessId: SHOP };
      return { value: null, outbox: { ...row, payloadJson: JSON.stringify(bill), createdAt: Date.now() } };
    });
  };
}

export function bareInserts(driver: StorageDriver): SaveBill {
  const insertBill =
    'INSERT INTO entity_sales_order (uuid, businessId, deleted, localOnly, receiptNumber, invoiceState, shiftUuid, orderedUtc, json) ' +
    "VALUES (?, ?, 0, 1, ?, 'pending_upload', ?, ?, ?)";
  const insertRow =
    'INSERT INTO outbox (entityType, entityUuid, op, dependsOnUuids, userId, businessId, status, priority, createdAt, updatedAt, ' +
    "payloadJson) VALUES ('Order', ?, 'Create', '', 1, ?, 'Pending', 2, ?, ?, ?)";
  return (bill) => {
    const json = JSON.stringify(bill);
    const now = Date.now();
    const columns = [bill.receiptNumber, String(bill.shiftUUID), String(bill.orderedDate)];
    driver.transaction(() => {
      driver.run(insertBill, [bill.uuid, SHOP, ...columns, json]);
      driver.run(insertRow, [bill.uuid, SHOP, now, now, json]);
    });
  };
}

export function withoutIndexes(driver: StorageDriver): SaveBill {
  driver.exec('CREATE TABLE bare_bill (uuid TEXT, json TEXT); CREATE TABLE bare_row (uuid TEXT, json TEXT)');
  return (bill) => {
    const json = JSON.stringify(bill);
    driver.transaction(() => {
      driver.run('INSERT INTO bare_bill VALUES (?, ?)', [bill.uuid, json]);
      driver.run('INSERT INTO bare_row VALUES (?, ?)', [bill.uuid, json]);
    });
  };
}

/** Saves a new bill in each round, in a database of its own. */
async function rounds(way: (driver: StorageDriver) => SaveBill) {
  const database = await openTestDatabase();
  const save = way(database.driver);
  const bills = Array.from({ length: 2 * ROUNDS }, (_, number) => sampleBill(String(number), LINES));
  const run = () => {
    const bill = bills.pop();
    if (!bill) throw new Error('more rounds than bills');
    save(bill);
  };
  return { run, close: database.close };
}

export default async function savedBill(bench: Bench): Promise<void> {
  for (const [limit, way, most] of [
    ['the same two rows inserted bare', bareInserts, MOST],
    ['two rows of that length in tables without an index', withoutIndexes, undefined],
  ] as const) {
    const store = await rounds(throughTheStore);
    const bare = await rounds(way);
    await bench.compare({
      figure: 'A bill of eight lines with its upload row',
      run: store.run,
      limit,
      runLimit: bare.run,
      rounds: ROUNDS,
      most,
    });
    store.close();
    bare.close();
  }
}
