import { businessSwitchMode } from '../base/businessSwitchMode.ts';
import type { OnNavigate } from '../base/screenData.ts';
import { isScreenId, ScreenId } from '../base/screenId.ts';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import { useAuth } from '../session/auth/AuthProvider.tsx';
import { type AdminLayoutProps, useOffice } from './AdminLayout.tsx';
import { SettingsFrame, type SettingsFrameProps } from './office/SettingsFrame.tsx';
import { ACCOUNT_TABS, findSettingsEntry, SETTINGS_MENU, screenOf } from './settingsEntries.ts';
import { useSettingsMenu } from './useSettingsMenu.tsx';

export interface SettingsLayoutProps
  extends Pick<AdminLayoutProps, 'onLogout' | 'actions' | 'children'>,
    Pick<SettingsFrameProps, 'notice' | 'preview'> {
  readonly activeScreen: string;
  readonly onNavigate: OnNavigate;
  /** The heading of a screen that has no menu entry of its own; the others use the name of their entry. */
  readonly title: string;
  /** This user may see the settings, not change them. */
  readonly readOnly?: boolean;
}

export function SettingsLayout({ activeScreen, title, readOnly = false, onNavigate, onLogout, ...page }: SettingsLayoutProps) {
  const { t } = useLanguage();
  const { businesses, hasPermission } = useAuth();
  const office = useOffice({ currentScreen: activeScreen, onNavigate, onLogout });
  const { menu, dialogs } = useSettingsMenu({ activeScreen, onNavigate });

  const isAccount = ACCOUNT_TABS.some(({ screen }) => screen === activeScreen);
  const hasShops = businessSwitchMode(businesses, hasPermission('ACCESS_BUSINESS_CREATE')) !== 'none';
  const tabs = ACCOUNT_TABS.filter(({ screen }) => hasShops || screen !== ScreenId.SETTINGS_BUSINESSES);
  const entry = findSettingsEntry(SETTINGS_MENU, activeScreen);
  const isNamed = entry !== null && (isAccount || screenOf(entry) === activeScreen);
  return (
    <>
      <SettingsFrame
        {...office}
        {...page}
        title={isNamed ? t(`sidebar.settingsMenu.${entry.key}`) : title}
        menu={menu}
        home={{ text: t('settingsHome.backToSettings'), onOpen: () => onNavigate(ScreenId.SETTINGS, { from: activeScreen }) }}
        tabs={
          isAccount
            ? {
                label: t('sidebar.settingsMenu.myAccount'),
                current: activeScreen,
                onChange: (id) => isScreenId(id) && onNavigate(id),
                tabs: tabs.map(({ screen, textKey }) => ({ id: screen, text: t(textKey) })),
              }
            : undefined
        }
        readOnly={readOnly ? t('common.readOnlyNoPermission') : undefined}
      />
      {dialogs}
    </>
  );
}
