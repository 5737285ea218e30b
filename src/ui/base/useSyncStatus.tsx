import { useSyncExternalStore } from 'react';
import { useShop } from './ShopProvider.tsx';
import type { SyncSnapshot } from './status/syncStatusStore.ts';

/** What waits to upload, and whether it can. The screen is drawn again with every change. */
export function useSyncStatus(): SyncSnapshot {
  const { status } = useShop();
  return useSyncExternalStore(status.subscribe, status.getSnapshot);
}
