// Lowers waiting payments of a sale when part of the sale is refunded. The refund is uploaded first, and the server would then
// refuse a payment of more than is still owed. So the payment is reduced to that amount, and the rest of the money stays on the
// customer's account. A payment that is being sent can't be changed: the refund has to wait for it, even when this attempt fails.

import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op, OutboxStatus } from '../../../contracts/outbox.ts';
import type { BillRecord, LedgerRecord, Settlement } from '../../../contracts/records.ts';
import { cleanSum } from '../../../rules/rounding.ts';
import { creditAmountOf } from '../../../rules/shop/billing/billBody.ts';
import { sumOf } from '../../../rules/shop/billing/linePricing.ts';
import { numberOf, parseRecord, recordOf, recordsOf, text } from '../../../rules/values.ts';
import { moneyDecimalsOf, openRows } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

const settlementsIn = (entry: LedgerRecord): readonly Settlement[] => recordsOf(entry.settlements);

/**
 * To be called in the transaction that stores the new refund. `refunds`: all refunds of the sale, including the new one. Returns
 * the payments that the new refund has to wait for.
 */
export function lowerWaitingPayments(
  deps: HandlerDeps,
  businessId: number,
  saleUuid: string,
  sale: BillRecord,
  refunds: readonly BillRecord[],
  now: number,
): readonly string[] {
  const paysSale = ({ orderUUId }: Settlement) => orderUUId === saleUuid;
  const waiting = openRows(deps, businessId, EntityType.Ledger).flatMap(({ row, payload }) => {
    const entry: LedgerRecord = recordOf(payload);
    const isPayment = row.op === Op.Create && row.status !== OutboxStatus.Conflict && settlementsIn(entry).some(paysSale);
    return isPayment ? { row, entry } : [];
  });
  const customerUuid = text(sale.customerUUID);
  if (waiting.length === 0 || customerUuid === null) return [];

  const decimals = moneyDecimalsOf(deps);
  const isWaiting = new Set(waiting.map(({ row }) => row.entityUuid));
  const paidBefore = deps.ledger
    .ofCustomer(businessId, customerUuid, null)
    .filter(({ uuid }) => !isWaiting.has(uuid))
    .flatMap(({ json }) => settlementsIn(parseRecord(json)).filter(paysSale));
  const cameBack = refunds.map((refund) => Math.abs(creditAmountOf(refund)));
  let left = creditAmountOf(sale) - sumOf(paidBefore.map(({ amount }) => numberOf(amount))) - sumOf(cameBack);

  const onTheirWay: string[] = [];
  for (const { row, entry } of waiting) {
    const settlements = settlementsIn(entry).flatMap((settlement) => {
      if (!paysSale(settlement)) return settlement;
      const amount = cleanSum(Math.max(0, Math.min(numberOf(settlement.amount), left)), decimals);
      left -= amount;
      return amount > 0 ? { ...settlement, amount } : [];
    });
    // A payment that names no bill any more pays the customer's oldest ones.
    const payload = { ...entry, settlements, ...(settlements.length === 0 && { autoSettle: true }) };
    if (!deps.outbox.updatePayloadIfWaiting(row.id, JSON.stringify(payload), undefined, now)) {
      onTheirWay.push(row.entityUuid);
      continue;
    }
    const known = deps.repo.getByUuid(Entity.LedgerEntry, row.entityUuid);
    if (known?.deleted) continue; // it is still uploaded, before its deletion
    const stored = parseRecord(known?.json);
    const amounts = new Map(settlements.map(({ orderUUId, amount }) => [orderUUId, amount]));
    const shown = settlementsIn(stored).flatMap((bill) =>
      amounts.has(bill.orderUUId) ? { ...bill, amount: amounts.get(bill.orderUUId) } : [],
    );
    deps.repo.putLocal(Entity.LedgerEntry, row.entityUuid, { ...stored, settlements: shown }, { businessId });
  }
  return onTheirWay;
}
