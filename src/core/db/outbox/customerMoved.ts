// Tells which customer's balance the server changes when it accepts an upload, and by how much. The payload of a refund or of a
// deleted ledger entry doesn't name the customer, so he is looked up in the stored record.

import { Entity, type EntityRepo } from '../../../contracts/entities.ts';
import { EntityType, Op, type OutboxRow } from '../../../contracts/outbox.ts';
import type { BillBody } from '../../../contracts/records.ts';
import { creditAmountOf } from '../../../rules/shop/billing/billBody.ts';
import { balanceEffectOf } from '../../../rules/shop/customers/ledgerEntries.ts';
import { parseRecord, recordOf, text } from '../../../rules/values.ts';
import { ledgerCustomerUuidOf } from '../records/ledgerCustomer.ts';

export interface BalanceChange {
  readonly customerUuid: string | null;
  /** With the server's sign: a negative amount raises the customer's debt. */
  readonly amount: number;
}

type Repo = Pick<EntityRepo, 'getByUuid' | 'getByAnyId'>;
type Row = Pick<OutboxRow, 'entityType' | 'entityUuid' | 'op'>;

/** Null for a row that moves no balance. */
export function balanceChangeOf(repo: Repo, { entityType, entityUuid, op }: Row, payload: unknown): BalanceChange | null {
  if (entityType === EntityType.Ledger) {
    if (op !== Op.Create && op !== Op.Delete) return null;
    const entry = op === Op.Delete ? parseRecord(repo.getByUuid(Entity.LedgerEntry, entityUuid)?.json) : recordOf(payload);
    const effect = balanceEffectOf(entry);
    return { customerUuid: ledgerCustomerUuidOf({ repo }, entry), amount: op === Op.Delete ? -effect : effect };
  }
  if (op !== Op.Create) return null;
  if (entityType === EntityType.Order) {
    const bill: BillBody = recordOf(payload);
    return { customerUuid: text(bill.customerUUID), amount: -creditAmountOf(bill) };
  }
  // The server books the credit part of a refund as money in, so it lowers the debt at once.
  const refund = entityType === EntityType.Refund ? repo.getByUuid(Entity.SalesOrder, entityUuid) : undefined;
  if (!refund || refund.deleted) return null;
  const bill: BillBody = parseRecord(refund.json);
  return { customerUuid: text(bill.customerUUID), amount: Math.abs(creditAmountOf(bill)) };
}

export function customerMovedBy(repo: Repo, row: Row, payload: unknown): string | null {
  const change = balanceChangeOf(repo, row, payload);
  return change && (row.entityType === EntityType.Ledger || change.amount !== 0) ? change.customerUuid : null;
}
