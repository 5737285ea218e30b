// How the waiting ledger rows change a customer's balance: an entry changes it, a deletion undoes that change, and an edit
// changes only the comment. The customer screens and the credit limit must agree on the sum.

import { EntityType } from '../../../contracts/outbox.ts';
import { balanceChangeOf } from '../../db/outbox/customerMoved.ts';
import { moneyFor, openRows } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

export function unsentLedgerDeltaOf(
  deps: Pick<HandlerDeps, 'repo' | 'openOutbox' | 'moneyDecimals'>,
  businessId: number | null,
  customerUuid: string,
): number {
  const sum = openRows(deps, businessId, EntityType.Ledger)
    .map(({ row, payload }) => balanceChangeOf(deps.repo, row, payload))
    .reduce((total, change) => (change?.customerUuid === customerUuid ? total + change.amount : total), 0);
  return moneyFor(deps)(sum);
}
