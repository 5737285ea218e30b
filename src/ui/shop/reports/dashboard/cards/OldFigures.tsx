import { useDates } from '../../../../base/ShopProvider.tsx';
import { Banner } from '../../../../kit/says/Banner.tsx';
import { dailySummaryText } from '../../../../locales/features/dailySummary.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { type DashboardSummary, workedOutAt } from '../figures/comparison.ts';

/** Without a network this computer gives what it has, and in the morning that is yesterday's "today". */
export function OldFigures({ summary }: { readonly summary: DashboardSummary }) {
  const { t } = useLanguage();
  const { formatDate, formatTime, toDateKey, todayKey } = useDates();
  const at = workedOutAt(summary);
  if (at === null || toDateKey(at) === todayKey()) return null;
  return (
    <Banner>
      {dailySummaryText(t, 'offline')} {dailySummaryText(t, 'updated', { date: `${formatDate(at)} ${formatTime(at)}` })}
    </Banner>
  );
}
