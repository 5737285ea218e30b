// Where a bill came from, as lists and details say it.

import type { BillRecord, CloudBill } from '../../../contracts/records.ts';
import { STATUS_REFUND } from '../../../rules/shop/billing/billBody.ts';
import {
  type NumberedBill,
  OrderSource,
  onlineOrderNoOf,
  orderSourceOf,
  sourceFilterOf,
  statedOrderSource,
} from '../../../rules/shop/billing/orderSource.ts';
import type { Translate } from '../../locales/translate.ts';

/** The choices of a list's filter. */
export const BILL_SOURCE_FILTER_OPTIONS = Object.freeze([
  { value: '', labelKey: 'orders.sourceAll' },
  { value: `${OrderSource.COUNTER}`, labelKey: 'orders.sourceCounter' },
  { value: `${OrderSource.ONLINE}`, labelKey: 'orders.sourceOnline' },
] as const);

/** Null when it came from neither. */
export function billSourceLabel(bill: NumberedBill, t: Translate): string | null {
  const source = orderSourceOf(bill);
  if (source === OrderSource.COUNTER) return t('orders.sourceCounter');
  if (source !== OrderSource.ONLINE) return null;
  const number = onlineOrderNoOf(bill);
  return number === null ? t('orders.sourceOnlineOrderPlain') : t('orders.sourceOnlineOrder', { number });
}

/** Short, for a row; null for a bill that is not known to come from the online store. */
export function onlineBillBadge(bill: NumberedBill, t: Translate): string | null {
  if (statedOrderSource(bill) !== OrderSource.ONLINE) return null;
  const number = onlineOrderNoOf(bill);
  return number === null ? t('orders.sourceOnline') : t('orders.onlineBadgeNo', { number });
}

export function filterBillsBySource<Bill extends BillRecord>(bills: readonly Bill[], chosen: unknown): readonly Bill[] {
  const source = sourceFilterOf({ orderSource: chosen });
  return source === null ? bills : bills.filter((bill) => orderSourceOf(bill) === source);
}

const isRefund = ({ status, refundedSaleOrderUUID, refundedSaleOrderId, refundedInvoiceNo }: CloudBill) =>
  Number(status) === STATUS_REFUND || Boolean(refundedSaleOrderUUID || refundedSaleOrderId || refundedInvoiceNo);

/** Read by itself, a refund may lack the number of the online order that it takes back; the same refund in a list has it. */
export const lacksOnlineOrderNo = (bill: CloudBill): boolean =>
  isRefund(bill) && orderSourceOf(bill) === OrderSource.ONLINE && onlineOrderNoOf(bill) === null;

export function withOnlineOrderNumber<Bill extends CloudBill>(bill: Bill, listed: readonly BillRecord[]): Bill {
  if (!lacksOnlineOrderNo(bill)) return bill;
  const id = String(bill.salesOrderId ?? '');
  const same = id === '' ? undefined : listed.find(({ salesOrderId }) => String(salesOrderId) === id);
  const onlineOrderNo = same ? onlineOrderNoOf(same) : null;
  return onlineOrderNo === null ? bill : { ...bill, onlineOrderNo };
}
