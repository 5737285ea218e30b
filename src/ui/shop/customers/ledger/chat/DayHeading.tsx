import { useDates } from '../../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { dayMonthYearText } from '../dayWords.ts';

/** Nothing for what has no day. */
export function DayHeading({ dayKey }: { readonly dayKey: string }) {
  const { t } = useLanguage();
  const { todayKey } = useDates();
  const isToday = dayKey === todayKey();
  return (
    <h2 className="day">{isToday ? t('customers.ledgerToday') : <span className="num">{dayMonthYearText(dayKey)}</span>}</h2>
  );
}
