import { numberOf } from '../../../../rules/values.ts';
import { KEPT_AT } from '../../../base/api/apiClient.ts';
import { useDates } from '../../../base/ShopProvider.tsx';
import { Banner } from '../../../kit/says/Banner.tsx';
import { dailySummaryText } from '../../../locales/features/dailySummary.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { ReportRow } from './reportDesk.ts';

/** Without a network this computer gives what it has, and in the evening that may be the figures of the morning. */
export function KeptFigures({ answer }: { readonly answer: ReportRow }) {
  const { t } = useLanguage();
  const { formatDate, formatTime } = useDates();
  const at = numberOf(answer[KEPT_AT]);
  if (at === 0) return null;
  return (
    <Banner>
      {dailySummaryText(t, 'offline')} {dailySummaryText(t, 'updated', { date: `${formatDate(at)} ${formatTime(at)}` })}
    </Banner>
  );
}
