// The styles of a screen stay in the page when it is left. So what begins one of its rules must be a name that only parts below it bear:
// a plain ".state" for the staff once spoiled the online orders until the till was started again.

import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';

const UI = join(import.meta.dirname, '../src/ui');
const CLASSES = /className=("[^"]*")|classNames\(([^;]*?)\)/g;
const COMPARED = /[!=]==? *(["'`]).*?\1/g; // no class, but what decides about one
const IMPORT = /^(?:import|export)\b[^;]*?'(\.[^']+\.(?:tsx?|css))'/gm;
const COMMENT = /\/\*.*?\*\//gs;
const STEP = /([^{};]*)([{};])/g; // a line of a rule, or where one begins or ends
const SCOPE = /^@(?:layer|media|container|supports)/; // what stands in there reaches as far as what stands outside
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

/** These parts, and all that they are made of. */
function madeOf(files: readonly string[]): ReadonlySet<string> {
  const found = new Set(files);
  for (const file of found) for (const next of parts.get(file)?.needs ?? []) found.add(next);
  return found;
}

const loads = new Map([...parts.keys()].map((file) => [file, madeOf([file])]));

/** What each rule begins with that stands in no other one. */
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

test('the styles of a screen reach no other screen', () => {
  const reaching = [...sheets].flatMap(([sheet, text]) => {
    if (!text.includes('\n@layer screen {')) return []; // the kit's, a frame's, or one that is printed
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

test('no two movements have one name: the sheet that loads last would have its way everywhere', () => {
  const names = [...sheets.values()].flatMap((text) => [...text.matchAll(/@keyframes ([\w-]+)/g)].map(([, name]) => name));
  expect(names.filter((name, at) => names.indexOf(name) !== at)).toEqual([]);
});
