// The markers of upload and pull: whether uploads are frozen, and how far the last pull came.

import { type Clock, systemClock } from '../../contracts/clock.ts';
import type { SyncStateStore } from '../../contracts/entities.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';

/** The local epoch ms at which the last successful full pull started. */
export const PULL_STARTED_KEY = 'pull.lastStartedAt';

export interface SyncMarkers extends SyncStateStore {
  del(key: string): void;
}

export function createSyncStateStore(
  driver: StorageDriver,
  { clock = systemClock }: { readonly clock?: Clock } = {},
): SyncMarkers {
  return Object.freeze({
    get: (key) => driver.get<{ value: string }>('SELECT value FROM sync_state WHERE key = ?', [key])?.value,
    set(key, value) {
      driver.run(
        'INSERT INTO sync_state (key, value, updatedAt) VALUES (?, ?, ?) ' +
          'ON CONFLICT (key) DO UPDATE SET value = excluded.value, updatedAt = excluded.updatedAt',
        [key, String(value), clock.now()],
      );
    },
    del(key) {
      driver.run('DELETE FROM sync_state WHERE key = ?', [key]);
    },
  } satisfies SyncMarkers);
}
