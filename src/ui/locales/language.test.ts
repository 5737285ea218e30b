import { expect, test, vi } from 'vitest';
import type { TextTree } from './deepMerge.ts';
import { createLanguage } from './language.ts';
import { createTranslations } from './translate.ts';

const HINDI = { common: { save: 'सेव करें' } };
const TAMIL = { common: { save: 'சேமி' } };

function start(stored: string | null) {
  const files = { hi: Promise.withResolvers<TextTree>(), ta: Promise.withResolvers<TextTree>() };
  const loaders = { hi: vi.fn(() => files.hi.promise), ta: vi.fn(() => files.ta.promise) };
  const kept = new Map(stored === null ? [] : [['posLanguage', stored]]);
  const storage = {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => void kept.set(key, value),
  };
  const language = createLanguage({ translations: createTranslations({ loaders, taxMode: () => 'GST' }), storage });
  const drawn: string[] = [];
  language.subscribe(() => drawn.push(language.view().t('common.save')));
  return { language, loaders, files, kept, drawn };
}

test('the language of the last start is loaded before anything is drawn', async () => {
  const { language, loaders, files, drawn } = start('hi');
  expect(loaders.hi).toHaveBeenCalledOnce();
  expect(language.view().t('common.save')).toBe('Save');
  files.hi.resolve(HINDI);
  await expect.poll(() => drawn).toEqual(['सेव करें']);
});

test('a language that loads late does not replace the one chosen since', async () => {
  const { language, files, drawn } = start(null);
  language.setLang('hi');
  language.setLang('ta');
  files.hi.resolve(HINDI);
  files.ta.resolve(TAMIL);
  await expect.poll(() => drawn.at(-1)).toBe('சேமி');
  language.setLang('hi');
  expect(drawn).toEqual(['Save', 'Save', 'சேமி', 'सेव करें']);
});

test('the chosen language is remembered, but a trial language starts in English again', () => {
  const { language, kept } = start('es');
  expect([language.view().lang, kept.get('posLanguage')]).toEqual(['en', 'es']);
  language.setLang('ar');
  expect([language.view().dir, kept.get('posLanguage')]).toEqual(['rtl', 'ar']);
  language.setLang('xx');
  expect([language.view().lang, kept.get('posLanguage')]).toEqual(['en', 'en']);
});

test('a language can be chosen even when the storage is closed', () => {
  const closed = () => {
    throw new Error('closed');
  };
  const translations = createTranslations({ loaders: {}, taxMode: () => 'GST' });
  const language = createLanguage({ translations, storage: { getItem: closed, setItem: closed } });
  language.setLang('hi');
  expect(language.view().lang).toBe('hi');
});
