// The sales, refunds and payments of one customer that were made on this computer and that a list from the server may lack: those
// that wait for upload, and those uploaded since the server was asked. The account and the list of open bills both take them from
// here, so that they agree.

import { EntityType, Op, type OutboxRow, OutboxStatus } from '../../../../contracts/outbox.ts';
import { parseRecord } from '../../../../rules/values.ts';
import { customerMovedBy } from '../../../db/outbox/customerMoved.ts';
import { uploadTimeOf } from '../../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../../routes/handlerTypes.ts';

type MoveDeps = Pick<HandlerDeps, 'repo' | 'outbox' | 'openOutbox' | 'clockLeadMs'>;

/** In upload order. `since`: epoch ms by the handlers' clock; null = all uploaded rows that are still stored. */
export function accountMovesOf(
  deps: MoveDeps,
  businessId: number | null,
  customerUuid: string,
  since: number | null,
): readonly OutboxRow[] {
  const { openOutbox } = deps;
  const waiting = [
    ...openOutbox.listOpen({ businessId, entityType: EntityType.Order, dependsOn: customerUuid }),
    ...openOutbox.listOpen({ businessId, entityType: EntityType.Refund }),
    ...openOutbox.listOpen({ businessId, entityType: EntityType.Ledger }),
  ];
  const sentSince = since === null ? null : uploadTimeOf(deps, since);
  const delivered = deps.outbox
    .listBalanceMovesSince({ businessId, customerUuid, since: sentSince })
    .sort((a, b) => a.updatedAt - b.updatedAt || a.id - b.id);
  // After a day offline, hundreds of payments may wait, nearly all of other customers: a text search spares parsing them.
  const mayBeHis = ({ entityType, op, payloadJson }: OutboxRow) =>
    entityType !== EntityType.Ledger || op !== Op.Create || payloadJson.includes(customerUuid);
  return [...delivered, ...waiting]
    .filter(mayBeHis)
    .filter((row) => customerMovedBy(deps.repo, row, parseRecord(row.payloadJson)) === customerUuid);
}

/**
 * Leaves out payments that will be deleted right after their upload: which bills they would pay is decided only during the
 * upload.
 */
export function lastingMoves(moves: readonly OutboxRow[]): readonly OutboxRow[] {
  const deleted = new Set(moves.filter(({ op }) => op === Op.Delete).map(({ entityUuid }) => entityUuid));
  const waits = ({ entityUuid, op, status }: OutboxRow) =>
    op === Op.Create && status !== OutboxStatus.Done && deleted.has(entityUuid);
  const takenBack = new Set(moves.filter(waits).map(({ entityUuid }) => entityUuid));
  return moves.filter(({ entityUuid }) => !takenBack.has(entityUuid));
}
