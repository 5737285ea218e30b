// Imports between rooms run one way: two files or folders side by side never import each other, not even through a third one. So a room
// can be read without the rooms that use it.

import { globSync, readFileSync } from 'node:fs';
import { dirname, join, relative, sep } from 'node:path';
import { expect, test } from 'vitest';

const SRC = join(import.meta.dirname, '../src');
const IMPORT = /^(?:import|export)\b[^;]*?from '(\.[^']+)'|\bimport\('(\.[^']+)'\)/gm;

/** The folders at which the two paths part: "core/sync" imports "core/net" when any file in the one imports any file in the other. */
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

/** A chain of imports from a room back to itself, or null. */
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

test('no two rooms import each other, not even through a third one', () => {
  expect([...below.keys()].map(circleFrom).filter((circle) => circle !== null)).toEqual([]);
});
