// The waiting rows without their bodies. Whose turn it is, what the status tells and which bills still wait are decided without
// them, and the bodies are nearly all of the outbox: of 2,000 waiting bills the heads are read in 2 ms, the whole rows in 60, on the thread that also
// answers the cashier.

import { type BusinessFilter, type OutboxRow, OutboxStatus } from '../../../contracts/outbox.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { IN_OPEN_STATUSES } from '../openStatuses.ts';

const COLUMNS = [
  'id',
  'entityType',
  'entityUuid',
  'op',
  'dependsOnUuids',
  'userId',
  'businessId',
  'status',
  'attempts',
  'nextAttemptAt',
  'lastError',
  'createdAt',
] as const satisfies readonly (keyof OutboxRow)[];

export type RowHead = Pick<OutboxRow, (typeof COLUMNS)[number]>;
/** The server may have the row all the same: it is on its way, or was sent and no answer told its end. */
export const isMaybeSent = ({ status, attempts }: Pick<OutboxRow, 'status' | 'attempts'>) =>
  status === OutboxStatus.InFlight || (status === OutboxStatus.Pending && attempts > 0);
/** The same, for a query. */
export const MAYBE_SENT = `(status = '${OutboxStatus.InFlight}' OR (status = '${OutboxStatus.Pending}' AND attempts > 0))`;
/** Refused in the end, after a try without an answer: the server may have it for as long as it is parked. */
export const MAYBE_THERE_THOUGH_REFUSED = `(status = '${OutboxStatus.Conflict}' AND needsId = 1)`;

export type OpenHeads = (filter: BusinessFilter) => readonly RowHead[];

export function createOpenHeads(driver: Pick<StorageDriver, 'all'>): OpenHeads {
  const openRows = `SELECT ${COLUMNS.join(', ')} FROM outbox INDEXED BY ix_outbox_status WHERE ${IN_OPEN_STATUSES}`;
  return ({ businessId }) =>
    businessId === undefined
      ? driver.all<RowHead>(openRows)
      : driver.all<RowHead>(`${openRows} AND businessId IS ?`, [businessId]);
}
