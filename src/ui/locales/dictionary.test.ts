// One test for every language: a folder with a dictionary.ts is a language, and is checked as soon as
// it stands. What it guards is what a screen would show as a bare key or with a hole in it.

import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { describe, expect, test } from 'vitest';
import type { TextTree } from './deepMerge.ts';
import { ENGLISH } from './english/dictionary.ts';
import { folderOf, LANGUAGES, RESET_LANGUAGES } from './languages.ts';
import { LEFT_OUT_BY_TRIAL_LANGUAGES } from './leftOut.ts';
import { misfitsOf, TEXT_CHECKS } from './textChecks.ts';
import { textAt } from './translate.ts';

const HERE = import.meta.dirname;

const leaves = (tree: object, path = ''): [key: string, value: unknown][] =>
  Object.entries(tree).flatMap(([name, value]): [string, unknown][] =>
    typeof value === 'object' && value !== null ? leaves(value, `${path}${name}.`) : [[`${path}${name}`, value]],
  );

/** The one tree that a file of texts exports; a feature's file has its lookup beside it. */
const treeIn = async (file: string): Promise<TextTree> =>
  Object.values<unknown>(await import(/* @vite-ignore */ join(HERE, file))).find(isTree) ?? {};

const isTree = (value: unknown): value is TextTree => typeof value === 'object';

const filesOf = (folder: string): string[] =>
  readdirSync(join(HERE, folder), { recursive: true, encoding: 'utf8' })
    .map((file) => file.replaceAll('\\', '/'))
    .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'));

/** The files that hold the texts themselves: where a section has a folder, the file beside it only puts its parts together. */
const textFilesOf = (language: string): string[] => {
  const files = filesOf(language);
  return files.filter((file) => file !== 'dictionary.ts' && !files.some((part) => part.startsWith(file.replace('.ts', '/'))));
};

const isLeftOut = (key: string): boolean => {
  const [section = '', ...rest] = key.split('.');
  const keys = LEFT_OUT_BY_TRIAL_LANGUAGES[section]?.trim().split(/\s+/) ?? [];
  return keys.includes('*') || keys.includes(rest.join('.'));
};

const features = Object.fromEntries(
  await Promise.all(filesOf('features').map(async (file) => [file.replace('.ts', ''), await treeIn(`features/${file}`)])),
);
const KEYS = [...leaves(ENGLISH), ...leaves(features)].map(([key]) => key);

const languages = filesOf('.')
  .filter((file) => /^\w+\/dictionary\.ts$/.test(file))
  .map((file) => file.replace('/dictionary.ts', ''));

describe.each(languages)('the dictionary of %s', async (language) => {
  const code = LANGUAGES.map((known) => known.code).find((known) => folderOf(known) === language)!;
  const dictionary = await treeIn(`${language}/dictionary.ts`);
  const texts = leaves(dictionary);

  test.skipIf(code === 'en')('has every key and no other', () => {
    expect(texts.map(([key]) => key).sort()).toEqual(KEYS.filter((key) => !RESET_LANGUAGES.has(code) || !isLeftOut(key)).sort());
  });

  test('has a text at every key', () => {
    expect(texts.filter(([, text]) => typeof text !== 'string' || text.trim() === '')).toEqual([]);
  });

  test.each(Object.entries(TEXT_CHECKS))('%s', (_, isRight) => {
    const wrong = texts.filter(([key, text]) => {
      const english = textAt(ENGLISH, key) ?? textAt(features, key) ?? '';
      return !isRight({ code, key, text: String(text), english });
    });
    expect(wrong).toEqual([]);
  });

  test('has each key in one file only', async () => {
    const written = await Promise.all(
      textFilesOf(language).map(async (file) => {
        const section = file.replace(/(?:\/.*)?\.ts$/, '');
        return leaves(await treeIn(`${language}/${file}`), `${section}.`).map(([key]) => key);
      }),
    );
    expect(written.flat().sort()).toEqual(texts.map(([key]) => key).sort());
  });

  test('names buttons as they are labelled, and different things differently', () => {
    expect(misfitsOf((key) => textAt(dictionary, key))).toEqual([]);
  });
});
