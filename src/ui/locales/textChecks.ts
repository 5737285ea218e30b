// What can be wrong with a translated text without anybody seeing it who doesn't read the language: a hole where an amount belongs, a
// half in English, a letter of the neighbour's script, a button called by another name than it has.

import type { LanguageCode } from './languages.ts';

export interface CheckedText {
  readonly code: LanguageCode;
  readonly key: string;
  readonly text: string;
  readonly english: string;
}

/** True where the text is as it should be. */
type TextCheck = (checked: CheckedText) => boolean;

const SCRIPTS: Partial<Readonly<Record<LanguageCode, string>>> = {
  hi: 'Devanagari',
  mr: 'Devanagari',
  ta: 'Tamil',
  te: 'Telugu',
  kn: 'Kannada',
  ml: 'Malayalam',
  gu: 'Gujarati',
  bn: 'Bengali',
  ar: 'Arabic',
  ru: 'Cyrillic',
  zh: 'Han',
};

/** Names, units and codes that no script has a word for. */
const LATIN_WORDS = new Set(
  `WhatsApp Google Play Maps Windows Android iPhone iOS Instagram Chrome Edge Fire TV Bluetooth GST GSTIN CGST SGST VAT SKU MRP HSN UPI
   OTP POS QR PDF CSV SMS AI PC IP ID PIN A-Z Z-A P&L PCS SN BAR KG BOX JPG PNG WebP xlsx Excel kg g pcs px MB KB HD Full OK UX slug v
   Zelmar INV Enter Logo Pcs Email`.split(/\s+/),
);

/** A word that one text keeps: what a button of another program says, or a sample. */
const LATIN_WORDS_OF_ONE_TEXT: Readonly<Record<string, string>> = {
  'catalog.importTaxHintIntl': 'Tax',
  'customers.settlementBadge': 'Ref Inv',
  'customers.settlementTitle': 'Ref Invoice',
  'menuImport.ocrLowConfidence': 'Read',
  'offers.shareHint': 'Status',
  'onlineOrders.testSoundFailed': 'volume',
  'settings.secondsAbbr': 'sec',
  'staffReport.gross': 'Gross',
  'support.whatsappHint': 'Send',
};

const ENGLISH_WORD = /(?<!\p{L})(?:the|your|please|could|with|this|and)(?!\p{L})/iu;
const SENTENCE_WORDS = 5; // so many words alike are a text left in English; fewer may be a name or a loan

const PLACEHOLDER = /\{\w+\}/g;

/** Arabic says "one customer" in words, and a limit may be part of the sentence. */
const PLACEHOLDER_MAY_BE_MISSING: Readonly<Record<string, LanguageCode | 'all'>> = {
  'catalog.categoryNameMax64': 'all',
  'customers.customersCountOne': 'ar',
  'customers.totalOrdersSummaryOne': 'ar',
  'dashboard.billsCountOne': 'ar',
  'dashboard.collectCustomersOne': 'ar',
  'dashboard.customersCountOne': 'ar',
  'payment.itemsCountOne': 'ar',
};

/** French shortens these words with a point of its own. */
const DOTS_MAY_DIFFER: Readonly<Record<string, LanguageCode>> = {
  'orders.customerPlaceholder': 'fr',
  'orders.employeePlaceholder': 'fr',
};

/** The program looks for these in the text: to put in a link, an amount of the shop's money or its own version. */
const READ_BY_THE_PROGRAM: Readonly<Record<string, string>> = {
  'apps.alsoOnLinks': '{links}',
  'auth.versionText': 'v2.0',
  'downloadApps.downloadWindows': '(v{version})',
  'offers.text.birthday.personal': '\n{link}',
  'offers.text.festival.general': '\n{link}',
  'offers.text.festival.personal': '\n{link}',
  'offers.text.newItems.general': '\n{link}',
  'offers.text.newItems.personal': '\n{link}',
  'reports.info.profitLoyaltyPart': ' − ',
  'settings.roundOffDown1': '₹1',
  'settings.roundOffNearest050': '₹0.50',
  'settings.roundOffNearest1': '₹1',
  'settings.roundOffUp1': '₹1',
  'share.message': '\n{link}',
};

/** Texts that tell the reader which button or tab to use must call it what it is called. */
const NAMES_A_CONTROL = [
  ['assistant.micLangMissing', 'assistant.speakIn'],
  ['catalog.noCategoriesYet', 'catalog.addCategoryButton'],
  ['catalog.useAdjustStock', 'catalog.adjustStock'],
  ['customers.noLedgerYet', 'customers.addEntry'],
  ['dueReminder.chatHint', 'dueReminder.openChat'],
  ['menuImport.issueTaxNotFound', 'sidebar.taxes'],
  ['onlineOrders.emptyNotSetUp', 'onlineOrders.takeOrders'],
  ['onlineOrders.reasonNoteNeeded', 'onlineOrders.reason9'],
  ['onlineOrders.testOrderHelp', 'onlineOrders.accept'],
  ['orders.creditDueHelp', 'orders.collect'],
  ['reports.selectDateRangePrompt', 'common.search'],
  ['settings.noDiscountsYet', 'settings.addDiscountBtn'],
  ['settings.noTaxesYet', 'settings.addTaxBtn'],
  ['settingsScreens.contentHint', 'sidebar.settingsMenu.receipt'],
  ['settingsScreens.printerHint', 'sidebar.settingsMenu.printers'],
  ['settingsScreens.switchesSaveAtOnce', 'settingsScreens.saveTexts'],
  ['settingsScreens.textsUnsaved', 'settingsScreens.saveTexts'],
  ['shift.shiftAlreadyOpen', 'shift.activeShift'],
] as const;

/** Money back and money still owed stand side by side; the others are told apart by nothing but their words. */
const NEVER_THE_SAME = [
  ['payment.change', 'payment.remaining'],
  ['customers.ledgerPaymentReceived', 'customers.ledgerCreditRefund'],
  ['support.time.morning', 'support.time.afternoon'],
] as const;

const VIRAMA_JOINER = /[\u0c4d\u0ccd\u0d4d]\u200c/g; // keeps a borrowed word's letters apart in Telugu, Kannada and Malayalam

const found = (text: string, pattern: RegExp): string => (text.match(pattern) ?? []).sort().join();
const withoutPlaceholders = (text: string): string => text.replace(PLACEHOLDER, ' ');

/** Words with a digit, dot, slash or @ in them are codes, files and addresses. */
const isLatinWordKept = (word: string, kept: ReadonlySet<string>): boolean =>
  kept.has(word) ||
  /[\d./@]/.test(word) ||
  (/[-&]/.test(word) && word.split(/[-&]/).every((part) => isLatinWordKept(part, kept)));

function isTranslated({ code, key, text, english }: CheckedText): boolean {
  if (code === 'en') return true;
  const words = withoutPlaceholders(text);
  if (!SCRIPTS[code]) {
    const isSentence = (withoutPlaceholders(english).match(/\p{L}+/gu) ?? []).length >= SENTENCE_WORDS;
    return !(isSentence && text === english) && !ENGLISH_WORD.test(words);
  }
  const kept = new Set([...LATIN_WORDS, ...(LATIN_WORDS_OF_ONE_TEXT[key]?.split(' ') ?? [])]);
  const latin = words.match(/[\w./@&-]*\p{sc=Latin}[\w./@&-]*/gu) ?? [];
  return latin.every((word) => isLatinWordKept(word.replace(/^[^\p{L}\d]+|[^\p{L}\d]+$/gu, ''), kept));
}

const hasItsOwnLetters: TextCheck = ({ code, text }) =>
  !new RegExp(`[[\\p{L}\\p{M}]--[\\p{scx=${SCRIPTS[code] ?? 'Latin'}}\\p{sc=Latin}\\p{sc=Common}\\p{sc=Inherited}]]`, 'v').test(
    text,
  );

/** Letters that nobody sees steer how others are drawn; a stray one breaks a search or a word. */
const hasNoStrayMarks: TextCheck = ({ code, key, text }) => {
  let rest = text;
  if (['te', 'kn', 'ml'].includes(code)) rest = rest.replace(VIRAMA_JOINER, '');
  if (code === 'bn' && key === 'reports.rank') rest = rest.replaceAll('\u200d', '');
  if (code === 'ar') rest = rest.replace(/\u2068[^\u2068\u2069]*\u2069/g, '');
  return !/[\p{Cf}\u00a0\u2007\u202f]/u.test(rest);
};

export const TEXT_CHECKS: Readonly<Record<string, TextCheck>> = {
  'has the placeholders of the English text, each as often': ({ code, key, text, english }) =>
    found(text, PLACEHOLDER) === found(english, PLACEHOLDER) || ['all', code].includes(PLACEHOLDER_MAY_BE_MISSING[key] ?? ''),
  'is in its language from the first word to the last': isTranslated,
  'has letters of its own script only': hasItsOwnLetters,
  'has digits that every till can read': ({ text }) => !/(?![0-9])\p{Nd}/u.test(text),
  'has no marks that nobody sees': hasNoStrayMarks,
  'has dots and line breaks where the English text has them': ({ code, key, text, english }) =>
    found(text, /\n/g) === found(english, /\n/g) &&
    (found(text, /\.\.\.|…/g) === found(english, /\.\.\.|…/g) || DOTS_MAY_DIFFER[key] === code),
  'has what the program looks for in it': ({ key, text }) => text.includes(READ_BY_THE_PROGRAM[key] ?? ''),
  'names GST where the shop may have another tax': ({ key, text, english }) =>
    !/^(?:reports|dashboard)\./.test(key) || !/\bGST\b/.test(english) || /\bGST\b/.test(text),
};

/** Texts that don't fit together, by their keys; a language that lacks one of the two is not asked. */
export function misfitsOf(textAt: (key: string) => string | undefined): readonly string[] {
  const pairs = (table: readonly (readonly [string, string])[], fits: (one: string, other: string) => boolean) =>
    table.flatMap(([one, other]) => {
      const [a, b] = [textAt(one), textAt(other)];
      return a === undefined || b === undefined || fits(a, b) ? [] : [`${one}: ${a} | ${other}: ${b}`];
    });
  return [
    ...pairs(NAMES_A_CONTROL, (text, control) => text.includes(control)),
    ...pairs(NEVER_THE_SAME, (one, other) => one !== other),
  ];
}
