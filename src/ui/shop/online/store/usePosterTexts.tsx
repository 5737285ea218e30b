import { useEffect, useState } from 'react';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { LanguageCode } from '../../../locales/languages.ts';
import type { Translate } from '../../../locales/translate.ts';

/** The texts in the wanted language. Until they have loaded, and when that fails, those of the screen's language. */
export function usePosterTexts(wanted: LanguageCode | null): { readonly lang: LanguageCode; readonly t: Translate } {
  const { lang, t, textsOf } = useLanguage();
  const [fetched, setFetched] = useState<{ readonly lang: LanguageCode; readonly t: Translate } | null>(null);
  useEffect(() => {
    if (!wanted) return;
    let isWanted = true;
    void textsOf(wanted).then((texts) => isWanted && texts && setFetched({ lang: wanted, t: texts }));
    return () => {
      isWanted = false;
    };
  }, [wanted, textsOf]);
  return fetched?.lang === wanted && fetched ? fetched : { lang, t };
}
