import { useSyncExternalStore } from 'react';
import { useShop } from './ShopProvider.tsx';
import type { SyncSnapshot } from './status/syncStatusStore.ts';

/** What waits to be uploaded, and whether it can be. Renders the component again with every change. */
export function useSyncStatus(): SyncSnapshot {
  const { status } = useShop();
  return useSyncExternalStore(status.subscribe, status.getSnapshot);
}
