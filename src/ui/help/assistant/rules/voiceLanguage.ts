// The languages in which the assistant listens and speaks. Browsers know few Indian languages, and a shop with English screens may well
// speak Telugu, so the shop's state decides, which is found by its tax number or its address.

import type { BusinessHeader } from '../../../../rules/shop/receipts/businessHeader.ts';
import { trimmedTextOf } from '../../../../rules/values.ts';

const VOICE_LANGUAGES = Object.freeze(['en', 'hi', 'ta', 'te'] as const);
export type VoiceLanguage = (typeof VOICE_LANGUAGES)[number];
export type StateLanguage = Exclude<VoiceLanguage, 'en'>;

const SPEECH_LOCALES: Readonly<Record<string, string>> = Object.freeze({ en: 'en-IN', hi: 'hi-IN', ta: 'ta-IN', te: 'te-IN' });
const ANSWER_LOCALES: Readonly<Record<string, string>> = Object.freeze({ ...SPEECH_LOCALES, ar: 'ar', kn: 'kn-IN', mr: 'mr-IN' });
const DEFAULT_LOCALE = 'en-IN';

const CODES: Readonly<Record<StateLanguage, readonly number[]>> = Object.freeze({
  ta: [33, 34],
  te: [28, 37, 36],
  hi: [9, 7, 8, 23, 10, 20, 22, 6, 5, 2, 4],
});

const STATES: Readonly<Record<StateLanguage, readonly string[]>> = Object.freeze({
  ta: ['tamil nadu', 'tamilnadu', 'puducherry', 'pondicherry'],
  te: ['andhra pradesh', 'telangana'],
  hi: [
    'uttar pradesh',
    'delhi',
    'rajasthan',
    'madhya pradesh',
    'bihar',
    'jharkhand',
    'chhattisgarh',
    'haryana',
    'uttarakhand',
    'himachal pradesh',
    'chandigarh',
  ],
});
const STATE_LANGUAGES = ['ta', 'te', 'hi'] as const;

const TAX_NUMBER = /^(\d{2})[A-Z]{5}\d{4}[A-Z]/;

/** "hi" of "hi-IN" */
export const baseLanguage = (tag: unknown): string => trimmedTextOf(tag).toLowerCase().split(/[-_]/, 1)[0]?.trim() ?? '';

const voiceLanguageOf = (tag: unknown): VoiceLanguage | undefined => VOICE_LANGUAGES.find((lang) => lang === baseLanguage(tag));

export function stateLanguageOf({
  taxNumber,
  address: written,
}: Pick<BusinessHeader, 'taxNumber' | 'address'>): StateLanguage | null {
  const code = Number(TAX_NUMBER.exec(taxNumber.toUpperCase())?.[1]);
  const address = ` ${written
    .toLowerCase()
    .replace(/[^a-z]+/g, ' ')
    .trim()} `;
  return (
    STATE_LANGUAGES.find((lang) => CODES[lang].includes(code)) ??
    STATE_LANGUAGES.find((lang) => STATES[lang].some((state) => address.includes(` ${state} `))) ??
    null
  );
}

export interface VoiceLanguageWishes {
  readonly picked?: string | null;
  /** The language of the screens. */
  readonly appLang?: string | null;
  readonly stateLang?: string | null;
  readonly browserLangs?: readonly string[];
}

export interface VoiceLanguageChoice {
  readonly lang: VoiceLanguage;
  readonly source: 'picked' | 'app' | 'state' | 'browser' | 'default';
}

export function pickVoiceLanguage({ picked, appLang, stateLang, browserLangs = [] }: VoiceLanguageWishes): VoiceLanguageChoice {
  const ofApp = voiceLanguageOf(appLang);
  const wishes = [
    { source: 'picked', lang: voiceLanguageOf(picked) },
    { source: 'app', lang: ofApp === 'en' ? undefined : ofApp },
    { source: 'state', lang: voiceLanguageOf(stateLang) },
    { source: 'browser', lang: browserLangs.map(voiceLanguageOf).find((lang) => lang !== undefined) },
  ] as const;
  for (const { source, lang } of wishes) if (lang) return { lang, source };
  return { lang: 'en', source: 'default' };
}

export const speechLocale = (lang: unknown): string => SPEECH_LOCALES[baseLanguage(lang)] ?? DEFAULT_LOCALE;
export const answerSpeechLocale = (lang: unknown): string => ANSWER_LOCALES[baseLanguage(lang)] ?? DEFAULT_LOCALE;

const SCRIPTS = [
  { lang: 'ta', letters: /[\u0b80-\u0bff]/g },
  { lang: 'te', letters: /[\u0c00-\u0c7f]/g },
  { lang: 'hi', letters: /[\u0900-\u097f]/g },
] as const;

/** The language to which most letters belong; null when there are no letters of these scripts. */
export function scriptLanguageOf(words: string): StateLanguage | null {
  const counts = SCRIPTS.map(({ lang, letters }) => ({ lang, count: words.match(letters)?.length ?? 0 }));
  const most = Math.max(...counts.map(({ count }) => count));
  return most === 0 ? null : (counts.find(({ count }) => count === most)?.lang ?? null);
}

const ASSISTANT_LANGUAGES: Readonly<Record<string, string>> = Object.freeze({
  en: 'English',
  hi: 'हिंदी',
  ta: 'தமிழ்',
  te: 'తెలుగు',
  ar: 'العربية',
  kn: 'ಕನ್ನಡ',
  mr: 'मराठी',
});

/** As its speakers write it; English for one that the assistant doesn't know. */
export const languageName = (lang: unknown): string => ASSISTANT_LANGUAGES[baseLanguage(lang)] ?? 'English';
