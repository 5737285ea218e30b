import type { ReactNode } from 'react';
import { GetTheAppsButton } from '../base/apps/GetTheAppsButton.tsx';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import { PinLockButton } from '../session/lock/PinLockButton.tsx';
import { ShopSwitcher } from '../session/shops/ShopSwitcher.tsx';
import { OfficeFrame, type OfficeFrameProps } from './office/OfficeFrame.tsx';
import { type SidebarUse, useSidebar } from './useSidebar.tsx';

export interface AdminLayoutProps extends SidebarUse, Pick<OfficeFrameProps, 'title' | 'back' | 'actions'> {
  readonly children: ReactNode;
}

/** The frame of every back office page, with a menu of the screens that this user may open. */
export function AdminLayout({ currentScreen, onNavigate, onLogout, userName, userRole, children, ...page }: AdminLayoutProps) {
  return (
    <OfficeFrame {...page} {...useOffice({ currentScreen, onNavigate, onLogout, userName, userRole })}>
      {children}
    </OfficeFrame>
  );
}

/** The parts of the frame that are the same on every page. */
export function useOffice(use: SidebarUse): Pick<OfficeFrameProps, 'sidebar' | 'tools' | 'menuLabel' | 'toTopLabel'> {
  const { t } = useLanguage();
  return {
    sidebar: useSidebar('admin', use),
    tools: (
      <>
        <GetTheAppsButton />
        <PinLockButton />
        <ShopSwitcher onNavigate={use.onNavigate} />
      </>
    ),
    menuLabel: t('billing.menu'),
    toTopLabel: t('common.scrollTop'),
  };
}
