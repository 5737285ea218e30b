// Who comes first by name is asked whenever the list of customers opens. Ten thousand records take a tenth of a second to read on a slow
// computer, their names stand in an index.

import type { StorageDriver } from '../../../contracts/storageDriver.ts';

export interface NamedCustomer {
  readonly uuid: string;
  readonly name: string;
  /** The place of his record among all. */
  readonly rowid: number;
}

export interface CustomerQuery {
  /** In no order: the database doesn't know how a language sorts. */
  names(businessId: number | null): NamedCustomer[];
}

// The index of the schema holds the same expression, word for word.
const NAMES =
  "SELECT uuid, coalesce(json_extract(json, '$.displayName'), '') AS name, rowid FROM entity_customer " +
  'WHERE businessId IS ? AND deleted = 0';

export const createCustomerQuery = (driver: Pick<StorageDriver, 'all'>): CustomerQuery =>
  Object.freeze({ names: (businessId) => driver.all(NAMES, [businessId]) } satisfies CustomerQuery);
