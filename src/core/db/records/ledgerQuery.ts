// Reads one customer's ledger entries. A shop has some ten thousand entries after a few years: SQLite searches their text and
// returns only the matches, which takes a third of the time of reading them all.

import type { Entity, RowOf } from '../../../contracts/entities.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';

export interface LedgerQuery {
  /** In stored order, without deleted entries. Some may only mention this customer: the caller checks whose they are. */
  ofCustomer(businessId: number | null, uuid: string, serverId: number | null): RowOf<typeof Entity.LedgerEntry>[];
}

const OF_CUSTOMER =
  'SELECT uuid, serverId, businessId, updatedUtc, deleted, localOnly, json FROM entity_ledger_entry ' +
  'WHERE businessId IS ? AND deleted = 0 AND (instr(json, ?) OR instr(json, ?)) ORDER BY rowid';

export const createLedgerQuery = (driver: Pick<StorageDriver, 'all'>): LedgerQuery =>
  Object.freeze({
    ofCustomer: (businessId, uuid, serverId) => driver.all(OF_CUSTOMER, [businessId, uuid, `"customerId":${serverId}`]),
  } satisfies LedgerQuery);
