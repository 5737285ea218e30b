// The delivery address of an order as the customer wrote it, and how it is written into the note of the bill, where the courier
// reads it.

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

/** Null without an address, a landmark and a map link: coordinates alone don't help the courier. */
export function readDelivery(told: unknown): Delivery | null {
  if (!isRecord(told)) return null;
  const delivery = {
    addressLine: cleanLine(told.addressLine, ADDRESS_LENGTH),
    landmark: cleanLine(told.landmark, LANDMARK_LENGTH),
    mapsUrl: safeMapsLink(told.mapsUrl),
  };
  return delivery.addressLine || delivery.landmark || delivery.mapsUrl ? delivery : null;
}

/** Takes each part from the first source that has it: the cart, the order's page and its row in the list know different ones. */
export function onlineOrderDelivery(...told: readonly (Delivery | null | undefined)[]): Delivery | null {
  const known = told.filter((one) => one != null);
  const first = (part: 'addressLine' | 'landmark') => known.find((one) => one[part] !== '')?.[part] ?? '';
  const mapsUrl = known.find((one) => one.mapsUrl !== null)?.mapsUrl ?? null;
  return known.length === 0 ? null : { addressLine: first('addressLine'), landmark: first('landmark'), mapsUrl };
}

export const deliveryText = (delivery: Delivery | null): string =>
  [delivery?.addressLine, delivery?.landmark].filter(Boolean).join(', ');

/** Adds the address to the note. When they don't fit together, the note is cut, never the address. */
export function noteWithDelivery(note: string, delivery: Delivery | null): string {
  const written = note.trim();
  const address = deliveryText(delivery);
  const hasOne = written.toLowerCase().includes(DELIVERY_MARKER.toLowerCase());
  if (address === '' || hasOne) return written.slice(0, NOTE_LENGTH);
  const line = `${DELIVERY_MARKER} ${address}`;
  const room = NOTE_LENGTH - line.length - BETWEEN_NOTES.length;
  return written === '' ? line : `${written.slice(0, room).trim()}${BETWEEN_NOTES}${line}`;
}
