// Decides whether a list of products that a screen has kept is outdated. A change made here raises the catalog's version; changes on other
// devices can only be assumed after some time.

export interface CatalogStamp {
  /** `catalogVersion` when the list was loaded. */
  readonly version: number;
  /** Epoch ms. */
  readonly at: number;
}

const PRODUCTS_FOCUS_MAX_AGE_MS = 60_000; // for a user who returns to the screen, and may have changed something elsewhere meanwhile
/** How often a list that stays open is loaded again. */
export const PRODUCTS_TIMER_MS = 5 * 60_000;
const TYPING_QUIET_MS = 15_000; // a list that changes while the cashier works in it does more harm than an old price

/** For a screen that is shown again. */
export const isCatalogStale = (kept: CatalogStamp | null, now: CatalogStamp): boolean =>
  kept === null || kept.version !== now.version || now.at - kept.at >= PRODUCTS_FOCUS_MAX_AGE_MS;

/** For a screen that stays open. `lastKeyAt`: epoch ms of the last key pressed in a field, 0 for none. */
export function isCatalogListStale(kept: CatalogStamp | null, now: CatalogStamp, lastKeyAt = 0, isPageHidden = false): boolean {
  if (isPageHidden || (lastKeyAt > 0 && now.at - lastKeyAt < TYPING_QUIET_MS)) return false;
  return kept === null || kept.version !== now.version || now.at - kept.at >= PRODUCTS_TIMER_MS;
}
