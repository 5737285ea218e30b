import { execFile } from 'node:child_process';
import { existsSync, mkdtempSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { alone } from './lock.mjs';

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'lock-'));
});
afterEach(() => rmSync(folder, { recursive: true }));

test('processes that share a lock work one after the other, also when a killed process left the lock behind', async () => {
  const lock = join(folder, 'a.lock');
  const book = join(folder, 'book');
  writeFileSync(lock, 'killed');
  const longAgo = new Date(Date.now() - 60_000);
  utimesSync(lock, longAgo, longAgo);

  const worker = `
    import { appendFileSync } from 'node:fs';
    import { setTimeout as sleep } from 'node:timers/promises';
    import { alone } from ${JSON.stringify(new URL('./lock.mjs', import.meta.url).href)};
    await alone(${JSON.stringify(lock)}, () => {}, async () => {
      appendFileSync(${JSON.stringify(book)}, 'in ');
      await sleep(30);
      appendFileSync(${JSON.stringify(book)}, 'out ');
    });`;
  const run = promisify(execFile);
  await Promise.all([1, 2, 3, 4].map(() => run(process.execPath, ['--input-type=module', '--eval', worker])));

  expect(readFileSync(book, 'utf8')).toBe('in out '.repeat(4));
  expect(existsSync(lock)).toBe(false);
});

test('the lock is released when the work fails', async () => {
  const lock = join(folder, 'b.lock');
  const failing = alone(
    lock,
    () => {},
    () => Promise.reject(new Error('no disk')),
  );
  await expect(failing).rejects.toThrow('no disk');
  expect(existsSync(lock)).toBe(false);
});
