// Reads and sorts the shops of an account, and finds the current one.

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

/** Parses a stored list; null when it can't be read. */
export function storedList(store: PageStore, key: StorageKey): readonly unknown[] | null {
  const value = readStoredJson(store, key);
  return Array.isArray(value) ? value : null;
}

/** Adds a shop to the list, which is sorted by name, replacing one with the same id. */
export function withBusiness(businesses: readonly Business[], added: Business): readonly Business[] {
  const others = businesses.filter(({ businessId }) => businessId !== added.businessId);
  return [...others, added].sort((a, b) => a.businessName.localeCompare(b.businessName));
}
