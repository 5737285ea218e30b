// Counts the work that a sign-out would leave behind: held bills, bills at the counter, the one in the cart, and items that wait to be
// uploaded. The user sees the counts and is led to where he can finish that work.

import type { Business } from '../../../rules/session/businesses.ts';
import { type PageStore, readStoredJson } from '../pageStore.ts';
import { type SyncStatusStore, sessionEndedOf } from '../status/syncStatusStore.ts';
import { StorageKey } from '../storageKeys.ts';
import { normalizeBusinessId } from './businessKeys.ts';
import { readHeldBills, readTabBills, readTabIds } from './storedBills.ts';

/** The open bills of one business. */
export interface OpenBills {
  readonly held: number;
  /** Bills at the counter with at least one item. */
  readonly counter: number;
}

export interface OpenBillCounts {
  readonly total: number;
  readonly current: OpenBills;
  readonly otherBusinesses: number;
}

export interface SignOutCounts extends OpenBillCounts {
  readonly unsent: number;
}

export interface SignOutBlock {
  readonly count: number;
  /** The screen on which the bills can be finished; 'selection' when they belong to another business. */
  readonly screen: 'held' | 'billing' | 'selection';
}

/** Keys that a sign-out leaves in place when there is something in them. */
export const PRESERVED_BILL_KEY = /^(heldOrders|counterPosBillData|counterPosBillTabs):/;

/** Text that can't be read counts as content: it may be somebody's bills. */
export function hasStoredContent(stored: string | null): boolean {
  if (!stored) return false;
  try {
    const value: unknown = JSON.parse(stored);
    return typeof value === 'object' && value !== null && Object.keys(value).length > 0;
  } catch {
    return true;
  }
}

export function openBillsOf(store: PageStore, businessId: unknown): OpenBills {
  const id = normalizeBusinessId(businessId);
  if (id === '') return { held: 0, counter: 0 };
  const held = readHeldBills(readStoredJson(store, `${StorageKey.HELD_ORDERS}:${id}`));
  const bills = readTabBills(readStoredJson(store, `counterPosBillData:${id}`));
  const tabs = readTabIds(readStoredJson(store, `counterPosBillTabs:${id}`)) ?? [...bills.keys()];
  return { held: held.length, counter: tabs.filter((tab) => bills.has(tab)).length };
}

export function openBillCounts(
  store: PageStore,
  currentId: unknown,
  businesses: readonly Pick<Business, 'businessId'>[],
): OpenBillCounts {
  const here = normalizeBusinessId(currentId);
  const current = openBillsOf(store, here);
  const others = new Set(businesses.map(({ businessId }) => normalizeBusinessId(businessId)));
  others.delete(here);
  const otherBusinesses = [...others]
    .map((id) => openBillsOf(store, id))
    .reduce((sum, { held, counter }) => sum + held + counter, 0);
  return { total: current.held + current.counter + otherBusinesses, current, otherBusinesses };
}

/** After the server has ended the sign-in nothing can be uploaded, so waiting items don't block the sign-out but stay on this computer. */
export function signOutCounts(
  status: Pick<SyncStatusStore, 'getSnapshot' | 'unsentCount'>,
  counts: OpenBillCounts,
): SignOutCounts {
  const unsent = sessionEndedOf(status.getSnapshot()) ? 0 : status.unsentCount();
  return { ...counts, total: counts.total + unsent, unsent };
}

/** Null when nothing is left behind. */
export function signOutBlock({ total, current }: SignOutCounts, isBillOpen: boolean): SignOutBlock | null {
  const count = total + (isBillOpen ? 1 : 0);
  if (count <= 0) return null;
  if (current.held > 0) return { count, screen: 'held' };
  return { count, screen: current.counter > 0 || isBillOpen ? 'billing' : 'selection' };
}
