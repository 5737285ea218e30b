import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { moveFile, moveFileNow } from './moveFile.ts';

/** Moves one file through both ways; each is refused so many times. */
async function moves(code: string, refusals: number) {
  const tries = [0, 0];
  const waited = [0, 0];
  const rename = (way: 0 | 1) => {
    tries[way]! += 1;
    if (tries[way]! <= refusals) throw Object.assign(new Error('refused'), { code });
  };
  const pause = (way: 0 | 1) => (ms: number) => {
    waited[way]! += ms;
  };
  const ends = [
    await Promise.try(() => moveFileNow({ renameSync: () => rename(0) }, 'a', 'b', pause(0))).catch((error) => error.code),
    await moveFile({ rename: async () => rename(1) }, 'a', 'b', async (ms) => pause(1)(ms)).catch((error) => error.code),
  ];
  expect([ends[1], tries[1], waited[1]]).toEqual([ends[0], tries[0], waited[0]]);
  return { end: ends[0], tries: tries[0], waitedMs: waited[0]! };
}

test.each(['EPERM', 'EACCES', 'EBUSY'])('a file that another program reads (%s) is moved once it is free', async (code) => {
  expect(await moves(code, 4)).toMatchObject({ end: undefined, tries: 5 });
});

test('what stays refused fails after a second or two with its own reason, and what can not get better at once', async () => {
  const refused = await moves('EPERM', Number.POSITIVE_INFINITY);
  expect(refused.end).toBe('EPERM');
  expect(refused.waitedMs).toBeGreaterThanOrEqual(1000);
  expect(refused.waitedMs).toBeLessThanOrEqual(2000);
  expect(await moves('ENOSPC', 1)).toEqual({ end: 'ENOSPC', tries: 1, waitedMs: 0 });
});

test('no file is moved another way', () => {
  const cwd = join(import.meta.dirname, '../..');
  const files = globSync('{src,sandbox}/**/*.ts', { cwd }).filter((file) => !/\.test\.ts$|moveFile\.ts$/.test(file));
  expect(files.filter((file) => /\brename(Sync)?\(/.test(readFileSync(join(cwd, file), 'utf8')))).toEqual([]);
});
