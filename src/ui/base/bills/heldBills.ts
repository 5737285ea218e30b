// Bills that were put aside. They exist on this computer alone, so a failure to store the list must be reported: the cashier would
// otherwise clear the cart, and the bill would be lost.

import { type PageStore, readStoredJson } from '../pageStore.ts';
import { StorageKey } from '../storageKeys.ts';
import type { BusinessKeys } from './businessKeys.ts';
import { type HeldBill, readHeldBills } from './storedBills.ts';

export interface HeldBills {
  loadHeldBills(): readonly HeldBill[];
  /** Stores the whole list. Throws when that fails; the old list then stays. */
  saveHeldBills(bills: readonly HeldBill[]): void;
}

export class NoBusinessError extends Error {
  override readonly name = 'NoBusinessError';
  constructor() {
    super('No business selected: the bill was not saved');
  }
}

class HeldBillsFullError extends Error {
  override readonly name = 'HeldBillsFullError';
  constructor() {
    super('Too many held bills on this computer: the bill was not saved');
  }
}

/** Keys under which older versions stored the bills when they didn't know the business. */
const BROKEN_KEYS = ['', 'null', 'undefined', '0', 'NaN'].map((id) => `${StorageKey.HELD_ORDERS}:${id}`);

const writtenList = (bills: readonly HeldBill[]) => JSON.stringify(bills.map(({ record }) => record));

export function createHeldBills(store: PageStore, { scopedKey }: Pick<BusinessKeys, 'scopedKey'>): HeldBills {
  const listAt = (key: string) => readHeldBills(readStoredJson(store, key));

  /** A bill whose id is in the list already is skipped: an earlier start has copied it. */
  function mergeHeldBillsInto(key: string, from: string): void {
    const bills = listAt(key);
    const known = new Set(bills.map(({ holdId }) => holdId));
    const merged = writtenList([...bills, ...listAt(from).filter(({ holdId }) => !known.has(holdId))]);
    if (store.set(key, merged)) store.remove(from);
  }

  /** A text that can't be read as a list is moved unchanged, unless there is already something under the new key. */
  function moveInto(key: string, from: string): void {
    const stored = store.get(from);
    if (stored === null) return;
    if (Array.isArray(readStoredJson(store, from))) mergeHeldBillsInto(key, from);
    else if (store.get(key) === null && store.set(key, stored)) store.remove(from);
  }

  return Object.freeze<HeldBills>({
    loadHeldBills() {
      const key = scopedKey(StorageKey.HELD_ORDERS);
      if (key === null) return [];
      for (const from of [StorageKey.HELD_ORDERS, ...BROKEN_KEYS]) moveInto(key, from);
      return listAt(key);
    },
    saveHeldBills(bills) {
      const key = scopedKey(StorageKey.HELD_ORDERS);
      if (key === null) throw new NoBusinessError();
      if (!store.set(key, writtenList(bills))) throw new HeldBillsFullError();
    },
  });
}
