import { expect, test } from 'vitest';
import { syncProblemsStrings } from './catalog.ts';
import { english } from './english.ts';

const placeholders = (text: string) => (text.match(/\{\w+\}/g) ?? []).sort();
const shape = (texts: Readonly<Record<string, string>>) =>
  Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, text.trim() === '' ? null : placeholders(text)]));

test.each(Object.entries(syncProblemsStrings))('%s has every text, with its placeholders', (_language, texts) => {
  expect(shape(texts)).toEqual(shape(english));
});
