import { useSyncExternalStore } from 'react';
import { useShop } from './ShopProvider.tsx';

/** Renders the component again when the connection changes. */
export function useIsOnline(): boolean {
  const { status } = useShop();
  return useSyncExternalStore(status.watchOnline, status.isOnline);
}
