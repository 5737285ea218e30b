import type { DashboardSummary } from '../../../../rules/shop/reports/dashboard/summaryRecord.ts';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { BusyHoursCard } from './busyHours/BusyHoursCard.tsx';
import { CATEGORY_COLOURS, PRODUCT_COLOURS } from './cards/colours.ts';
import { MonthFigures } from './cards/MonthFigures.tsx';
import { PaymentsCard } from './cards/PaymentsCard.tsx';
import { ProfitAndLossCard } from './cards/ProfitAndLossCard.tsx';
import { RecentBillsCard } from './cards/RecentBillsCard.tsx';
import { SalesSummaryCard } from './cards/SalesSummaryCard.tsx';
import { SellingHighlights } from './cards/SellingHighlights.tsx';
import { StockAlertsCard } from './cards/StockAlertsCard.tsx';
import { ToCollectCard } from './cards/ToCollectCard.tsx';
import { TodayFacts } from './cards/TodayFacts.tsx';
import { TopItemsCard } from './cards/TopItemsCard.tsx';
import type { DashboardView } from './dashboardDesk.ts';
import type { PnlRow } from './figures/todayPnl.ts';

export interface DashboardCardsProps {
  readonly summary: DashboardSummary;
  readonly rows: readonly PnlRow[];
  readonly view: DashboardView;
  readonly businessId: number | null;
  readonly onNavigate: OnNavigate;
}

/** The cards below today's figures, each with a link to the full page. */
export function DashboardCards({ summary, rows, view, businessId, onNavigate }: DashboardCardsProps) {
  const { t } = useLanguage();
  return (
    <>
      <MonthFigures summary={summary} />
      <TodayFacts summary={summary} onNavigate={onNavigate} />
      <ToCollectCard due={view.toCollect} onNavigate={onNavigate} />
      <div className="two">
        <StockAlertsCard stock={view.stock} onNavigate={onNavigate} />
        <ProfitAndLossCard summary={summary} rows={rows} />
      </div>
      <div className="two uneven">
        <PaymentsCard summary={summary} payments={view.payments} />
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
