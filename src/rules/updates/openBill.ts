// Whether a cashier is in the middle of a bill, told from what the pages have stored. Held bills are saved and don't count.

import type { StorageSnapshot } from '../../contracts/pageStorage.ts';
import { isRecord } from '../values.ts';

/** The pages store each cart that is neither paid nor held under a key with this prefix. */
export const CART_DRAFT_PREFIX = 'pos.cartDraft.';

/** A draft that can't be read counts as an open bill. */
export function openBillOf(storage: StorageSnapshot): boolean {
  return Object.entries(storage).some(([key, draft]) => key.startsWith(CART_DRAFT_PREFIX) && hasItems(draft));
}

function hasItems(draft: string): boolean {
  try {
    const cart: unknown = JSON.parse(draft);
    return isRecord(cart) && Array.isArray(cart.items) && cart.items.length > 0;
  } catch {
    return true;
  }
}
