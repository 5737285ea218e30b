import { useCallback } from 'react';
import { onlineOrdersText } from '../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { OrderSaid } from './orderSteps.ts';

/** What a desk has to tell of online orders, in words. */
export function useOrderSaid(): (said: OrderSaid) => string {
  const { t } = useLanguage();
  return useCallback((said) => ('key' in said ? onlineOrdersText(t, said.key, said.values) : said.words), [t]);
}
