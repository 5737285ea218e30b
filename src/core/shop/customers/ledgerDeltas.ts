// What the ledger rows of the outbox do to a customer's balance: an entry moves it, a deletion takes the entry's effect
// away again, an edit changes only the comment. The customer screens and the credit limit must agree on the figure.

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
