// The languages of the Sync problems page. A language joins with a file of its own and a line here.

import { arabic } from './arabic.ts';
import { english, type SyncProblemsTexts } from './english.ts';
import { hindi } from './hindi.ts';
import { kannada } from './kannada.ts';
import { marathi } from './marathi.ts';
import { tamil } from './tamil.ts';
import { telugu } from './telugu.ts';

export const syncProblemsStrings: Readonly<Record<string, SyncProblemsTexts>> = Object.freeze({
  en: english,
  hi: hindi,
  ta: tamil,
  te: telugu,
  kn: kannada,
  mr: marathi,
  ar: arabic,
});
