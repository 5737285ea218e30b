// The texts by which printing informs the cashier. Main process and pages exchange them in English, and the English text is the
// key to its translations: a text without a translation, such as one of the server's, is shown unchanged.

import { FailReason } from '../../contracts/printing.ts';
import { PRINT_BUTTONS_EN, type PrintButtonKey, PrintText, type PrintTextKey } from './printEnglish.ts';
import { PRINT_TEXTS } from './printTranslations.ts';

type PrintNoticeLanguage = keyof typeof PRINT_TEXTS;

const keyOfEnglish: ReadonlyMap<unknown, PrintTextKey> = new Map(
  Object.entries(PrintText).map(([key, text]) => [text, key as PrintTextKey]),
);

const isTranslated = (lang: string): lang is PrintNoticeLanguage => Object.hasOwn(PRINT_TEXTS, lang);

export const isFailReason = (reason: unknown): reason is FailReason => Object.values<unknown>(FailReason).includes(reason);

export function failText(reason: string): string {
  return PrintText[isFailReason(reason) ? reason : FailReason.IoError];
}

/** The language of the print notices for the language of the screens. */
export function printLang(lang: string | null | undefined): PrintNoticeLanguage | 'en' {
  const [base = ''] = (lang ?? '').toLowerCase().split(/[-_]/, 1);
  return isTranslated(base) ? base : 'en';
}

export function printTextIn<T>(lang: string | null | undefined, message: T): T | string {
  const to = printLang(lang);
  const key = keyOfEnglish.get(message);
  return to === 'en' || key === undefined ? message : PRINT_TEXTS[to][key];
}

export function printButtonIn(lang: string | null | undefined, key: PrintButtonKey): string {
  const to = printLang(lang);
  return to === 'en' ? PRINT_BUTTONS_EN[key] : PRINT_TEXTS[to][key];
}
