import type { TextKey } from '../locales/english/dictionary.ts';

/** What a desk has to tell: a text of the screens, or the words of whoever refused. */
export type Said = TextKey | { readonly words: string };

export function saidBy(error: unknown, otherwise: TextKey): Said {
  const words = error instanceof Error ? error.message : '';
  return words === '' ? otherwise : { words };
}
