// Sample texts for the gallery. Each section has a file with its texts in three languages: one plain, one with tall letters, one that reads
// from right to left.

export const LANGUAGES = { en: 'English', hi: 'हिन्दी', ar: 'العربية' } as const;
export type Language = keyof typeof LANGUAGES;

/** What a section's file of texts exports. */
export type Samples<Texts extends Readonly<Record<string, string>>> = Readonly<Record<Language, Texts>>;

export interface SectionProps {
  readonly language: Language;
  /** Gives a section its texts: `const t = texts(keysTexts)`. */
  readonly texts: <Texts extends Readonly<Record<string, string>>>(samples: Samples<Texts>) => Texts;
}

export const isLanguage = (word: string): word is Language => Object.hasOwn(LANGUAGES, word);

const LONGER_BY = 0.4; // what a label grows by in the longest translation

/** Makes a text longer by repeating its beginning at the end. */
export function stretched(text: string): string {
  const letters = [...text];
  return text + letters.slice(0, Math.ceil(letters.length * LONGER_BY)).join('');
}

export function textsFor(language: Language, long: boolean): SectionProps['texts'] {
  return (samples) => {
    const texts = samples[language];
    if (!long) return texts;
    return new Proxy(texts, { get: (all, name) => stretched(String(Reflect.get(all, name))) });
  };
}
