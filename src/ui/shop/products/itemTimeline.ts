// What happened to one product: deliveries, counts, sales and refunds, newest first. Several lines of one bill are shown as one event.

import { cleanSum } from '../../../rules/rounding.ts';
import { type ItemTimelineEntry, TimelineKind } from '../../../rules/shop/products/timelineEntry.ts';
import { parseServerDate } from '../../base/days/serverDate.ts';
import type { DayRange } from './timelineRange.ts';

export interface TimelineSummary {
  readonly unitsSold: number;
  readonly revenue: number;
  readonly bills: number;
}

/** The number of entries that are shown at first, and added each time the user asks for more. */
export const TIMELINE_STEP = 30;
/** The rows of one request, and the most requests. */
export const TIMELINE_PAGE_SIZE = 500;
export const TIMELINE_MAX_PAGES = 6;

const RECEIPT_TAIL = 9;
const ORDER: readonly TimelineKind[] = Object.values(TimelineKind);

const exact = (amount: number) => cleanSum(amount, 3);
const isBill = ({ kind }: ItemTimelineEntry) => kind === TimelineKind.SALE || kind === TimelineKind.REFUND;

const timeOf = ({ at }: ItemTimelineEntry) => parseServerDate(at)?.getTime() ?? 0;

/** Makes one entry of all lines that a receipt sold, and one of all that it refunded, at the time of the first line. */
export function mergeReceiptEntries(entries: readonly ItemTimelineEntry[]): readonly ItemTimelineEntry[] {
  const merged = new Map<string, ItemTimelineEntry>();
  for (const entry of entries) {
    const key = `${entry.kind} ${entry.receiptNumber ?? ''}`;
    const first = merged.get(key);
    merged.set(
      key,
      first
        ? {
            ...first,
            quantity: exact(first.quantity + entry.quantity),
            amount: exact(first.amount + entry.amount),
            at: timeOf(entry) < timeOf(first) ? entry.at : first.at,
          }
        : entry,
    );
  }
  return [...merged.values()];
}

/** `toDateKey` gives the day in the shop's time zone. */
export function timelineOf(
  entries: readonly ItemTimelineEntry[],
  { fromKey, toKey }: DayRange,
  toDateKey: (at: Date) => string | null,
): readonly ItemTimelineEntry[] {
  const isInRange = ({ at }: ItemTimelineEntry) => {
    const moment = parseServerDate(at);
    const day = moment && toDateKey(moment);
    return day !== null && fromKey <= day && day <= toKey;
  };
  return [...mergeReceiptEntries(entries.filter(isBill)), ...entries.filter((entry) => !isBill(entry))]
    .filter(isInRange)
    .sort((a, b) => timeOf(b) - timeOf(a) || ORDER.indexOf(a.kind) - ORDER.indexOf(b.kind));
}

export function timelineSummary(entries: readonly ItemTimelineEntry[]): TimelineSummary {
  const of = (kind: TimelineKind) => entries.filter((entry) => entry.kind === kind);
  const total = (field: 'quantity' | 'amount', kind: TimelineKind) => of(kind).reduce((sum, entry) => sum + entry[field], 0);
  const net = (field: 'quantity' | 'amount') => exact(total(field, TimelineKind.SALE) - total(field, TimelineKind.REFUND));
  const receipts = new Set(of(TimelineKind.SALE).flatMap(({ receiptNumber }) => receiptNumber ?? []));
  return { unitsSold: net('quantity'), revenue: net('amount'), bills: receipts.size };
}

/** Null when the cost is not known. */
export const timelineProfit = ({ revenue, unitsSold }: TimelineSummary, cost: number): number | null =>
  cost > 0 ? exact(revenue - unitsSold * cost) : null;

/** Shortens the long numbers of older tills to their end, which is where they differ. */
export const shortReceiptNo = (receiptNumber: string): string =>
  receiptNumber.length <= RECEIPT_TAIL + 1 ? receiptNumber : `…${receiptNumber.slice(-RECEIPT_TAIL)}`;
