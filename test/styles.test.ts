// A screen's style sheet stays loaded after the screen is left. So each of its rules must begin with a class that only this screen's parts
// have: a plain ".state" of the staff screen once broke the online orders until the till was restarted.

import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';

const UI = join(import.meta.dirname, '../src/ui');
const CLASSES = /className=("[^"]*")|classNames\(([^;]*?)\)/g;
const COMPARED = /[!=]==? *(["'`]).*?\1/g; // a text in a comparison, not a class
const IMPORT = /^(?:import|export)\b[^;]*?'(\.[^']+\.(?:tsx?|css))'/gm;
const COMMENT = /\/\*.*?\*\//gs;
const STEP = /([^{};]*)([{};])/g; // a declaration, or the beginning or end of a rule
const SCOPE = /^@(?:layer|media|container|supports)/; // rules inside these apply as widely as rules outside
const COMMA = /,(?![^(]*\))/;

const parts = new Map(
  globSync('**/*.{ts,tsx}', { cwd: UI }).map((file) => {
    const text = readFileSync(join(UI, file), 'utf8');
    const quoted = [...text.matchAll(CLASSES)].flatMap(
      ([, plain, chosen = '']) => (plain ?? chosen.replaceAll(COMPARED, '')).match(/(["'`]).*?\1/gs) ?? [],
    );
    const needs = [...text.matchAll(IMPORT)].map(([, path = '']) => join(dirname(file), path));
    return [file, { needs, classes: new Set(quoted.join(' ').match(/[a-z][\w-]*/gi)) }];
  }),
);
const sheets = new Map(
  globSync('**/*.css', { cwd: UI }).map((sheet) => [sheet, readFileSync(join(UI, sheet), 'utf8').replaceAll(COMMENT, '')]),
);

/** These files and everything that they import, directly or not. */
function madeOf(files: readonly string[]): ReadonlySet<string> {
  const found = new Set(files);
  for (const file of found) for (const next of parts.get(file)?.needs ?? []) found.add(next);
  return found;
}

const loads = new Map([...parts.keys()].map((file) => [file, madeOf([file])]));

/** The selectors of all rules that are not nested in another rule. */
function outerRules(text: string): readonly string[] {
  const around: string[] = [];
  return [...text.matchAll(STEP)].flatMap(([, words = '', sign]) => {
    const begin = words.trim();
    const isOuter = sign === '{' && !begin.startsWith('@') && around.every((rule) => SCOPE.test(rule));
    if (sign === '{') around.push(begin);
    if (sign === '}') around.pop();
    return isOuter ? begin.split(COMMA).map((one) => one.trim()) : [];
  });
}

test('the styles of a screen affect no other screen', () => {
  const reaching = [...sheets].flatMap(([sheet, text]) => {
    if (!text.includes('\n@layer screen {')) return []; // a sheet of the kit, of a frame or for printing
    const below = madeOf([...parts.keys()].filter((file) => parts.get(file)?.needs.includes(sheet)));
    const others = [...parts].filter(
      ([file]) => file.startsWith('kit/') || (!below.has(file) && !loads.get(file)?.has(sheet) && !file.startsWith('gallery')),
    );
    return outerRules(text).flatMap((rule) => {
      const names = [...rule.matchAll(/\.([a-z][\w-]*)/gi)].map(([, name = '']) => name);
      const met = names.map((name) => others.find(([, { classes }]) => classes.has(name))?.[0]);
      return met.every((file) => file !== undefined) ? [`${sheet}: ${rule} in ${met}`] : [];
    });
  });
  expect(reaching).toEqual([]);
});

test('no two CSS animations have the same name, since the one that loads last would replace the other', () => {
  const names = [...sheets.values()].flatMap((text) => [...text.matchAll(/@keyframes ([\w-]+)/g)].map(([, name]) => name));
  expect(names.filter((name, at) => names.indexOf(name) !== at)).toEqual([]);
});
