// The language of the screens. It begins to load as soon as it is known, before the first screen is drawn, so that English hardly
// shows; until it is there, and when it can't be fetched, the screens read in English.

import type { TextValues } from './fillText.ts';
import { DEFAULT_LANGUAGE, isSupportedLanguage, type LanguageCode, startLanguage, textDirection } from './languages.ts';
import type { Translate, Translations } from './translate.ts';

export interface LanguageDeps {
  readonly translations: Translations;
  /** The page's own storage; it may be full or closed. */
  readonly storage: Pick<Storage, 'getItem' | 'setItem'>;
}

export interface LanguageView {
  readonly lang: LanguageCode;
  readonly dir: 'rtl' | 'ltr';
  /** A new one whenever texts have changed, and only then. */
  readonly t: Translate;
}

export interface Language {
  view(): LanguageView;
  subscribe(changed: () => void): () => void;
  /** Shows at once; choosing a language again fetches it again if it could not be fetched before. */
  setLang(code: string): void;
  /** Of another language than the screens': for paper that customers read. Null when it can't be fetched. */
  textsOf(code: LanguageCode): Promise<Translate | null>;
}

const CHOICE = 'posLanguage';

export function createLanguage({ translations, storage }: LanguageDeps): Language {
  const { translate, loadLocale, loadedLocale } = translations;
  const listeners = new Set<() => void>();

  const translateInto =
    (lang: LanguageCode): Translate =>
    (key: string, values?: TextValues, english?: string) =>
      translate(lang, key, values, english);

  const viewOf = (lang: LanguageCode): LanguageView => ({ lang, dir: textDirection(lang), t: translateInto(lang) });

  const show = (lang: LanguageCode) => {
    view = viewOf(lang);
    for (const changed of listeners) changed();
  };

  async function load(lang: LanguageCode): Promise<void> {
    if (loadedLocale(lang) === null && (await loadLocale(lang)) !== null && view.lang === lang) show(lang);
  }

  let view = viewOf(startLanguage(remembered(storage)));
  void load(view.lang);

  return Object.freeze<Language>({
    view: () => view,
    subscribe(changed) {
      listeners.add(changed);
      return () => listeners.delete(changed);
    },
    setLang(code) {
      const lang = isSupportedLanguage(code) ? code : DEFAULT_LANGUAGE;
      remember(storage, lang);
      show(lang);
      void load(lang);
    },
    textsOf: async (code) => ((await loadLocale(code)) === null ? null : translateInto(code)),
  });
}

function remembered(storage: LanguageDeps['storage']): string | null {
  try {
    return storage.getItem(CHOICE);
  } catch {
    return null;
  }
}

function remember(storage: LanguageDeps['storage'], lang: LanguageCode): void {
  try {
    storage.setItem(CHOICE, lang);
  } catch {
    // The choice holds as long as the page stands.
  }
}
