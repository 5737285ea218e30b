// One event in the history of a product's stock. The server identifies some events by their type, some by their reason, and some
// only by whether the stock rose or fell.

import type { Fields } from '../../../contracts/records.ts';
import { roundMoney } from '../../rounding.ts';
import { numberOf, numberOrNull, text, trimmedTextOf, trimmedTextOrNull } from '../../values.ts';

/** In the order in which events of the same moment are shown. */
export const TimelineKind = Object.freeze({
  SALE: 'sale',
  REFUND: 'refund',
  STOCK_ADDED: 'stockAdded',
  STOCK_REDUCED: 'stockReduced',
  COUNT_SET: 'countSet',
});
export type TimelineKind = (typeof TimelineKind)[keyof typeof TimelineKind];

export interface ItemTimelineEntry {
  readonly kind: TimelineKind;
  /** As the server writes it. */
  readonly at: string;
  /** Never negative; `kind` tells the direction. */
  readonly quantity: number;
  readonly amount: number;
  readonly receiptNumber: string | null;
  readonly reason: string | null;
  readonly createdBy: string | null;
  /** The counted stock; null when the event was no count. */
  readonly countedQuantity: number | null;
}

type StockHistoryRow = Fields<
  | 'type'
  | 'orderNumber'
  | 'quantity'
  | 'netPrice'
  | 'reason'
  | 'description'
  | 'runningQty'
  | 'createdDate'
  | 'stockDate'
  | 'createdBy'
  | 'userName'
>;

const word = (value: unknown) => trimmedTextOf(value).toLowerCase();

export function readTimelineEntry(row: StockHistoryRow): ItemTimelineEntry {
  const type = word(row.type);
  const moved = numberOf(row.quantity);
  const orderNumber = trimmedTextOrNull(row.orderNumber);
  const by = text(row.createdBy) ?? text(row.userName);
  const entry = {
    at: String(row.createdDate ?? row.stockDate ?? ''),
    quantity: roundMoney(Math.abs(moved), 3),
    amount: 0,
    receiptNumber: null,
    reason: null,
    createdBy: word(by) === 'n/a' ? null : by,
    countedQuantity: null,
  };

  if (orderNumber !== null || type === 'sales order' || type === 'sales return') {
    const isReturned = type === 'sales return' || moved > 0;
    return {
      ...entry,
      kind: isReturned ? TimelineKind.REFUND : TimelineKind.SALE,
      amount: roundMoney(Math.abs(numberOf(row.netPrice)), 3),
      receiptNumber: orderNumber,
    };
  }
  const reason = text(row.reason) ?? text(row.description);
  if (word(reason) === 'count fix') {
    return { ...entry, kind: TimelineKind.COUNT_SET, reason, countedQuantity: numberOrNull(row.runningQty) };
  }
  const isReduced = type === 'reduce stock' || moved < 0;
  return {
    ...entry,
    kind: isReduced ? TimelineKind.STOCK_REDUCED : TimelineKind.STOCK_ADDED,
    reason: reason ?? (type === 'opening stock' ? text(row.type) : null),
  };
}
