import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { StateWord } from './billWords.ts';

export function StateBadge({ state: { key, kind } }: { readonly state: StateWord }) {
  const { t } = useLanguage();
  return <Badge kind={kind}>{t(key)}</Badge>;
}
