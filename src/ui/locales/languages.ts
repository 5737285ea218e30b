// The languages that the screens can speak, in the order of the language dialog, and which of them a
// page starts in. Ten translations are offered to try out: chosen, they show at once, but the next
// start is in English again, so that nobody is stuck in a language that is not finished.

export interface Language {
  readonly code: string;
  readonly name: string;
  /** The name in the language itself, which its speakers look for. */
  readonly native: string;
}

export const LANGUAGES = Object.freeze([
  { code: 'en', name: 'English', native: 'English' },
  { code: 'hi', name: 'Hindi', native: 'हिन्दी' },
  { code: 'ta', name: 'Tamil', native: 'தமிழ்' },
  { code: 'te', name: 'Telugu', native: 'తెలుగు' },
  { code: 'kn', name: 'Kannada', native: 'ಕನ್ನಡ' },
  { code: 'mr', name: 'Marathi', native: 'मराठी' },
  { code: 'bn', name: 'Bengali', native: 'বাংলা' },
  { code: 'gu', name: 'Gujarati', native: 'ગુજરાતી' },
  { code: 'ml', name: 'Malayalam', native: 'മലയാളം' },
  { code: 'ar', name: 'Arabic', native: 'العربية' },
  { code: 'es', name: 'Spanish', native: 'Español' },
  { code: 'fr', name: 'French', native: 'Français' },
  { code: 'pt', name: 'Portuguese', native: 'Português' },
  { code: 'ru', name: 'Russian', native: 'Русский' },
  { code: 'id', name: 'Indonesian', native: 'Bahasa Indonesia' },
  { code: 'fil', name: 'Filipino', native: 'Filipino' },
  { code: 'zh', name: 'Chinese', native: '简体中文' },
] as const satisfies readonly Language[]);

export type LanguageCode = (typeof LANGUAGES)[number]['code'];

export const DEFAULT_LANGUAGE: LanguageCode = 'en';

export const RESET_LANGUAGES: ReadonlySet<string> = new Set<LanguageCode>([
  'bn',
  'gu',
  'ml',
  'es',
  'fr',
  'pt',
  'ru',
  'id',
  'fil',
  'zh',
]);

export const isSupportedLanguage = (code: string): code is LanguageCode => LANGUAGES.some((language) => language.code === code);

/** Where its texts stand, `locales/tamil`, and how the file that a page loads is called, `languages/tamil.js`. */
export const folderOf = (code: LanguageCode): string =>
  (LANGUAGES.find((language) => language.code === code)?.name ?? '').toLowerCase();

export const textDirection = (code: string): 'rtl' | 'ltr' => (code === 'ar' ? 'rtl' : 'ltr');

/** The language a page starts in, from the choice that this computer remembers. */
export function startLanguage(stored: string | null): LanguageCode {
  if (stored === null || RESET_LANGUAGES.has(stored) || !isSupportedLanguage(stored)) return DEFAULT_LANGUAGE;
  return stored;
}
