// Reads the outbox rows of bills. For a list, the open rows are read once and not for each bill.

import { EntityType, type OutboxRow } from '../../../contracts/outbox.ts';
import type { RowHead } from '../../db/outbox/openHeads.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

export const isBillRow = ({ entityType }: Pick<OutboxRow, 'entityType'>) =>
  entityType === EntityType.Order || entityType === EntityType.Refund;

/** The open rows by bill uuid. A refund is a bill of its own. */
export function openOrderRowsByUuid(
  { openHeads }: Pick<HandlerDeps, 'openHeads'>,
  businessId: number | null,
): ReadonlyMap<string, readonly RowHead[]> {
  return Map.groupBy(openHeads({ businessId }).filter(isBillRow), (row) => row.entityUuid);
}

/** The sale's rows in any state, in the order in which they were made. */
export function rowsOfBill({ outbox }: Pick<HandlerDeps, 'outbox'>, uuid: string): OutboxRow[] {
  return outbox.rowsOfEntity(uuid).filter((row) => row.entityType === EntityType.Order);
}
