// The page's own storage, kept with the open account: held bills, drafts of carts, settings of the screen. Reads never leave the
// page; changes are sent to the main process in small deltas.

/** A longer value is never sent to the main process, so it would be gone at the next start. */
export const MAX_KV_VALUE_CHARS = 1024 * 1024;

/** Removals apply first, then values. */
export interface StorageDelta {
  /** Everything older is deleted first; `remove` and `set` came after the clearing. */
  readonly clear: boolean;
  readonly set: Readonly<Record<string, string>>;
  readonly remove: readonly string[];
}

/** Every key with its value, as the main process keeps them for the open account. */
export type StorageSnapshot = Readonly<Record<string, string>>;
