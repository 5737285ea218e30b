import { useDates } from '../../../base/ShopProvider.tsx';
import { Banner } from '../../../kit/says/Banner.tsx';
import { dailySummaryText } from '../../../locales/features/dailySummary.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

/** Without a network this computer gives what it has, and in the evening that may be the figures of the morning. */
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
