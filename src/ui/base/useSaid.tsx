import { useCallback } from 'react';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import type { Said } from './said.ts';

/** What desks have to tell, in words, a line each. */
export function useSaid(): (...told: readonly Said[]) => string {
  const { t } = useLanguage();
  return useCallback((...told) => told.map((said) => (typeof said === 'string' ? t(said) : said.words)).join('\n'), [t]);
}
