import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { moveFile, moveFileNow } from './moveFile.ts';

test('a file that another program reads for a moment is moved all the same', async () => {
  let readers = 2;
  const rename = (from: string, to: string) => {
    if (readers-- > 0) throw Object.assign(new Error('refused'), { code: 'EBUSY' });
    moved.push(`${from} → ${to}`);
  };
  const moved: string[] = [];
  moveFileNow({ renameSync: rename }, 'a', 'b');
  readers = 2;
  await moveFile({ rename: async (from, to) => rename(from, to) }, 'b', 'c');
  expect(moved).toEqual(['a → b', 'b → c']);
});

test('no source file moves a file in any other way', () => {
  const cwd = join(import.meta.dirname, '../..');
  const files = globSync('{src,sandbox}/**/*.ts', { cwd }).filter((file) => !/\.test\.ts$|moveFile\.ts$/.test(file));
  expect(files.filter((file) => /\brename(Sync)?\(/.test(readFileSync(join(cwd, file), 'utf8')))).toEqual([]);
});
