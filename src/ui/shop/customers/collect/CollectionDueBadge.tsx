import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface CollectionDueBadgeProps {
  readonly status: { readonly state: 'none' | 'today' | 'overdue' | 'upcoming'; readonly days: number };
}

/** Shown only once the day has come: before it, there is nothing to collect. */
export function CollectionDueBadge({ status: { state, days } }: CollectionDueBadgeProps) {
  const { t } = useLanguage();
  if (state === 'today') return <span className="tag amber">{t('customers.dueToday')}</span>;
  if (state !== 'overdue') return null;
  return <span className="tag red">{days === 1 ? t('customers.overdueOneDay') : t('customers.overdueDays', { days })}</span>;
}
