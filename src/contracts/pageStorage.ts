// What a page keeps with the account that is open: held bills, drafts of carts, settings of the screen. Reads never leave the
// page; its changes travel to the main process in small deltas.

/** A longer value never reaches the main process: it would be gone at the next start. */
export const MAX_KV_VALUE_CHARS = 1024 * 1024;

/** Removals apply first, then values. */
export interface StorageDelta {
  /** Everything that was there is gone; `remove` and `set` came later. */
  readonly clear: boolean;
  readonly set: Readonly<Record<string, string>>;
  readonly remove: readonly string[];
}

/** Every key with its value, as the main process keeps them for the open account. */
export type StorageSnapshot = Readonly<Record<string, string>>;
