// The reorder list in words: on the screen, in a message and on paper.

import type { ReorderItem, ReorderReply } from '../../../../../rules/shop/reports/reorderReply.ts';
import type { ReorderSettings } from '../../../../../rules/shop/reports/reorderSettings.ts';
import type { BidiIsolate } from '../../../../base/numbers/bidi.ts';
import { formatQuantity } from '../../../../base/numbers/digits.ts';
import { reorderText } from '../../../../locales/features/reorder.ts';
import type { Translate } from '../../../../locales/translate.ts';

export interface PrintedReorderList {
  readonly reply: ReorderReply;
  /** The day on which the list is printed. */
  readonly day: string;
  readonly t: Translate;
  readonly formatMoney: (amount: unknown) => string;
}

export const quantityWithUnit = (quantity: number, { unit }: Pick<ReorderItem, 'unit'>): string =>
  unit === '' ? formatQuantity(quantity) : `${formatQuantity(quantity)} ${unit}`;

export function lastsText(t: Translate, daysLeft: number | null): string {
  if (daysLeft === null) return reorderText(t, 'lastsNone');
  return daysLeft === 1 ? reorderText(t, 'lastsOneDay') : reorderText(t, 'lastsDays', { n: formatQuantity(daysLeft) });
}

export const costText = (
  { estCost, estCostDisplay }: Pick<ReorderItem, 'estCost' | 'estCostDisplay'>,
  formatMoney: (amount: unknown) => string,
): string => estCostDisplay ?? (estCost === null ? '—' : formatMoney(estCost));

/** Why an item is on the list. `isolate` keeps "3 kg" in order among Arabic words. */
export function reorderWhyText(t: Translate, item: ReorderItem, settings: ReorderSettings, isolate: BidiIsolate): string {
  const quantity = (of: number) => isolate(quantityWithUnit(of, item));
  const { leadDays: lead, coverDays: cover, safetyDays: safety, windowDays: window } = settings;
  const [stock, buy] = [quantity(item.stock), quantity(item.suggestQty)];
  if (item.reason === 'noSales') {
    return reorderText(t, 'whyNoSales', { window, stock, alert: formatQuantity(item.lowStockAlert), buy });
  }
  if (item.reason === 'notEnoughSales') return reorderText(t, 'whyNotEnough', { count: item.saleCount, window, stock, buy });
  const pace = { perDay: quantity(item.avgPerDay), stock, buy, total: lead + cover + safety, lead, cover, safety };
  return item.daysLeft === null
    ? reorderText(t, 'whyLowNoDays', pace)
    : reorderText(t, 'whyLow', { ...pace, days: formatQuantity(item.daysLeft) });
}

/** Null for a user who may not see costs. */
export const totalCostOf = ({ canSeeCost, totalEstCostDisplay }: ReorderReply): string | null =>
  canSeeCost ? totalEstCostDisplay : null;

/** The list as a message to the supplier. */
export function reorderShareText(t: Translate, reply: ReorderReply, shopName: string, date: string): string {
  const head = [reorderText(t, 'shareTitle'), shopName.trim(), date].filter(Boolean).join(' - ');
  const lines = reply.items.map((item, at) => {
    const cost = reply.canSeeCost && item.estCostDisplay !== null ? ` (${item.estCostDisplay})` : '';
    return `${at + 1}. ${item.title} - ${quantityWithUnit(item.suggestQty, item)}${cost}`;
  });
  const total = totalCostOf(reply);
  return [head, ...lines, ...(total === null ? [] : [`${reorderText(t, 'total')}: ${total}`])].join('\n');
}
