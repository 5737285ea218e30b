import type { OnNavigate, ScreenData } from '../base/screenData.ts';
import { ScreenId } from '../base/screenId.ts';
import { AdminLayout } from '../frame/AdminLayout.tsx';
import { SettingsList } from '../frame/office/SettingsList.tsx';
import { findSettingsEntry, SETTINGS_MENU } from '../frame/settingsEntries.ts';
import { useSettingsMenu } from '../frame/useSettingsMenu.tsx';
import { useLanguage } from '../locales/LanguageProvider.tsx';

export interface SettingsHomeProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
  /** `from` is the settings page that the user came from. */
  readonly screenData: ScreenData<'settings'>;
}

/** The settings menu as a page of its own. */
export default function SettingsHome({ onNavigate, onLogout, screenData }: SettingsHomeProps) {
  const { t } = useLanguage();
  const { menu, dialogs } = useSettingsMenu({ activeScreen: ScreenId.SETTINGS, onNavigate });
  const left = findSettingsEntry(SETTINGS_MENU, screenData.from ?? '')?.key ?? null;
  return (
    <AdminLayout
      currentScreen={ScreenId.SETTINGS}
      title={t('sidebar.sectionSettings')}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <SettingsList variant="home" {...menu} left={left} />
      {dialogs}
    </AdminLayout>
  );
}
