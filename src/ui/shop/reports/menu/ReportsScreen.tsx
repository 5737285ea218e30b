import { Banknote, ChartColumn, ClipboardList, CreditCard, Package, Users } from 'lucide-react';
import type { ReactElement } from 'react';
import { readLoyaltyConfig } from '../../../../rules/shop/customers/loyaltySettings.ts';
import { useSettings } from '../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../base/screenId.ts';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { GroupsFrame } from '../../../frame/pages/GroupsFrame.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import type { ReportScreenProps } from '../frame/ReportPage.tsx';
import { type MenuGroup, openReports } from './reportMenu.ts';

const ICONS: Readonly<Record<MenuGroup['id'], ReactElement>> = {
  sales: <ChartColumn />,
  goods: <Package />,
  stock: <ClipboardList />,
  money: <Banknote />,
  credit: <CreditCard />,
  customers: <Users />,
};

/** The list of all reports, where each one is opened. */
export default function ReportsHome(props: ReportScreenProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const { earnPercent } = readLoyaltyConfig(useSettings().businessSettingsOrEmpty());
  return (
    <AdminLayout {...props} currentScreen={ScreenId.REPORTS} title={t('reports.reportsHome')}>
      <GroupsFrame
        onOpen={props.onNavigate}
        groups={openReports(hasPermission, earnPercent > 0).map(({ id, titleKey, reports }) => ({
          id,
          title: t(titleKey),
          icon: ICONS[id],
          pages: reports.map(({ screen, titleOf }) => ({ id: screen, text: titleOf(t) })),
        }))}
      />
    </AdminLayout>
  );
}
