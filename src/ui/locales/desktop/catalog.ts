// The languages of the desktop messages. Every one carries every text: nobody meets an English line in
// the middle of his own language.

import { textDirection } from '../languages.ts';
import { arabic } from './arabic.ts';
import { type DesktopTexts, english } from './english.ts';
import { hindi } from './hindi.ts';
import { kannada } from './kannada.ts';
import { marathi } from './marathi.ts';
import { tamil } from './tamil.ts';
import { telugu } from './telugu.ts';

export const desktopStrings: Readonly<Record<string, DesktopTexts>> = Object.freeze({
  en: english,
  hi: hindi,
  ta: tamil,
  te: telugu,
  kn: kannada,
  mr: marathi,
  ar: arabic,
});

/** The languages that are written from right to left. */
export const rtlLanguages: readonly string[] = Object.freeze(
  Object.keys(desktopStrings).filter((code) => textDirection(code) === 'rtl'),
);
