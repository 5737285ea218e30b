// The styles of a screen stay in the page when it is left. So what begins one of its rules must be a name that only parts below it bear:
// a plain ".state" for the staff once spoiled the online orders until the till was started again.

import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';

const UI = join(import.meta.dirname, '../src/ui');
const TOP_RULE = /^ {2}([.:][^{}]*) \{$/gm; // as the formatter indents it within its layer
const CLASSES = /className=("[^"]*")|classNames\(([^;]*?)\)/g;
const IMPORT = /^(?:import|export)\b[^;]*?'(\.[^']+\.(?:tsx?|css))'/gm;

const parts = new Map(
  globSync('**/*.{ts,tsx}', { cwd: UI }).map((file) => {
    const text = readFileSync(join(UI, file), 'utf8');
    const quoted = [...text.matchAll(CLASSES)].flatMap(
      ([, plain, chosen]) => (plain ?? chosen ?? '').match(/(["'`]).*?\1/gs) ?? [],
    );
    const needs = [...text.matchAll(IMPORT)].map(([, path = '']) => join(dirname(file), path));
    return [file, { needs, classes: new Set(quoted.join(' ').match(/[a-z][\w-]*/gi)) }];
  }),
);

/** These parts, and all that they are made of. */
function madeOf(files: readonly string[]): ReadonlySet<string> {
  const found = new Set(files);
  for (const file of found) for (const next of parts.get(file)?.needs ?? []) found.add(next);
  return found;
}

const loads = new Map([...parts.keys()].map((file) => [file, madeOf([file])]));

test('the styles of a screen reach no other screen', () => {
  const reaching = globSync('**/*.css', { cwd: UI }).flatMap((sheet) => {
    const text = readFileSync(join(UI, sheet), 'utf8');
    if (!text.includes('\n@layer screen {')) return []; // the kit's, a frame's, or one that is printed
    const below = madeOf([...parts.keys()].filter((file) => parts.get(file)?.needs.includes(sheet)));
    const others = [...parts].filter(([file]) => !below.has(file) && !loads.get(file)?.has(sheet) && !file.startsWith('gallery'));
    return [...text.matchAll(TOP_RULE)].flatMap(([, rule = '']) => {
      const names = [...rule.matchAll(/\.([a-z][\w-]*)/gi)].map(([, name = '']) => name);
      const met = names.map((name) => others.find(([, { classes }]) => classes.has(name))?.[0]);
      return met.every((file) => file !== undefined) ? [`${sheet}: ${rule} in ${met}`] : [];
    });
  });
  expect(reaching).toEqual([]);
});
