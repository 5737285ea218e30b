import type { CashDifference } from '../../../../rules/shop/shifts/shiftTakings.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { MoneyText } from '../../../kit/data/MoneyText.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { differenceText } from '../differenceText.ts';

export function Difference({ difference }: { readonly difference: CashDifference }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  return <MoneyText text={differenceText(difference, t, formatMoney)} amount={formatMoney(difference.amount)} />;
}
