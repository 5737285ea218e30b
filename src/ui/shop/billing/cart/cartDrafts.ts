// A bill in the cart outlives a reload and a restart. Each sign-in has its own draft, kept with the window; the business has a second one,
// kept with the computer until the sign-out, so that no cashier finds the bill of another.

import { CART_DRAFT_PREFIX } from '../../../../rules/updates/openBill.ts';
import { type KeptCart, readKeptCart, writeLink } from '../../../base/bills/storedBills.ts';
import { type PageStore, readStoredJson } from '../../../base/pageStore.ts';
import type { CartDraft } from './cartBill.ts';
import { keptBillOf } from './keptBill.ts';

const OF_BUSINESSES = `${CART_DRAFT_PREFIX}biz.`;

export function draftTagOf(text: string): string {
  let hash = 5381;
  for (let at = 0; at < text.length; at++) hash = (Math.imul(hash, 33) ^ text.charCodeAt(at)) >>> 0;
  return hash.toString(36);
}

export const businessDraftTag = (businessId: string): string =>
  businessId === '' ? '' : `biz.${draftTagOf(`business|${businessId}`)}`;

/** Null when no draft is stored under this tag, when it can't be read, and for an empty tag. */
export const readCartDraft = (store: PageStore, tag: string): KeptCart | null =>
  tag === '' ? null : readKeptCart(readStoredJson(store, CART_DRAFT_PREFIX + tag));

/** Whether the stored cart of this business has lines. */
export const hasCartDraft = (store: PageStore, businessId: string): boolean =>
  (readCartDraft(store, businessDraftTag(businessId))?.items.length ?? 0) > 0;

/** Null when there is nothing to keep. */
export function draftOf(cart: CartDraft): string | null {
  const { items, customer, orderTitle, heldBill } = cart;
  if (items.length === 0 && !customer) return null;
  return JSON.stringify({ ...keptBillOf(cart), orderTitle, heldBill: heldBill && writeLink(heldBill) });
}

export function writeCartDraft(store: PageStore, tag: string, draft: string | null): void {
  if (tag === '') return;
  if (draft === null) store.remove(CART_DRAFT_PREFIX + tag);
  else store.set(CART_DRAFT_PREFIX + tag, draft);
}

function dropDrafts(store: PageStore, prefix: string, except = ''): void {
  for (const key of store.keys()) if (key.startsWith(prefix) && key !== except) store.remove(key);
}

export const dropOtherDrafts = (store: PageStore, tag: string): void =>
  dropDrafts(store, CART_DRAFT_PREFIX, CART_DRAFT_PREFIX + tag);
export const dropBusinessDrafts = (store: PageStore): void => dropDrafts(store, OF_BUSINESSES);
