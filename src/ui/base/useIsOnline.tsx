import { useSyncExternalStore } from 'react';
import { useShop } from './ShopProvider.tsx';

/** The screen is drawn again when it changes. */
export function useIsOnline(): boolean {
  const { status } = useShop();
  return useSyncExternalStore(status.watchOnline, status.isOnline);
}
