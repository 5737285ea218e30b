// The files of the settings are spread into one section, where a key of two files would pass unseen
// and one of its two texts would never be shown.

import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';

test('no key stands in two files of the settings', async () => {
  const files = readdirSync(join(import.meta.dirname, 'settings'));
  const keys = await Promise.all(
    files.map(async (file) => Object.values<object>(await import(`./settings/${file}`)).flatMap((texts) => Object.keys(texts))),
  );
  const seen = new Set<string>();
  expect(keys.flat().filter((key) => seen.size === seen.add(key).size)).toEqual([]);
});
