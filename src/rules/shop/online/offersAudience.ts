// Customers to whom an offer can be sent one at a time, as the server lists them. It tells of them only what a chat needs.

import { isRecord, type JsonRecord, numberOf, recordsOf } from '../../values.ts';

const words = (value: unknown) => String(value ?? '');

const itemOf = ({ customerId, name, phone, waNumber, optedOut, birthdayToday }: JsonRecord) => ({
  customerId: numberOf(customerId),
  name: words(name),
  phone: words(phone),
  /** Digits; empty without one that could be dialled. */
  waNumber: words(waNumber),
  optedOut: optedOut === true,
  birthdayToday: birthdayToday === true,
});
export type OffersAudienceItem = ReturnType<typeof itemOf>;

/** Null when the answer holds no list. */
export function readOffersAudience(data: unknown) {
  if (!isRecord(data) || !Array.isArray(data.items)) return null;
  return {
    items: recordsOf(data.items).map(itemOf),
    withPhone: numberOf(data.withPhone),
    skippedNoPhone: numberOf(data.skippedNoPhone),
    optedOut: numberOf(data.optedOut),
    hasMore: data.hasMore === true,
    shopName: words(data.shopName),
    storeSlug: words(data.storeSlug),
  };
}
export type OffersAudience = NonNullable<ReturnType<typeof readOffersAudience>>;
