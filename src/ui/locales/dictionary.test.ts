// One test for every language: a folder with a dictionary.ts is a language, and is checked as soon as
// it stands. What it guards is what a screen would show as a bare key or with a hole in it.

import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { describe, expect, test } from 'vitest';
import type { TextTree } from './deepMerge.ts';
import { ENGLISH } from './english/dictionary.ts';
import { textAt } from './translate.ts';

const HERE = import.meta.dirname;
const KEYS: string[] = JSON.parse(readFileSync(join(HERE, 'english/keys.json'), 'utf8'));

/** Texts that tell the reader which button or tab to use must call it what it is called. */
const NAMES_A_CONTROL = [
  ['catalog.noCategoriesYet', 'catalog.addCategoryButton'],
  ['catalog.useAdjustStock', 'catalog.adjustStock'],
  ['customers.noLedgerYet', 'customers.addEntry'],
  ['reports.selectDateRangePrompt', 'common.search'],
  ['settings.noDiscountsYet', 'settings.addDiscountBtn'],
  ['settings.noTaxesYet', 'settings.addTaxBtn'],
  ['shift.shiftAlreadyOpen', 'shift.activeShift'],
] as const;

const leaves = (tree: object, path = ''): [key: string, value: unknown][] =>
  Object.entries(tree).flatMap(([name, value]): [string, unknown][] =>
    typeof value === 'object' && value !== null ? leaves(value, `${path}${name}.`) : [[`${path}${name}`, value]],
  );

/** What a file of texts exports: one tree. */
const treeIn = async (file: string): Promise<TextTree> =>
  Object.values<TextTree>(await import(/* @vite-ignore */ join(HERE, file)))[0] ?? {};

const placeholders = (text: string): string[] => [...new Set(text.match(/\{\w+\}/g))].sort();

const filesOf = (folder: string): string[] =>
  readdirSync(join(HERE, folder), { recursive: true, encoding: 'utf8' })
    .map((file) => file.replaceAll('\\', '/'))
    .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'));

/** The files that hold the texts themselves: where a section has a folder, the file beside it only puts its parts together. */
const textFilesOf = (language: string): string[] => {
  const files = filesOf(language);
  return files.filter((file) => file !== 'dictionary.ts' && !files.some((part) => part.startsWith(file.replace('.ts', '/'))));
};

const languages = filesOf('.')
  .filter((file) => /^\w+\/dictionary\.ts$/.test(file))
  .map((file) => file.replace('/dictionary.ts', ''));

describe.each(languages)('%s', async (language) => {
  const dictionary = await treeIn(`${language}/dictionary.ts`);
  const texts = leaves(dictionary);

  test('has every key and no other', () => {
    expect(texts.map(([key]) => key).sort()).toEqual([...KEYS].sort());
  });

  test('has a text at every key, with the placeholders of the English one', () => {
    const wrong = texts.filter(([key, text]) => {
      if (typeof text !== 'string' || text.trim() === '') return true;
      return placeholders(text).join() !== placeholders(textAt(ENGLISH, key) ?? '').join();
    });
    expect(wrong).toEqual([]);
  });

  test('has each key in one file only, so that nobody corrects a text that another one covers', async () => {
    const written = await Promise.all(
      textFilesOf(language).map(async (file) => {
        const section = file.replace(/(?:\/.*)?\.ts$/, '');
        return leaves(await treeIn(`${language}/${file}`), `${section}.`).map(([key]) => key);
      }),
    );
    expect(written.flat().sort()).toEqual(texts.map(([key]) => key).sort());
  });

  test('calls a button by its name', () => {
    const at = (key: string): string => textAt(dictionary, key) ?? key;
    expect(NAMES_A_CONTROL.filter(([text, control]) => !at(text).includes(at(control)))).toEqual([]);
  });
});
