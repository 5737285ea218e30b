import { Search } from 'lucide-react';
import type { ReactNode } from 'react';
import { useDates } from '../../../base/ShopProvider.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { DatePicker } from '../../../kit/choices/DatePicker.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { BusinessFilter } from './BusinessFilter.tsx';
import type { Report } from './useReport.tsx';

export interface ReportFiltersProps {
  readonly report: Report;
  /** Shown before the dates. */
  readonly before?: ReactNode;
  /** Shown after the dates. */
  readonly after?: ReactNode;
  /** For a report about the present, which has no dates. */
  readonly withoutDates?: boolean;
  /** Called before the search. */
  readonly onSearch?: () => void;
  readonly onReset?: () => void;
  /** True: Reset searches again, without filters. Otherwise it clears the dates and the rows. */
  readonly resetSearches?: boolean;
}

/** The filters of a report, such as its dates. */
export function ReportFilters({ report, before, after, withoutDates, onSearch, onReset, resetSearches }: ReportFiltersProps) {
  const { t } = useLanguage();
  const today = useDates().todayKey();
  const { desk, view, businessFilter } = report;
  const { fromDate, toDate, dateProblem, isLoading } = view;
  const say = useSaid();
  const wrong = dateProblem && say(dateProblem);
  return (
    <>
      <BusinessFilter filter={businessFilter} disabled={isLoading} />
      {before}
      {!withoutDates && (
        <>
          <DatePicker
            label={t('reports.fromDate')}
            placeholder={t('reports.fromDate')}
            max={today}
            value={fromDate ?? ''}
            onChange={desk.setFromDate}
          />
          <span>{t('reports.to')}</span>
          <DatePicker
            label={t('reports.toDate')}
            placeholder={t('reports.toDate')}
            min={fromDate ?? undefined}
            max={today}
            value={toDate ?? ''}
            onChange={desk.setToDate}
          />
        </>
      )}
      {after}
      <Button
        size="form"
        onClick={() => {
          onSearch?.();
          void desk.search();
        }}
      >
        <Search />
        {t('common.search')}
      </Button>
      <Button
        kind="text"
        size="form"
        onClick={() => {
          onReset?.();
          if (resetSearches) void desk.search();
          else desk.reset();
        }}
      >
        {t('reports.reset')}
      </Button>
      {wrong && (
        <small className="wrong" role="alert">
          {wrong}
        </small>
      )}
    </>
  );
}
