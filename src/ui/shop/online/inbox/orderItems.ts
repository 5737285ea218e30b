import type { OnlineOrderItem } from '../../../../rules/shop/online/onlineOrderRecord.ts';

const LITRES = new Set(['l', 'lt', 'ltr', 'ltrs', 'litre', 'liter']);

/** "2 ×", "1.5 kg", "3 L". */
export function quantityText({ quantity, unit }: Pick<OnlineOrderItem, 'quantity' | 'unit'>): string {
  if (unit === '') return `${quantity} ×`;
  return `${quantity} ${LITRES.has(unit) ? 'L' : unit}`;
}

const EVENTS = {
  billStarted: 'eventBillStarted',
  billedTwice: 'eventBilledTwice',
  billedAfterClose: 'eventBilledAfterClose',
  noPermissionLink: 'eventNoPermissionLink',
  blocked: 'eventBlocked',
} as const;

/** The text for an event that changed no status. */
export const onlineOrderEventWordKey = (kind: string | null) =>
  Object.entries(EVENTS).find(([known]) => known === kind)?.[1] ?? 'eventOther';
