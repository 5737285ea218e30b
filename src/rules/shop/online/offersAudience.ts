// The customers to whom an offer can be sent one at a time. The server's list holds only what is needed for a chat.

import { isRecord, type JsonRecord, numberOf, recordsOf, textOf } from '../../values.ts';

const readItem = ({ customerId, name, phone, waNumber, optedOut, birthdayToday }: JsonRecord) => ({
  customerId: numberOf(customerId),
  name: textOf(name),
  phone: textOf(phone),
  /** Digits only; empty without a number that can be dialled. */
  waNumber: textOf(waNumber),
  optedOut: optedOut === true,
  birthdayToday: birthdayToday === true,
});
export type OffersAudienceItem = ReturnType<typeof readItem>;

/** Null when the answer holds no list. */
export function readOffersAudience(data: unknown) {
  if (!isRecord(data) || !Array.isArray(data.items)) return null;
  return {
    items: recordsOf(data.items).map(readItem),
    withPhone: numberOf(data.withPhone),
    skippedNoPhone: numberOf(data.skippedNoPhone),
    optedOut: numberOf(data.optedOut),
    hasMore: data.hasMore === true,
    shopName: textOf(data.shopName),
    storeSlug: textOf(data.storeSlug),
  };
}
export type OffersAudience = NonNullable<ReturnType<typeof readOffersAudience>>;
