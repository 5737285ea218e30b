// The list of customers is sorted by name each time it opens. Reading ten thousand records for that takes a tenth of a second on
// a slow computer, so the names are read from an index.

import type { StorageDriver } from '../../../contracts/storageDriver.ts';

export interface NamedCustomer {
  readonly uuid: string;
  readonly name: string;
  /** Row number in the table. */
  readonly rowid: number;
}

export interface CustomerQuery {
  /** In no order: the database doesn't know how a language sorts. */
  names(businessId: number | null): NamedCustomer[];
}

// Must be word for word the expression in the schema, or SQLite won't use the index.
const NAMES =
  "SELECT uuid, coalesce(json_extract(json, '$.displayName'), '') AS name, rowid FROM entity_customer " +
  'WHERE businessId IS ? AND deleted = 0';

export const createCustomerQuery = (driver: Pick<StorageDriver, 'all'>): CustomerQuery =>
  Object.freeze({ names: (businessId) => driver.all(NAMES, [businessId]) } satisfies CustomerQuery);
