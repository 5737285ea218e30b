import { parseRecord } from '../../../../rules/values.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../base/screenId.ts';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { DetailSkeleton } from '../../../kit/skeletons/DetailSkeleton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportInfoPopover } from '../frame/ReportInfoPopover.tsx';
import { BusyHoursCard } from './busyHours/BusyHoursCard.tsx';
import { CATEGORY_COLOURS, PRODUCT_COLOURS } from './cards/colours.ts';
import { MonthFigures } from './cards/MonthFigures.tsx';
import { OldFigures } from './cards/OldFigures.tsx';
import { PaymentsCard } from './cards/PaymentsCard.tsx';
import { ProfitAndLossCard } from './cards/ProfitAndLossCard.tsx';
import { RecentBillsCard } from './cards/RecentBillsCard.tsx';
import { SalesSummaryCard } from './cards/SalesSummaryCard.tsx';
import { SellingHighlights } from './cards/SellingHighlights.tsx';
import { StockAlertsCard } from './cards/StockAlertsCard.tsx';
import { ToCollectCard } from './cards/ToCollectCard.tsx';
import { TodayFacts } from './cards/TodayFacts.tsx';
import { TodayFigures } from './cards/TodayFigures.tsx';
import { TopItemsCard } from './cards/TopItemsCard.tsx';
import type { DashboardView } from './dashboardDesk.ts';
import { todayPnl } from './figures/todayPnl.ts';

export interface AnalyticsProps {
  readonly view: DashboardView;
  readonly businessId: number | null;
  readonly onNavigate: (screen: string, data?: Readonly<Record<string, string>>) => void;
}

/** All figures, from today's down to half a year's. */
export function Analytics({ view, businessId, onNavigate }: AnalyticsProps) {
  const { t } = useLanguage();
  const { getMoneyDecimals } = useMoney();
  if (view.summary.state !== 'ready') {
    return (
      <>
        <TodayFigures summary={null} />
        <Sheet>
          <DetailSkeleton />
        </Sheet>
      </>
    );
  }
  const summary = view.summary.data;
  const { rows, fields } = todayPnl(parseRecord(summary.today), getMoneyDecimals());
  return (
    <>
      <ReportInfoPopover screen="dashboard" fields={fields} showLoyalty={fields.includes('loyalty')} />
      <OldFigures summary={summary} />
      <TodayFigures summary={summary} />
      <MonthFigures summary={summary} />
      <TodayFacts summary={summary} onNavigate={onNavigate} />
      <ToCollectCard due={view.toCollect} onNavigate={onNavigate} />
      <div className="two">
        <StockAlertsCard stock={view.stock} onNavigate={onNavigate} />
        <ProfitAndLossCard summary={summary} rows={rows} />
      </div>
      <div className="two uneven">
        <PaymentsCard payments={view.payments} />
        <RecentBillsCard bills={view.bills} onNavigate={onNavigate} />
      </div>
      <BusyHoursCard key={businessId} />
      <SalesSummaryCard months={view.months} />
      <div className="two">
        <TopItemsCard
          title={t('dashboard.top5Products')}
          empty={t('dashboard.noProductData')}
          countKey="dashboard.soldCount"
          colours={PRODUCT_COLOURS}
          more={ScreenId.REPORT_FAST_SELLING}
          items={view.products}
          onNavigate={onNavigate}
        />
        <TopItemsCard
          title={t('dashboard.top5Categories')}
          empty={t('dashboard.noCategoryData')}
          countKey="dashboard.itemsCount"
          colours={CATEGORY_COLOURS}
          more={ScreenId.REPORT_BY_CATEGORY}
          items={view.categories}
          onNavigate={onNavigate}
        />
      </div>
      <SellingHighlights summary={summary} />
    </>
  );
}
