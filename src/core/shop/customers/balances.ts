// A customer's balance as the counter must see it: the pulled figure with everything that this computer sold, took back or
// noted since. All figures are in the server's sign: below 0, the customer owes the shop. The credit limit adds up the same
// terms, so the payment screen never allows what the save then refuses.

import { EntityType, type OutboxRow } from '../../../contracts/outbox.ts';
import { parseRecord } from '../../../rules/values.ts';
import { balanceChangeOf, customerMovedBy } from '../../db/outbox/customerMoved.ts';
import { noteLoss, quietly } from '../../quietly.ts';
import { moneyFor, uploadTimeOf } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';
import { maybeSentOf } from '../../routes/uploadHold.ts';
import {
  type CreditDeps,
  type DeliveredIndex,
  deliveredIndexOf,
  deliveredSincePullDelta,
  unsentCreditOfCustomer,
  unsentRefundCreditOf,
} from './creditLimit.ts';
import { unsentLedgerDeltaOf } from './ledgerDeltas.ts';

/** The credit of the customer's bills that wait for upload. */
export function unsentCreditOf(deps: CreditDeps, businessId: number, customerUuid: string): number {
  return moneyFor(deps)(unsentCreditOfCustomer(deps, businessId, customerUuid));
}

/** What the server's own balance lacks. */
export function unsentChangeOf(deps: CreditDeps, businessId: number, customerUuid: string): number {
  return (
    unsentLedgerDeltaOf(deps, businessId, customerUuid) +
    unsentRefundCreditOf(deps, businessId, customerUuid) -
    unsentCreditOf(deps, businessId, customerUuid)
  );
}

/** What the pulled balance lacks: the same, and what was uploaded since the pull. Without an index it reads its own. */
export function balanceAdjustOf(
  deps: CreditDeps,
  businessId: number,
  customerUuid: string,
  delivered?: DeliveredIndex | null,
): number {
  return unsentChangeOf(deps, businessId, customerUuid) + deliveredChangeOf(deps, businessId, customerUuid, delivered);
}

function deliveredChangeOf(
  deps: CreditDeps,
  businessId: number,
  customerUuid: string,
  delivered: DeliveredIndex | null | undefined,
): number {
  try {
    return deliveredSincePullDelta(deps, businessId, customerUuid, delivered ?? undefined);
  } catch (error) {
    noteLoss(error);
    return 0; // the pulled balance alone is still worth showing
  }
}

/**
 * Whether the server's answer to a question asked at `askedAt` may hold an upload of this customer or lack it, and nobody here can
 * tell: the upload was on its way meanwhile, or an earlier answer to it was lost.
 */
export function isBalanceInDoubt(
  deps: CreditDeps & Pick<HandlerDeps, 'openHeads'>,
  businessId: number,
  customerUuid: string,
  askedAt: number,
): boolean {
  const sent = maybeSentOf(deps, businessId).flatMap(({ id }) => deps.outbox.getById(id) ?? []);
  const delivered = deps.outbox.listBalanceMovesSince({ businessId, customerUuid, since: uploadTimeOf(deps, askedAt) });
  return [...sent, ...delivered]
    .map((row) => balanceChangeOf(deps.repo, row, parseRecord(row.payloadJson)))
    .some((change) => change?.customerUuid === customerUuid && change.amount !== 0);
}

/** Most bills of a counter name no customer, and parsing them would take longer than the whole list. */
const namesCustomer = ({ payloadJson }: OutboxRow) => payloadJson.includes('"customerUUID":"');

function openRowsByCustomer(deps: CreditDeps, businessId: number): Map<string, OutboxRow[]> {
  const byCustomer = new Map<string, OutboxRow[]>();
  try {
    for (const row of deps.openOutbox.listOpen({ businessId })) {
      if (row.entityType === EntityType.Order && !namesCustomer(row)) continue;
      const customerUuid = customerMovedBy(deps.repo, row, parseRecord(row.payloadJson));
      if (customerUuid === null) continue;
      const known = byCustomer.get(customerUuid);
      if (known) known.push(row);
      else byCustomer.set(customerUuid, [row]);
    }
  } catch (error) {
    noteLoss(error); // what can't be read counts as nothing: the list of customers must still open
  }
  return byCustomer;
}

/**
 * `balanceAdjustOf` for a whole list, null for a customer whose pulled balance stands. The outbox is read once and each
 * customer looks only at the own rows: after a day offline, all rows for every customer would be thousands of bills parsed.
 */
export function balanceAdjustmentsOf(
  deps: CreditDeps,
  businessId: number,
): (customerUuid: string, balanceReadAt: unknown) => number | null {
  const waiting = openRowsByCustomer(deps, businessId);
  const delivered = quietly(() => deliveredIndexOf(deps, businessId));
  return (customerUuid, balanceReadAt) => {
    const rows = waiting.get(customerUuid);
    // The last pull left his balance alone: more uploads are to be added than those since.
    const isOlder = typeof balanceReadAt === 'number' && balanceReadAt < (delivered?.since ?? 0);
    if (!rows && !isOlder && !delivered?.byCustomer.has(customerUuid)) return null;
    return balanceAdjustOf({ ...deps, openOutbox: { listOpen: () => rows ?? [] } }, businessId, customerUuid, delivered);
  };
}
