// What this computer did to one customer's account and a list of the server may lack: all that waits for upload, and what went up since the
// server was asked. Bills, refunds and ledger entries are told apart here once, so that the account and the open bills count the same.

import { EntityType, Op, type OutboxRow, OutboxStatus } from '../../../../contracts/outbox.ts';
import { parseRecord } from '../../../../rules/values.ts';
import { customerMovedBy } from '../../../db/outbox/customerMoved.ts';
import { uploadTimeOf } from '../../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../../routes/handlerTypes.ts';

type MoveDeps = Pick<HandlerDeps, 'repo' | 'outbox' | 'openOutbox' | 'clockLeadMs'>;

/** In the order in which the server gets them. `since`: epoch ms by the handlers' clock; null = whatever is still known. */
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
  // Payments by the hundred may wait after a day offline, and nearly all are of others.
  const mayBeHis = ({ entityType, op, payloadJson }: OutboxRow) =>
    entityType !== EntityType.Ledger || op !== Op.Create || payloadJson.includes(customerUuid);
  return [...delivered, ...waiting]
    .filter(mayBeHis)
    .filter((row) => customerMovedBy(deps.repo, row, parseRecord(row.payloadJson)) === customerUuid);
}

/** Without the entries that are deleted as soon as they are up: what they would pay is chosen only then. */
export function lastingMoves(moves: readonly OutboxRow[]): readonly OutboxRow[] {
  const deleted = new Set(moves.filter(({ op }) => op === Op.Delete).map(({ entityUuid }) => entityUuid));
  const waits = ({ entityUuid, op, status }: OutboxRow) =>
    op === Op.Create && status !== OutboxStatus.Done && deleted.has(entityUuid);
  const takenBack = new Set(moves.filter(waits).map(({ entityUuid }) => entityUuid));
  return moves.filter(({ entityUuid }) => !takenBack.has(entityUuid));
}
