import { execFile } from 'node:child_process';
import { chmodSync, existsSync, mkdtempSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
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

const run = promisify(execFile);
const LOCK_CODE = JSON.stringify(new URL('./lock.mjs', import.meta.url).href);

function leaveDeadLock(lock: string) {
  writeFileSync(lock, 'killed');
  const longAgo = new Date(Date.now() - 60_000);
  utimesSync(lock, longAgo, longAgo);
}

test('processes that share a lock work one after the other, also when a killed process left the lock behind', async () => {
  const lock = join(folder, 'a.lock');
  const book = join(folder, 'book');
  leaveDeadLock(lock);

  const worker = `
    import { appendFileSync } from 'node:fs';
    import { setTimeout as sleep } from 'node:timers/promises';
    import { alone } from ${LOCK_CODE};
    await alone(${JSON.stringify(lock)}, () => {}, async () => {
      appendFileSync(${JSON.stringify(book)}, 'in ');
      await sleep(30);
      appendFileSync(${JSON.stringify(book)}, 'out ');
    });`;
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

// Windows has no such folders.
test.skipIf(process.platform === 'win32').each([
  ['without a lock', () => {}],
  ['with the lock of a killed process', leaveDeadLock],
])('a start ends with one line when the folder belongs to another user: %s', async (_, prepare) => {
  const lock = join(folder, 'c.lock');
  prepare(lock);
  chmodSync(folder, 0o555);
  const start = `
    import { alone } from ${LOCK_CODE};
    if (process.getuid() === 0) process.seteuid(65534); // root could write anywhere
    await alone(${JSON.stringify(lock)}, () => {}, async () => {});`;
  const ended = run(process.execPath, ['--input-type=module', '--eval', start], { timeout: 10_000 });
  const { code, stderr } = await ended.catch((error) => error);
  chmodSync(folder, 0o755);
  expect({ code, lines: stderr.trim().split('\n') }).toEqual({
    code: 1,
    lines: [expect.stringContaining(`The folder ${folder} can't be written (EACCES). `)],
  });
});

test('on Windows, a start waits while a virus scanner holds the lock of a killed process', async () => {
  const lock = join(folder, 'd.lock');
  leaveDeadLock(lock);
  const start = `
    import fs from 'node:fs';
    import { syncBuiltinESMExports } from 'node:module';
    Object.defineProperty(process, 'platform', { value: 'win32' });
    const { rmSync } = fs;
    fs.rmSync = () => {
      fs.rmSync = rmSync;
      syncBuiltinESMExports();
      throw Object.assign(new Error('resource busy or locked'), { code: 'EBUSY' });
    };
    syncBuiltinESMExports();
    const { alone } = await import(${LOCK_CODE});
    await alone(${JSON.stringify(lock)}, () => console.log('waits'), async () => console.log('works'));`;
  const { stdout } = await run(process.execPath, ['--input-type=module', '--eval', start], { timeout: 10_000 });
  expect(stdout).toBe('waits\nworks\n');
});
