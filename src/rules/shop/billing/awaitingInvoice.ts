// A sale gets its invoice number only when it is paid in full. Until then, the screens say that the invoice awaits payment.

import type { BillRecord, Fields } from '../../../contracts/records.ts';
import { trimmedTextOrNull } from '../../values.ts';
import { PaymentStatus, STATUS_SALE } from './billBody.ts';

export const isUnpaid = (paymentStatus: unknown): boolean =>
  Number(paymentStatus) === PaymentStatus.Pending || Number(paymentStatus) === PaymentStatus.PartiallyPaid;

export const isInvoiceAwaitingPayment = (
  order: Pick<BillRecord, 'status' | 'invoiceNo' | 'channelType' | 'paymentStatus'>,
): boolean =>
  Number(order.status) === STATUS_SALE &&
  trimmedTextOrNull(order.invoiceNo) === null &&
  trimmedTextOrNull(order.channelType) !== null &&
  isUnpaid(order.paymentStatus);

/** For a bill in a customer's account. */
export const ledgerBillInvoiceState = (row: Fields<'billInvoiceNo' | 'billPaymentStatus' | 'billChannelType'>): boolean =>
  isInvoiceAwaitingPayment({
    status: STATUS_SALE,
    invoiceNo: row.billInvoiceNo,
    paymentStatus: row.billPaymentStatus,
    channelType: row.billChannelType,
  });

/** For a bill that a customer's payment settles. */
export const settlementBillInvoiceState = (bill: Fields<'invoiceNo' | 'paymentStatus' | 'channelType'>): boolean =>
  isInvoiceAwaitingPayment({ ...bill, status: STATUS_SALE });
