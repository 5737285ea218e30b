import type { OnNavigate } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';
import { SettingsLayout } from '../../frame/SettingsLayout.tsx';
import { supportText } from '../../locales/features/support.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { HelpPanel } from './HelpPanel.tsx';

export interface HelpScreenProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

export default function HelpScreen(props: HelpScreenProps) {
  const { t } = useLanguage();
  return (
    <SettingsLayout {...props} activeScreen={ScreenId.HELP} title={supportText(t, 'title')}>
      <HelpPanel onNavigate={props.onNavigate} />
    </SettingsLayout>
  );
}
