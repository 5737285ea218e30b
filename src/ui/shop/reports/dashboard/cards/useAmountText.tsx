import { createBidiIsolate } from '../../../../base/numbers/bidi.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';

/** Writes amounts for use inside a sentence: after an Arabic word, the currency would otherwise change sides. */
export function useAmountText(): (amount: unknown) => string {
  const { dir } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  const isolate = createBidiIsolate(() => dir === 'rtl');
  return (amount) => isolate(formatMoneyGrouped(amount));
}
