// Lists the entries of a customer's account: those from the server, and those that still wait here. The pages compute each
// "balance after" backwards from the balance, which contains the waiting entries, so one missing payment would make all of them
// wrong. When the server doesn't answer, the list is made from the pulled entries: they are as old as the stored balance, and a
// stored reply may not be.

import { Entity } from '../../../../contracts/entities.ts';
import { EntityType, Op, type OutboxRow, OutboxStatus } from '../../../../contracts/outbox.ts';
import type { LedgerRecord } from '../../../../contracts/records.ts';
import type { OkReply, RouterReply } from '../../../../contracts/requests.ts';
import { success } from '../../../../rules/routes/replies.ts';
import { owningBillOf } from '../../../../rules/shop/customers/ledgerEntries.ts';
import { isRecord, parseRecord, recordsOf } from '../../../../rules/values.ts';
import { isMaybeSent } from '../../../db/outbox/openHeads.ts';
import { ledgerCustomerUuidOf } from '../../../db/records/ledgerCustomer.ts';
import { openRows, screenJsonOf, uploadTimeOf } from '../../../routes/handlerFrame.ts';
import type { Handler, HandlerDeps } from '../../../routes/handlerTypes.ts';
import { accountMovesOf } from './accountMoves.ts';
import { billEntryOf, ownEntryOf } from './accountRows.ts';
import { ASK_SERVER, customerAsked } from './customerAsked.ts';

export function createCustomerLedger(deps: HandlerDeps): Handler {
  return ({ params, session: { businessId }, clock }) => {
    const customer = customerAsked(deps, params.customerId);
    if (!customer) return ASK_SERVER;
    const { uuid, serverId } = customer;

    function completed(listed: readonly LedgerRecord[], since: number | null): readonly LedgerRecord[] {
      const moves = accountMovesOf(deps, businessId, uuid, since);
      const deleted = new Set<unknown>(moves.filter(({ op }) => op === Op.Delete).map(({ entityUuid }) => entityUuid));
      const comments = newCommentsOf(deps, businessId, since);
      const kept = listed
        .filter((entry) => !deleted.has(entry.uuid))
        .map((entry) => (comments.has(entry.uuid) ? { ...entry, comment: comments.get(entry.uuid) } : entry));

      const known = new Set(kept.map(keyOf));
      const missing = moves
        .filter(({ op, entityUuid }) => op === Op.Create && !deleted.has(entityUuid))
        .flatMap((row) => {
          const isBill = row.entityType !== EntityType.Ledger;
          const entry = isBill ? billEntryOf(deps, businessId, row.entityUuid) : ownEntryOf(deps, businessId, row);
          return isMaybeThere(row) && known.has(keyOf(entry)) ? [] : entry;
        });
      return [...missing.reverse(), ...kept];
    }

    function ownCopy(): OkReply {
      const pulled = deps.ledger
        .ofCustomer(businessId, uuid, serverId)
        .map((row) => screenJsonOf(deps, Entity.LedgerEntry, row))
        .filter((entry) => entry.createdDate != null && ledgerCustomerUuidOf(deps, entry) === uuid)
        .sort((a, b) => String(b.createdDate).localeCompare(String(a.createdDate)));
      return success({ data: completed(pulled, deps.lastFullPullStartedAt()) });
    }

    if (serverId === null) return ownCopy();
    const askedAt = clock.now();
    const hasPulled = deps.lastFullPullStartedAt() !== null;

    function merge(reply: RouterReply): RouterReply {
      if (!reply.ok || !isRecord(reply.data) || String(reply.data.code) !== '0') return reply;
      const { stale, cachedAt = null } = reply.meta ?? {};
      if (stale && hasPulled) return { ...reply, data: ownCopy().data };
      return { ...reply, data: { ...reply.data, data: completed(recordsOf(reply.data.data), stale ? cachedAt : askedAt) } };
    }

    return {
      ...ASK_SERVER,
      path: `/v3/Ledger/customer/${serverId}/`,
      merge,
      ...(hasPulled && { fallback: ownCopy }),
    };
  };
}

/**
 * Whether the server's list may contain the row. A row that was never sent is not in it, though a refund of another till may have
 * the same number.
 */
const isMaybeThere = (row: OutboxRow) => row.status === OutboxStatus.Done || isMaybeSent(row);

/**
 * What identifies an entry: its bill's receipt number if it has a bill, since the server gives such entries a uuid of its own.
 */
function keyOf(entry: LedgerRecord): unknown {
  const owner = owningBillOf(entry);
  return owner ? `#${owner.receiptNumber}` : entry.uuid;
}

/** The new comments by entry uuid, of edits that wait for upload or were uploaded since. */
function newCommentsOf(deps: HandlerDeps, businessId: number, since: number | null): ReadonlyMap<unknown, unknown> {
  const waiting = openRows(deps, businessId, EntityType.Ledger).map(({ row }) => row);
  const delivered =
    since === null
      ? []
      : deps.outbox.listDoneSince({
          businessId,
          entityTypes: [EntityType.Ledger],
          ops: [Op.Update],
          since: uploadTimeOf(deps, since),
        });
  return new Map(
    [...waiting, ...delivered]
      .filter(({ op }) => op === Op.Update)
      .map(({ entityUuid }) => [entityUuid, parseRecord(deps.repo.getByUuid(Entity.LedgerEntry, entityUuid)?.json).comment]),
  );
}
