// The server's suggestions of what to reorder.

import { type JsonRecord, numberOf, numberOrNull, recordOf, recordsOf, text, trimmedTextOf } from '../../values.ts';
import { normalizeReorderSettings, type ReorderSettings } from './reorderSettings.ts';

export interface ReorderItem {
  readonly productId: string;
  readonly title: string;
  /** "kg"; may be empty. */
  readonly unit: string;
  readonly stock: number;
  readonly avgPerDay: number;
  /** Null when the server can't tell. */
  readonly daysLeft: number | null;
  readonly suggestQty: number;
  readonly reason: string;
  /** The stock at which the shop wants to be reminded. */
  readonly lowStockAlert: number;
  readonly saleCount: number;
  readonly estCost: number | null;
  /** The cost as a text of the server. */
  readonly estCostDisplay: string | null;
}

export interface ReorderReply {
  readonly state: string;
  readonly items: readonly ReorderItem[];
  readonly settings: ReorderSettings;
  readonly canSeeCost: boolean;
  readonly canEditSettings: boolean;
  readonly totalEstCostDisplay: string | null;
  readonly generatedAtUtc: string | null;
}

const readItem = (item: JsonRecord): ReorderItem => ({
  productId: String(item.productId ?? ''),
  title: String(item.title ?? ''),
  unit: trimmedTextOf(item.unit),
  stock: numberOf(item.stock),
  avgPerDay: numberOf(item.avgPerDay),
  daysLeft: numberOrNull(item.daysLeft),
  suggestQty: numberOf(item.suggestQty),
  reason: String(item.reason ?? ''),
  lowStockAlert: numberOf(item.lowStockAlert),
  saleCount: numberOf(item.saleCount),
  estCost: numberOrNull(item.estCost),
  estCostDisplay: text(item.estCostDisplay),
});

/** Null when the answer holds no list. */
export function readReorderReply(data: unknown): ReorderReply | null {
  const reply = recordOf(data);
  if (!Array.isArray(reply.items)) return null;
  return {
    state: String(reply.state ?? ''),
    items: recordsOf(reply.items).map(readItem),
    settings: normalizeReorderSettings(reply.settings),
    canSeeCost: reply.canSeeCost === true,
    canEditSettings: reply.canEditSettings === true,
    totalEstCostDisplay: text(reply.totalEstCostDisplay),
    generatedAtUtc: text(reply.generatedAtUtc),
  };
}
