// Replaces the browser's storages by the account's, permanently and before the page's first line. Reads are fast, because all
// values are in the page already. The function is sent to the page as text, so it uses nothing outside itself.

import type { IpcChannel } from '../../contracts/channels.ts';
import type { PagePort } from '../../platform/pageScripts/port.ts';
import type { DesktopStorage, DesktopStorageOptions } from './desktopStorage.ts';

export interface PageStorages {
  flush(): boolean;
  /** Called when another account was opened: loads that account's values into the page. False when they can't be read. */
  reseedLocal(): boolean;
}

export function replaceStorages(
  port: PagePort,
  channels: typeof IpcChannel,
  createDesktopStorage: (options: DesktopStorageOptions) => DesktopStorage,
): PageStorages {
  /** How long a page may live on after it was told to close. */
  const LEAVING_MS = 3000;
  const { setTimeout, clearTimeout } = window; // kept here, because a page may replace them

  function loadSnapshot(): Record<string, unknown> | null {
    try {
      const loaded: unknown = JSON.parse(port.load(channels.DSK_KV_LOAD));
      return typeof loaded === 'object' && !Array.isArray(loaded) ? (loaded as Record<string, unknown> | null) : null;
    } catch {
      return null;
    }
  }

  const timers: Pick<DesktopStorageOptions, 'setTimer' | 'clearTimer'> = {
    setTimer: (fn, ms) => setTimeout(fn, ms),
    clearTimer: (timer) => clearTimeout(timer as number),
  };
  const write: DesktopStorageOptions['write'] = (delta) => port.send(channels.DSK_KV_WRITE, delta);
  const local = createDesktopStorage({ initial: loadSnapshot() ?? {}, write, ...timers });
  const session = createDesktopStorage({ initial: {}, write: null, ...timers });

  // The page's own listeners run after this one and may still store something, too late for a timer.
  let leaving = false;
  window.addEventListener('beforeunload', () => {
    local.flush();
    leaving = true;
    setTimeout(() => {
      leaving = false; // the page stays after all
    }, LEAVING_MS);
  });

  function offer(name: 'localStorage' | 'sessionStorage', storage: DesktopStorage): void {
    const changed = () => {
      if (leaving) storage.flush();
    };
    const operations = {
      key: storage.key,
      getItem: storage.getItem,
      setItem: (key: unknown, value: unknown) => {
        storage.setItem(key, value);
        changed();
      },
      removeItem: (key: unknown) => {
        storage.removeItem(key);
        changed();
      },
      clear: () => {
        storage.clear();
        changed();
      },
    };
    const offered = Object.freeze(Object.defineProperty(operations, 'length', { get: () => storage.length }));
    Object.defineProperty(window, name, { get: () => offered, enumerable: true, configurable: false });
  }
  offer('localStorage', local);
  offer('sessionStorage', session);

  return Object.freeze<PageStorages>({
    flush: local.flush,
    reseedLocal() {
      const snapshot = loadSnapshot();
      if (!snapshot) return false;
      const values = new Map(Object.entries(snapshot).filter(([, value]) => value !== null && value !== undefined));
      const keys = Array.from({ length: local.length }, (_, index) => local.key(index));
      for (const key of keys) if (key !== null && !values.has(key)) local.removeItem(key);
      for (const [key, value] of values) local.setItem(key, value);
      local.flush();
      return true;
    },
  });
}
