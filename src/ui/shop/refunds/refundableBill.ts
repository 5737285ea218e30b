// A sale as a refund needs it. The cloud has called its lists and names differently over the years; from here on they have one name each.

import type { BillModifier, BillPayment, BillRecord, CloudBillLine, Fields } from '../../../contracts/records.ts';
import { STATUS_SALE } from '../../../rules/shop/billing/billBody.ts';
import { isRecord, type JsonRecord, recordsOf, text } from '../../../rules/values.ts';

export interface RefundableBill {
  /** The sale as `computeRefund` takes it. */
  readonly sale: BillRecord;
  readonly lines: readonly CloudBillLine[];
  readonly payments: readonly BillPayment[];
  readonly number: string | null;
  /** Those of this sale that this computer knows. */
  readonly refunds: readonly BillRecord[];
  readonly refundedNetTotal: unknown;
}

type ServerBill = BillRecord & Fields<'salesOrderItems' | 'items' | 'referenceNumber'>;
type ServerLine = CloudBillLine & Fields<'productName' | 'name' | 'salesOrderItemModifiers'>;

function lineOf(line: ServerLine): CloudBillLine {
  const modifiers: (BillModifier & Fields<'name'>)[] = recordsOf(line.listOrderItemModifier ?? line.salesOrderItemModifiers);
  return {
    ...line,
    itemName: text(line.productName) ?? text(line.itemName) ?? text(line.name) ?? '',
    listOrderItemModifier: modifiers.map((modifier) => ({ ...modifier, itemName: modifier.itemName ?? modifier.name })),
  };
}

const paymentOf = (payment: BillPayment): BillPayment => ({
  ...payment,
  paymentTotal: payment.paymentTotal ?? payment.paymentAmountTendered ?? 0,
});

const isCompleted = ({ status }: BillRecord) => Number(status) === STATUS_SALE || status === 'Success';

/** Null for what is no completed sale. */
export function refundableBillIn(reply: JsonRecord): RefundableBill | null {
  const { salesOrder, data, refundInfo } = reply;
  const bill: ServerBill = isRecord(salesOrder) ? salesOrder : isRecord(data) ? data : reply;
  if (!isCompleted(bill)) return null;
  const lines = recordsOf(bill.listOrderItems ?? bill.salesOrderItems ?? bill.items).map(lineOf);
  const payments = recordsOf(bill.listOrderPayments).map(paymentOf);
  const known = isRecord(refundInfo) ? refundInfo : {};
  return {
    sale: { ...bill, status: STATUS_SALE, listOrderItems: lines, listOrderPayments: payments },
    lines,
    payments,
    number: text(String(bill.receiptNumber ?? bill.referenceNumber ?? '')),
    refunds: recordsOf(known.refunds),
    refundedNetTotal: known.refundedNetTotal,
  };
}
