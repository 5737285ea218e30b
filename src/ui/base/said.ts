// The messages of a desk. A desk knows no language: it names the text, and the page shows it in the current language.

import type { TextKey } from '../locales/english/dictionary.ts';
import type { FeatureSaid } from '../locales/featureText.ts';
import type { TextValues } from '../locales/fillText.ts';
import type { Translate } from '../locales/translate.ts';
import { ApiError, desktopText } from './api/apiError.ts';

/** A text of the screens, alone or with values filled in, or the server's own words. */
export type Said =
  | TextKey
  | 'desktop.chipNotUploadedYet'
  | FeatureSaid
  | {
      readonly key: TextKey;
      readonly values?: TextValues;
      /** The thing that the message is about, put in front: "Milk: out of stock". */
      readonly of?: string;
    }
  | { readonly words: string };

/** For a toast. */
export interface Notice {
  readonly type: 'success' | 'info' | 'warning' | 'error';
  readonly text: Said;
}

export function saidBy(error: unknown, otherwise: Said): Said {
  const words = error instanceof ApiError ? error.message : ''; // other errors carry the browser's English text
  return words === '' ? otherwise : { words };
}

export interface Speech {
  readonly t: Translate;
  readonly lang: string;
}

export function wordsOf(said: Said, { t, lang }: Speech): string {
  if (said === 'desktop.chipNotUploadedYet') return desktopText(lang, said);
  if (typeof said === 'string') return t(said);
  if ('words' in said) return said.words;
  if ('english' in said) return t(said.key, said.values, said.english);
  const words = t(said.key, said.values);
  return said.of === undefined ? words : `${said.of}: ${words}`;
}
