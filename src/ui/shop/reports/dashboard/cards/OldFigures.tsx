import type { DashboardSummary } from '../../../../../rules/shop/reports/dashboard/summaryRecord.ts';
import { useDates } from '../../../../base/ShopProvider.tsx';
import { useIsOnline } from '../../../../base/useIsOnline.tsx';
import { Banner } from '../../../../kit/says/Banner.tsx';
import { dailySummaryText } from '../../../../locales/features/dailySummary.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { workedOutAt } from '../figures/comparison.ts';

/** The length of the part of a date key that names the day or the month. */
const KEY_LENGTH = { day: '2026-12-31'.length, month: '2026-12'.length };

/**
 * Without a network or a sign-in, the figures are those that this computer has stored. In the morning its "today" is still yesterday, and on
 * the first of a month its "this month" is the last one.
 */
export function useIsOld(summary: DashboardSummary | null, period: keyof typeof KEY_LENGTH = 'day'): boolean {
  const { toDateKey, todayKey } = useDates();
  const at = summary && workedOutAt(summary);
  const end = KEY_LENGTH[period];
  return at !== null && toDateKey(at)?.slice(0, end) !== todayKey().slice(0, end);
}

/** Tells from when stored figures are: in the evening they may still be the morning's. */
export function OldFigures({ summary }: { readonly summary: DashboardSummary }) {
  const { t } = useLanguage();
  const { formatDate, formatTime } = useDates();
  const isOnline = useIsOnline();
  const at = workedOutAt(summary);
  const isOld = useIsOld(summary);
  if (at === null || !(isOld || summary.keptAt)) return null;
  return (
    <Banner>
      {isOnline ? '' : `${dailySummaryText(t, 'offline')} `}
      {dailySummaryText(t, 'updated', { date: `${formatDate(at)} ${formatTime(at)}` })}
    </Banner>
  );
}
