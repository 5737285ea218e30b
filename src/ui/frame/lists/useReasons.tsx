import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { Reason } from './desk/reasons.ts';

/** All of them in words, a line each. */
export function useReasons() {
  const { t } = useLanguage();
  return (reasons: readonly Reason[]): string =>
    reasons.map((reason) => (typeof reason === 'string' ? reason : t(reason.key, reason.values))).join('\n');
}
