// "Version 2.0.0", shown in the settings menu and on the sign-in page.

import { textDirection } from '../locales/languages.ts';

const VERSION_WORDS: Readonly<Record<string, string>> = Object.freeze({
  en: 'Version',
  ar: 'الإصدار',
  bn: 'সংস্করণ',
  es: 'Versión',
  fil: 'Bersyon',
  fr: 'Version',
  gu: 'આવૃત્તિ',
  hi: 'संस्करण',
  id: 'Versi',
  kn: 'ಆವೃತ್ತಿ',
  ml: 'പതിപ്പ്',
  mr: 'आवृत्ती',
  pt: 'Versão',
  ru: 'Версия',
  ta: 'பதிப்பு',
  te: 'వెర్షన్',
  zh: '版本',
});

const [LTR_ISOLATE, END_ISOLATE] = ['\u2066', '\u2069'];

export function versionLabel(language: string, version: string): string {
  const shown = textDirection(language) === 'rtl' ? `${LTR_ISOLATE}${version}${END_ISOLATE}` : version;
  return `${VERSION_WORDS[language] ?? VERSION_WORDS.en} ${shown}`;
}
