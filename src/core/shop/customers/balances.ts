// A customer's balance as the counter needs it: the pulled balance with everything that was sold, refunded or paid on this
// computer since. All figures have the server's sign: below 0, the customer owes the shop. The credit limit uses the same sums,
// so that the save never refuses what the payment screen allowed.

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

/** The customer's waiting changes, which the server's own balance lacks. */
export function unsentChangeOf(deps: CreditDeps, businessId: number, customerUuid: string): number {
  return (
    unsentLedgerDeltaOf(deps, businessId, customerUuid) +
    unsentRefundCreditOf(deps, businessId, customerUuid) -
    unsentCreditOf(deps, businessId, customerUuid)
  );
}

/**
 * The changes that the pulled balance lacks: the waiting ones, and those uploaded since the pull. Without `delivered`, it reads
 * the latter itself.
 */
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
 * True when it is unknown whether the balance that the server was asked for at `askedAt` contains one of the customer's uploads:
 * it was being sent at that time, or an earlier answer to it was lost.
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

/**
 * A quick test of the text, because most bills name no customer, and parsing them would take longer than making the whole list.
 */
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
    noteLoss(error); // unreadable rows are left out, so that the list of customers still opens
  }
  return byCustomer;
}

/**
 * `balanceAdjustOf` for a whole list of customers; null when the pulled balance is up to date. The outbox is read once and split
 * by customer: after a day offline, reading all of it for each customer would mean parsing thousands of bills.
 */
export function balanceAdjustmentsOf(
  deps: CreditDeps,
  businessId: number,
): (customerUuid: string, balanceReadAt: unknown) => number | null {
  const waiting = openRowsByCustomer(deps, businessId);
  const delivered = quietly(() => deliveredIndexOf(deps, businessId));
  return (customerUuid, balanceReadAt) => {
    const rows = waiting.get(customerUuid);
    // The last pull did not refresh this balance, so it also lacks uploads from before that pull.
    const isOlder = typeof balanceReadAt === 'number' && balanceReadAt < (delivered?.since ?? 0);
    if (!rows && !isOlder && !delivered?.byCustomer.has(customerUuid)) return null;
    return balanceAdjustOf({ ...deps, openOutbox: { listOpen: () => rows ?? [] } }, businessId, customerUuid, delivered);
  };
}
