import { useSyncExternalStore } from 'react';
import { useShop } from './ShopProvider.tsx';
import type { OnlineOrderCounts } from './status/onlineOrderCounts.ts';

export function useOnlineOrderCounts(): OnlineOrderCounts {
  const { onlineOrderCountStore } = useShop();
  return useSyncExternalStore(onlineOrderCountStore.subscribe, onlineOrderCountStore.view);
}
