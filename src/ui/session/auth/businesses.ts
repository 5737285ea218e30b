// The shops that an account may work in, and the one that is at hand.

import type { Business } from '../../../rules/session/businesses.ts';
import { type PageStore, readStoredJson } from '../../base/pageStore.ts';
import { StorageKey } from '../../base/storageKeys.ts';

/** The stored one, else the one that was chosen last, else the first. */
export function pickBusiness(store: PageStore, businesses: readonly Business[]): Business | null {
  const stored = Number(store.get(StorageKey.BUSINESS_ID));
  return (
    businesses.find(({ businessId }) => businessId === stored) ??
    businesses.find(({ selected }) => selected) ??
    businesses[0] ??
    null
  );
}

/** What was stored is somebody's list of shops; null when it can't be read. */
export function storedList(store: PageStore, key: StorageKey): readonly unknown[] | null {
  const value = readStoredJson(store, key);
  return Array.isArray(value) ? value : null;
}

/** A new shop among the others, in the order of their names; one with its id is the same shop. */
export function withBusiness(businesses: readonly Business[], added: Business): readonly Business[] {
  const others = businesses.filter(({ businessId }) => businessId !== added.businessId);
  return [...others, added].sort((a, b) => a.businessName.localeCompare(b.businessName));
}
