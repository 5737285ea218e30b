import { createContext, type ReactNode, use, useEffect, useState, useSyncExternalStore } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import { isTypingTarget } from '../../../base/typingTarget.ts';
import { createShopData, type ShopData, type ShopDataView } from './shopData.ts';

const ShopDataContext = createContext<ShopData | null>(null);

/** Holds the lists of one sign-in to one business. Nothing is read before a billing screen opens. */
export function ShopDataProvider({ children }: { readonly children: ReactNode }) {
  const shop = useShop();
  const [shopData] = useState(() => createShopData({ shop, isHidden: () => document.hidden }));
  return <ShopDataContext value={shopData}>{children}</ShopDataContext>;
}

/**
 * For the billing screens themselves, grid and counter: the lists are kept fresh as long as the screen shows, and it hands its parts what they need.
 */
export function useShopData(): readonly [ShopData, ShopDataView] {
  const shopData = use(ShopDataContext);
  if (!shopData) throw new Error('useShopData must be used inside a <ShopDataProvider>');
  useEffect(() => {
    const close = shopData.open();
    const noteKey = ({ target }: KeyboardEvent) => {
      if (isTypingTarget(target)) shopData.noteTyping();
    };
    window.addEventListener('focus', shopData.lookAgain);
    document.addEventListener('visibilitychange', shopData.lookAgain);
    window.addEventListener('keydown', noteKey, { capture: true });
    return () => {
      close();
      window.removeEventListener('focus', shopData.lookAgain);
      document.removeEventListener('visibilitychange', shopData.lookAgain);
      window.removeEventListener('keydown', noteKey, { capture: true });
    };
  }, [shopData]);
  return [shopData, useSyncExternalStore(shopData.subscribe, shopData.view)];
}
