// Who gets an offer, and what the list says when it is empty.

import type { OffersAudience, OffersAudienceItem } from '../../../../rules/shop/online/offersAudience.ts';

export const OffersFilter = Object.freeze({ ALL: 'all', BIRTHDAYS: 'birthdaysToday' });
export type OffersFilter = (typeof OffersFilter)[keyof typeof OffersFilter];

export type OffersListState = 'ready' | 'emptyNoPhone' | 'emptyBirthdays' | 'emptySearch' | 'offline' | 'error';

export interface AudienceQuestion {
  readonly filter: OffersFilter;
  readonly search: string;
}

export function offersAudienceState(audience: OffersAudience | null, { filter, search }: AudienceQuestion): OffersListState {
  if (!audience) return 'error';
  const isSearch = search.trim() !== '';
  const isBirthdays = filter === OffersFilter.BIRTHDAYS;
  if (audience.items.length === 0) {
    const nobody = isBirthdays ? 'emptyBirthdays' : 'emptyNoPhone';
    return isSearch ? 'emptySearch' : nobody;
  }
  return !isSearch && !isBirthdays && audience.withPhone <= 0 && audience.optedOut <= 0 ? 'emptyNoPhone' : 'ready';
}

export interface OfferRowStatus {
  readonly canSend: boolean;
  /** Why not; null when he can be sent the offer. */
  readonly statusKey: 'optedOut' | 'skipped' | null;
}

export function offerRowStatus({ waNumber, optedOut }: Pick<OffersAudienceItem, 'waNumber' | 'optedOut'>): OfferRowStatus {
  if (waNumber === '') return { canSend: false, statusKey: 'skipped' };
  return optedOut ? { canSend: false, statusKey: 'optedOut' } : { canSend: true, statusKey: null };
}
