import { ScreenId } from '../base/screenId.ts';
import { AdminLayout } from '../frame/AdminLayout.tsx';
import { SettingsList } from '../frame/office/SettingsList.tsx';
import { useSettingsMenu } from '../frame/useSettingsMenu.tsx';
import { useLanguage } from '../locales/LanguageProvider.tsx';

export interface SettingsHomeProps {
  readonly onNavigate: (screen: string) => void;
  readonly onLogout: () => void;
}

/** The settings menu as a page of its own. */
export default function SettingsHome({ onNavigate, onLogout }: SettingsHomeProps) {
  const { t } = useLanguage();
  const { menu, dialogs } = useSettingsMenu({ activeScreen: ScreenId.SETTINGS, onNavigate });
  return (
    <AdminLayout
      currentScreen={ScreenId.SETTINGS}
      title={t('sidebar.sectionSettings')}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <SettingsList variant="home" {...menu} />
      {dialogs}
    </AdminLayout>
  );
}
