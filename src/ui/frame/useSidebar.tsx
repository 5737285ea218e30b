// The menu of the back office as this user sees it.

import {
  BarChart3,
  ClipboardList,
  Clock,
  HandCoins,
  LayoutDashboard,
  LayoutGrid,
  MessageCircle,
  Package,
  PackagePlus,
  Pause,
  Printer,
  ReceiptText,
  ScanSearch,
  Settings,
  Shapes,
  ShoppingBag,
  SlidersHorizontal,
  Tag,
  Users,
  Wallet,
} from 'lucide-react';
import { type ReactElement, type ReactNode, useState } from 'react';
import { useShop } from '../base/ShopProvider.tsx';
import type { OnNavigate } from '../base/screenData.ts';
import { isScreenId, ScreenId } from '../base/screenId.ts';
import { useOnlineOrderCounts } from '../base/useOnlineOrderCounts.tsx';
import { useProfile } from '../base/useProfile.tsx';
import { Count } from '../kit/says/Count.tsx';
import { onlineOrdersText } from '../locales/features/onlineOrders.ts';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import { useAuth } from '../session/auth/AuthProvider.tsx';
import type { SideMenuProps } from './office/SideMenu.tsx';
import { itemLookupRights } from './screenRights.ts';
import { sidebarEntryOf, sidebarSections } from './sidebarEntries.ts';
import { createSidebarScroll, type SidebarVariant } from './sidebarScroll.ts';

const SIDEBAR_ICONS: Readonly<Partial<Record<ScreenId, ReactElement>>> = {
  [ScreenId.DASHBOARD]: <LayoutDashboard />,
  [ScreenId.BILLING]: <ShoppingBag />,
  [ScreenId.ITEM_LOOKUP]: <ScanSearch />,
  [ScreenId.PRODUCTS]: <Package />,
  [ScreenId.MENU_IMPORT]: <PackagePlus />,
  [ScreenId.LABEL_PRINT]: <Printer />,
  [ScreenId.SALES_PAGES]: <LayoutGrid />,
  [ScreenId.CATEGORIES]: <Shapes />,
  [ScreenId.DISCOUNT_LIST]: <Tag />,
  [ScreenId.MODIFIERS]: <SlidersHorizontal />,
  [ScreenId.CUSTOMER_LIST]: <Users />,
  [ScreenId.WHATSAPP_OFFERS]: <MessageCircle />,
  [ScreenId.ONLINE_ORDERS]: <ClipboardList />,
  [ScreenId.ORDER_HISTORY]: <ReceiptText />,
  [ScreenId.CREDIT_DUE]: <HandCoins />,
  [ScreenId.SHIFT]: <Wallet />,
  [ScreenId.SHIFT_LIST]: <Clock />,
  [ScreenId.REPORTS]: <BarChart3 />,
  [ScreenId.SETTINGS]: <Settings />,
};

export interface SidebarUse {
  readonly currentScreen: string;
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
  /** By default the name and role in the profile. */
  readonly userName?: string | undefined;
  readonly userRole?: string | undefined;
}

function OnlineOrdersBadge(): ReactNode {
  const { t } = useLanguage();
  const { active, waiting, paused } = useOnlineOrderCounts();
  if (!active) return null;
  if (waiting > 0) return <Count red count={waiting} />;
  return (
    paused && (
      <span className="rests">
        <Pause />
        {onlineOrdersText(t, 'pause')}
      </span>
    )
  );
}

export function useSidebar(variant: SidebarVariant, use: SidebarUse): Omit<SideMenuProps, 'panel' | 'open' | 'onClose'> {
  const { t } = useLanguage();
  const { session, bridge } = useShop();
  const { permissions, hasPermission } = useAuth();
  const [kept] = useState(() => createSidebarScroll(session, variant));
  const profile = useProfile();
  const userName = use.userName || profile?.userName || 'User';
  const userRole = use.userRole || profile?.roleName;
  const canLookUpItems = itemLookupRights(permissions, hasPermission).canOpen;
  return {
    label: t('billing.menu'),
    brand: bridge() ? undefined : { initials: 'ZM', name: 'Zelmar POS' }, // the program's own window shows the name in its title
    sections: sidebarSections(t, { hasPermission, canLookUpItems }).map((section) => ({
      ...section,
      entries: section.entries.map(({ id, text }) => ({
        id,
        text,
        icon: SIDEBAR_ICONS[id] ?? <Settings />,
        badge: id === ScreenId.ONLINE_ORDERS && <OnlineOrdersBadge />,
      })),
    })),
    current: sidebarEntryOf(use.currentScreen),
    onOpen: (id) => isScreenId(id) && use.onNavigate(id),
    signOut: { text: t('common.logout'), onSignOut: use.onLogout },
    user: userRole ? `${userName} (${userRole})` : userName,
    kept,
  };
}
