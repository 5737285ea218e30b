// One customer's ledger entries. After a few years a shop has some ten thousand; the database finds the few by their text without handing the others
// over, which takes a third of the time.

import type { Entity, RowOf } from '../../../contracts/entities.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';

export interface LedgerQuery {
  /** In stored order, without deleted ones. A few may only mention him: whose an entry is, its own fields say. */
  ofCustomer(businessId: number | null, uuid: string, serverId: number | null): RowOf<typeof Entity.LedgerEntry>[];
}

const OF_CUSTOMER =
  'SELECT uuid, serverId, businessId, updatedUtc, deleted, localOnly, json FROM entity_ledger_entry ' +
  'WHERE businessId IS ? AND deleted = 0 AND (instr(json, ?) OR instr(json, ?)) ORDER BY rowid';

export const createLedgerQuery = (driver: Pick<StorageDriver, 'all'>): LedgerQuery =>
  Object.freeze({
    ofCustomer: (businessId, uuid, serverId) => driver.all(OF_CUSTOMER, [businessId, uuid, `"customerId":${serverId}`]),
  } satisfies LedgerQuery);
