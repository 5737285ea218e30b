import { NO_SUMMARY } from '../../../../rules/shop/reports/dashboard/summaryRecord.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { DetailSkeleton } from '../../../kit/skeletons/DetailSkeleton.tsx';
import { ReportInfoPopover } from '../frame/ReportInfoPopover.tsx';
import { AfterAWhile } from './cards/AfterAWhile.tsx';
import { OldFigures } from './cards/OldFigures.tsx';
import { TodayFigures } from './cards/TodayFigures.tsx';
import { DashboardCards } from './DashboardCards.tsx';
import type { DashboardView } from './dashboardDesk.ts';
import { todayPnl } from './figures/todayPnl.ts';

export interface AnalyticsProps {
  readonly view: DashboardView;
  readonly businessId: number | null;
  readonly onNavigate: OnNavigate;
}

/** All figures of the dashboard, from today's to those of the last half year. */
export function Analytics({ view, businessId, onNavigate }: AnalyticsProps) {
  const { getMoneyDecimals } = useMoney();
  const summary = view.summary.state === 'ready' ? view.summary.data : null;
  const { rows, fields } = todayPnl((summary ?? NO_SUMMARY).today, getMoneyDecimals());
  return (
    <>
      <ReportInfoPopover screen="dashboard" fields={fields} showLoyalty={fields.includes('loyalty')} />
      {summary && <OldFigures summary={summary} />}
      <TodayFigures summary={summary} />
      {summary ? (
        <DashboardCards summary={summary} rows={rows} view={view} businessId={businessId} onNavigate={onNavigate} />
      ) : (
        <AfterAWhile>
          <Sheet>
            <DetailSkeleton />
          </Sheet>
        </AfterAWhile>
      )}
    </>
  );
}
