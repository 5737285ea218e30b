// Where an order goes, as the customer wrote it, and how it stands in the note of the bill: the courier reads it there.

import type { Fields } from '../../../contracts/records.ts';
import { isRecord, text } from '../../values.ts';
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

/** Each part from the first record that has it: the cart, the order's page and its row know more or less. Null when there is nothing. */
export function onlineOrderDelivery(...orders: readonly (Fields<'delivery'> | null)[]): Delivery | null {
  const told = orders.map((order) => order?.delivery).filter(isRecord);
  const first = (part: 'addressLine' | 'landmark' | 'mapsUrl') =>
    told.map((one) => text(one[part])).find((value) => value !== null);
  const delivery = {
    addressLine: cleanLine(first('addressLine'), ADDRESS_LENGTH),
    landmark: cleanLine(first('landmark'), LANDMARK_LENGTH),
    mapsUrl: safeMapsLink(first('mapsUrl')),
  };
  return delivery.addressLine || delivery.landmark || delivery.mapsUrl ? delivery : null;
}

export const deliveryText = (delivery: Delivery | null): string =>
  [delivery?.addressLine, delivery?.landmark].filter(Boolean).join(', ');

/** The address is never cut for the sake of the words before it. */
export function noteWithDelivery(note: unknown, delivery: Delivery | null): string {
  const written = String(note ?? '').trim();
  const address = deliveryText(delivery);
  const hasOne = written.toLowerCase().includes(DELIVERY_MARKER.toLowerCase());
  if (address === '' || hasOne) return written.slice(0, NOTE_LENGTH);
  const line = `${DELIVERY_MARKER} ${address}`;
  const room = NOTE_LENGTH - line.length - BETWEEN_NOTES.length;
  return written === '' ? line : `${written.slice(0, room).trim()}${BETWEEN_NOTES}${line}`;
}
