import { expect, test, vi } from 'vitest';
import type { TextKey } from './english/dictionary.ts';
import { onlineOrdersText } from './features/onlineOrders.ts';
import { type TextValues, withOneSuffix } from './fillText.ts';
import { startLanguage } from './languages.ts';
import { createTaxWord, type TaxMode } from './taxWording.ts';
import { createTranslations, type Translate } from './translate.ts';

const HINDI = {
  common: { save: 'सेव करें', taxWord: 'कर' },
  reports: { salesExGst: 'बिक्री (GST के बिना)' },
  onlineOrders: { onBillBadge: 'ऑनलाइन {orderNo}' },
};

function translations(mode: TaxMode | null = null) {
  const taxWord = createTaxWord();
  taxWord.setTaxMode(mode);
  return createTranslations({ loaders: { hi: async () => HINDI }, taxMode: taxWord.getTaxMode });
}

test('a missing text falls back to English, and then to its key', async () => {
  const { translate, loadLocale } = translations();
  expect(translate('hi', 'common.save')).toBe('Save');
  await loadLocale('hi');
  expect(
    ['common.save', 'common.cancel', 'common', 'sidebar.settingsMenu', 'common.save.more', 'x.y'].map((key) =>
      translate('hi', key as TextKey),
    ),
  ).toEqual(['सेव करें', 'Cancel', 'common', 'sidebar.settingsMenu', 'common.save.more', 'x.y']);
  // @ts-expect-error a slip in a key fails the type check, before a cashier reads it
  expect(translate('hi', 'common.sav')).toBe('common.sav');
});

test('a feature with texts of its own is English until the language has them', async () => {
  const { translate, loadLocale } = translations();
  const t: Translate = (key: string, values?: TextValues, english?: string) => translate('hi', key, values, english);
  expect(onlineOrdersText(t, 'onBillBadge', { orderNo: 7 })).toBe('Online #7');
  await loadLocale('hi');
  expect([onlineOrdersText(t, 'onBillBadge', { orderNo: 7 }), onlineOrdersText(t, 'accept')]).toEqual(['ऑनलाइन 7', 'Accept']);
});

test.each<[values: TextValues | undefined, text: string]>([
  [undefined, 'Hold #{id}'],
  [{}, 'Hold #{id}'],
  [{ id: null }, 'Hold #{id}'],
  [{ id: 0 }, 'Hold #0'],
  [{ id: '' }, 'Hold #'],
  [{ id: 'A$&B {id}' }, 'Hold #A$&B {id}'],
])('the placeholder of a text is filled from %j', (values, text) => {
  expect(translations().translate('en', 'orders.holdNumber', values)).toBe(text);
});

test('a count of one has a text of its own', () => {
  const { translate } = translations();
  const held = (count: number): string => translate('en', withOneSuffix('signOutBlock.text', count), { count });
  expect([held(1), held(3)]).toEqual([
    "You have 1 held bill. Finish it, or log out: it stays here for the shop's next cashier.",
    "You have 3 held bills. Finish them, or log out: they stay here for the shop's next cashier.",
  ]);
});

test('reports use the shop’s word for the tax, in the language of the text', async () => {
  const { translate, loadLocale } = translations('Tax');
  await loadLocale('hi');
  expect(translate('hi', 'reports.salesExGst')).toBe('बिक्री (कर के बिना)');
  expect(translate('hi', 'reports.refundsExGst')).toBe('Refunds (without tax)');
  expect(translate('hi', 'receipt.gstSummary')).toBe('GST summary');
  expect(translations('VAT').translate('en', 'reports.plGstCollected', { amount: 'GST' })).toBe('VAT collected GST');
});

test('a language that failed to load is loaded again under another address', async () => {
  const load = vi.fn(async (attempt: number) => {
    if (attempt === 1) throw new Error('offline');
    return HINDI;
  });
  const { loadLocale, loadedLocale } = createTranslations({ loaders: { hi: load }, taxMode: () => 'GST' });
  expect(await loadLocale('hi')).toBeNull();
  expect(await loadLocale('hi')).toBe(HINDI);
  expect(await loadLocale('hi')).toBe(HINDI);
  expect(load.mock.calls).toEqual([[1], [2]]);
  expect(loadedLocale('ta')).toBeNull();
  expect(await loadLocale('ta')).toBeNull();
});

test.each([
  [null, 'en'],
  ['hi', 'hi'],
  ['ar', 'ar'],
  ['es', 'en'],
  ['xx', 'en'],
])('a page that remembers %s starts in %s', (stored, code) => {
  expect(startLanguage(stored)).toBe(code);
});
