import { useDates } from '../../../base/ShopProvider.tsx';
import { Banner } from '../../../kit/says/Banner.tsx';
import { dailySummaryText } from '../../../locales/features/dailySummary.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

/**
 * Tells from when the figures are. Without a network they are those stored on this computer, and in the evening they may be the morning's.
 */
export function KeptFigures({ at }: { readonly at: number }) {
  const { t } = useLanguage();
  const { formatDate, formatTime } = useDates();
  if (at === 0) return null;
  return (
    <Banner>
      {dailySummaryText(t, 'offline')} {dailySummaryText(t, 'updated', { date: `${formatDate(at)} ${formatTime(at)}` })}
    </Banner>
  );
}
