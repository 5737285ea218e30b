import { useMemo } from 'react';
import { createBidiIsolate } from '../../base/numbers/bidi.ts';
import { useMoney } from '../../base/ShopProvider.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

/** Writes an amount that stands in a sentence: in an Arabic one the currency would change its side. */
export function useAmountText(): (amount: number) => string {
  const { dir } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  return useMemo(() => {
    const isolate = createBidiIsolate(() => dir === 'rtl');
    return (amount) => isolate(formatMoneyGrouped(amount));
  }, [dir, formatMoneyGrouped]);
}
