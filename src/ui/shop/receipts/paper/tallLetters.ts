// Scripts with taller letters than Latin ones, and the languages written in them. On paper they need more room between the lines.

const TALL_LETTERS = /[\u0600-\u06ff\u0750-\u077f\u0900-\u0d7f]/;
const TALL_LANGUAGES: ReadonlySet<string> = new Set(['hi', 'mr', 'bn', 'gu', 'ta', 'te', 'kn', 'ml', 'ar']);

export const isTall = (text: string): boolean => TALL_LETTERS.test(text);
export const isTallLanguage = (code: string): boolean => TALL_LANGUAGES.has(code);
