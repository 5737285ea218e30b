// Turns sales, refunds and payments made here into rows like those of the server's account list, the only ones that the screens
// can read.

import { Entity } from '../../../../contracts/entities.ts';
import type { OutboxRow } from '../../../../contracts/outbox.ts';
import type { BillRecord, LedgerRecord, Settlement } from '../../../../contracts/records.ts';
import { creditAmountOf, STATUS_REFUND } from '../../../../rules/shop/billing/billBody.ts';
import { entryAmount, isMoneyIn } from '../../../../rules/shop/customers/ledgerEntries.ts';
import { parseRecord, recordsOf, text } from '../../../../rules/values.ts';
import { moneyFor, screenIdOf } from '../../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../../routes/handlerTypes.ts';
import { snapshotNamesOf, userNameOf } from '../../shifts/shiftTotals.ts';

type RowDeps = Pick<HandlerDeps, 'repo' | 'idMap' | 'kv' | 'moneyDecimals'>;

const MONEY_IN = 1;
const MONEY_OUT = 2;

/** `amount` is never negative. */
const sidesOf = (isIn: boolean, amount: number) => ({
  type: isIn ? MONEY_IN : MONEY_OUT,
  amount,
  credit: isIn ? amount : 0,
  debit: isIn ? 0 : amount,
});

/** The row for the credit part of a sale or refund; a refund lowers the debt. */
export function billEntryOf(deps: RowDeps, businessId: number, uuid: string): LedgerRecord {
  const stored = deps.repo.getByUuid(Entity.SalesOrder, uuid);
  const bill: BillRecord = parseRecord(stored?.json);
  const isRefund = Number(bill.status) === STATUS_REFUND;
  return {
    // An alias made on this computer: the server's id of the entry is not known here, and the bill's id may belong to another
    // entry.
    serverId: deps.idMap.aliasOf(Entity.SalesOrder, uuid),
    uuid,
    customerUUId: bill.customerUUID,
    ...sidesOf(isRefund, moneyFor(deps)(Math.abs(creditAmountOf(bill)))),
    paymentDate: bill.orderedDate,
    createdDate: bill.orderedDate,
    comment: bill.receiptNumber,
    createdBy: text(bill.createdBy) ?? userNameOf(deps, businessId, bill.userId) ?? '',
    paymentTypeId: null,
    paymentTypeName: null,
    dueReceiptNumber: isRefund ? null : bill.receiptNumber,
    dueSalesOrderId: isRefund || !stored ? null : screenIdOf(deps, Entity.SalesOrder, stored),
    billReceiptNumber: bill.receiptNumber,
    billInvoiceNo: bill.invoiceNo ?? null,
    billPaymentStatus: bill.paymentStatus,
    billChannelType: bill.channelType,
    dueState: null,
    canDelete: false,
    settlements: [],
  };
}

/** Adds to a payment's settlement what this computer knows about the bill that it pays. */
export function settledBillOf({ repo, idMap }: Pick<RowDeps, 'repo' | 'idMap'>, settlement: Settlement): Settlement {
  const uuid = text(settlement.orderUUId);
  const stored = uuid === null ? undefined : repo.getByUuid(Entity.SalesOrder, uuid);
  if (!stored) return settlement;
  const { receiptNumber, invoiceNo, orderedDate, netPrice, paymentStatus, channelType } = parseRecord(stored.json);
  const salesOrderId = screenIdOf({ idMap }, Entity.SalesOrder, stored);
  return { salesOrderId, receiptNumber, invoiceNo, orderedDate, netPrice, paymentStatus, channelType, ...settlement };
}

/**
 * The row for an entry made here. Its time is that of the upload payload, since editing a waiting entry's comment may set a time
 * only there.
 */
export function ownEntryOf(deps: RowDeps, businessId: number, { entityUuid, payloadJson }: OutboxRow): LedgerRecord {
  const stored = deps.repo.getByUuid(Entity.LedgerEntry, entityUuid);
  const sent: LedgerRecord = parseRecord(payloadJson);
  const entry: LedgerRecord = { ...sent, ...parseRecord(stored?.json) };
  const madeAt = sent.updatedDate ?? entry.updatedDate;
  const paymentTypeId = entry.paymentTypeId ?? null;
  const names = snapshotNamesOf(deps, businessId, 'customerLedgerPaymentType');
  return {
    ...entry,
    serverId: screenIdOf(deps, Entity.LedgerEntry, stored ?? { uuid: entityUuid, serverId: null }),
    uuid: entityUuid,
    ...sidesOf(isMoneyIn(entry), moneyFor(deps)(entryAmount(entry))),
    paymentDate: entry.paymentDate ?? madeAt,
    createdDate: madeAt,
    createdBy: userNameOf(deps, businessId, entry.userId) ?? '',
    ledgerPaymentTypeId: paymentTypeId,
    paymentTypeName: names.get(Number(paymentTypeId)) ?? null,
    canDelete: true,
    settlements: recordsOf(entry.settlements).map((settlement) => settledBillOf(deps, settlement)),
  };
}
