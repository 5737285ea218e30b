// A map link to the place of delivery. The customer writes it and a cashier clicks it, so only the characters and the address
// that such a link may have are accepted.

import { MAPS_ADDRESS, MAPS_ADDRESS_LENGTH } from '../../../contracts/outsideHosts.ts';

const NEVER_IN_A_LINK = /[\s\u0000-\u001f\u007f<>"'`\\]/;

/** Null for anything but a link to the maps. */
export function safeMapsLink(value: unknown): string | null {
  const text = typeof value === 'string' ? value.trim() : '';
  if (text.length > MAPS_ADDRESS_LENGTH || !text.startsWith(MAPS_ADDRESS) || NEVER_IN_A_LINK.test(text)) return null;
  // ".." may have led out of the maps address. The oldest browsers of a till have no URL.parse.
  return URL.canParse(text) && new URL(text).href.startsWith(MAPS_ADDRESS) ? text : null;
}
