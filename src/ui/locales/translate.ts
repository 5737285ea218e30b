// Screens ask for a text by its key and always get one: in their language, else in English, else the
// key itself, so that a missing translation never stops a sale. English is there from the start; every
// other language is fetched when it is first chosen.

import type { TextTree } from './deepMerge.ts';
import { ENGLISH, type TextKey } from './english/dictionary.ts';
import { fillPlaceholders, type TextValues } from './fillText.ts';
import { DEFAULT_LANGUAGE, type LanguageCode } from './languages.ts';
import { swapTaxWord, type TaxMode } from './taxWording.ts';

/**
 * Fetches a language's dictionary. A browser remembers a failed module by its address and would fail
 * again without asking, so a loader puts the number of the try (1, 2, …) into the address.
 */
export type DictionaryLoader = (attempt: number) => Promise<TextTree>;

/** What a screen is given as `t`: the text of a key, with its placeholders filled. */
export interface Translate {
  (key: TextKey, values?: TextValues): string;
  /** A feature brings the English of its own texts along, since the dictionary does not hold them. */
  (key: string, values: TextValues | undefined, english: string | undefined): string;
}

export interface TranslationsDeps {
  /** A language without a loader is not there yet and shows in English. */
  readonly loaders: Partial<Readonly<Record<LanguageCode, DictionaryLoader>>>;
  readonly taxMode: () => TaxMode;
}

export interface Translations {
  /** The text in any language that is loaded, whatever language the screens show. */
  translate(code: LanguageCode, key: TextKey, values?: TextValues): string;
  /** See `Translate`. */
  translate(code: LanguageCode, key: string, values: TextValues | undefined, english: string | undefined): string;
  loadedLocale(code: LanguageCode): TextTree | null;
  /** Null when the language is not there yet or could not be fetched; the next call tries again. */
  loadLocale(code: LanguageCode): Promise<TextTree | null>;
}

const FOLLOWS_TAX_WORD = /^(?:reports|dashboard)\./;
const FALLBACK_TAX_WORD = 'Tax';

/** The text at the end of a dotted key; a key that ends at a group has none. */
export function textAt(tree: TextTree | null, key: string): string | undefined {
  let found: string | TextTree | undefined = tree ?? undefined;
  for (const part of key.split('.')) {
    if (typeof found !== 'object') return undefined;
    found = found[part];
  }
  return typeof found === 'string' ? found : undefined;
}

export function createTranslations({ loaders, taxMode }: TranslationsDeps): Translations {
  const loaded = new Map<LanguageCode, TextTree>([[DEFAULT_LANGUAGE, ENGLISH]]);
  const attempts = new Map<LanguageCode, number>();

  const loadedLocale = (code: LanguageCode): TextTree | null => loaded.get(code) ?? null;

  return Object.freeze({
    loadedLocale,

    translate(code: LanguageCode, key: string, values?: TextValues, english?: string): string {
      const own = textAt(loadedLocale(code), key);
      let text = own ?? english ?? textAt(ENGLISH, key) ?? key;
      if (FOLLOWS_TAX_WORD.test(key)) {
        const ownTaxWord = own === undefined ? undefined : textAt(loadedLocale(code), 'common.taxWord');
        text = swapTaxWord(text, taxMode(), ownTaxWord ?? FALLBACK_TAX_WORD);
      }
      return values ? fillPlaceholders(text, values) : text;
    },

    async loadLocale(code: LanguageCode): Promise<TextTree | null> {
      const load = loaders[code];
      if (loaded.has(code) || !load) return loadedLocale(code);
      const attempt = (attempts.get(code) ?? 0) + 1;
      attempts.set(code, attempt);
      try {
        loaded.set(code, await load(attempt));
      } catch {
        return null; // the screens stay in English, as they are while a language loads
      }
      return loadedLocale(code);
    },
  });
}
