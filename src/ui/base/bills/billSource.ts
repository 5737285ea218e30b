// Names where a bill came from, for lists and details.

import { OrderSource, sourceFilterOf } from '../../../rules/shop/billing/orderSource.ts';
import type { Bill, BillHead } from '../../../rules/shop/receipts/billRecord.ts';
import type { Translate } from '../../locales/translate.ts';

/** A bill, or a row of a report that names one. */
export type SourcedBill = Pick<BillHead, 'orderSource' | 'onlineOrderNo'>;

/** The choices of a list's filter. */
export const BILL_SOURCE_FILTER_OPTIONS = Object.freeze([
  { value: '', labelKey: 'orders.sourceAll' },
  { value: `${OrderSource.COUNTER}`, labelKey: 'orders.sourceCounter' },
  { value: `${OrderSource.ONLINE}`, labelKey: 'orders.sourceOnline' },
] as const);

/** Null when the bill came neither from the counter nor from the online store. */
export function billSourceLabel({ orderSource, onlineOrderNo: number }: SourcedBill, t: Translate): string | null {
  if (orderSource === null || orderSource === OrderSource.COUNTER) return t('orders.sourceCounter');
  if (orderSource !== OrderSource.ONLINE) return null;
  return number === null ? t('orders.sourceOnlineOrderPlain') : t('orders.sourceOnlineOrder', { number });
}

/** A short label for a row; null when the bill is not known to come from the online store. */
export function onlineBillBadge({ orderSource, onlineOrderNo: number }: SourcedBill, t: Translate): string | null {
  if (orderSource !== OrderSource.ONLINE) return null;
  return number === null ? t('orders.sourceOnline') : t('orders.onlineBadgeNo', { number });
}

export function filterBillsBySource<Sourced extends SourcedBill>(bills: readonly Sourced[], chosen: string): readonly Sourced[] {
  const source = sourceFilterOf({ orderSource: chosen });
  return source === null ? bills : bills.filter(({ orderSource }) => (orderSource ?? OrderSource.COUNTER) === source);
}

/** A refund that is loaded by its id may lack the number of its online order, while the same refund in a list has it. */
export const lacksOnlineOrderNo = ({ isRefund, orderSource, onlineOrderNo }: Bill): boolean =>
  isRefund && orderSource === OrderSource.ONLINE && onlineOrderNo === null;

export function withOnlineOrderNumber(bill: Bill, listed: readonly BillHead[]): Bill {
  const same = listed.find(({ salesOrderId }) => salesOrderId !== null && salesOrderId === bill.salesOrderId);
  return lacksOnlineOrderNo(bill) && same ? { ...bill, onlineOrderNo: same.onlineOrderNo } : bill;
}
