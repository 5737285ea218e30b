import { ScreenId } from '../../base/screenId.ts';
import { SettingsLayout } from '../../frame/SettingsLayout.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

export interface PosDisplaySettingsProps {
  readonly onNavigate: (screen: string) => void;
  readonly onLogout: () => void;
}

/** "Billing layout": how the billing screens look, for the whole business and on this counter. */
export default function PosDisplaySettings({ onNavigate, onLogout }: PosDisplaySettingsProps) {
  const { t } = useLanguage();
  return (
    <SettingsLayout
      activeScreen={ScreenId.SETTINGS_POS_DISPLAY}
      title={t('sidebar.settingsMenu.billingLayout')}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      {null}
    </SettingsLayout>
  );
}
