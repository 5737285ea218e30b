// Customers to whom an offer can be sent one at a time, as the server lists them. It tells of them only what a chat needs.

import { isRecord, type JsonRecord, numberOf, recordsOf, textOf } from '../../values.ts';

export interface OffersAudienceItem {
  readonly customerId: number;
  readonly name: string;
  readonly phone: string;
  /** Digits; empty without one that could be dialled. */
  readonly waNumber: string;
  readonly optedOut: boolean;
  readonly birthdayToday: boolean;
}

export interface OffersAudience {
  readonly items: readonly OffersAudienceItem[];
  readonly withPhone: number;
  readonly skippedNoPhone: number;
  readonly optedOut: number;
  readonly hasMore: boolean;
  readonly shopName: string;
  readonly storeSlug: string;
}

const itemOf = ({ customerId, name, phone, waNumber, optedOut, birthdayToday }: JsonRecord): OffersAudienceItem => ({
  customerId: numberOf(customerId),
  name: textOf(name),
  phone: textOf(phone),
  waNumber: String(waNumber ?? ''),
  optedOut: optedOut === true,
  birthdayToday: birthdayToday === true,
});

/** Null when the answer holds no list. */
export function readOffersAudience(data: unknown): OffersAudience | null {
  if (!isRecord(data) || !Array.isArray(data.items)) return null;
  return {
    items: recordsOf(data.items).map(itemOf),
    withPhone: numberOf(data.withPhone),
    skippedNoPhone: numberOf(data.skippedNoPhone),
    optedOut: numberOf(data.optedOut),
    hasMore: data.hasMore === true,
    shopName: textOf(data.shopName),
    storeSlug: textOf(data.storeSlug),
  };
}
