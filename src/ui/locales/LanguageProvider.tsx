// Every screen takes its texts from here; the provider stands above the sign-in, so that signing in is translated too.

import { createContext, type ReactNode, useContext, useLayoutEffect, useMemo, useSyncExternalStore } from 'react';
import type { Language, LanguageView } from './language.ts';

type LanguageContextValue = LanguageView & Pick<Language, 'setLang' | 'textsOf'>;

const LanguageContext = createContext<LanguageContextValue | null>(null);

export function LanguageProvider({ language, children }: { readonly language: Language; readonly children: ReactNode }) {
  const view = useSyncExternalStore(language.subscribe, language.view, language.view);
  const { lang, dir } = view;
  useLayoutEffect(() => {
    Object.assign(document.documentElement, { lang, dir });
  }, [lang, dir]);
  return (
    <LanguageContext value={useMemo(() => ({ ...view, setLang: language.setLang, textsOf: language.textsOf }), [view, language])}>
      {children}
    </LanguageContext>
  );
}

export function useLanguage(): LanguageContextValue {
  const value = useContext(LanguageContext);
  if (!value) throw new Error('useLanguage must be used within LanguageProvider');
  return value;
}
