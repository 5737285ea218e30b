// Customers to whom an offer can be sent one at a time, as the server lists them, and what the list says when nobody is on it.

import { isRecord, type JsonRecord, numberOf, recordsOf } from '../../../../rules/values.ts';

export const OffersFilter = Object.freeze({ ALL: 'all', BIRTHDAYS: 'birthdaysToday' });
export type OffersFilter = (typeof OffersFilter)[keyof typeof OffersFilter];

export type OffersListState = 'ready' | 'emptyNoPhone' | 'emptyBirthdays' | 'emptySearch' | 'offline' | 'error';

export interface OffersAudienceItem {
  readonly customerId: number;
  readonly name: string;
  readonly phone: string;
  /** Digits; empty without one that could be dialled. */
  readonly waNumber: string;
  readonly optedOut: boolean;
  readonly birthdayToday: boolean;
}

export interface OffersAudienceReply {
  readonly items: readonly OffersAudienceItem[];
  readonly withPhone: number;
  readonly skippedNoPhone: number;
  readonly optedOut: number;
  readonly hasMore: boolean;
  readonly shopName: string;
  readonly storeSlug: string;
}

export interface AudienceQuestion {
  readonly filter: OffersFilter;
  readonly search: string;
}

export interface AudienceAnswer {
  readonly state: OffersListState;
  readonly data: OffersAudienceReply | null;
}

const words = (value: unknown) => String(value ?? '');

const itemOf = ({ customerId, name, phone, waNumber, optedOut, birthdayToday }: JsonRecord): OffersAudienceItem => ({
  customerId: numberOf(customerId),
  name: words(name),
  phone: words(phone),
  waNumber: words(waNumber),
  optedOut: optedOut === true,
  birthdayToday: birthdayToday === true,
});

export function offersAudienceState({ data }: JsonRecord, { filter, search }: AudienceQuestion): AudienceAnswer {
  if (!isRecord(data) || !Array.isArray(data.items)) return { state: 'error', data: null };
  const audience: OffersAudienceReply = {
    items: recordsOf(data.items).map(itemOf),
    withPhone: numberOf(data.withPhone),
    skippedNoPhone: numberOf(data.skippedNoPhone),
    optedOut: numberOf(data.optedOut),
    hasMore: data.hasMore === true,
    shopName: words(data.shopName),
    storeSlug: words(data.storeSlug),
  };
  const isSearch = search.trim() !== '';
  const isBirthdays = filter === OffersFilter.BIRTHDAYS;
  if (data.total === 0 || audience.items.length === 0) {
    const nobody = isBirthdays ? 'emptyBirthdays' : 'emptyNoPhone';
    return { state: isSearch ? 'emptySearch' : nobody, data: audience };
  }
  const nobodyHasPhone = !isSearch && !isBirthdays && audience.withPhone <= 0 && audience.optedOut <= 0;
  return { state: nobodyHasPhone ? 'emptyNoPhone' : 'ready', data: audience };
}

export interface OfferRowStatus {
  readonly canSend: boolean;
  /** Why not. */
  readonly statusKey: 'optedOut' | 'skipped' | null;
}

export function offerRowStatus({ waNumber, optedOut }: Pick<OffersAudienceItem, 'waNumber' | 'optedOut'>): OfferRowStatus {
  if (waNumber === '') return { canSend: false, statusKey: 'skipped' };
  return optedOut ? { canSend: false, statusKey: 'optedOut' } : { canSend: true, statusKey: null };
}
