// A bill in the cart outlives a reload and a restart. Each sign-in has its own draft, kept with the window; the business has a second one,
// kept with the computer until the sign-out, so that no cashier finds the bill of another.

import { CART_DRAFT_PREFIX } from '../../../../rules/updates/openBill.ts';
import { isRecord, type JsonRecord, recordsOf } from '../../../../rules/values.ts';
import { type PageStore, readStoredJson } from '../../../base/pageStore.ts';

/** What is kept of a cart. */
export interface CartDraft {
  readonly items: readonly JsonRecord[];
  readonly customer: JsonRecord | null;
  readonly diningOption: JsonRecord | null;
  readonly orderNote: string;
  readonly orderTitle: string;
  readonly orderDiscount: JsonRecord | null;
  readonly extraCharges: readonly JsonRecord[];
  /** The held bill that this one goes on from. */
  readonly heldBill: JsonRecord | null;
  /** Of an online order, or a customer's own code. */
  readonly orderCode: JsonRecord | null;
}

export const EMPTY_CART: CartDraft = Object.freeze({
  items: [],
  customer: null,
  diningOption: null,
  orderNote: '',
  orderTitle: '',
  orderDiscount: null,
  extraCharges: [],
  heldBill: null,
  orderCode: null,
});

const OF_BUSINESSES = `${CART_DRAFT_PREFIX}biz.`;

export function draftTagOf(text: string): string {
  let hash = 5381;
  for (let at = 0; at < text.length; at++) hash = (Math.imul(hash, 33) ^ text.charCodeAt(at)) >>> 0;
  return hash.toString(36);
}

export const businessDraftTag = (businessId: string): string =>
  businessId === '' ? '' : `biz.${draftTagOf(`business|${businessId}`)}`;

const recordOrNull = (value: unknown) => (isRecord(value) ? value : null);
const textOf = (value: unknown) => (typeof value === 'string' ? value : '');

/** Null when there is none, or none that can be read. An empty tag has none. */
export function readCartDraft(store: PageStore, tag: string): CartDraft | null {
  const kept = tag === '' ? null : readStoredJson(store, CART_DRAFT_PREFIX + tag);
  if (!isRecord(kept) || !Array.isArray(kept.items)) return null;
  return {
    items: recordsOf(kept.items),
    customer: recordOrNull(kept.customer),
    diningOption: recordOrNull(kept.diningOption),
    orderNote: textOf(kept.orderNote),
    orderTitle: textOf(kept.orderTitle),
    orderDiscount: recordOrNull(kept.orderDiscount),
    extraCharges: recordsOf(kept.extraCharges),
    heldBill: recordOrNull(kept.heldBill),
    orderCode: recordOrNull(kept.orderCode),
  };
}

export function writeCartDraft(store: PageStore, tag: string, cart: CartDraft): void {
  if (tag === '') return;
  if (cart.items.length === 0 && !cart.customer) store.remove(CART_DRAFT_PREFIX + tag);
  else store.set(CART_DRAFT_PREFIX + tag, JSON.stringify(cart));
}

function dropDrafts(store: PageStore, prefix: string, except = ''): void {
  for (const key of store.keys()) if (key.startsWith(prefix) && key !== except) store.remove(key);
}

export const dropOtherDrafts = (store: PageStore, tag: string): void =>
  dropDrafts(store, CART_DRAFT_PREFIX, CART_DRAFT_PREFIX + tag);
export const dropBusinessDrafts = (store: PageStore): void => dropDrafts(store, OF_BUSINESSES);
