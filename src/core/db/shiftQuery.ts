// Every sale asks which register is open now. A shop closes some thousand shifts within a few years, so the open one is found by an
// index that the closed ones have left.

import type { EntityRow } from '../../contracts/entities.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';

export interface ShiftQuery {
  /** The shifts of a business that have no closing date, in stored order. */
  unclosed(businessId: number | null): EntityRow[];
}

const UNCLOSED =
  'SELECT uuid, serverId, businessId, updatedUtc, deleted, localOnly, json FROM entity_shift ' +
  "WHERE businessId IS ? AND deleted = 0 AND json_extract(json, '$.closedDate') IS NULL ORDER BY rowid";

export function createShiftQuery(driver: Pick<StorageDriver, 'all'>): ShiftQuery {
  return Object.freeze({ unclosed: (businessId: number | null) => driver.all<EntityRow>(UNCLOSED, [businessId]) });
}
