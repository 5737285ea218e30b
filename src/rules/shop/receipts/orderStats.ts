// Sums over a list of bills, made in whole minor units. Refunds are always subtracted, whatever the sign of their amount, because
// older servers sent them negative.

import type { BillRecord, Fields } from '../../../contracts/records.ts';
import { minorUnitsOf, wholeMinor } from '../../rounding.ts';
import { type JsonRecord, numberOf, numberOrNull } from '../../values.ts';
import { isUnpaid } from '../billing/awaitingInvoice.ts';
import { STATUS_REFUND, STATUS_SALE } from '../billing/billBody.ts';
import { sumOf } from '../billing/linePricing.ts';
import type { Customer } from '../customers/customerRecord.ts';

export type CountedBill = Pick<BillRecord, 'status' | 'paymentStatus' | 'netPrice'> & Fields<'paidAmount'>;

/** The server's sums over a whole list; null where it sends none. */
export interface BillListInfo {
  readonly totalRecords: number | null;
  readonly totalPages: number;
  readonly netSales: number | null;
  readonly pendingCount: number | null;
  readonly refundCount: number | null;
  /** True when the server could not be asked, so that these are the bills of this computer only. */
  readonly isLocalOnly: boolean;
}

export interface OrderListSummary {
  readonly total: number;
  readonly totalSales: number;
  readonly pending: number;
  readonly refunds: number;
}

const isSale = ({ status }: CountedBill) => Number(status) === STATUS_SALE;
const isRefund = ({ status }: CountedBill) => Number(status) === STATUS_REFUND;

function salesLessRefunds(bills: readonly CountedBill[], field: 'netPrice' | 'paidAmount', decimals: unknown): number {
  const units = minorUnitsOf(decimals);
  const amountOf = (bill: CountedBill) => wholeMinor(Math.abs(numberOf(bill[field])) * units);
  return (sumOf(bills.filter(isSale).map(amountOf)) - sumOf(bills.filter(isRefund).map(amountOf))) / units;
}

export const netSales = (bills: readonly CountedBill[], decimals: unknown): number =>
  salesLessRefunds(bills, 'netPrice', decimals);

/** Like `netSales`, but only what was paid. */
export const netPaidSales = (bills: readonly CountedBill[], decimals: unknown): number =>
  salesLessRefunds(bills, 'paidAmount', decimals);

export const unpaidSalesCount = (bills: readonly CountedBill[]): number =>
  bills.filter((bill) => isSale(bill) && isUnpaid(bill.paymentStatus)).length;

export const refundCount = (bills: readonly CountedBill[]): number => bills.filter(isRefund).length;

export const readBillListInfo = (info: JsonRecord): BillListInfo => ({
  totalRecords: numberOrNull(info.totalRecords),
  totalPages: numberOf(info.totalPages) || 1,
  netSales: numberOrNull(info.netSales) ?? numberOrNull(info.totalAmount),
  pendingCount: numberOrNull(info.pendingCount),
  refundCount: numberOrNull(info.refundCount),
  isLocalOnly: info.desktopLocalOnly === true,
});

/** Figures that the server didn't send are computed from the page of bills that came with the answer. */
export function orderListSummary(info: BillListInfo, page: readonly CountedBill[], decimals: unknown): OrderListSummary {
  return {
    total: info.totalRecords ?? page.length,
    totalSales: info.netSales ?? netSales(page, decimals),
    pending: info.pendingCount ?? unpaidSalesCount(page),
    refunds: info.refundCount ?? refundCount(page),
  };
}

export const formatAverageOrder = (
  { averageOrder }: Pick<Customer, 'averageOrder'>,
  format: (amount: number) => string,
): string => (averageOrder === null ? '—' : format(averageOrder));
