// The outbox rows of bills: one read of the open ones serves a whole list, since a read for each bill would grow with it.

import { EntityType, type OutboxRow } from '../../../contracts/outbox.ts';
import type { RowHead } from '../../db/outbox/openHeads.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

export const isBillRow = ({ entityType }: Pick<OutboxRow, 'entityType'>) =>
  entityType === EntityType.Order || entityType === EntityType.Refund;

/** By the bill's uuid; a refund is a bill of its own. */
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
