import { roundQuantity } from '../../../../rules/rounding.ts';
import { numberOf, text } from '../../../../rules/values.ts';

const LITRES = new Set(['l', 'lt', 'ltr', 'ltrs', 'litre', 'liter']);

/** "2 ×", "1.5 kg", "3 L". */
export function quantityText({ qty, unit }: { readonly qty?: unknown; readonly unit?: unknown }): string {
  const amount = roundQuantity(numberOf(qty));
  const unitText = (text(unit) ?? '').toLowerCase();
  if (unitText === '') return `${amount} ×`;
  return `${amount} ${LITRES.has(unitText) ? 'L' : unitText}`;
}

const EVENTS = {
  billStarted: 'eventBillStarted',
  billedTwice: 'eventBilledTwice',
  billedAfterClose: 'eventBilledAfterClose',
  noPermissionLink: 'eventNoPermissionLink',
  blocked: 'eventBlocked',
} as const;

/** What happened to an order, when it was no step of it. */
export const onlineOrderEventWordKey = (kind: unknown) =>
  Object.entries(EVENTS).find(([known]) => known === kind)?.[1] ?? 'eventOther';
