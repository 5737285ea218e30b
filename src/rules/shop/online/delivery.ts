// Where an order goes, as the customer wrote it, and how it stands in the note of the bill: the courier reads it there.

import { isRecord } from '../../values.ts';
import { safeMapsLink } from './mapsLink.ts';
import { BETWEEN_NOTES, cleanLine, DELIVERY_MARKER } from './orderNotes.ts';

export interface Delivery {
  readonly addressLine: string;
  readonly landmark: string;
  readonly mapsUrl: string | null;
}

const ADDRESS_LENGTH = 250;
const LANDMARK_LENGTH = 120;
const NOTE_LENGTH = 500;

/** Null when there is nothing to go by: a bare position leads nowhere. */
export function readDelivery(told: unknown): Delivery | null {
  if (!isRecord(told)) return null;
  const delivery = {
    addressLine: cleanLine(told.addressLine, ADDRESS_LENGTH),
    landmark: cleanLine(told.landmark, LANDMARK_LENGTH),
    mapsUrl: safeMapsLink(told.mapsUrl),
  };
  return delivery.addressLine || delivery.landmark || delivery.mapsUrl ? delivery : null;
}

/** Each part from the first that has it: the cart, the order's page and its row know more or less. */
export function onlineOrderDelivery(...told: readonly (Delivery | null | undefined)[]): Delivery | null {
  const known = told.filter((one) => one != null);
  const first = (part: 'addressLine' | 'landmark') => known.find((one) => one[part] !== '')?.[part] ?? '';
  const mapsUrl = known.find((one) => one.mapsUrl !== null)?.mapsUrl ?? null;
  return known.length === 0 ? null : { addressLine: first('addressLine'), landmark: first('landmark'), mapsUrl };
}

export const deliveryText = (delivery: Delivery | null): string =>
  [delivery?.addressLine, delivery?.landmark].filter(Boolean).join(', ');

/** The address is never cut for the sake of the words before it. */
export function noteWithDelivery(note: string, delivery: Delivery | null): string {
  const written = note.trim();
  const address = deliveryText(delivery);
  const hasOne = written.toLowerCase().includes(DELIVERY_MARKER.toLowerCase());
  if (address === '' || hasOne) return written.slice(0, NOTE_LENGTH);
  const line = `${DELIVERY_MARKER} ${address}`;
  const room = NOTE_LENGTH - line.length - BETWEEN_NOTES.length;
  return written === '' ? line : `${written.slice(0, room).trim()}${BETWEEN_NOTES}${line}`;
}
