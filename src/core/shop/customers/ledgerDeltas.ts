// What the ledger rows of the outbox do to a customer's balance: an entry moves it, a deletion takes the entry's effect
// away again, an edit changes only the comment. The customer screens and the credit limit must agree on the figure.

import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op, type OutboxRow } from '../../../contracts/outbox.ts';
import { balanceEffectOf } from '../../../rules/shop/customers/ledgerEntries.ts';
import { isRecord, parseRecord } from '../../../rules/values.ts';
import { ledgerCustomerUuidOf } from '../../db/records/ledgerCustomer.ts';
import { moneyFor, openRows } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

export interface BalanceChange {
  readonly customerUuid: string | null;
  /** In the server's sign: below 0, the customer owes more. */
  readonly amount: number;
}

/** Null for a row that moves no balance. */
export function ledgerRowChange(
  deps: Pick<HandlerDeps, 'repo'>,
  row: Pick<OutboxRow, 'op' | 'entityUuid'>,
  payload: unknown,
): BalanceChange | null {
  if (row.op === Op.Create) {
    const entry = isRecord(payload) ? payload : {};
    return { customerUuid: ledgerCustomerUuidOf(deps, entry), amount: balanceEffectOf(entry) };
  }
  if (row.op === Op.Delete) {
    const entry = parseRecord(deps.repo.getByUuid(Entity.LedgerEntry, row.entityUuid)?.json);
    return { customerUuid: ledgerCustomerUuidOf(deps, entry), amount: -balanceEffectOf(entry) };
  }
  return null;
}

export function unsentLedgerDeltaOf(
  deps: Pick<HandlerDeps, 'repo' | 'outbox' | 'openOutbox' | 'moneyDecimals'>,
  businessId: number | null,
  customerUuid: string,
): number {
  const sum = openRows(deps, businessId, EntityType.Ledger)
    .map(({ row, payload }) => ledgerRowChange(deps, row, payload))
    .reduce((total, change) => (change?.customerUuid === customerUuid ? total + change.amount : total), 0);
  return moneyFor(deps)(sum);
}
