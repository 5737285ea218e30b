// What floats keeps off whatever says that it is not to be covered. Nobody sees that an element has lost its word for it before a strip lies on
// the total, so what looks like such an element has to bear it.

import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';

const UI = join(import.meta.dirname, '../..');
const BUTTON = /^(button|Button)\b/; // by its tag

const tags = globSync('**/*.tsx', { cwd: UI, exclude: ['gallery/**'] }).flatMap((file) =>
  readFileSync(join(UI, file), 'utf8')
    .split('<')
    .filter((tag) => !BUTTON.test(tag))
    .map((tag) => ({ file, tag })),
);

const WHOLE = 'readout kpis legend facts-kv field opens tv-box poster offline-banner update-banner net-card'.split(' ');

test.each([
  ...WHOLE.map((name) => ({ name, word: 'whole' })),
  { name: 'cart-item', word: 'line' },
  { name: 'data-line', word: 'line' },
  { name: 'body', word: 'list' },
])('$name says itself that it is not to be covered', ({ name, word }) => {
  const looking = new RegExp(`\\bclassName[=:].*['"\`]([\\w-]+ )*${name}[ '"\`]|${name}=\\{line`);
  const bearing = new RegExp(`data-uncovered['"]?[=:].*['"]${word}['"]`);
  const found = tags.filter(({ tag }) => looking.test(tag));
  expect(found).not.toEqual([]);
  expect(found.filter(({ tag }) => !bearing.test(tag))).toEqual([]);
});
