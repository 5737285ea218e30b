// The first screen of an owner's morning: his day, his month, who owes him money and what runs out, each with a link to the full page.

import { CircleAlert, Lock } from 'lucide-react';
import { useEffect } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useTaxWord } from '../../../base/useTaxWord.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { DesktopAppBanner } from '../../../frame/desktopApp/DesktopAppBanner.tsx';
import { Page } from '../../../frame/pages/Page.tsx';
import { RetryButton } from '../../../frame/pages/RetryButton.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { createPageLife } from '../../../session/life/browser/pageLife.ts';
import { OnlineOrdersHomeIcon, useOnlineOrdersIcon } from '../../online/OnlineOrdersHomeIcon.tsx';
import { Analytics } from './Analytics.tsx';
import { AskAiButton, type AssistantPanel } from './AskAiButton.tsx';
import { DailySummaryCard } from './dailySummary/DailySummaryCard.tsx';
import { createDashboardDesk } from './dashboardDesk.ts';
import { QuickActions } from './QuickActions.tsx';
import './dashboard.css';

export interface DashboardScreenProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
  /** The panel that answers questions about the sales. Without it, its button is left out. */
  readonly assistant?: AssistantPanel | undefined;
}

export function DashboardScreen({ onNavigate, onLogout, assistant }: DashboardScreenProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const { selectedBusiness, hasPermission } = useAuth();
  useTaxWord();
  const businessId = selectedBusiness?.businessId ?? null;
  const mayAnalyse = hasPermission('ACCESS_DASHBOARD_BACK_OFFICE');
  const [desk, view] = useDesk(() => createDashboardDesk({ ...shop, life: createPageLife(window) }, { businessId, mayAnalyse }));
  useEffect(() => desk.turnTo({ businessId, mayAnalyse }), [desk, businessId, mayAnalyse]);

  const hasFailed = mayAnalyse && view.summary.state === 'failed';
  const canAsk = assistant !== undefined && !hasFailed;
  const { visible: hasOrders } = useOnlineOrdersIcon();
  return (
    <AdminLayout
      currentScreen={ScreenId.DASHBOARD}
      title={t('sidebar.dashboard')}
      onNavigate={onNavigate}
      onLogout={onLogout}
      actions={
        (hasOrders || canAsk) && (
          <>
            <OnlineOrdersHomeIcon onNavigate={onNavigate} />
            {canAsk && <AskAiButton panel={assistant} onNavigate={onNavigate} />}
          </>
        )
      }
    >
      <Page>
        <div className="dashboard">
          {hasFailed ? (
            <EmptyState icon={<CircleAlert />} title={t('dashboard.loadFailed')}>
              <RetryButton kind="outline" size="form" onRetry={desk.retry} />
            </EmptyState>
          ) : (
            <>
              <p className="lead">
                <span>
                  <b dir="auto">{selectedBusiness?.businessName || t('dashboard.yourBusiness')}</b> —{' '}
                  {shop.dates.formatDate(shop.clock.now())}
                </span>
              </p>
              <DesktopAppBanner />
              <DailySummaryCard key={businessId} businessId={businessId} onNavigate={onNavigate} />
              <QuickActions onNavigate={onNavigate} />
              {mayAnalyse ? (
                <Analytics view={view} businessId={businessId} onNavigate={onNavigate} />
              ) : (
                <EmptyState icon={<Lock />} title={t('dashboard.noAnalyticsPermission')} />
              )}
            </>
          )}
        </div>
      </Page>
    </AdminLayout>
  );
}
