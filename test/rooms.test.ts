// Imports between rooms run one way: two files or folders that stand side by side never need each other, not over a third one either. So
// a room can be read without those that use it, and whoever changes it looks up the house and not around.

import { globSync, readFileSync } from 'node:fs';
import { dirname, join, relative, sep } from 'node:path';
import { expect, test } from 'vitest';

const SRC = join(import.meta.dirname, '../src');
const IMPORT = /^(?:import|export)\b[^;]*?from '(\.[^']+)'|\bimport\('(\.[^']+)'\)/gm;

/** Where the two paths part: "core/sync" imports "core/net" when any file in the one imports any in the other. */
function arrowOf(file: string, target: string): readonly [from: string, to: string] {
  const [from, to] = [file.split(sep), target.split(sep)];
  const depth = from.findIndex((part, at) => part !== to[at]) + 1;
  return [from.slice(0, depth).join('/'), to.slice(0, depth).join('/')];
}

const files = globSync('**/*.{ts,tsx}', { cwd: SRC }).filter((file) => !/\.test\.tsx?$/.test(file));
const arrows = files.flatMap((file) =>
  [...readFileSync(join(SRC, file), 'utf8').matchAll(IMPORT)].map(([, fixed, late]) =>
    arrowOf(file, relative(SRC, join(SRC, dirname(file), fixed ?? late ?? ''))),
  ),
);
const below = Map.groupBy(arrows, ([from]) => from);

/** The way from a room back to itself, or null. */
function circleFrom(start: string): string | null {
  const ways = [[start]];
  const seen = new Set<string>();
  for (const way of ways) {
    for (const [, next] of below.get(way.at(-1)!) ?? []) {
      if (next === start) return [...way, next].join(' → ');
      if (!seen.has(next)) ways.push([...way, next]);
      seen.add(next);
    }
  }
  return null;
}

test('no room needs one that needs it', () => {
  expect([...below.keys()].map(circleFrom).filter((circle) => circle !== null)).toEqual([]);
});
