// Floating notices avoid elements that are marked with `data-uncovered`. When an element loses its mark, nobody notices until a strip
// covers the total, so this test demands the mark from every element that looks like one of them.

import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';

const UI = join(import.meta.dirname, '../..');
const BUTTON = /^(button|Button)\b/; // recognised by its tag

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
])('every element "$name" is marked as not to be covered', ({ name, word }) => {
  const looking = new RegExp(`\\bclassName[=:].*['"\`]([\\w-]+ )*${name}[ '"\`]|${name}=\\{line`);
  const bearing = new RegExp(`data-uncovered['"]?[=:].*['"]${word}['"]`);
  const found = tags.filter(({ tag }) => looking.test(tag));
  expect(found).not.toEqual([]);
  expect(found.filter(({ tag }) => !bearing.test(tag))).toEqual([]);
});
