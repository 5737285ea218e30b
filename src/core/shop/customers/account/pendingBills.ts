// Lists the bills on which a customer still owes money. A bill that was paid here a minute ago must not be offered again: the
// server would refuse the second payment hours later, with the money already in the drawer. While it is unknown whether the
// server's list contains an upload, the last certain list is used, with the later payments and bills of this computer.

import { Entity } from '../../../../contracts/entities.ts';
import { EntityType, Op, type OutboxRow, OutboxStatus } from '../../../../contracts/outbox.ts';
import type { BillRecord, LedgerRecord } from '../../../../contracts/records.ts';
import type { RouterReply } from '../../../../contracts/requests.ts';
import { success } from '../../../../rules/routes/replies.ts';
import { creditAmountOf } from '../../../../rules/shop/billing/billBody.ts';
import { entryAmount, isMoneyIn } from '../../../../rules/shop/customers/ledgerEntries.ts';
import { isRecord, parseRecord, recordsOf } from '../../../../rules/values.ts';
import { isMaybeSent } from '../../../db/outbox/openHeads.ts';
import { moneyDecimalsOf, screenIdOf } from '../../../routes/handlerFrame.ts';
import type { Handler, HandlerDeps } from '../../../routes/handlerTypes.ts';
import { holdUploads, withoutHold } from '../../../routes/uploadHold.ts';
import { accountMovesOf, lastingMoves } from './accountMoves.ts';
import { settledBillOf } from './accountRows.ts';
import { ASK_SERVER, customerAsked } from './customerAsked.ts';
import { createNamedBills, type NamedBills } from './namedBills.ts';
import { type AccountMove, type OwedBill, owedAfter, withAnswer } from './owedBills.ts';

interface ListedBills {
  readonly bills: readonly OwedBill[];
  /** Epoch ms: the list contains everything that was uploaded before, and nothing that was uploaded since. */
  readonly at: number;
}

const HOLD = Object.freeze({ waitMs: 1000, maxHoldMs: 5000 }); // the dialog that takes the money waits for this list

export function createPendingBills(deps: HandlerDeps, namedBills: Pick<NamedBills, 'note'> = createNamedBills()): Handler {
  const certain = new Map<string, ListedBills>(); // by customer uuid

  return async ({ params, session: { businessId }, clock }) => {
    const customer = customerAsked(deps, params.customerId);
    if (!customer) return ASK_SERVER;
    const { uuid, serverId } = customer;
    const movesSince = (at: number | null) => accountMovesOf(deps, businessId, uuid, at);
    const owedNow = ({ bills, at }: { readonly bills: readonly OwedBill[]; readonly at: number | null }) =>
      owedAfter(
        bills,
        lastingMoves(movesSince(at)).flatMap((row) => moveOf(deps, row)),
        moneyDecimalsOf(deps),
      );
    const told = (owed: readonly OwedBill[]) => {
      namedBills.note(owed);
      return owed;
    };
    if (serverId === null) return success({ data: told(owedNow({ bills: [], at: null })) });

    const isWaiting = movesSince(clock.now()).length > 0;
    const { startedAt, thenRelease } = isWaiting ? await holdUploads(deps, businessId, clock, HOLD) : withoutHold(clock);

    function merge(reply: RouterReply): RouterReply {
      if (!reply.ok || !isRecord(reply.data) || String(reply.data.code) !== '0') return reply;
      const { stale = false, cachedAt = 0 } = reply.meta ?? {};
      const answered = { bills: recordsOf(reply.data.data), at: stale ? cachedAt : startedAt };
      const isInDoubt = stale || movesSince(startedAt).some((row) => isMaybeSent(row) || row.status === OutboxStatus.Done);
      if (!isInDoubt) certain.set(uuid, answered);
      const known = isInDoubt ? certain.get(uuid) : undefined;
      const owed = known ? owedInDoubt(known, answered) : owedNow(answered);
      return { ...reply, data: { ...reply.data, data: told(owed) } };
    }

    function owedInDoubt(known: ListedBills, answered: ListedBills): readonly OwedBill[] {
      const moves = movesSince(known.at).flatMap((row) => moveOf(deps, row));
      return withAnswer(known.bills, moves, owedNow(known), answered.bills);
    }

    return {
      ...ASK_SERVER,
      path: `/v1/Ledger/customer/${serverId}/pending-payments`,
      merge: (reply) => thenRelease(() => merge(reply)),
      fallback: () => thenRelease(() => null),
      isPatient: true,
    };
  };
}

function moveOf(deps: HandlerDeps, { entityType, entityUuid, op, status }: OutboxRow): AccountMove | [] {
  if (entityType === EntityType.Ledger) {
    const entry: LedgerRecord = parseRecord(deps.repo.getByUuid(Entity.LedgerEntry, entityUuid)?.json);
    const settlements = recordsOf(entry.settlements).map((settlement) => settledBillOf(deps, settlement));
    if (op === Op.Delete) return { kind: 'deleted', settlements };
    if (!isMoneyIn(entry)) return [];
    const isChosenLater = settlements.length === 0 && status !== OutboxStatus.Done;
    return { kind: 'payment', amount: entryAmount(entry), settlements: isChosenLater ? null : settlements };
  }
  const row = deps.repo.getByUuid(Entity.SalesOrder, entityUuid);
  const bill: BillRecord = parseRecord(row?.json);
  const credit = Math.abs(creditAmountOf(bill));
  if (entityType === EntityType.Refund) return { kind: 'refund', billUuid: String(bill.refundedOrderUUID), amount: credit };
  const { receiptNumber, orderedDate, netPrice } = bill;
  const salesOrderId = row ? screenIdOf(deps, Entity.SalesOrder, row) : null;
  const names = { uuid: entityUuid, orderUUId: entityUuid, salesOrderId, receiptNumber, orderedDate, netPrice };
  return { kind: 'sale', bill: { ...names, pendingAmount: credit } };
}
