// The waiting rows without their payloads. The upload order, the sync status and the list of waiting bills don't need them, and
// they are nearly all of the outbox: 2,000 waiting bills are read in 2 ms without payloads and in 60 ms with them, on the thread
// that also answers the cashier.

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
/** True when the server may already have the row: it is being sent, or it was sent and no answer came. */
export const isMaybeSent = ({ status, attempts }: Pick<OutboxRow, 'status' | 'attempts'>) =>
  status === OutboxStatus.InFlight || (status === OutboxStatus.Pending && attempts > 0);
/** `isMaybeSent` as an SQL condition. */
export const MAYBE_SENT = `(status = '${OutboxStatus.InFlight}' OR (status = '${OutboxStatus.Pending}' AND attempts > 0))`;
/** SQL condition for parked rows that the server may have all the same: an earlier try got no answer. */
export const MAYBE_THERE_THOUGH_REFUSED = `(status = '${OutboxStatus.Conflict}' AND needsId = 1)`;

export type OpenHeads = (filter: BusinessFilter) => readonly RowHead[];

export function createOpenHeads(driver: Pick<StorageDriver, 'all'>): OpenHeads {
  const openRows = `SELECT ${COLUMNS.join(', ')} FROM outbox INDEXED BY ix_outbox_status WHERE ${IN_OPEN_STATUSES}`;
  return ({ businessId }) =>
    businessId === undefined
      ? driver.all<RowHead>(openRows)
      : driver.all<RowHead>(`${openRows} AND businessId IS ?`, [businessId]);
}
