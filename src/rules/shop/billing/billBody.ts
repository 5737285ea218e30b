// What the body of a bill tells: whether the bill may be saved here, what the customer still owes, and the record that the
// screens get back. Sales, receipt lists and refunds all read bills with these functions.

import { InvoiceState } from '../../../contracts/entities.ts';
import type { BillBody, BillRecord, CustomerRecord, ShownBill } from '../../../contracts/records.ts';
import type { OkReply } from '../../../contracts/requests.ts';
import { businessError, fieldError } from '../../routes/replies.ts';
import { isRecord } from '../../values.ts';
import { linesOf, paymentsOf } from './billParts.ts';
import { DESKTOP_APP_CHANNEL_TYPE } from './channelType.ts';
import { onlineOrderNoOf, orderSourceOf } from './orderSource.ts';

export const STATUS_SALE = 1;
export const STATUS_REFUND = 2;

export const PAYMENT_TYPE_ID_CREDIT = 1;
/** The only payment type that gives change. In a customer's ledger, this id always means cash too. */
export const PAYMENT_TYPE_ID_CASH = 2;
export const PAYMENT_TYPE_ID_LOYALTY = 100;

/** The server's payment states of a sale. */
export const PaymentStatus = Object.freeze({ Pending: 10, Paid: 11, PartiallyPaid: 12 });
export type PaymentStatus = (typeof PaymentStatus)[keyof typeof PaymentStatus];

export const SaleBodyText = Object.freeze({
  ITEMS: 'The order item should not be left blank',
  PAYMENT: 'Please add a payment',
  NET_PRICE: 'Please enter a valid net price',
  ONLY_SALES: 'Only sales can be saved on this computer without the internet.',
});

const FREE_BILL_BELOW = 0.01; // currency units; such a bill needs no payment line

/** The first reason why the server would refuse this sale, or null. */
export function saleBodyError(body: BillBody): OkReply | null {
  if (Number(body.status) !== STATUS_SALE) return businessError(SaleBodyText.ONLY_SALES);
  if (linesOf(body).length === 0) return fieldError('orderItem', SaleBodyText.ITEMS);
  const net = Number(body.netPrice ?? 0);
  if (!Number.isFinite(net) || net < 0) return fieldError('netPrice', SaleBodyText.NET_PRICE);
  const isPaid = Array.isArray(body.listOrderPayments) && body.listOrderPayments.length > 0;
  if (!isPaid && net >= FREE_BILL_BELOW) return fieldError('listOrderPayments', SaleBodyText.PAYMENT);
  return null;
}

/** What the customer owes for this bill; below 0 on a refund of a credit bill. */
export function creditAmountOf(bill: BillBody): number {
  return paymentsOf(bill)
    .filter((payment) => Number(payment.paymentTypeId) === PAYMENT_TYPE_ID_CREDIT)
    .reduce((sum, payment) => sum + (Number(payment.paymentTotal) || 0), 0);
}

/** The payment status that the server gives a new sale, before any of its credit is settled. */
export function paymentStatusOf(body: BillBody): PaymentStatus {
  if (!(creditAmountOf(body) > 0)) return PaymentStatus.Paid;
  const paidNow = paymentsOf(body).some(
    (payment) => Number(payment.paymentTypeId) !== PAYMENT_TYPE_ID_CREDIT && Number(payment.paymentTotal) > 0,
  );
  return paidNow ? PaymentStatus.PartiallyPaid : PaymentStatus.Pending;
}

export function invoiceStateFor(paymentStatus: PaymentStatus): InvoiceState {
  return paymentStatus === PaymentStatus.Paid ? InvoiceState.PendingUpload : InvoiceState.AwaitingPayment;
}

/** Whether the bill is paid with loyalty points. Only the server can spend them, so such a bill is never saved here. */
export function isLoyaltyRedeem(body: unknown): boolean {
  if (!isRecord(body)) return false;
  const bill: BillBody = body;
  if (Number(bill.discountLoyalty) > 0) return true;
  return paymentsOf(bill).some(
    (payment) =>
      Number(payment.paymentTypeId) === PAYMENT_TYPE_ID_LOYALTY &&
      (Number(payment.paymentTotal) > 0 || Number(payment.paymentAmountTendered) > 0),
  );
}

/** The single-bill record that the server would return, for a bill that it hasn't numbered yet. */
export function salesOrderReplyOf(json: BillRecord, customer: CustomerRecord | null, customerId: number | null): ShownBill {
  return {
    uuid: json.uuid,
    salesOrderId: null,
    receiptNumber: json.receiptNumber ?? null,
    invoiceNo: null,
    refundedInvoiceNo: null,
    paymentStatus: json.paymentStatus,
    channelType: json.channelType ?? DESKTOP_APP_CHANNEL_TYPE,
    status: json.status,
    title: json.title ?? '',
    note: json.note ?? '',
    orderSource: orderSourceOf(json),
    onlineOrderNo: onlineOrderNoOf(json),
    orderedDate: json.orderedDate ?? null,
    updatedDate: json.updatedDate ?? null,
    customerId,
    customerUUID: json.customerUUID ?? null,
    customerName: customer?.displayName ?? null,
    customerMobile: customer?.mobileNumber ?? null,
    customerMobileCountryCode: customer?.mobileNumberCountryCode ?? null,
    grossPrice: json.grossPrice ?? 0,
    netPrice: json.netPrice ?? 0,
    roundOff: json.roundOff ?? 0,
    totalTax: json.totalTax ?? 0,
    totalDiscount: json.totalDiscount ?? 0,
    totalOtherCharges: json.totalOtherCharges ?? 0,
    discountCoupon: json.discountCoupon ?? 0,
    discountExtra: json.discountExtra ?? 0,
    discountLoyalty: json.discountLoyalty ?? 0,
    discountProduct: json.discountProduct ?? 0,
    listOrderItems: json.listOrderItems ?? [],
    listOrderPayments: json.listOrderPayments ?? [],
    listOrderOtherCharges: json.listOrderOtherCharges ?? [],
    loyaltyPointUsed: json.loyaltyPointUsed ?? 0,
    loyaltyPointEarned: json.loyaltyPointEarned ?? 0,
    loyaltyBalance: json.loyaltyBalance ?? null,
    syncState: InvoiceState.PendingUpload,
  };
}
