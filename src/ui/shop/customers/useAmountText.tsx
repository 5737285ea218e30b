import { useMemo } from 'react';
import { createBidiIsolate } from '../../base/numbers/bidi.ts';
import { useMoney } from '../../base/ShopProvider.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

/** Writes an amount for use inside a sentence: in an Arabic one, the currency would otherwise change sides. */
export function useAmountText(): (amount: number) => string {
  const { dir } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  return useMemo(() => {
    const isolate = createBidiIsolate(() => dir === 'rtl');
    return (amount) => isolate(formatMoneyGrouped(amount));
  }, [dir, formatMoneyGrouped]);
}
