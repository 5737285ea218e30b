import { useMemo } from 'react';
import { createBidiIsolate } from '../../../../base/numbers/bidi.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { createRowWords, type LedgerRowWords } from '../rowWords.ts';

export function useRowWords(): LedgerRowWords {
  const { t, dir } = useLanguage();
  return useMemo(() => createRowWords({ t, isolate: createBidiIsolate(() => dir === 'rtl') }), [t, dir]);
}
