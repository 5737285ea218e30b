// Returns one bill for the receipts screens. The server's copy is better, since it has later refunds, payments and the invoice
// number. But receipts must be reprinted without the internet too: the stored bill is used while it waits for upload, and
// whenever the server doesn't answer.

import { Entity, type InvoiceState, type RowOf } from '../../../contracts/entities.ts';
import { OutboxStatus } from '../../../contracts/outbox.ts';
import type { BillRecord, ShownBill } from '../../../contracts/records.ts';
import type { OkReply, RouterReply } from '../../../contracts/requests.ts';
import { businessError, NO_DATA_FOUND, success } from '../../../rules/routes/replies.ts';
import { PAYMENT_TYPE_ID_CASH, PAYMENT_TYPE_ID_CREDIT } from '../../../rules/shop/billing/billBody.ts';
import { linesOf } from '../../../rules/shop/billing/billParts.ts';
import { desktopChannelOf } from '../../../rules/shop/billing/channelType.ts';
import { totalOf } from '../../../rules/shop/billing/linePricing.ts';
import { storedBillStatusOf, UPLOADED } from '../../../rules/shop/billing/uploadStatus.ts';
import { idParam, isRecord, isUuid, parseRecord, text, trimmedTextOrNull } from '../../../rules/values.ts';
import type { RowHead } from '../../db/outbox/openHeads.ts';
import { snapshotOf } from '../../db/pullSnapshots.ts';
import { invoiceStateOf } from '../../db/records/derivedColumns.ts';
import { noteLoss } from '../../quietly.ts';
import { moneyFor, screenIdOf } from '../../routes/handlerFrame.ts';
import type { Handler, HandlerDeps } from '../../routes/handlerTypes.ts';
import { userNameOf } from '../shifts/shiftTotals.ts';
import { namedBillReplyOf } from './billCustomer.ts';
import { isBillRow } from './billRows.ts';
import { withRefundsMadeHere } from './refundsOfSale.ts';
import { withSoldGoods } from './soldGoods.ts';

/** Every business has these two, pulled or not. */
export const DEFAULT_PAYMENT_TYPE_NAMES: ReadonlyMap<number, string> = new Map([
  [PAYMENT_TYPE_ID_CREDIT, 'Credit Sale'],
  [PAYMENT_TYPE_ID_CASH, 'Cash'],
]);

const MINIMAL_FIELDS = [
  'salesOrderId',
  'uuid',
  'receiptNumber',
  'invoiceNo',
  'netPrice',
  'status',
  'paymentStatus',
  'orderedDate',
  'channelType',
  'createdBy',
  'createdByUserId',
  'customerId',
  'customerName',
  'invoiceState',
  'isLocal',
  'orderSource',
  'onlineOrderNo',
  'uploadState',
  'cloud',
  'uploadText',
  'syncState',
] as const;

/** A stored bill. Rows that come from `SalesOrderQuery` also have the derived column `invoiceState`. */
export type StoredBill = RowOf<typeof Entity.SalesOrder> & { readonly invoiceState?: InvoiceState | null };

export function paymentTypeNamesOf(deps: Pick<HandlerDeps, 'repo'>, businessId: number | null): ReadonlyMap<number, string> {
  const names = new Map(DEFAULT_PAYMENT_TYPE_NAMES);
  try {
    for (const row of deps.repo.list(Entity.PaymentType, { businessId })) {
      const json = parseRecord(row.json);
      const id = json.paymentTypeId ?? json.id ?? row.serverId;
      const name = text(json.name ?? json.paymentTypeName);
      if (id != null && name !== null) names.set(Number(id), name);
    }
  } catch (error) {
    noteLoss(error);
    return DEFAULT_PAYMENT_TYPE_NAMES;
  }
  return names;
}

function namedPayment(payment: unknown, names: ReadonlyMap<number, string>): unknown {
  if (!isRecord(payment)) return payment;
  const ownTypeName = text(payment.paymentTypeName);
  const name = text(payment.name) ?? ownTypeName ?? names.get(Number(payment.paymentTypeId));
  return name === undefined ? payment : { ...payment, name, paymentTypeName: ownTypeName ?? name };
}

function diningOptionNameOf(deps: HandlerDeps, businessId: number, id: unknown): string | null {
  const options = snapshotOf(deps, businessId, 'diningOption');
  return text(options.find((option) => Number(option.diningOptionid ?? option.diningOptionId) === Number(id))?.name);
}

export function storedInvoiceNoOf(bill: BillRecord): string | null {
  return trimmedTextOrNull(bill.invoiceNo);
}

export interface KnownOfBill {
  readonly bill?: BillRecord;
  readonly paymentTypeNames?: ReadonlyMap<number, string>;
}

/** The server's single-bill record, made from the stored bill and its open outbox rows. */
export function localSalesOrderOf(
  deps: Pick<HandlerDeps, 'repo' | 'idMap' | 'moneyDecimals'>,
  row: StoredBill,
  openRows: readonly RowHead[],
  now: number,
  /** For lists, which have read these already. */
  { bill = parseRecord(row.json), paymentTypeNames = paymentTypeNamesOf(deps, row.businessId) }: KnownOfBill = {},
): ShownBill {
  const reply = namedBillReplyOf(deps, bill);
  const money = moneyFor(deps);
  const lines = linesOf(bill);
  const payments = Array.isArray(bill.listOrderPayments) ? bill.listOrderPayments : [];
  const screenId = screenIdOf(deps, Entity.SalesOrder, row);
  return {
    ...reply,
    channelType: openRows.length > 0 ? desktopChannelOf(bill.channelType) : reply.channelType,
    salesOrderId: screenId,
    invoiceNo: storedInvoiceNoOf(bill),
    refundedInvoiceNo: bill.refundedInvoiceNo ?? null,
    createdBy: bill.createdBy ?? null,
    createdByUserId: bill.createdByUserId ?? bill.userId ?? null,
    diningOption: bill.diningOption ?? null,
    employeeId: bill.employeeId ?? null,
    invoiceState: row.invoiceState ?? invoiceStateOf(bill),
    isLocal: true,
    listOrderPayments: payments.map((payment) => namedPayment(payment, paymentTypeNames)),
    totaltaxIncludedInPrice: money(totalOf(lines, 'totaltaxIncludedInPriceValue')),
    totaltaxExcludedInPrice: money(totalOf(lines, 'totaltaxExcludedInPriceValue')),
    ...storedBillStatusOf({ localOnly: row.localOnly, screenId }, openRows, now),
  };
}

/** The row of the minimal receipts list. */
export function minimalRowOf(record: ShownBill): ShownBill {
  return Object.fromEntries(MINIMAL_FIELDS.map((field) => [field, record[field]]));
}

function markUploaded(reply: RouterReply): RouterReply {
  if (!reply.ok || !isRecord(reply.data) || !isRecord(reply.data.salesOrder)) return reply;
  return { ...reply, data: { ...reply.data, salesOrder: { ...reply.data.salesOrder, ...UPLOADED } } };
}

export function createOrderGet(deps: HandlerDeps): Handler {
  const notFound = (): OkReply => businessError(NO_DATA_FOUND);

  return ({ params, session, clock }) => {
    const id = text(params.id);
    const number = isUuid(id) ? null : idParam(id);
    if (!isUuid(id) && number === null) return notFound();
    const row = number === null ? deps.repo.getByUuid(Entity.SalesOrder, id!) : deps.repo.getByAnyId(Entity.SalesOrder, number);
    // A bill made elsewhere and never pulled: only the server knows it.
    if (!row && number !== null && number > 0) {
      return { ok: true, passThrough: true, kind: 'cache', data: null, merge: (reply) => withSoldGoods(deps, reply) };
    }
    if (!row || row.deleted || (row.businessId !== null && row.businessId !== session.businessId)) return notFound();

    const openRows = deps.outbox
      .rowsOfEntity(row.uuid)
      .filter((outboxRow) => isBillRow(outboxRow) && outboxRow.status !== OutboxStatus.Done);
    const whole = (reply: RouterReply) => withRefundsMadeHere(deps, session.businessId, row.uuid, withSoldGoods(deps, reply));
    const bill: BillRecord = parseRecord(row.json);
    const stored = localSalesOrderOf(deps, row, openRows, clock.now(), { bill });
    // A reprinted receipt must also show who sold and the dining option.
    const createdBy = stored.createdBy ?? userNameOf(deps, session.businessId, stored.createdByUserId);
    const diningOption = stored.diningOption ?? diningOptionNameOf(deps, session.businessId, bill.diningOptionId);
    const salesOrder = { ...stored, createdBy, diningOption };
    const serverId = Number(salesOrder.salesOrderId);
    if (openRows.length > 0 || !(serverId > 0)) return whole(success({ salesOrder }));
    return {
      ok: true,
      passThrough: true,
      kind: 'cache',
      data: null,
      // With the server's id in the path, requests by alias or uuid use the same stored answer.
      path: `/v3/Sales/Order/Get/${serverId}`,
      merge: (reply) => whole(markUploaded(reply)),
      fallback: () => whole(success({ salesOrder })),
    };
  };
}
