// Whether a list of products that a screen has kept still holds. A change made here raises the catalog's version; one made on another device
// shows by age alone.

export interface CatalogStamp {
  /** `catalogVersion` at that time. */
  readonly version: number;
  /** Epoch ms. */
  readonly at: number;
}

const PRODUCTS_FOCUS_MAX_AGE_MS = 60_000; // somebody comes back to the screen: he may have changed something elsewhere
/** A list that stays open is read again so often. */
export const PRODUCTS_TIMER_MS = 5 * 60_000;
const TYPING_QUIET_MS = 15_000; // a list that changes under a cashier's hands costs more than an old price

/** For a screen that comes back into sight. */
export const isCatalogStale = (kept: CatalogStamp | null, now: CatalogStamp): boolean =>
  kept === null || kept.version !== now.version || now.at - kept.at >= PRODUCTS_FOCUS_MAX_AGE_MS;

/** For one that is left open. `lastKeyAt`: epoch ms of the last key that was pressed in a field, 0 = none. */
export function isCatalogListStale(kept: CatalogStamp | null, now: CatalogStamp, lastKeyAt = 0, isPageHidden = false): boolean {
  if (isPageHidden || (lastKeyAt > 0 && now.at - lastKeyAt < TYPING_QUIET_MS)) return false;
  return kept === null || kept.version !== now.version || now.at - kept.at >= PRODUCTS_TIMER_MS;
}
