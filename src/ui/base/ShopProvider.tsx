// Gives the `Shop` object to every screen. When the business's settings or the language change, `money` and `dates` are new objects, so
// that everything that shows an amount is drawn again, also where a screen has memoized its output.

import { createContext, type ReactNode, use, useMemo, useSyncExternalStore } from 'react';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import type { ShopDates } from './dates.ts';
import type { ShopMoney } from './money.ts';
import type { BusinessSettings } from './settings/businessSettings.ts';
import type { Shop, ShopCalls } from './shop.ts';

const ShopContext = createContext<Shop | null>(null);

export function ShopProvider({ shop, children }: { readonly shop: Shop; readonly children: ReactNode }) {
  const { t } = useLanguage();
  const { subscribe, businessSettingsOrEmpty } = shop.settings;
  const stored = useSyncExternalStore(subscribe, businessSettingsOrEmpty, businessSettingsOrEmpty);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what money and dates write depends on the stored settings and the language
  const current = useMemo(
    () => ({ ...shop, settings: { ...shop.settings }, money: { ...shop.money }, dates: { ...shop.dates } }),
    [shop, stored, t],
  );
  return <ShopContext value={current}>{children}</ShopContext>;
}

/** Below this provider, amounts are written in the given money. */
export function MoneyProvider({ money, children }: { readonly money: ShopMoney; readonly children: ReactNode }) {
  const shop = useShop();
  const current = useMemo(() => ({ ...shop, money }), [shop, money]);
  return <ShopContext value={current}>{children}</ShopContext>;
}

export function useShop(): Shop {
  const shop = use(ShopContext);
  if (!shop) throw new Error('No ShopProvider above this component');
  return shop;
}

export const useMoney = (): ShopMoney => useShop().money;
export const useDates = (): ShopDates => useShop().dates;
export const useSettings = (): BusinessSettings => useShop().settings;
export const useCalls = (): ShopCalls => useShop().calls;
