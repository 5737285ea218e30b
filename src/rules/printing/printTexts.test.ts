import { expect, test } from 'vitest';
import { FailReason } from '../../contracts/printing.ts';
import { PRINT_BUTTONS_EN, PrintText } from './printEnglish.ts';
import { failText, printButtonIn, printLang, printTextIn } from './printTexts.ts';
import { PRINT_TEXTS } from './printTranslations.ts';

test('every failure says that the bill is saved, also one without a text of its own', () => {
  for (const reason of [...Object.values(FailReason), 'paper-jam', 'toString'])
    expect(failText(reason)).toContain('The bill is saved.');
  expect(failText('paper-jam')).toBe(PrintText['io-error']);
});

test.each([
  ['hi-IN', 'hi'],
  ['AR', 'ar'],
  ['ta_IN', 'ta'],
  ['en-GB', 'en'],
  ['fr', 'en'],
  ['constructor', 'en'],
  ['', 'en'],
  [undefined, 'en'],
])('with the screen language %s the print notices are in %s', (screen, notices) => {
  expect(printLang(screen)).toBe(notices);
});

test('only our own texts are translated', () => {
  expect(printTextIn('ar', 'PDF saved.')).toBe(PRINT_TEXTS.ar.pdfSaved);
  expect(printTextIn('hi', 'PDF saved')).toBe('PDF saved');
  expect(printTextIn('hi', 42)).toBe(42);
  expect(printTextIn('en-IN', 'PDF saved.')).toBe('PDF saved.');
  expect(printButtonIn('mr', 'reprint')).toBe(PRINT_TEXTS.mr.reprint);
  expect(printButtonIn('fr', 'close')).toBe('Close');
});

test('names that Windows shows in English stay English in every translation', () => {
  for (const texts of Object.values(PRINT_TEXTS)) {
    expect(Object.keys(texts).sort()).toEqual(Object.keys({ ...PrintText, ...PRINT_BUTTONS_EN }).sort());
    expect(texts.bluetooth).toContain('Windows Settings > Bluetooth & devices');
    expect(texts.drawerNeedsRaw).toContain('"open drawer"');
    expect(texts.pdfSaved).toContain('PDF');
    expect(Object.values(texts).every((text) => text.trim() !== '')).toBe(true);
  }
});
