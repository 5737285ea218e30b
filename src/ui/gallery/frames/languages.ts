import type { SpokenLanguage } from '../../base/language/spokenLanguage.ts';

const NAMES = [
  ['en', 'English', 'English'],
  ['hi', 'Hindi', 'हिन्दी'],
  ['bn', 'Bengali', 'বাংলা'],
  ['te', 'Telugu', 'తెలుగు'],
  ['mr', 'Marathi', 'मराठी'],
  ['ta', 'Tamil', 'தமிழ்'],
  ['gu', 'Gujarati', 'ગુજરાતી'],
  ['kn', 'Kannada', 'ಕನ್ನಡ'],
  ['ml', 'Malayalam', 'മലയാളം'],
  ['ar', 'Arabic', 'العربية'],
  ['es', 'Spanish', 'Español'],
  ['ru', 'Russian', 'Русский'],
] as const;

export const LANGUAGES_OF_THE_TILL: readonly SpokenLanguage[] = NAMES.map(([code, name, nativeName]) => ({
  code,
  name,
  nativeName,
}));
