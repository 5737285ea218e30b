// The sale that was just saved, as the screen after it and its receipt read it: the bill that was sent, and what the payment and the reply
// add. It lives until that screen closes.

import { isLoyaltyPaymentType } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import type { PaymentLine } from '../../../../rules/shop/billing/payment/tender.ts';
import type { SalesOrderPayload } from '../../../../rules/shop/billing/writeBill.ts';
import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import { type PricedCartLine, toReceiptLine } from '../../../../rules/shop/receipts/receiptLine.ts';
import { isRecord, type JsonRecord, numberOf } from '../../../../rules/values.ts';

export interface SoldCart {
  readonly items: readonly PricedCartLine[];
  readonly totals: object;
  readonly customer: Customer | null;
  readonly diningOption: unknown;
  readonly orderNote: string;
}

export interface PaidSale {
  readonly bill: SalesOrderPayload;
  readonly reply: JsonRecord;
  readonly lines: readonly PaymentLine[];
  readonly changeDue: number;
  readonly cart: SoldCart;
  readonly businessDetail: JsonRecord | null;
}

export type ReceiptOrder = ReturnType<typeof receiptOrderOf>;

function loyaltyIn(saved: JsonRecord | null, lines: readonly PaymentLine[]) {
  if (!saved) return null;
  const [used, earned] = [numberOf(saved.loyaltyPointUsed), numberOf(saved.loyaltyPointEarned)];
  if (!(used > 0 || earned > 0 || lines.some(({ methodId }) => isLoyaltyPaymentType(methodId)))) return null;
  return { used, earned, balance: saved.loyaltyBalance == null ? null : numberOf(saved.loyaltyBalance) };
}

/** The server's id and number where it gave them, else the bill's own. */
export function savedBillIn(reply: JsonRecord, bill: Pick<SalesOrderPayload, 'uuid' | 'receiptNumber'>) {
  const saved = isRecord(reply.salesOrder) ? reply.salesOrder : null;
  const data = isRecord(reply.data) ? reply.data : {};
  return {
    saved,
    salesOrderId: saved?.salesOrderId ?? data.salesOrderId ?? bill.uuid,
    uuid: String(saved?.uuid ?? bill.uuid),
    receiptNumber: String(saved?.receiptNumber ?? bill.receiptNumber),
  };
}

export function receiptOrderOf({ bill, reply, lines, changeDue, cart, businessDetail }: PaidSale) {
  const { saved, salesOrderId, receiptNumber } = savedBillIn(reply, bill);
  return {
    ...bill,
    salesOrderId,
    businessDetail,
    paymentLines: lines.map(({ method, methodId, label, amount }) => ({
      method,
      amount,
      paymentTypeName: label || method,
      paymentTypeId: methodId,
    })),
    changeDue,
    items: cart.items.map((item) => toReceiptLine(item)),
    totals: cart.totals,
    customer: cart.customer?.record ?? null,
    diningOption: cart.diningOption,
    receiptNumber,
    orderNumber: receiptNumber,
    invoiceNo: saved?.invoiceNo ?? null,
    channelType: saved?.channelType ?? null,
    paymentStatus: saved?.paymentStatus ?? null,
    paidAt: bill.orderedDate, // not when the answer came: printed again, it would have another minute
    note: cart.orderNote,
    loyalty: loyaltyIn(saved, lines),
  };
}
