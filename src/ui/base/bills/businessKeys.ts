// One computer may serve several businesses of an account. Each keeps its open work under keys of its own, such as "heldOrders:12".

import { readBusinesses } from '../../../rules/session/businesses.ts';
import { type JsonRecord, parseRecord } from '../../../rules/values.ts';
import { type PageStore, readStoredJson } from '../pageStore.ts';
import { StorageKey } from '../storageKeys.ts';

export interface BusinessKeys {
  /** Empty when none is chosen. */
  currentBusinessId(): string;
  setCurrentBusinessId(id: unknown): void;
  /** Null when no business is chosen. */
  scopedKey(base: string): string | null;
}

/** The keys that a sign-out keeps for the account's other businesses. */
export const BILL_KEY_BASES = Object.freeze([
  StorageKey.HELD_ORDERS,
  'counterPosBillTabs',
  'counterPosBillData',
  'counterPosActiveTab',
] as const);

/** Everything that is stored on this computer alone and belongs to one business. */
export const BUSINESS_DATA_KEYS = Object.freeze([...BILL_KEY_BASES, 'posTables', 'posSalesPageFavourites'] as const);

/** The decimal text of an id above 0, else empty. */
export function normalizeBusinessId(id: unknown): string {
  const number = id === null || id === '' ? 0 : Number(id);
  return Number.isInteger(number) && number > 0 ? String(number) : '';
}

export function createBusinessKeys(store: PageStore): BusinessKeys {
  const setCurrentBusinessId = (id: unknown) => {
    const text = normalizeBusinessId(id);
    if (text !== '') store.set(StorageKey.BUSINESS_ID, text);
  };

  function currentBusinessId(): string {
    const stored = normalizeBusinessId(store.get(StorageKey.BUSINESS_ID));
    if (stored !== '') return stored;
    const businesses = readBusinesses(readStoredJson(store, StorageKey.BUSINESSES));
    const chosen = businesses.find(({ selected }) => selected) ?? businesses[0];
    const id = normalizeBusinessId(chosen?.businessId);
    setCurrentBusinessId(id);
    return id;
  }

  return Object.freeze<BusinessKeys>({
    currentBusinessId,
    setCurrentBusinessId,
    scopedKey(base) {
      const id = currentBusinessId();
      return id === '' ? null : `${base}:${id}`;
    },
  });
}

/** The ids of the account's other businesses, whose work a sign-out leaves as it is. */
export function otherBusinessIds(store: PageStore): readonly string[] {
  const listed = readStoredJson(store, StorageKey.BUSINESSES);
  const ids = Array.isArray(listed)
    ? readBusinesses(listed).map(({ businessId }) => businessId)
    : Object.keys(shopDataOwnersIn(store));
  const current = normalizeBusinessId(store.get(StorageKey.BUSINESS_ID));
  return [...new Set(ids.map(normalizeBusinessId))].filter((id) => id !== '' && id !== current);
}

export const SHOP_DATA_OWNERS = 'shopDataOwners';

/** The owner of each business's data, by the business's id; `shopDataOwners.ts` maintains it. */
export const shopDataOwnersIn = (store: PageStore): JsonRecord => parseRecord(store.get(SHOP_DATA_OWNERS));
