// What printing tells the cashier. Texts travel in English between main process and pages, and the English text itself is the
// key to its translations: a text that nobody translated, such as one of the server's, passes through as it is.

import { FailReason } from '../../contracts/printing.ts';
import { PRINT_TEXTS } from './printTranslations.ts';

export const PrintText = Object.freeze({
  [FailReason.NoPrinter]:
    'No printer is set for this computer. The bill is saved. Choose a printer in Settings > Printers, then Reprint.',
  [FailReason.PrinterNotFound]:
    'The printer was not found. The bill is saved. Check the printer is on and connected, then Reprint.',
  [FailReason.Unreachable]: 'The printer did not answer. The bill is saved. Check the cable / network, then Reprint.',
  [FailReason.Timeout]: 'The printer took too long. The bill is saved. Check the printer, then Reprint.',
  [FailReason.IoError]: 'Printing failed. The bill is saved. Check the printer, then Reprint.',
  [FailReason.NotConfigured]: 'This printer setting is not complete. The bill is saved. Check Settings > Printers.',
  [FailReason.Unsupported]: 'This printer type is not supported on this computer. The bill is saved.',
  [FailReason.Cancelled]: 'Printing was cancelled. The bill is saved.',
  drawerNeedsRaw:
    'The cash drawer needs a printer share name or a network printer (Settings > Printers), or turn on "open drawer" in the printer driver.',
  reprintGone: 'This print is too old to repeat. Open the bill in Receipts and print it again.',
  pdfSaved: 'PDF saved.',
  pdfNone: 'Nothing printed yet. Open a bill and print it first.',
  noOpenShift: 'No open shift on this computer.',
  noReprint: 'You do not have permission to resend or reprint this bill. Please ask the business owner.',
  bluetooth:
    'Bluetooth printers: pair the printer in Windows Settings > Bluetooth & devices, install its Windows driver, then choose it in Settings > Printers. Direct Bluetooth from the app is not supported on this computer.',
});
export type PrintTextKey = keyof typeof PrintText;

export const PRINT_BUTTONS_EN = Object.freeze({ close: 'Close', reprint: 'Reprint' });
export type PrintButtonKey = keyof typeof PRINT_BUTTONS_EN;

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
