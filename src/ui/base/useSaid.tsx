import { useCallback } from 'react';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import { type Said, wordsOf } from './said.ts';

/** Turns the messages of a desk into text, one line each. */
export function useSaid(): (...told: readonly Said[]) => string {
  const { t, lang } = useLanguage();
  return useCallback((...told) => told.map((said) => wordsOf(said, { t, lang })).join('\n'), [t, lang]);
}
