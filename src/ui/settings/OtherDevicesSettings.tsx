import { AppsList } from '../base/apps/AppsList.tsx';
import type { OnNavigate } from '../base/screenData.ts';
import { ScreenId } from '../base/screenId.ts';
import { Sheet } from '../frame/pages/Sheet.tsx';
import { SettingsLayout } from '../frame/SettingsLayout.tsx';
import { useLanguage } from '../locales/LanguageProvider.tsx';

export interface OtherDevicesSettingsProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

/** Shows on which other devices this shop can be opened, and how to get the program there. */
export default function OtherDevicesSettings(props: OtherDevicesSettingsProps) {
  const { t } = useLanguage();
  return (
    <SettingsLayout {...props} activeScreen={ScreenId.SETTINGS_OTHER_DEVICES} title={t('apps.title')}>
      <Sheet>
        <p>{t('apps.subtitle')}</p>
        <AppsList variant="pane" />
      </Sheet>
    </SettingsLayout>
  );
}
