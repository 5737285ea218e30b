import { useDates } from '../../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { formatDayMonthYear } from '../dayWords.ts';

/** Empty for entries without a day. */
export function DayHeading({ dayKey }: { readonly dayKey: string }) {
  const { t } = useLanguage();
  const { todayKey } = useDates();
  const isToday = dayKey === todayKey();
  return (
    <h2 className="day">{isToday ? t('customers.ledgerToday') : <span className="num">{formatDayMonthYear(dayKey)}</span>}</h2>
  );
}
