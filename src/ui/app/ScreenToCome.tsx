import { EmptyState } from '../kit/empty/EmptyState.tsx';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import type { ScreenProps } from './screenProps.ts';

/** In the place of a screen that this version lacks. All others are a press away. */
export function ScreenToCome({ screen }: ScreenProps & { readonly screen: string }) {
  const { t } = useLanguage();
  return <EmptyState title={t('downloadApps.comingSoon')} hint={screen} />;
}
