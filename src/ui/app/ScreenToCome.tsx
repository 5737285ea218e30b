import { AdminLayout } from '../frame/AdminLayout.tsx';
import { SettingsLayout } from '../frame/SettingsLayout.tsx';
import { isSettingsScreen } from '../frame/settingsEntries.ts';
import { sidebarEntryOf, sidebarSections } from '../frame/sidebarEntries.ts';
import { EmptyState } from '../kit/empty/EmptyState.tsx';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import type { ScreenProps } from './screenProps.ts';

const EVERYBODY = { hasPermission: () => true, canLookUpItems: true };

/** In the place of a screen that this version lacks. All others are a press away. */
export function ScreenToCome({ screen, ...props }: ScreenProps & { readonly screen: string }) {
  const { t } = useLanguage();
  const soon = t('downloadApps.comingSoon');
  const page = <EmptyState title={soon} />;
  if (isSettingsScreen(screen)) {
    return (
      <SettingsLayout {...props} activeScreen={screen} title={soon}>
        {page}
      </SettingsLayout>
    );
  }
  const entries = sidebarSections(t, EVERYBODY).flatMap((section) => section.entries);
  const title = entries.find(({ id }) => id === sidebarEntryOf(screen))?.text ?? soon;
  return (
    <AdminLayout {...props} currentScreen={screen} title={title}>
      {page}
    </AdminLayout>
  );
}
