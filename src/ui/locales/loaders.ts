// Where the page finds the translations: beside its own files, one a language, each whole and without imports.

import type { TextTree } from './deepMerge.ts';
import { DEFAULT_LANGUAGE, folderOf, LANGUAGES } from './languages.ts';
import type { DictionaryLoader } from './translate.ts';

/** A language whose file is not built yet fails as one that can't be fetched does. */
export const createLoaders = (): Readonly<Record<string, DictionaryLoader>> =>
  Object.fromEntries(
    LANGUAGES.filter(({ code }) => code !== DEFAULT_LANGUAGE).map(({ code }) => [
      code,
      async (attempt: number): Promise<TextTree> => {
        const file: { dictionary: TextTree } = await import(/* @vite-ignore */ `/languages/${folderOf(code)}.js?${attempt}`);
        return file.dictionary;
      },
    ]),
  );
