// Where a bill came from: over the counter, or from the shop's online store. Older bills say so only in their note.

import type { BillRecord, Fields } from '../../../contracts/records.ts';
import { type JsonRecord, trimmedTextOrNull } from '../../values.ts';

/** Values from 3 on are reserved: they are kept in stored bills, but never set here. */
export const OrderSource = Object.freeze({ COUNTER: 1, ONLINE: 2 });
export type OrderSource = (typeof OrderSource)[keyof typeof OrderSource];

type NumberedBill = BillRecord & Fields<'onlineOrderNumber'>;

const ONLINE_TAG = /^\s*Online #(\d+)/;

const tagNumberOf = (json: BillRecord): string | null => ONLINE_TAG.exec(String(json.note ?? ''))?.[1] ?? null;

/** Null when the bill doesn't tell its source. */
export function statedOrderSource(json: BillRecord): number | null {
  const source = Number(json.orderSource ?? 0);
  if (Number.isInteger(source) && source >= 1) return source;
  const id = json.onlineOrderId;
  const isOnline = (id != null && id !== '' && id !== 0 && id !== '0') || tagNumberOf(json) !== null;
  return isOnline ? OrderSource.ONLINE : null;
}

export const orderSourceOf = (json: BillRecord): number => statedOrderSource(json) ?? OrderSource.COUNTER;

export function onlineOrderNoOf(json: NumberedBill): string | null {
  const stored = trimmedTextOrNull(json.onlineOrderNumber ?? json.onlineOrderNo);
  return stored === null ? tagNumberOf(json) : stored.replace(/^#/, '');
}

/** The source that a receipts list asks for; null = bills of every source. */
export function sourceFilterOf(body: JsonRecord): OrderSource | null {
  const source = Number(body.orderSource);
  return source === OrderSource.COUNTER || source === OrderSource.ONLINE ? source : null;
}
