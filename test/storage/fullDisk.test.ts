import { spawnSync } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { mkdtempSync, rmdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Entity } from '../../src/contracts/entities.ts';
import { EntityType, Op } from '../../src/contracts/outbox.ts';
import type { StorageDriver } from '../../src/contracts/storageDriver.ts';
import { createRepositories } from '../../src/core/db/repositories.ts';
import { openCipherSqlite } from '../../src/core/storage/cipherSqlite.ts';
import { isDiskFullError } from '../../src/core/storage/diskMonitor.ts';
import { migrate } from '../../src/core/storage/migrations.ts';
import { sampleBill } from '../support/cart.ts';

const BALLAST_BYTES = 1024 * 1024; // a file that is deleted later to make room
const BILLS_AT_MOST = 10_000;

// A disk of its own that holds a few hundred bills; only root on Linux may mount one.
const disk = mkdtempSync(join(tmpdir(), 'zelmar-full-'));
const mounted = spawnSync('mount', ['-t', 'tmpfs', '-o', 'size=6m', 'tmpfs', disk]).status === 0;
const key = randomBytes(32);
const ballast = join(disk, 'photos');
let driver: StorageDriver;

beforeAll(async () => {
  if (!mounted) return;
  writeFileSync(ballast, Buffer.alloc(BALLAST_BYTES));
  driver = await openCipherSqlite(join(disk, 'account.db'), key);
  migrate(driver);
});
afterAll(() => {
  if (mounted) {
    driver.close();
    spawnSync('umount', [disk]);
  }
  rmdirSync(disk);
});

function sell(till: StorageDriver, number: number): string {
  const { entities, outbox } = createRepositories(till);
  const bill = sampleBill(String(number));
  outbox.writeWithOutbox(() => {
    entities.putLocal(Entity.SalesOrder, bill.uuid, bill, { businessId: 7 });
    const row = { entityType: EntityType.Order, entityUuid: bill.uuid, op: Op.Create, userId: 1, businessId: 7 };
    return { value: null, outbox: { ...row, payloadJson: JSON.stringify(bill), createdAt: number } };
  });
  return bill.uuid;
}

const storedBills = (till: StorageDriver) =>
  till.all<{ uuid: string }>('SELECT uuid FROM entity_sales_order ORDER BY rowid').map((row) => row.uuid);
const waitingUploads = (till: StorageDriver) =>
  till.all<{ entityUuid: string }>('SELECT entityUuid FROM outbox ORDER BY id').map((row) => row.entityUuid);

test.skipIf(!mounted)('a full disk refuses new bills but loses none, and selling goes on when there is room again', async () => {
  const answered: string[] = [];
  let refusal: unknown;
  while (!refusal && answered.length < BILLS_AT_MOST) {
    try {
      answered.push(sell(driver, answered.length));
    } catch (error) {
      refusal = error;
    }
  }
  expect(isDiskFullError(refusal), String(refusal)).toBe(true);
  expect(answered.length).toBeGreaterThan(50);
  expect(() => sell(driver, -1)).toThrow(); // and again: the till stays usable
  expect([storedBills(driver), waitingUploads(driver)]).toEqual([answered, answered]);

  rmSync(ballast);
  answered.push(sell(driver, answered.length));

  driver.close();
  driver = await openCipherSqlite(join(disk, 'account.db'), key);
  expect([storedBills(driver), waitingUploads(driver)]).toEqual([answered, answered]);
  expect(driver.get('PRAGMA integrity_check')).toEqual({ integrity_check: 'ok' });
});
