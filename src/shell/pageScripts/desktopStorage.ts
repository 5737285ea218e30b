// A storage with the same operations as the browser's own. It is kept in memory and sends its changes to the program, because the
// browser would write held bills and customers to an unencrypted file. The function is sent to the page as text, so it uses
// nothing outside itself.

import type { StorageDelta } from '../../contracts/pageStorage.ts';

export interface DesktopStorage {
  readonly length: number;
  key(index: unknown): string | null;
  getItem(key: unknown): string | null;
  setItem(key: unknown, value: unknown): void;
  removeItem(key: unknown): void;
  clear(): void;
  /** Sends pending changes now; true when there were any. */
  flush(): boolean;
}

export interface DesktopStorageOptions {
  readonly initial: Readonly<Record<string, unknown>>;
  /** null when changes must never leave the page. */
  readonly write: ((delta: StorageDelta) => void) | null;
  readonly setTimer: (fn: () => void, ms: number) => unknown;
  readonly clearTimer: (timer: unknown) => void;
}

export function createDesktopStorage({ initial, write, setTimer, clearTimer }: DesktopStorageOptions): DesktopStorage {
  /** Counted from the first change. Later changes join it, so a steady stream of changes is sent in time too. */
  const FLUSH_DELAY_MS = 200;

  interface Pending {
    readonly clear: boolean;
    readonly set: Map<string, string>;
    readonly remove: Set<string>;
  }

  const values = new Map<string, string>();
  let pending: Pending | null = null; // only net changes: no key stands in both lists
  let timer: unknown = null;

  for (const [key, value] of Object.entries(initial)) {
    if (value !== null && value !== undefined) values.set(key, String(value));
  }

  const putInto = ({ set, remove }: Pending, key: string, value: string) => {
    set.set(key, value);
    remove.delete(key);
  };
  const takeFrom = ({ set, remove }: Pending, key: string) => {
    set.delete(key);
    remove.add(key);
  };

  function change(made: (delta: Pending) => void, clear = false): void {
    if (!write) return;
    if (clear || !pending) pending = { clear, set: new Map(), remove: new Set() };
    made(pending);
    timer ??= setTimer(() => {
      timer = null;
      flush();
    }, FLUSH_DELAY_MS);
  }

  function flush(): boolean {
    if (timer !== null) clearTimer(timer);
    timer = null;
    const delta = takePending();
    if (!write || !delta) return false;
    try {
      write({ clear: delta.clear, set: Object.fromEntries(delta.set), remove: [...delta.remove] });
      return true;
    } catch {
      pending = joined(delta, takePending()); // sent with the next change
      return false;
    }
  }

  function takePending(): Pending | null {
    const taken = pending;
    pending = null;
    return taken;
  }

  function joined(earlier: Pending, later: Pending | null): Pending {
    if (!later) return earlier;
    if (later.clear) return later;
    for (const key of later.remove) takeFrom(earlier, key);
    for (const [key, value] of later.set) putInto(earlier, key, value);
    return earlier;
  }

  return Object.freeze<DesktopStorage>({
    get length() {
      return values.size;
    },
    key(index) {
      let place = Number(index);
      if (!Number.isInteger(place) || place < 0) return null;
      for (const key of values.keys()) {
        if (place === 0) return key;
        place -= 1;
      }
      return null;
    },
    getItem: (key) => values.get(String(key)) ?? null,
    setItem(given, givenValue) {
      const key = String(given);
      const value = String(givenValue);
      if (values.get(key) === value) return;
      values.set(key, value);
      change((delta) => putInto(delta, key, value));
    },
    removeItem(given) {
      const key = String(given);
      if (values.delete(key)) change((delta) => takeFrom(delta, key));
    },
    clear() {
      if (values.size === 0) return;
      values.clear();
      change(() => {}, true);
    },
    flush,
  });
}
