import { useCallback } from 'react';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import { type Said, wordsOf } from './said.ts';

/** What desks have to tell, in words, a line each. */
export function useSaid(): (...told: readonly Said[]) => string {
  const { t, lang } = useLanguage();
  return useCallback((...told) => told.map((said) => wordsOf(said, { t, lang })).join('\n'), [t, lang]);
}
